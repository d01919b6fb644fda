/*
 * Runs useGameIntro in a real browser with a small trainer around it, from play() through scene
 * and countdown to the start or cancel callback. The tests share the two mocks and the variable
 * that holds the latest controller, and the mocks are reset before each test. Short scene times
 * keep the runs quick; longer ones hold the scene open while a test acts on it.
 */
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { holdFrames } from "../../../core/util/testing";
import { setGameIntros } from "../../../ui/switches/switches";
import type { GameIntroScene, IntroKey } from "../game-intro";
import { PrompterCountdown } from "../PrompterCountdown";
import { type GameIntroController, loadGameIntroFlow, useGameIntro } from "./use-game-intro";

const ART = { src: "/a.webp", fallback: "/b.webp" };
const SCENE: GameIntroScene = { hero: ART, kicker: "Работа", line: "Первый день", sceneMs: 150 };

let intro: GameIntroController;
/**
 * Hands the controller out on each render, so intro.active in a test is the value of the latest
 * render.
 */
function Trainer({ introKey }: { introKey: IntroKey }) {
  intro = useGameIntro(introKey);
  return (
    <>
      <button type="button">Говорить</button>
      {intro.node}
    </>
  );
}

const start = vi.fn();
const cancel = vi.fn();

// An intro whose code takes too long is left out: a busy machine must not decide that here.
beforeAll(async () => {
  await loadGameIntroFlow();
});

beforeEach(() => {
  start.mockReset();
  cancel.mockReset();
  // "retell" is left out on purpose for the test of a trainer whose switch is off.
  setGameIntros(true, { trainers: ["impromptu", "voice"] });
});

const skip = { name: "Пропустить" };
const count = { name: /^Начнём через 3/ };

test("a game shows its subject, counts to three and begins; a second press changes nothing", async () => {
  const screen = await render(<Trainer introKey="impromptu" />);
  expect(intro.play(SCENE, start, cancel)).toBe(true);
  // The first intro is still pending, so this call is refused and its callbacks are dropped.
  expect(intro.play(SCENE, start, cancel)).toBe(false);
  await expect.element(screen.getByRole("status")).toHaveTextContent("Работа. Первый день");
  await expect.element(screen.getByRole("button", skip)).toHaveFocus();
  await expect.element(screen.getByRole("button", count)).toBeInTheDocument();
  // With a countdown to follow, the end of the scene alone must not begin the round.
  expect(start).not.toHaveBeenCalled();

  await vi.waitFor(() => expect(start).toHaveBeenCalledOnce());
  await vi.waitFor(() => expect(intro.active).toBe(false));
  expect(cancel).not.toHaveBeenCalled();
  // Once the round has begun nothing is pending, and the same controller can play again.
  expect(intro.play(SCENE, start, cancel)).toBe(true);
});

test("a press on the countdown calls the round off, and Escape does so before it", async () => {
  const screen = await render(<Trainer introKey="impromptu" />);
  intro.play(SCENE, start, cancel);
  // The countdown lasts three seconds, and a real click may take longer on a busy machine.
  await vi.waitFor(() => (screen.getByRole("button", count).element() as HTMLElement).click());
  expect(cancel).toHaveBeenCalledOnce();

  // Five seconds keep the scene on screen long enough for Escape to meet it and not the countdown.
  intro.play({ ...SCENE, sceneMs: 5000 }, start, cancel);
  await expect.element(screen.getByRole("button", skip)).toHaveFocus();
  window.dispatchEvent(new KeyboardEvent("keydown", { key: "Escape" }));
  await expect.element(screen.getByRole("button", skip)).not.toBeInTheDocument();
  // The two cancels are one from the countdown and one from Escape; start was never called.
  expect([cancel.mock.calls.length, start.mock.calls.length]).toEqual([2, 0]);
});

test("a second press on «Пропустить» doesn't call the round off, a later press does", async () => {
  // The clock is set by hand: the skip is pressed at 1000, the press at 1450 is ignored as a
  // second one, and the press at 1900 counts.
  const now = vi.spyOn(performance, "now").mockReturnValue(1000);
  const screen = await render(<Trainer introKey="impromptu" />);
  intro.play({ ...SCENE, sceneMs: 60_000 }, start, cancel);
  await screen.getByRole("button", skip).click();
  now.mockReturnValue(1450);
  await screen.getByRole("button", count).click();
  expect(cancel).not.toHaveBeenCalled();

  now.mockReturnValue(1900);
  await screen.getByRole("button", count).click();
  expect(cancel).toHaveBeenCalledOnce();
  now.mockRestore();
});

test("the warm-up begins under the fading scene, once", async () => {
  const screen = await render(<Trainer introKey="voice" />);
  intro.play(SCENE, start, undefined, { startOnLeave: true });
  await vi.waitFor(() => expect(start).toHaveBeenCalled());
  // start has been called while the scene is still shown, which is what startOnLeave asks for.
  expect(intro.active).toBe(true);
  await expect.element(screen.getByRole("button", skip)).not.toBeInTheDocument();
  // The end of the scene leads to the start as well; the started flag of the pending intro keeps
  // the count at one.
  expect([intro.active, start.mock.calls.length]).toEqual([false, 1]);
});

test("without a scene or its switch the round begins at once", async () => {
  await render(<Trainer introKey="retell" />);
  // play returns true here too, because start has been called; false is kept for an intro that is
  // refused.
  expect(intro.play(SCENE, start, cancel)).toBe(true);
  expect([start.mock.calls.length, intro.active]).toEqual([1, false]);

  await render(<Trainer introKey="impromptu" />);
  // The switch is on this time, and the missing scene alone makes the round begin at once.
  expect(intro.play(null, start, cancel)).toBe(true);
  expect(start).toHaveBeenCalledTimes(2);
});

test("a screen that goes takes its intro along", async () => {
  const screen = await render(<Trainer introKey="impromptu" />);
  intro.play({ ...SCENE, sceneMs: 60 }, start, cancel);
  await expect.element(screen.getByRole("button", skip)).toBeInTheDocument();
  intro.abort();
  await expect.element(screen.getByRole("button", skip)).not.toBeInTheDocument();
  // Leaves time for a forgotten timeline to show itself: 60 ms of scene and 320 ms of fading fit
  // into 600 ms.
  await new Promise((resolve) => setTimeout(resolve, 600));
  expect([start.mock.calls.length, cancel.mock.calls.length]).toEqual([0, 0]);
});

test("a countdown is felt at each figure before a game, and never over a text", async () => {
  holdFrames();
  const impactOccurred = vi.fn();
  window.Telegram = { WebApp: { HapticFeedback: { impactOccurred } } };
  // Both countdowns run side by side on the same mocks. Three ticks in all show that one of them
  // stays silent, and two starts show that both came to their end.
  await render(
    <>
      <PrompterCountdown onDone={start} onCancel={cancel} />
      <PrompterCountdown onDone={start} onCancel={cancel} premium />
    </>,
  );
  for (const figures of [1, 2, 3]) {
    await vi.waitFor(() => expect(impactOccurred).toHaveBeenCalledTimes(figures));
    expect(start).not.toHaveBeenCalled();
    // A little more than a second, to get past the change to the next figure.
    vi.advanceTimersByTime(1020);
  }
  expect(start).toHaveBeenCalledTimes(2);
  expect(impactOccurred.mock.calls).toEqual([["light"], ["light"], ["light"]]);
  // Later tests need real timers and a window without the Telegram stub.
  vi.useRealTimers();
  delete window.Telegram;
});

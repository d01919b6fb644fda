/*
 * Plays the wait game on a held clock: a wait is drawn, time is moved by hand until the game
 * appears, clouds are pressed, and then the wait is swapped for the result or the game is hidden.
 * What the player sees is read from the page, and how a game ended from the spied telemetry calls.
 * Hiding the game outlasts its test, so that test has to stay last.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { cleanup, render } from "vitest-browser-react";
import { track } from "../../core/telemetry/queue";
import { holdFrames } from "../../core/util/testing";
import { setTrainerLooks } from "../../ui/switches/trainer-looks";
import { analysisWith } from "../../voice/testing";
import "../../ui/tokens.css";
import "../../ui/base.css";
import { loadWaitGame } from "../late-code";
import { CoachResultSlot } from "../slots";
import { WaitV11 } from "../wait/WaitV11";

vi.mock("../../core/telemetry/queue", { spy: true });

beforeEach(async () => {
  localStorage.clear();
  setTrainerLooks({ wait_game_v1: true });
  // Awaited while timers are still real, so the code is there before the first render and its
  // arrival can't shift the 3000 ms counted below.
  await loadWaitGame();
  holdFrames("Date", "setTimeout", "clearTimeout");
  // By now the previous test's leftover timers have run, so an ending they reported isn't counted
  // in this test.
  vi.mocked(track).mockClear();
});
afterEach(async () => {
  await cleanup();
  vi.runAllTimers(); // The game that was left waits for its wait screen a little longer.
  vi.useRealTimers();
});

const WAIT = <WaitV11 trainer="diagnosis" kind="voice" stage="analyzing" />;
const RESULT = <CoachResultSlot hue="speech-analysis" analysis={analysisWith({})} />;
const TITLE = "Поймай слово-паразит";

/**
 * Stops just where the game appears: absent at 2900 ms, present at 3000 ms. The missing list items
 * show that the game has taken the place of the steps.
 */
async function waitUntilGame() {
  const screen = await render(WAIT);
  vi.advanceTimersByTime(2900);
  expect(screen.getByText(TITLE).elements()).toEqual([]);
  vi.advanceTimersByTime(100);
  await expect.element(screen.getByText(TITLE)).toBeVisible();
  expect(screen.getByRole("listitem").elements()).toEqual([]);
  return screen;
}

/** Lets the game go on until there is such a cloud. */
function press(kind: string) {
  const find = () => document.querySelector(`[data-cloud]${kind}`);
  // Goes frame by frame, so the press comes as soon as a match exists; a kind that never appears
  // would keep this loop running.
  while (!find()) vi.advanceTimersToNextFrame();
  find()?.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
}

const endings = () =>
  vi
    .mocked(track)
    .mock.calls.flatMap(([event, details]) => (event === "wait_game" ? [details] : []));

test("a game in play stays above the result for four seconds", async () => {
  const screen = await waitUntilGame();
  press(":not(.is-gold)");
  await expect.element(screen.getByText("Счёт 1")).toBeVisible();
  vi.advanceTimersByTime(17_000);
  await screen.rerender(RESULT);

  const dialog = screen.getByRole("dialog", { name: "Разбор готов" });
  await expect.element(dialog.getByRole("button", { name: "Смотреть" })).toHaveFocus();
  await expect.element(dialog.getByText("Счёт 1")).toBeVisible();
  vi.advanceTimersByTime(3900);
  await expect.element(dialog).toBeVisible();
  // 3900 + 100 ms make the four seconds, after which the dialog goes by itself and the ending is
  // reported as "idle".
  vi.advanceTimersByTime(100);
  await expect.element(dialog).not.toBeInTheDocument();
  expect(endings()).toEqual([
    {
      trainer: "diagnosis",
      started: true,
      pops: 1,
      played_after_ready_ms: 0,
      opened_result_via: "idle",
    },
  ]);
});

test("a game that nobody touched makes way for the result at once", async () => {
  const screen = await waitUntilGame();
  await screen.rerender(RESULT);
  expect(screen.getByRole("dialog").elements()).toEqual([]);
  expect(endings()).toMatchObject([{ opened_result_via: "auto" }]);
});

test("a clean word costs a point and says why, a new best score is kept", async () => {
  localStorage.setItem("sanvel.wait-game.best.v1", "1");
  vi.spyOn(Math, "random").mockReturnValueOnce(0.1).mockReturnValue(0.5);
  const screen = await waitUntilGame();
  press(".is-gold");
  await expect.element(screen.getByText("Это чистое слово — его оставляем")).toBeVisible();
  vi.advanceTimersByTime(1600);
  await expect
    .element(screen.getByText("Это чистое слово — его оставляем"))
    .not.toBeInTheDocument();

  // The gold word can't have taken the score below zero: it stays 0, then two pops make 1 and 2.
  // The first only equals the kept best of 1, so storage changes with the second.
  press("");
  expect(localStorage.getItem("sanvel.wait-game.best.v1")).toBe("1");
  press("");
  await expect.element(screen.getByText("Рекорд 2")).toBeVisible();
  expect(localStorage.getItem("sanvel.wait-game.best.v1")).toBe("2");
});

// The last one here: from now on this page has no game.
test("a hidden game gives the steps their place back, and later waits have none", async () => {
  const screen = await waitUntilGame();
  await screen.getByRole("button", { name: "Скрыть игру" }).click();
  await expect.element(screen.getByText("Слушаем запись")).toBeVisible();
  await screen.unmount();

  const next = await render(WAIT);
  vi.advanceTimersByTime(10_000);
  await expect.element(next.getByText("Слушаем запись")).toBeVisible();
  expect(next.getByText(TITLE).elements()).toEqual([]);
});

/*
 * Runs the boot stage in a real browser and checks what it shows while loading and in which ways
 * it leaves. The window's flying and landed events are gathered in one list, emptied before each
 * test, so that their order and number can be compared. Where time matters, the clock and the
 * timers are held while animation frames go on, since the stage ends its waits by the clock but
 * looks for its target frame by frame. Tests that need a place for the mark put one into the page
 * themselves.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { updateDeviceSettings } from "../../core/device/settings";
import { holdFrames } from "../../core/util/testing";
import "../tokens.css";
import "../base.css";
import { BootStage } from "./BootStage";
import { plugInLaunchHaptic } from "./launch-haptic";
import { BOOT_MARK_FLYING_EVENT, BOOT_MARK_LANDED_EVENT, markFlight } from "./mark-flight";

const raised: string[] = [];
/**
 * One function serves both events. It is also the same one each time, so registering it again
 * before the next test adds no second listener.
 */
const note = ({ type }: Event) => void raised.push(type);

beforeEach(() => {
  raised.length = 0;
  for (const name of [BOOT_MARK_FLYING_EVENT, BOOT_MARK_LANDED_EVENT]) {
    window.addEventListener(name, note);
  }
});
afterEach(() => {
  vi.useRealTimers();
  // Put back here rather than in the test itself, so that a failing test can't leave the later
  // ones without motion.
  updateDeviceSettings({ reduceMotion: false });
  // A place left behind would give the mark of the next test somewhere to fly.
  document.querySelector("[data-wow-mark]")?.remove();
});

/** Frames go on, and no time passes. */
const holdClock = () =>
  vi.useFakeTimers({
    toFake: ["Date", "setTimeout", "clearTimeout", "setInterval", "clearInterval"],
  });

/** The stage would fade away meanwhile, if its frames take long. */
function holdFading() {
  const style = document.createElement("style");
  // A paused animation doesn't end, so the stage can't finish through its fade while this rule
  // stands.
  style.textContent = ".boot-stage { animation-play-state: paused !important }";
  document.head.append(style);
  // Covers a test that fails before it lets go; removing the element twice does no harm.
  onTestFinished(() => style.remove());
  return { letGo: () => style.remove() };
}

const shift = () =>
  document.querySelector<HTMLElement>(".launch-mark__fill i")?.style.transform ?? "";

test("the bird fills with light from step to step", async () => {
  const screen = await render(<BootStage step="signin" />);
  // The step "signin" fills 0.34, so 0.66 is missing and the light stands 66% to the left.
  await vi.waitFor(() => expect(shift()).toBe("translateX(-66%)"));
  await screen.rerender(<BootStage step="bootstrap" edgeProgress />);
  await vi.waitFor(() => expect(shift()).toBe("translateX(-28%)"));
  await expect
    .element(screen.getByRole("progressbar", { name: "Загрузка" }))
    .toHaveAttribute("aria-valuenow", "72");

  // The step is still "bootstrap", but any phase other than "loading" counts as the full mark,
  // hence a shift of 0%.
  await screen.rerender(<BootStage step="bootstrap" phase="ready" saved />);
  await vi.waitFor(() => expect(shift()).toBe("translateX(0%)"));
  await expect.element(screen.getByText("Открываем сохранённое")).toBeInTheDocument();
});

test("after eight seconds the stage admits that the connection is slow, anew for each attempt", async () => {
  holdClock();
  const onRetry = vi.fn();
  const screen = await render(<BootStage step="bootstrap" onRetry={onRetry} />);
  const slow = screen.getByText("Связь медленная. Ещё пробуем…");
  await vi.advanceTimersByTimeAsync(7900);
  expect(slow.query()).toBeNull();
  // Together 8300 ms, which is past the limit of 8000 by more than the 250 ms period that the
  // stage hands to its wait.
  await vi.advanceTimersByTimeAsync(400);
  await expect.element(slow).toBeInTheDocument();
  await screen.getByRole("button", { name: "Повторить" }).click();
  expect(onRetry).toHaveBeenCalledOnce();

  // The click only calls the mock. It is the changed attempt number that takes the notice back and
  // starts the eight seconds again.
  await screen.rerender(<BootStage step="bootstrap" onRetry={onRetry} attempt={1} />);
  expect(slow.query()).toBeNull();
  await vi.advanceTimersByTimeAsync(8300);
  await expect.element(slow).toBeInTheDocument();
});

test("the mark flies to its place on the first screen", async () => {
  holdClock();
  holdFading();
  document.body.insertAdjacentHTML(
    "beforeend",
    '<i data-wow-mark style="position:fixed;left:20px;top:30px;width:66px;height:70px"></i>',
  );
  const listeners = { onFading: vi.fn(), onExited: vi.fn() };
  const screen = await render(<BootStage step="bootstrap" />);
  await screen.rerender(<BootStage step="ready" phase="ready" {...listeners} />);

  const stage = screen.container.querySelector("main") as HTMLElement;
  await expect.element(stage).toHaveClass("is-handoff");
  // The place is 66 px wide and the mark 132, so the scale is 66 / 132, written with four
  // decimals.
  expect(stage.style.getPropertyValue("--boot-fly-s")).toBe("0.5000");
  expect(raised).toEqual([BOOT_MARK_FLYING_EVENT]);
  expect(listeners.onFading).toHaveBeenCalledOnce();
  expect(listeners.onExited).not.toHaveBeenCalled();
  // Past the 440 ms of the flight but well before the 1600 ms limit, so it is the landing that
  // ends the stage.
  await vi.advanceTimersByTimeAsync(500);
  await vi.waitFor(() => expect(listeners.onExited).toHaveBeenCalledOnce());
  expect(raised).toEqual([BOOT_MARK_FLYING_EVENT, BOOT_MARK_LANDED_EVENT]);
});

test("without a place for the mark the stage fades, and the landing event comes at its start and end", async () => {
  holdClock();
  const fading = holdFading();
  const listeners = { onFading: vi.fn(), onExited: vi.fn() };
  await render(<BootStage step="ready" phase="ready" {...listeners} />);
  // Uses up the 300 ms in which the stage looks for a place. The next frame then gives up and
  // raises the first landing event, while the paused fade keeps the stage from finishing.
  vi.advanceTimersByTime(300);
  await vi.waitFor(() => expect(raised).toEqual([BOOT_MARK_LANDED_EVENT]));
  // Now the animation can end, and its end calls finish, which raises the event a second time.
  fading.letGo();
  await vi.waitFor(() => expect(listeners.onExited).toHaveBeenCalledOnce());
  expect(listeners.onFading).toHaveBeenCalledOnce();
  expect(raised).toEqual([BOOT_MARK_LANDED_EVENT, BOOT_MARK_LANDED_EVENT]);
});

test("a stage that has faded away before its first frame starts no flight", async () => {
  holdFrames();
  document.body.insertAdjacentHTML("beforeend", '<i data-wow-mark style="width:66px">•</i>');
  const onExited = vi.fn();
  await render(<BootStage step="ready" phase="ready" onExited={onExited} />);
  await vi.waitFor(() => expect(onExited).toHaveBeenCalledOnce());
  // The held first frame comes only now. It finds the exit already ended and returns before it
  // looks for the place, though there is one.
  vi.advanceTimersToNextFrame();
  expect(raised).toEqual([BOOT_MARK_LANDED_EVENT]);
});

test("for those who want less motion nothing flies, and the stage is gone at once", async () => {
  holdClock();
  updateDeviceSettings({ reduceMotion: true });
  document.body.insertAdjacentHTML("beforeend", '<i data-wow-mark style="width:66px">•</i>');
  const onExited = vi.fn();
  await render(<BootStage step="ready" phase="ready" onExited={onExited} />);
  // The clock stands, so the 1600 ms limit can't be what ends the stage.
  await expect.poll(() => onExited.mock.calls.length).toBe(1);
  expect(raised).toEqual([BOOT_MARK_LANDED_EVENT]);
});

test("the phone's pulse plays with the stage and stops with it", async () => {
  const haptic = { playLaunchHaptic: vi.fn(), stopLaunchHaptic: vi.fn() };
  // Has to come before the render, because the stage asks for the module as soon as it is mounted.
  plugInLaunchHaptic(async () => haptic);
  const screen = await render(<BootStage step="signin" />);
  // Loading is asynchronous. If the stage were taken away before this, the pulse would never
  // start.
  await vi.waitFor(() => expect(haptic.playLaunchHaptic).toHaveBeenCalledOnce());
  await screen.unmount();
  expect(haptic.stopLaunchHaptic).toHaveBeenCalledOnce();
});

test("a mark that has no size yet can't fly", () => {
  const box = { left: 100, top: 200, width: 132, height: 140 };
  const place = { left: 20, top: 30, width: 66, height: 70 };
  // The centres are (166, 270) and (53, 65), which makes the move -113 and -205; 66 / 132 makes
  // the scale.
  expect(markFlight(box, place)).toEqual({ x: -113, y: -205, scale: 0.5 });
  expect(markFlight(box, { ...place, width: 0 })).toBeNull();
});

/*
 * Checks the wait screen on a fake clock that starts at a fixed moment. Each test opens a wait
 * through one helper, then moves time or passes new props, and reads the step statuses, notes and
 * buttons from the page. Together they pin down that steps don't go back within one take, and that
 * a long, queued or abandoned wait says so.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import type { WaitV11Props } from "./props";
import { WaitV11 } from "./WaitV11";

const START = 1_700_000_000_000;

beforeEach(() => {
  vi.useFakeTimers({ toFake: ["Date", "setTimeout", "clearTimeout"], now: START });
});
afterEach(() => {
  vi.useRealTimers();
});

/**
 * Sets stage to null, so the steps go by time unless a test names a stage.
 */
const draw = (props: Partial<WaitV11Props>) => (
  <WaitV11 trainer="impromptu" kind="voice" stage={null} startedAt={START} {...props} />
);

async function openWait(props: Partial<WaitV11Props> = {}) {
  const screen = await render(draw(props));
  const steps = screen.getByRole("listitem");
  return {
    screen,
    /** "готово", "сейчас" or nothing, from the first step to the last. */
    statuses: () => steps.elements().map((step) => step.textContent?.split(" — ")[1] ?? ""),
    // Starts again from the defaults of draw: props given earlier are dropped unless they are
    // repeated, while the component keeps its state.
    change: (next: Partial<WaitV11Props>) => screen.rerender(draw(next)),
  };
}

test("steps follow the time, and no answer of the server takes one back", async () => {
  const { statuses, change } = await openWait();
  expect(statuses()).toEqual(["сейчас", "", ""]);
  vi.advanceTimersByTime(5000);
  await vi.waitFor(() => expect(statuses()).toEqual(["готово", "сейчас", ""]));
  vi.advanceTimersByTime(9000);
  await vi.waitFor(() => expect(statuses()).toEqual(["готово", "готово", "сейчас"]));

  await change({ stage: "analyzing" });
  expect(statuses()).toEqual(["готово", "готово", "сейчас"]);
  // Another start means another take, so the reached steps are forgotten: at 14 s on the clock
  // this take is 0 ms old.
  await change({ startedAt: START + 14_000 });
  expect(statuses()).toEqual(["сейчас", "", ""]);
});

test("what takes longer than it should is said, and a queued take goes on without its screen", async () => {
  const { screen, change } = await openWait({ trainer: "erudition" });
  await expect.element(screen.getByText("обычно до полуминуты")).toBeVisible();
  vi.advanceTimersByTime(46_000);
  await expect.element(screen.getByText("Разбор идёт дольше обычного.")).toBeVisible();

  await change({ trainer: "diagnosis", stage: "queued" });
  // No longer queued, yet the note still invites to leave, because the screen remembers that the
  // take was queued once.
  await change({ trainer: "diagnosis", stage: "analyzing" });
  await expect.element(screen.getByText("Можно выйти — пришлём уведомление.")).toBeVisible();
});

test("a clock that is set back leaves nobody before a wait without a word", async () => {
  // The clock is an hour before the start, so the elapsed time is held at 0. The timer takes the
  // shorter of 5000 ms left to the mark and 3,605,000 ms left by the clock, and the steps still
  // move on.
  vi.setSystemTime(START - 3_600_000);
  const { screen, statuses } = await openWait({ trainer: "erudition" });
  vi.advanceTimersByTime(5000);
  await vi.waitFor(() => expect(statuses()).toEqual(["готово", "сейчас", ""]));
  vi.advanceTimersByTime(41_000);
  await expect.element(screen.getByText("Разбор идёт дольше обычного.")).toBeVisible();
});

test("the first words are quoted", async () => {
  const { screen } = await openWait({ firstHeard: " Я, б***, готов " });
  await expect.element(screen.getByText("«Я, б***, готов»")).toBeVisible();
  await expect
    .element(screen.getByRole("status"))
    .toHaveTextContent("Слушаем запись. Первое, что услышали: Я, б***, готов");
});

test("a wait that was given up can be looked after by those who know how", async () => {
  const onCheck = vi.fn();
  const { screen, change } = await openWait({ deferred: "timeout", onCheck });
  await screen.getByRole("button", { name: "Проверить результат" }).click();
  expect(onCheck).toHaveBeenCalledOnce();
  await change({ deferred: "timeout", onCheck, checking: true });
  await expect.element(screen.getByRole("button", { name: "Проверяем…" })).toBeDisabled();
  // Still deferred, but without onCheck there is nothing to call, so no button is offered.
  await change({ deferred: "timeout" });
  expect(screen.getByRole("button").elements()).toEqual([]);
});

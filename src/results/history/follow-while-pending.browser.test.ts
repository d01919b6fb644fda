/*
 * Checks when the follower looks, when it backs off and when it pauses, on a faked clock in a real
 * document. The helper starts a follower with scripted outcomes and notes the time of each look,
 * and the tests then move the clock or send the event of a return.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { followWhilePending, type Look } from "./follow-while-pending";

let stop = () => {};

beforeEach(() => {
  // Only these are faked; promises stay real, so the async way of advancing is needed for a look
  // to finish and set the next timer.
  vi.useFakeTimers({ toFake: ["Date", "setTimeout", "clearTimeout"] });
});
afterEach(() => {
  // Has to come before the real timers return, because it clears a faked one. It also takes the
  // listeners off the document, which the next test shares.
  stop();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

function follow(...outcomes: Look[]) {
  const looksAt: number[] = [];
  const look = vi.fn(async () => {
    looksAt.push(Date.now());
    // Once the scripted outcomes run out, there is always something pending.
    return outcomes.shift() ?? "pending";
  });
  const onPause = vi.fn();
  stop = followWhilePending({ look, onPause });
  const gaps = () => looksAt.slice(1).map((time, index) => time - Number(looksAt[index]));
  return { look, onPause, gaps };
}

const comeBack = () => document.dispatchEvent(new Event("visibilitychange"));

test("somebody who watches gets news every four seconds, for two minutes", async () => {
  const { look, onPause } = follow();
  await vi.advanceTimersByTimeAsync(119_999);
  // Looks at 0, 4, 8 and so on up to 116 seconds make 30. The timer due at 120 seconds finds the
  // window closed and pauses instead.
  expect(look).toHaveBeenCalledTimes(30);
  expect(onPause).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(onPause).toHaveBeenLastCalledWith(true);
  expect(look).toHaveBeenCalledTimes(30);

  comeBack();
  expect(onPause).toHaveBeenLastCalledWith(false);
  expect(look).toHaveBeenCalledTimes(31);
  // Half a second is within the 750 ms in which a second event counts as the same return.
  await vi.advanceTimersByTimeAsync(500);
  comeBack();
  expect(look).toHaveBeenCalledTimes(31);
});

test("a server in trouble is asked less and less, and as before once it answers", async () => {
  const { gaps } = follow("failed", "failed", "failed", "pending", "settled");
  await vi.advanceTimersByTimeAsync(100_000);
  // The wait doubles from 4 seconds with each failure: 8, 16, then 32 cut to 30. "pending" resets
  // it to 4, and "settled" ends the looking.
  expect(gaps()).toEqual([8000, 16_000, 30_000, 4000]);
});

test("a hidden page doesn't ask for news, and does so at once when it is back", async () => {
  const hidden = vi.spyOn(document, "hidden", "get").mockReturnValue(true);
  const { look } = follow();
  await vi.advanceTimersByTimeAsync(30_000);
  expect(look).not.toHaveBeenCalled();
  hidden.mockReturnValue(false);
  comeBack();
  expect(look).toHaveBeenCalledOnce();
});

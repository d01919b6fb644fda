/*
 * Covers the two halves of signing out: the one current handler with its listeners, and the tasks
 * that are waited for within a limit.
 */
import { afterEach, expect, test, vi } from "vitest";
import {
  getSignOutHandler,
  registerSignOutTask,
  runSignOutTasks,
  setSignOutHandler,
  subscribeSignOutHandler,
} from "./sign-out";

afterEach(() => {
  vi.useRealTimers();
});

test("clearing an old sign-out handler leaves the newer one", () => {
  const listener = vi.fn();
  const unsubscribe = subscribeSignOutHandler(listener);
  const [first, second] = [vi.fn(), vi.fn()];

  const clearFirst = setSignOutHandler(first);
  const clearSecond = setSignOutHandler(second);
  clearFirst();
  expect(getSignOutHandler()).toBe(second);
  // Two for the two handlers set; `clearFirst` found another handler in place and changed nothing.
  expect(listener).toHaveBeenCalledTimes(2);

  clearSecond();
  expect(getSignOutHandler()).toBeNull();
  expect(listener).toHaveBeenCalledTimes(3);
  unsubscribe();
});

test("signing out waits for its tasks, failed ones included, and at most three seconds", async () => {
  vi.useFakeTimers();
  const hasFinished = vi.fn();
  // Throws at once instead of rejecting; the async wrapper around each task turns that into a
  // rejection.
  const removeFailing = registerSignOutTask(() => {
    throw new Error("offline");
  });
  await runSignOutTasks();
  // The limit's timer must not outlive tasks that settled early.
  expect(vi.getTimerCount()).toBe(0);

  const removeEndless = registerSignOutTask(() => new Promise(() => {}));
  void runSignOutTasks().then(hasFinished);
  await vi.advanceTimersByTimeAsync(2999);
  expect(hasFinished).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(hasFinished).toHaveBeenCalledOnce();

  removeFailing();
  removeEndless();
});

/*
 * Checks three helpers around the start of the app: the boot measurement, the notice about a
 * guest's progress and the background retries. The retry tests move a faked clock and count how
 * often the task was called.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { markBootReady, markBootStart } from "./boot-marks";
import { markGuestSaved, subscribeGuestSaved, takeGuestSavedNotice } from "./guest-saved";
import { retryInBackground } from "./retry-in-background";
import { memoryStorage } from "./util/testing";

beforeEach(() => {
  // Just the time-outs are faked, so that performance keeps real time for the boot measurement.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
});
afterEach(() => {
  vi.useRealTimers();
});

test("the console says how long the start took", () => {
  const info = vi.spyOn(console, "info").mockImplementation(() => {});
  performance.clearMarks();
  // With no start mark, measuring throws inside and yields null, so nothing is printed.
  markBootReady("bootstrap");
  expect(info).not.toHaveBeenCalled();

  markBootStart();
  markBootReady("warm_cache");
  const record = { durationMs: expect.any(Number), source: "warm_cache" };
  expect(info).toHaveBeenCalledExactlyOnceWith("[sanvel.boot]", record);
});

test("the word that a guest's progress was kept is given once", () => {
  const storage = memoryStorage();
  vi.stubGlobal("sessionStorage", storage);
  const listener = vi.fn();
  subscribeGuestSaved(listener);

  markGuestSaved();
  expect(takeGuestSavedNotice()).toBe("saved");
  expect(takeGuestSavedNotice()).toBeNull();
  markGuestSaved("signedIn");
  expect(takeGuestSavedNotice()).toBe("signedIn");
  // Two marks, two calls: taking the notice does not tell the listener.
  expect(listener).toHaveBeenCalledTimes(2);

  // An unknown value is not handed out, and it stays in the storage.
  storage.setItem("sanvel.native.guestSaved", "maybe");
  expect(takeGuestSavedNotice()).toBeNull();
  expect(storage.getItem("sanvel.native.guestSaved")).toBe("maybe");
});

test("a background task is tried nine times within four minutes", async () => {
  const task = vi.fn().mockRejectedValue({ status: 500 });
  retryInBackground(task);
  const attemptsAfter = async (seconds: number) => {
    await vi.advanceTimersByTimeAsync(seconds * 1000);
    return task.mock.calls.length;
  };
  expect(await attemptsAfter(0)).toBe(1);
  expect(await attemptsAfter(2)).toBe(2);
  // The clock now stands at 60 s with six tries made. At 239 s there are eight, and by 1239 s a
  // ninth but no tenth.
  expect(await attemptsAfter(4 + 8 + 16 + 30)).toBe(6);
  expect(await attemptsAfter(179)).toBe(8);
  expect(await attemptsAfter(1000)).toBe(9);
});

test("a refused sign-in ends the tries, and so does whoever began them", async () => {
  const refused = vi.fn().mockRejectedValue({ status: 403 });
  const failing = vi.fn().mockRejectedValue(new Error("offline"));
  retryInBackground(refused);
  // Even an empty list of delays leaves a second try within the first minute. After the cancel,
  // ten more minutes add none.
  const cancel = retryInBackground(failing, { delays: [] });
  await vi.advanceTimersByTimeAsync(60_000);
  cancel();
  await vi.advanceTimersByTimeAsync(600_000);
  expect(refused).toHaveBeenCalledOnce();
  expect(failing).toHaveBeenCalledTimes(2);
});

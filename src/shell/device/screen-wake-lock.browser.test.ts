/*
 * Checks in a browser how holders share one screen lock: how it is taken, lost, asked for again
 * and given back. The browser's lock and the shell's switch are both fakes, and `locks` collects
 * what was handed out, in order. The module keeps its state between calls, so it is reset after
 * each test.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { getNativeShellPlugin } from "../../core/host/shell-plugin";
import { track } from "../../core/telemetry/queue";
import {
  acquireScreenWakeLock,
  releaseScreenWakeLock,
  resetScreenWakeLockForTests,
  screenWakeLockStatus,
} from "./screen-wake-lock";

vi.mock("../../core/host/shell-plugin", { spy: true });
vi.mock("../../core/telemetry/queue", { spy: true });

/**
 * Fires `release` as the browser's own lock does, so a loss that the holder didn't ask for can be
 * heard.
 */
class Lock extends EventTarget {
  released = false;
  async release() {
    this.released = true;
    this.dispatchEvent(new Event("release"));
  }
}

let locks: Lock[] = [];
const request = vi.fn<() => Promise<Lock>>();
const setKeepAwake = vi.fn();
const switched = () => setKeepAwake.mock.calls.map(([{ enabled }]) => enabled);
/**
 * `configurable` lets the property be defined anew for another test.
 */
const offer = (wakeLock: unknown) =>
  Object.defineProperty(navigator, "wakeLock", { configurable: true, value: wakeLock });
const becomes = (status: string) =>
  expect.poll(screenWakeLockStatus, { timeout: 10_000 }).toBe(status);

beforeEach(() => {
  locks = [];
  request.mockReset().mockImplementation(async () => {
    const lock = new Lock();
    locks.push(lock);
    return lock;
  });
  offer({ request });
  vi.mocked(getNativeShellPlugin).mockReturnValue({ setKeepAwake: setKeepAwake.mockReset() });
  vi.mocked(track).mockReset().mockReturnValue();
});
afterEach(resetScreenWakeLockForTests);

test("the screen stays on until the last holder leaves, and again after every break", async () => {
  acquireScreenWakeLock({ native: false });
  expect(switched()).toEqual([]);
  acquireScreenWakeLock();
  await becomes("active");

  window.dispatchEvent(new Event("pagehide"));
  expect([screenWakeLockStatus(), locks[0]?.released]).toEqual(["suspended", true]);
  window.dispatchEvent(new Event("pageshow"));
  await becomes("active");

  // Here the lock is lost while the page stays, and a new one must come without any call from a
  // holder.
  await locks[1]?.release();
  expect(screenWakeLockStatus()).toBe("suspended");
  await becomes("active");

  releaseScreenWakeLock();
  // The holder that wanted the shell's switch has left, so the switch is off, while the browser's
  // lock stays for the first holder.
  expect([switched(), locks[2]?.released]).toEqual([[true, false, true, false], false]);
  releaseScreenWakeLock({ native: false });
  expect([screenWakeLockStatus(), locks[2]?.released]).toEqual(["idle", true]);
  expect(track).toHaveBeenCalledOnce();
});

test("a lock that comes after its holder has left is given back", async () => {
  acquireScreenWakeLock();
  releaseScreenWakeLock();
  acquireScreenWakeLock();
  await becomes("active");
  // The first request was answered after its holder had gone, so that lock is released and the
  // second one stays.
  expect(locks.map(({ released }) => released)).toEqual([true, false]);
});

test("a refusal is tried again on three real gestures, and anew after a return", async () => {
  request.mockRejectedValue(new Error("not allowed"));
  acquireScreenWakeLock();
  await becomes("refused");
  // A click made by script is not a real gesture and must not cause a request.
  document.body.click();
  expect(request).toHaveBeenCalledOnce();

  await userEvent.keyboard("abcde");
  // Five keys bring three further requests: 1 + 3 = 4. The return below makes the fifth, and one
  // key after it the sixth.
  expect(request).toHaveBeenCalledTimes(4);
  expect(vi.mocked(track).mock.calls).toMatchObject([
    ["screen_wake_lock", { status: "refused", via: "gesture" }],
  ]);

  document.dispatchEvent(new Event("visibilitychange"));
  await becomes("refused");
  await userEvent.keyboard("a");
  expect(request).toHaveBeenCalledTimes(6);
});

test("without the browser's lock the shell's switch still works, also after it failed once", async () => {
  offer(undefined);
  setKeepAwake.mockImplementationOnce(() => {
    throw new Error("busy");
  });
  acquireScreenWakeLock();
  acquireScreenWakeLock();
  // The first call threw but is still recorded, so two `true` values show that the second holder
  // tried the switch again.
  expect([screenWakeLockStatus(), switched()]).toEqual(["unsupported", [true, true]]);
  expect(track).toHaveBeenCalledOnce();
});

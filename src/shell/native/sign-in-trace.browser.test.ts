/*
 * Checks that sign-in records wait for a session, are sent once and stay when sending fails. The
 * shell's plugin and the telemetry calls are mocks, and fake timers move the clock, so the
 * expected step text can be worked out to the millisecond.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { NativeSessionPlugin } from "../../core/session/native-bridge";
import { clearCurrentSession, setCurrentSession } from "../../core/session/scope";
import { telemetryCalls } from "../../core/telemetry/calls";
import type { ClientIssue } from "../../core/telemetry/issues";
import { flushSignInTraces, startSignInTrace } from "./sign-in-trace";

const recordClientIssue = vi.fn(async (_token: string, _issue: ClientIssue) => {});

/**
 * A time below zero is raised to 0 by the reader.
 */
const peekSignInTrace = vi.fn(async () => ({ steps: [{ stage: "sheet", atMs: -3 }] }));
/**
 * Becomes "n.grant@40:200/12ms": the time is rounded, then come the status and the duration.
 */
const takeSignInTrace = vi.fn(async () => ({
  steps: [{ stage: "grant", atMs: 40.4, status: 200, ms: 12 }],
}));
const plugin = () => ({ peekSignInTrace, takeSignInTrace }) as unknown as NativeSessionPlugin;
const signIn = () =>
  setCurrentSession({ provider: "native", accountId: "a", accessToken: "t", expiresIn: 900 });

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  telemetryCalls.plugIn(async () => ({ recordClientIssue, recordUserBehaviors: vi.fn() }));
});
afterEach(() => {
  vi.useRealTimers();
  clearCurrentSession();
});

test("a slow sign-in is reported at 20 s and at its end, after somebody has signed in", async () => {
  // The "!" is stripped from the provider, so the messages below say "apple".
  const trace = startSignInTrace("apple!", plugin);
  trace.mark("native_call_start");
  // Reaches the slow limit exactly, so the slow record is made before the failure is marked.
  await vi.advanceTimersByTimeAsync(20_000);
  trace.mark("failed", { ms: 7, errorCode: "NO NET" });
  await trace.end("failed", "NO NET", "gate/1");
  expect(recordClientIssue).not.toHaveBeenCalled();

  signIn();
  await flushSignInTraces();
  const issues = recordClientIssue.mock.calls.map(([, issue]) => issue);
  expect(issues.map(({ message }) => message)).toEqual([
    "native_sign_in_step: apple/slow",
    "native_sign_in_step: apple/failed",
  ]);
  // The space in "NO NET" and the slash in "gate/1" are dropped, since a slash separates details.
  expect(issues[1]?.context).toMatchObject({
    stage: "failed",
    errorCode: "NONET",
    staleSite: "gate1",
    steps: "tap@0|native_call_start@0|failed@20000:7ms/NONET|n.grant@40:200/12ms",
  });
  // What was sent has left the storage, so the count stays at two.
  await flushSignInTraces();
  expect(recordClientIssue).toHaveBeenCalledTimes(2);
});

test("what could not be sent waits, at most thirty of them", async () => {
  // Of way0 to way30 the oldest, way0, falls out.
  for (let attempt = 0; attempt < 31; attempt += 1) {
    await startSignInTrace(`way${attempt}`, plugin).end("ok");
  }
  signIn();
  // The first one sent, way1, fails and stays while the other 29 go out; the next flush sends it
  // alone.
  recordClientIssue.mockRejectedValueOnce(new Error("offline"));
  await flushSignInTraces();
  expect(recordClientIssue).toHaveBeenCalledTimes(30);
  await flushSignInTraces();
  expect(recordClientIssue.mock.lastCall?.[1].message).toBe("native_sign_in_step: way1/ok");
});

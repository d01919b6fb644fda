/*
 * Runs the polling hook in a real browser page against a fake network, as a trainer's screen would
 * use it. Tests prepare what an earlier visit left in `localStorage`, open the screen with
 * `openTrainer`, and then follow the hook's state, its callbacks and the paths it requested.
 * Requests and renders finish in their own time, so most results are awaited with `expect.poll`.
 * Signing in comes first, because stored takes are kept by account.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import type { CoachSession } from "../../api/schemas/coach-session";
import { fakeNetwork } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import { writeQueuedTakeIds } from "../offline/offline-take-list";
import { analysisWith } from "../testing";
import { type CoachAttempt, readCoachAttempt, writeCoachAttempt } from "./coach-attempt";
import { writeQueuedCoachSession } from "./queued-session";
import { useCoachAttemptPoll } from "./use-coach-attempt-poll";

const SESSION_ID = "8a1b7a5e-00aa-4000-8000-000000000001";
const TAKE_ID = "8a1b7a5e-00aa-4000-8000-000000000002";
const SESSION: CoachSession = {
  sessionId: SESSION_ID,
  scenarioId: "impromptu",
  status: "running",
  transcript: null,
  analysis: null,
};

const attemptOf = (startedAt: number): CoachAttempt => ({
  clientSessionId: TAKE_ID,
  scenarioId: "impromptu",
  startedAt,
  mode: "voice",
});

// This is the browser's own storage, and a take left by one test would be found again by the next.
beforeEach(() => localStorage.clear());

/** The screen of a trainer that waits for its take. */
async function openTrainer(token: string, session: CoachSession | null = SESSION) {
  // Reads `session` at each request, so `say` changes the later replies; null stands for a server
  // that doesn't know the take.
  const calls = fakeNetwork(() => (session ? Response.json({ session }) : 404));
  const outcomes = {
    onReady: vi.fn(),
    onFailed: vi.fn(),
    onUnavailable: vi.fn(),
    onMissing: vi.fn(),
  };
  const scenarioId = "impromptu";
  // The token is an argument of the rendered callback, so `rerender` can switch the account
  // without opening a new screen.
  const { result, rerender, unmount } = await renderHook((accessToken: string = token) =>
    useCoachAttemptPoll({ accessToken, scenarioId, ...outcomes }),
  );
  return {
    poll: result,
    rerender,
    unmount,
    outcomes,
    paths: () => calls.map(({ url }) => new URL(url, location.href).pathname),
    say: (next: CoachSession | null) => {
      session = next;
    },
  };
}

test("a take that was sent before a reload is found again, and ends with its analysis", async () => {
  const token = signIn("anna");
  writeCoachAttempt(token, attemptOf(Date.now()), "impromptu");
  const { poll, outcomes, paths, say } = await openTrainer(token);
  await expect.poll(() => poll.current.attempt?.sessionId).toBe(SESSION_ID);
  // The stored attempt has no session id yet, so it is looked up by the take's own. The set leaves
  // open how often that happened.
  expect(new Set(paths())).toEqual(new Set([`/v1/speech/sessions/by-client/${TAKE_ID}`]));

  const ready = { ...SESSION, status: "succeeded" as const, analysis: analysisWith({}) };
  say(ready);
  document.dispatchEvent(new Event("visibilitychange"));
  await expect.poll(() => outcomes.onReady.mock.calls.length).toBe(1);
  expect(outcomes.onReady.mock.calls[0]?.[0]).toEqual(ready);
  // The monitor saves null before it calls `onReady`, so the stored take is already gone here. The
  // hook's state may need one more render.
  expect(readCoachAttempt(token, "impromptu")).toBeNull();
  await expect.poll(() => poll.current.attempt).toBeNull();
});

test("a renewed sign-in leaves the wait alone, another account ends it", async () => {
  const token = signIn("anna");
  const { poll, rerender, paths } = await openTrainer(token);
  poll.current.begin(attemptOf(Date.now()), { awaitAck: true });
  await rerender(signIn("anna"));
  expect(poll.current.attempt?.clientSessionId).toBe(TAKE_ID);
  // `awaitAck` keeps the server from being asked, and the rerender must not start a poll either.
  expect(paths()).toEqual([]);

  await rerender(signIn("boris"));
  expect(poll.current.attempt).toBeNull();
  // Leaving the account ends the wait on the screen only: the take stays stored under the first
  // account for its next visit.
  expect(readCoachAttempt(token, "impromptu")?.clientSessionId).toBe(TAKE_ID);
});

test("a take that an earlier version noted without its start has waited long enough", async () => {
  const token = signIn("anna");
  // There is no stored attempt here, just this reference. Its kind is server, so the request goes
  // by session id, and a start 120 s ago makes the wait a long one at once.
  writeQueuedCoachSession("impromptu", { kind: "server", id: SESSION_ID }, Date.now() - 120_000);
  const { poll, paths } = await openTrainer(token);
  await expect.poll(() => poll.current.deferred).toBe("timeout");
  expect(paths()).toEqual([`/v1/speech/sessions/${SESSION_ID}`]);
});

test("a take is lost only when it is neither with the coach nor on this device", async () => {
  // Only the date is faked. Timers and requests run as usual, while the test can move the clock
  // that the monitor reads.
  vi.useFakeTimers({ toFake: ["Date"] });
  onTestFinished(() => void vi.useRealTimers());
  const token = signIn("anna");
  writeCoachAttempt(token, attemptOf(Date.now()), "impromptu");
  writeQueuedTakeIds("anna", [TAKE_ID]);
  const { poll, rerender, outcomes, paths } = await openTrainer(token, null);
  /** People look at the page again and again meanwhile. */
  const whileSeen = (count: () => number) =>
    expect.poll(() => {
      document.dispatchEvent(new Event("visibilitychange"));
      return count();
    });
  await whileSeen(() => paths().length).toBeGreaterThan(0);
  // Past the 10 s for which a recovered take may be unknown to the server, so from here on a 404
  // could make it missing.
  vi.setSystemTime(Date.now() + 11_000);
  // It looks once at a time, so a second look means that the first one is over.
  const enough = paths().length + 2;
  // With one request so far this waits for three: the second is sent after the jump, and the third
  // shows that its 404 was dealt with.
  await whileSeen(() => paths().length).toBeGreaterThanOrEqual(enough);
  expect(outcomes.onMissing).not.toHaveBeenCalled();
  expect(poll.current).toMatchObject({ connectionLost: false, isUnseen: false });

  // With the take no longer listed on the device, the same 404 now counts as a loss.
  writeQueuedTakeIds("anna", []);
  await rerender();
  expect(poll.current.isUnseen).toBe(true);
  // Stays at one call however often the page is looked at, since the monitor lets go of the take
  // before it reports it.
  await whileSeen(() => outcomes.onMissing.mock.calls.length).toBe(1);
});

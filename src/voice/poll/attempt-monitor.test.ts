/*
 * Drives the attempt monitor through whole waits on a fake clock, with a made-up server behind its
 * `fetch`. `follow` builds the pair: a test sets the reply with `say`, moves time with `wait`,
 * then reads when the server was asked, which callbacks ran, what was saved and the state shown
 * last. The clock starts at the take's own start, so poll times and elapsed time both count from
 * zero. A reply is picked at the moment the monitor asks, so `say` has to come before the poll it
 * is meant for.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { CoachSession, CoachSessionReply } from "../../api/schemas/coach-session";
import { ApiRequestError } from "../../core/api/errors";
import { slowAnswer } from "../../core/util/testing";
import { analysisWith } from "../testing";
import { createAttemptMonitor } from "./attempt-monitor";
import type { AttemptMonitorState, CoachAttempt } from "./coach-attempt";

const TAKE: CoachAttempt = {
  clientSessionId: "take-1",
  scenarioId: "impromptu",
  startedAt: 1_000_000,
  mode: "voice",
};
const SESSION: CoachSession = {
  sessionId: "session-1",
  scenarioId: "impromptu",
  status: "running",
  transcript: null,
  analysis: null,
};
const READY: Partial<CoachSession> = { status: "succeeded", analysis: analysisWith({}) };
/**
 * The monitor takes a 404 for a server that doesn't know the take yet, not for a lost connection,
 * and goes on asking.
 */
const UNKNOWN = new ApiRequestError(404, "", "COACH_SESSION_NOT_FOUND");

beforeEach(() => vi.useFakeTimers({ now: TAKE.startedAt }));
afterEach(() => vi.useRealTimers());

/** A monitor, and a server that says what the test says. */
function follow(first: Partial<CoachSession> | Error = UNKNOWN) {
  let answer: Partial<CoachSession> | Error | Promise<CoachSessionReply> = first;
  const polls: number[] = [];
  const outcomes: string[] = [];
  // Filled by the first `onChange`, so it holds nothing before `begin`.
  let state = {} as AttemptMonitorState;
  const save = vi.fn();
  const monitor = createAttemptMonitor({
    async fetch() {
      polls.push((Date.now() - TAKE.startedAt) / 1000);
      if (answer instanceof Error) throw answer;
      // A promise is handed on as it is, for the test to settle later; other replies are laid over
      // SESSION.
      return answer instanceof Promise ? answer : { session: { ...SESSION, ...answer } };
    },
    save,
    onChange: (next) => (state = next),
    onReady: (session) => outcomes.push(`ready ${session.sessionId}`),
    onFailed: ({ status }) => outcomes.push(status),
    onUnavailable: () => outcomes.push("unavailable"),
    onMissing: () => outcomes.push("missing"),
  });
  return {
    monitor,
    polls,
    outcomes,
    save,
    state: () => state,
    say: (next: typeof answer) => (answer = next),
    // Promises settle between the timers too, so `wait(0)` finishes a poll that has just begun
    // without moving the clock.
    wait: (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000),
  };
}

test("the server is asked at once, every 2.5 s, and every 10 s once the wait is long", async () => {
  const { monitor, polls, state, wait } = follow();
  monitor.begin(TAKE);
  await wait(7.6);
  expect(polls).toEqual([0, 2.5, 5, 7.5]);
  // Ticks fall on whole seconds, but a poll shows the time as well: the one at 7.5 s leaves 7500,
  // though the clock stands at 7600.
  expect(state()).toMatchObject({ stage: "uploading", elapsedMs: 7500, connectionLost: false });

  // 7.6 + 112 is 119.6 s, just short of a long wait. The poll at 120 s crosses the limit, so the
  // next delay is 10 s.
  await wait(112);
  expect(state().deferred).toBeNull();
  await wait(25);
  expect(state().deferred).toBe("timeout");
  expect(polls.slice(-3)).toEqual([120, 130, 140]);
});

test("people see how far the analysis is, and keep what was heard", async () => {
  const { monitor, state, say, wait } = follow({ status: "queued" });
  monitor.begin(TAKE);
  await wait(0);
  expect(state().stage).toBe("queued");

  const progress = { createdAt: "", updatedAt: null, completedAt: null, totalElapsedMs: 0 };
  const signs = { firstHeard: " Я за город ", wordsPerMinute: 120 };
  say({ progress: { ...progress, stage: "analyzing", ...signs } });
  await wait(2.5);
  say({ progress: { ...progress, stage: "analyzing" } });
  await wait(2.5);
  expect(state()).toMatchObject({
    stage: "analyzing",
    firstHeard: "Я за город",
    wordsPerMinute: 120,
  });

  // Neither is this take: another scenario, another session.
  say({ scenarioId: "diagnosis", status: "failed" });
  await wait(2.5);
  say({ sessionId: "session-2", status: "failed" });
  await wait(2.5);
  // Both replies say failed, yet `take` returns before it looks at the status. The second is
  // refused because the first poll already tied the take to session-1.
  expect(state()).toMatchObject({ stage: "analyzing", attempt: { sessionId: "session-1" } });
});

test("answer and poll race each other, and the take ends once", async () => {
  const { monitor, outcomes, save, state, say, wait } = follow();
  const late = slowAnswer<CoachSessionReply>();
  say(late.answer);
  monitor.begin(TAKE);
  expect(monitor.finish("take-2")).toBe(false);
  expect(monitor.finish("take-1")).toBe(true);
  // `finish` raised the generation while this poll was open, so its analysis is dropped.
  late.give({ session: { ...SESSION, ...READY } });
  await wait(10);
  expect(outcomes).toEqual([]);

  say(READY);
  monitor.begin(TAKE);
  await wait(0);
  expect(outcomes).toEqual(["ready session-1"]);
  // `take` calls `finish` itself before `onReady`, so the slower side gets false and can't end the
  // take again.
  expect(monitor.finish("take-1")).toBe(false);
  expect(state().attempt).toBeNull();
  expect(save).toHaveBeenLastCalledWith(null);
});

// SESSION has no analysis, so the bare success stops the polls but keeps the attempt; the other
// two clear it.
test.each([
  [{ status: "failed" }, "failed", true],
  [{ status: "cancelled" }, "cancelled", true],
  // Made, but not kept: the next visit asks once more.
  [{ status: "succeeded" }, "unavailable", false],
] as const)("%o ends the wait as %s", async (session, outcome, isOver) => {
  const { monitor, outcomes, polls, state, wait } = follow(session);
  monitor.begin(TAKE);
  await wait(30);
  expect(outcomes).toEqual([outcome]);
  expect(polls).toHaveLength(1);
  expect(state().attempt === null).toBe(isOver);
});

test("a lost connection is shown, and the take is still looked for", async () => {
  const { monitor, outcomes, state, say, wait } = follow(new ApiRequestError(504, "", "TIMEOUT"));
  monitor.begin(TAKE, { awaitAck: true });
  monitor.transportInterrupted();
  expect(state().connectionLost).toBe(true);
  // `awaitAck` held back the first poll, but `check` asks all the same, and after its failure the
  // next poll is due at 2.5 s.
  monitor.check();
  await wait(0);
  expect(state()).toMatchObject({ connectionLost: true, checking: false });
  say(READY);
  await wait(2.5);
  expect(outcomes).toEqual(["ready session-1"]);
});

test("a paused take is asked for only when somebody looks, until it is queued after all", async () => {
  const { monitor, polls, state, wait } = follow();
  monitor.begin(TAKE, { awaitAck: true });
  await wait(5);
  monitor.pause();
  await wait(20);
  expect(polls).toEqual([]);
  expect(state().deferred).toBe("network");
  monitor.check();
  await wait(20);
  // `check` asks at 5 + 20 = 25 s, and no poll follows while the monitor is stopped. `queued`
  // lifts that at 45 s, hence 47.5 and 50 below.
  expect(polls).toEqual([25]);

  monitor.queued("take-1", "session-1");
  expect(state()).toMatchObject({ deferred: null, stage: "queued" });
  await wait(5);
  expect(polls).toEqual([25, 47.5, 50]);
});

test("a take that was found after a reload is missing when the server never got it", async () => {
  const { monitor, outcomes, polls, wait } = follow();
  monitor.begin(TAKE, { recovered: true });
  await wait(9.9);
  expect(outcomes).toEqual([]);
  await wait(20);
  expect(outcomes).toEqual(["missing"]);
  // The 404 at 10 s is the first to come a full 10,000 ms after the recovery. `finish` then clears
  // the timers, so the rest of the wait adds no poll.
  expect(polls).toEqual([0, 2.5, 5, 7.5, 10]);

  // A known session id means the server did get the take, so a 404 no longer makes it missing.
  monitor.begin({ ...TAKE, sessionId: "session-1" }, { recovered: true });
  await wait(30);
  expect(outcomes).toEqual(["missing"]);
});

test("begun twice, a take keeps what is known of it, and a closed screen leaves it stored", async () => {
  const { monitor, polls, save, state, wait } = follow({ status: "queued" });
  monitor.begin(TAKE);
  await wait(0);
  // The held attempt wins over the given one; otherwise the session id and the first start would
  // be lost.
  monitor.begin({ ...TAKE, startedAt: TAKE.startedAt + 500 });
  const known = { ...TAKE, sessionId: "session-1" };
  expect(state().attempt).toEqual(known);
  await wait(0);

  monitor.dispose();
  // Ignored after `dispose`; otherwise session-3 would be saved over session-1 and polling would
  // start again.
  monitor.queued("take-1", "session-3");
  await wait(30);
  expect(polls).toHaveLength(2);
  expect(save).toHaveBeenLastCalledWith(known);
});

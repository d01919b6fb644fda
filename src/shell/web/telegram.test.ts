/*
 * Tests the messenger sign-in against a fake network, clock and tab storage: starting an attempt,
 * keeping it for a reload, and polling until an end. Most tests go through begin, which starts an
 * attempt and hands back the means to wait for it or call it off.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { endOf, fakeNetwork, inTurn, type Outcome } from "../../core/api/testing";
import { memoryStorage } from "../../core/util/testing";
import {
  pendingWebTelegramAttempt,
  startWebTelegramSignIn,
  waitForWebTelegramSignIn,
} from "./telegram";
import { SESSION } from "./testing";

/**
 * The clock starts at 0, so 600 seconds put the end of the attempt at exactly 600,000 ms.
 */
const STARTED = { attemptId: "a", bot: "sanvel_bot", code: "c".repeat(32), expiresIn: 600 };

beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
  vi.stubGlobal("sessionStorage", memoryStorage());
  // Vitest runs a function returned from beforeEach as the cleanup after the test.
  return () => vi.useRealTimers();
});

/**
 * The first answer goes to the start and the others to the polls in turn, so calls[0] is the
 * start. Polling begins only when `wait` is called.
 */
async function begin(...answers: Outcome[]) {
  const calls = fakeNetwork(inTurn(Response.json(STARTED), ...answers));
  const attempt = await startWebTelegramSignIn();
  const signal = new AbortController();
  const wait = () => waitForWebTelegramSignIn(attempt, signal.signal);
  return { calls, attempt, signal, wait };
}

test("the link is kept for a reload, and without the secret, until its time is up", async () => {
  const { attempt } = await begin();
  expect(attempt.link).toBe(`https://t.me/sanvel_bot?start=login_${"c".repeat(32)}`);
  expect(pendingWebTelegramAttempt(599_999)).toEqual(attempt);
  expect(pendingWebTelegramAttempt(600_000)).toBeNull();
  expect(sessionStorage).toHaveLength(0);
});

// Each row spoils one field of a good answer; nothing may be stored then.
test.each([
  ["a bot's name that begins with a digit", { bot: "1sanvel" }],
  ["a code of 31 characters", { code: "c".repeat(31) }],
  ["a code of 33 characters", { code: "c".repeat(33) }],
  ["no end", { expiresIn: null }],
])("a start with %s is none", async (_, changes) => {
  fakeNetwork(() => Response.json({ ...STARTED, ...changes }));
  const error = { status: 502, code: "INVALID_RESPONSE" };
  await expect(startWebTelegramSignIn()).rejects.toMatchObject(error);
  expect(sessionStorage).toHaveLength(0);
});

describe("while the person is on their way to the bot", () => {
  test("failures slow the questions down, and an answer brings them back to their pace", async () => {
    const done = Response.json(SESSION);
    // The wait doubles from 2 s after each failure: 4, 8, then 15 instead of 16. A 202 resets it
    // to 2. The empty object is no session, so it counts as a failure and gives 4.
    const { calls, wait } = await begin(500, 401, "offline", 202, Response.json({}), 202, done);
    expect(await endOf(wait())).toEqual({ kind: "session", session: SESSION });

    const times = calls.slice(1).map(({ at }) => at / 1000);
    const waits = times.slice(1).map((time, index) => Math.round(time - (times[index] ?? 0)));
    expect(waits).toEqual([4, 8, 15, 2, 4, 2]);
    expect(pendingWebTelegramAttempt()).toBeNull();
  });

  test.each([
    [403, "WEB_APP_TEAM_ONLY", "team_only"],
    [409, "TELEGRAM_ACCOUNT_CLOSED", "closed"],
    [409, undefined, "declined"],
    [410, undefined, "expired"],
  ])("%i %s means %s", async (status, error, kind) => {
    const { wait } = await begin(Response.json({ error }, { status }));
    expect(await endOf(wait())).toEqual({ kind });
    expect(pendingWebTelegramAttempt()).toBeNull();
  });

  test("nobody is asked once the time is up", async () => {
    const { calls, wait } = await begin(202);
    // Moves the clock without running timers; the one call counted below is the start.
    vi.setSystemTime(600_000);
    expect(await endOf(wait())).toEqual({ kind: "expired" });
    expect(calls).toHaveLength(1);
  });

  test("a cancelled wait keeps the attempt for the next one", async () => {
    const { attempt, signal, wait } = await begin(Response.json(SESSION));
    const end = wait();
    // The poll is already out and will bring a session, but the signal is checked before the
    // answer is used.
    signal.abort();
    expect(await endOf(end)).toEqual({ kind: "cancelled" });
    expect(pendingWebTelegramAttempt()).toEqual(attempt);
  });
});

import { afterEach, expect, test, vi } from "vitest";
import { fakeNetwork } from "../../../core/api/testing";
import { signIn } from "../../../core/util/testing";
import {
  clearQueuedCoachSession,
  writeClientQueuedSession,
} from "../../../voice/poll/queued-session";
import { SESSION_ID } from "../testing";
import { followQueuedTake } from "./queued-take";

const realTimeout = setTimeout;

/** Second by second, each with a moment in which an answer is read: that takes the page real time. */
async function pass(seconds: number) {
  for (let second = 0; second < seconds; second += 1) {
    await new Promise((resolve) => realTimeout(resolve, 10));
    await vi.advanceTimersByTimeAsync(1000);
  }
}

const scenarioId = "erudition-synonyms";
const session = { sessionId: SESSION_ID, scenarioId, transcript: null, analysis: null };

afterEach(() => {
  vi.useRealTimers();
  clearQueuedCoachSession(scenarioId);
});

async function follow(status: string) {
  // It is loaded with the first answer, which the faked clock wouldn't wait for.
  await import("../../../api/schemas/coach-session");
  vi.useFakeTimers();
  const calls = fakeNetwork(() => Response.json({ session: { ...session, status } }));
  const accessToken = signIn("anna");
  writeClientQueuedSession(scenarioId, SESSION_ID);
  const ends = { onReady: vi.fn(), onFailed: vi.fn(), onDeferred: vi.fn() };
  const stop = followQueuedTake({ accessToken, scenarioId, ...ends });
  // The first answer takes the longest to read: its code runs for the first time.
  await new Promise((resolve) => realTimeout(resolve, 300));
  return { ...ends, stop, secondsOfCalls: () => calls.map(({ at }) => Math.round(at / 1000)) };
}

test("the coach is asked ever more rarely, and for two minutes at most", async () => {
  const { onDeferred, secondsOfCalls } = await follow("queued");
  await pass(119);
  expect(secondsOfCalls().slice(0, 5)).toEqual([0, 4, 10, 18, 26]);
  expect(onDeferred).not.toHaveBeenCalled();
  await pass(60);
  expect(onDeferred).toHaveBeenCalledOnce();
  expect(secondsOfCalls().at(-1)).toBeLessThanOrEqual(120);
});

test("a take that has failed, or is no longer waited for, is asked for no more", async () => {
  const failed = await follow("cancelled");
  await pass(20);
  expect(failed.onFailed).toHaveBeenCalledOnce();
  expect(failed.secondsOfCalls()).toEqual([0]);

  vi.useRealTimers();
  const left = await follow("queued");
  await pass(5);
  clearQueuedCoachSession(scenarioId);
  await pass(200);
  expect(left.secondsOfCalls()).toEqual([0, 4]);
  expect(left.onDeferred).not.toHaveBeenCalled();
});

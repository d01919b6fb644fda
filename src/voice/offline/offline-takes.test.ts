/*
 * Runs the take queue on an in-memory store, with the clock and the coach's answers set by each
 * test. Takes go in through `enqueueOfflineTake` and leave through `flushOfflineTakes`, whose
 * report is compared with what was sent and with the list that `isTakeQueued` reads. Every test
 * opens its own queue, and the storage behind `localStorage` is new each time.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { ApiRequestError } from "../../core/api/errors";
import { KEPT_FOR_MS } from "../../core/session/kept-time";
import { memoryStorage, slowAnswer } from "../../core/util/testing";
import { recordedRequest } from "../testing";
import { isTakeQueued } from "./offline-take-list";
import { createMemoryTakeStore } from "./offline-take-store";
import { enqueueOfflineTake, flushOfflineTakes, subscribeOfflineTakes } from "./offline-takes";

const NOW = Date.UTC(2026, 2, 7, 12);

beforeEach(() => {
  vi.stubGlobal("localStorage", memoryStorage());
  // Only `Date` stands still; real timers and promises go on, so awaited work still finishes.
  vi.useFakeTimers({ toFake: ["Date"], now: NOW });
});
afterEach(() => vi.useRealTimers());

/** Anna's queue, and a coach that answers each take by what stands in `answers`. */
function openQueue() {
  const store = createMemoryTakeStore();
  const sent: string[] = [];
  const answers: Record<string, Error | Promise<unknown>> = {};
  const names = new Map<string, string>();

  return {
    answers,
    sent,
    // The clock is moved before the take is queued, because its age counts from then. `again`
    // queues the same request with the same id, which is how a duplicate is made.
    keep(name: string, { now = NOW, account = "anna", firstMinute = false } = {}) {
      vi.setSystemTime(now);
      const request = recordedRequest({ training: firstMinute ? { firstMinute: true } : {} });
      names.set(request.clientSessionId, name);
      const { clientSessionId, scenarioId } = request;
      const recovery = { clientSessionId, scenarioId, startedAt: now, mode: "voice" } as const;
      const again = () => enqueueOfflineTake(store, { account, request, recovery });
      return { result: again(), again, clientSessionId };
    },
    flush: (account = "anna") =>
      flushOfflineTakes(store, {
        account,
        async send({ clientSessionId }) {
          const name = names.get(clientSessionId) ?? "";
          sent.push(name);
          // A name without an answer gives undefined, so the take counts as sent. An Error is
          // thrown, and a promise keeps the upload open until it settles.
          const answer = await answers[name];
          if (answer instanceof Error) throw answer;
        },
      }),
  };
}

test("three takes wait at most, each once, and one first minute among them", async () => {
  const { keep } = openQueue();
  const first = keep("first", { firstMinute: true });
  expect(await first.result).toBe("saved");
  // A refused take is not stored, so the second and third still fit under the limit of three.
  expect(await keep("another", { firstMinute: true }).result).toBe("first_minute_queued");
  expect(await keep("second").result).toBe("saved");
  expect(await keep("third").result).toBe("saved");
  expect(await keep("fourth").result).toBe("full");
  // The queue is full by now, but the same id is looked for before the count, so the answer is not
  // "full".
  expect(await first.again()).toBe("duplicate");
  expect(await keep("Boris's", { account: "boris" }).result).toBe("saved");
  expect(isTakeQueued("anna", first.clientSessionId)).toBe(true);
  expect(isTakeQueued("boris", first.clientSessionId)).toBe(false);
});

test("a take waits for a week", async () => {
  const { keep, flush } = openQueue();
  // One millisecond past the limit is too old, exactly at the limit is not. What expires is
  // removed before sending and isn't counted as dropped.
  await keep("too old", { now: NOW - KEPT_FOR_MS - 1 }).result;
  await keep("old", { now: NOW - KEPT_FOR_MS }).result;
  vi.setSystemTime(NOW);
  expect(await flush()).toEqual({ sent: 1, kept: 0, dropped: 0 });
});

const refusal = (status: number, code?: string) => new ApiRequestError(status, "", code);

// Only the first of two takes meets the error. Kept 2 means that the flush stopped there and
// counted the rest as kept; kept 1 means that it went on and sent the second.
test.each([
  ["no network", refusal(504, "COACH_TIMEOUT"), { sent: 0, kept: 2, dropped: 0 }],
  ["a sign-in that ran out", refusal(401, "TOKEN_EXPIRED"), { sent: 0, kept: 2, dropped: 0 }],
  ["no consent", refusal(400, "AI_CONSENT_DECLINED"), { sent: 0, kept: 2, dropped: 0 }],
  ["a busy server", refusal(503), { sent: 1, kept: 1, dropped: 0 }],
  ["a limit", refusal(429, "AI_DAILY_CAP"), { sent: 1, kept: 1, dropped: 0 }],
  ["a known take", refusal(409, "COACH_SESSION_ALREADY_EXISTS"), { sent: 2, kept: 0, dropped: 0 }],
  ["silence", refusal(422, "COACH_SPEECH_NOT_HEARD"), { sent: 1, kept: 0, dropped: 1 }],
  ["too large a recording", refusal(413), { sent: 1, kept: 0, dropped: 1 }],
  ["too old an app", refusal(426, "CLIENT_UPGRADE_REQUIRED"), { sent: 0, kept: 2, dropped: 0 }],
  ["a firewall's no", refusal(403), { sent: 0, kept: 2, dropped: 0 }],
])("what %s does to the takes that wait", async (_, error, report) => {
  const { keep, flush, answers } = openQueue();
  const events: string[] = [];
  const stop = subscribeOfflineTakes(({ type }) => events.push(type));
  const { clientSessionId } = keep("first");
  await keep("second", { now: NOW + 1 }).result;
  answers.first = error;
  expect(await flush()).toMatchObject(report);
  stop();

  // Whenever anything is kept, the first take is among it, since the second has no error of its
  // own.
  expect(isTakeQueued("anna", clientSessionId)).toBe(report.kept > 0);
  expect(events.filter((type) => type === "sent")).toHaveLength(report.sent);
  expect(events.filter((type) => type === "dropped")).toHaveLength(report.dropped);
});

test("who asks while takes are sent gets the same report, and another account its own", async () => {
  const { keep, flush, answers, sent } = openQueue();
  const upload = slowAnswer<void>();
  await keep("Anna's").result;
  await keep("Boris's", { account: "boris" }).result;
  answers["Anna's"] = upload.answer;
  const reports = [flush(), flush()];
  // Boris's flush ends while Anna's upload is still open, so one account doesn't wait for another.
  expect(await flush("boris")).toMatchObject({ sent: 1 });
  upload.give();
  expect(await Promise.all(reports)).toEqual(Array(2).fill({ sent: 1, kept: 0, dropped: 0 }));
  // One upload each: Anna's second call joined the first flush.
  expect(sent).toHaveLength(2);
});

/*
 * Sends takes to the test server with the real request builder and error classifier, and checks
 * what they cost. Each test opens its own account, plans how the server treats the coming takes,
 * speaks, then reads the used counter. Repeating an id means sending the same take again, while a
 * new id is a new take.
 */
import { expect, test } from "vitest";
import { signInToTestServer } from "../../../api/testing";
import { getQuotas } from "../../../api/trainers/usage";
import { randomUuid } from "../../../core/util/random-uuid";
import { analyzeSpeech } from "../../../voice/send/analyze";
import { classifyImpromptuError } from "./outcome";
import { buildImpromptuRequest } from "./request";

/** Somebody with two analyses a day. */
async function openTrainer() {
  const server = await signInToTestServer({ onboarded: true });
  await server.send("PUT /local/content/quotas", { impromptu: { limit: 2, period: "day" } });
  const { token } = server;
  return {
    used: async () => (await getQuotas(token, { force: true })).counters.impromptu.used,
    plan: (take: object) => server.send("POST /local/takes", { stages: [], ...take }),
    /** Gives the session, or what became of the take. */
    async speak({ id = randomUuid(), firstSessionId = null as string | null } = {}) {
      const take = {
        clientSessionId: id,
        blob: new Blob(),
        format: "webm",
        durationSec: 24,
        features: null,
        topicTitle: "Город или деревня",
        firstSessionId,
        saveToHistory: true,
      } as const;
      const request = buildImpromptuRequest(take, "GkXfo59ChoEBQveBAULygQ");
      // A refusal becomes its kind instead of throwing, so tests compare plain strings.
      const answer = await analyzeSpeech(token, request).catch(classifyImpromptuError);
      return "sessionId" in answer ? answer.sessionId : answer.kind;
    },
  };
}

test("a take is counted once, however often it is sent", async () => {
  const { speak, used, plan } = await openTrainer();
  await plan({});
  const id = randomUuid();
  const sessionId = await speak({ id });
  expect(await speak({ id })).toBe(sessionId);
  expect(await used()).toBe(1);

  const second = randomUuid();
  // The analysis is held in the queue, so the repeat finds the take still unfinished and gets
  // "exists" instead of the session.
  await plan({ queuedMs: 60_000 });
  await speak({ id: second });
  expect(await speak({ id: second })).toBe("exists");
  expect(await used()).toBe(2);
  // Both analyses of the limit are used by now, so a third take is refused.
  expect(await speak()).toBe("blocked");
});

test("a failed analysis costs nothing, and the same take is analysed anew", async () => {
  const { speak, used, plan } = await openTrainer();
  const id = randomUuid();
  await plan({ outcome: "failed" });
  expect(await speak({ id })).toBe("final");
  expect(await used()).toBe(0);
  await plan({});
  // A hyphen tells a session's id from a failure, as the kinds are written without one.
  expect(await speak({ id })).toMatch(/-/);
  expect(await used()).toBe(1);
});

test("a second attempt is free, a third one is none", async () => {
  const { speak, used, plan } = await openTrainer();
  await plan({ times: 2 });
  const firstSessionId = await speak();
  expect(await speak({ firstSessionId })).toMatch(/-/);
  expect(await used()).toBe(1);
  // The cycle has had its two attempts, so the refusal comes from there and not from the limit, of
  // which one is used.
  expect(await speak({ firstSessionId })).toBe("cycle_closed");
});

import { vi } from "vitest";
import { openTestServer } from "../../server/testing";
import { currentSession, setCurrentSession } from "../core/session/scope";
import { randomUuid } from "../core/util/random-uuid";
import { memoryStorage } from "../core/util/testing";
import type { CriterionScores } from "./schemas/criteria";
import { SELF_INTRO_SCENARIO_ID } from "./trainers/trainer-constants";

/* What the tests of this folder need. No part of the app imports it. */

/**
 * Somebody signed in whose calls reach a local server of the test's own. Compare what an endpoint
 * gives with what the server sent (`sent`): a default that stands in for a misnamed field shows up.
 */
export async function signInToTestServer({
  provider = "telegram",
  ...account
}: {
  provider?: "telegram" | "native";
  onboarded?: boolean;
  guest?: boolean;
} = {}) {
  const server = await openTestServer();
  const { accountId, accessToken: token } = (await server.send("POST /local/accounts", account))
    .body;

  const { fetch } = globalThis;
  vi.stubGlobal("localStorage", memoryStorage());
  vi.stubGlobal("fetch", (address: string, init?: RequestInit) => {
    // The phone shell insists on the production address.
    const { pathname, search } = new URL(address, server.url);
    return fetch(server.url + pathname + search, init);
  });
  setCurrentSession({ provider, accountId, accessToken: token, expiresIn: 3600 });

  /** The answer as it stands, past all readers. */
  const sent = async (call: string, body?: unknown) =>
    (await server.send(call, body, currentSession()?.accessToken)).body;
  return { ...server, accountId: String(accountId), token, sent };
}

/** A minute about oneself, analysed at once with these scores. Gives its session. */
export async function analyseMinute(
  { send, sent }: Awaited<ReturnType<typeof signInToTestServer>>,
  scores: Partial<CriterionScores> = {},
): Promise<string> {
  await send("POST /local/takes", { scores, stages: [] });
  const { sessionId } = await sent("POST /v1/speech/analyze", {
    mode: "voice",
    scenarioId: SELF_INTRO_SCENARIO_ID,
    scenarioTitle: "Минута о себе",
    scenarioPrompt: "Расскажите о себе",
    targetOutcome: "Запомниться",
    saveToHistory: true,
    clientSessionId: randomUuid(),
    training: { firstMinute: true },
    audioBase64: "GkXfo59ChoEBQveBAULygQ",
    audioFormat: "webm",
    audioDurationSec: 24,
    consentVersion: "voice-ai-v1",
  });
  return sessionId;
}

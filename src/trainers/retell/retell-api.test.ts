/*
 * Runs one retelling through the client functions and the test server, from fetching a text to its
 * mark in the entry's statistics, then sends an oversized one. The steps build on each other: the
 * later counts hold only because one round was judged before them.
 */
import { expect, test } from "vitest";
import { signInToTestServer } from "../../api/testing";
import { getEntryStats } from "../framework/entry/stats";
import { analyzeRetell, fetchRetellState, fetchRetellText, retellErrorView } from "./retell-api";

const ROUND = "7a1b7a5e-00aa-4000-8000-000000000001";

test("a retelling is judged by its ideas and words, and counts once", async () => {
  const { token, sent, send } = await signInToTestServer();
  const text = await fetchRetellText(token, 1);
  expect(text).toEqual((await sent("GET /v1/retell/text?level=1")).text);
  const others = await fetchRetellText(token, 1, [text.id]);
  expect(others.id).not.toBe(text.id);

  // All three ideas, in few words.
  const take = { textId: text.id, clientRoundId: ROUND, audioBase64: "A".repeat(64) };
  const request = {
    ...take,
    audioFormat: "webm",
    audioDurationSec: 16,
    consentVersion: "voice-ai-v1",
    saveToHistory: true,
  } as const;
  // The transcript has to be set before the analysis; it holds the text's own facts, hence three
  // of three.
  await send("POST /local/takes", { transcript: text.facts.join(". ") });
  const result = await analyzeRetell(token, request);
  expect(result).toMatchObject({ verdict: "excellent", factsCount: 3, excellentAtLevel: 1 });
  // The same `clientRoundId` brings back the first round, and `todayRounds` stays 1 below.
  expect(await analyzeRetell(token, request)).toMatchObject({
    roundId: result.roundId,
    duplicate: true,
  });
  expect(await fetchRetellState(token)).toMatchObject({
    todayRounds: 1,
    levels: [{ excellent: 1 }, { available: false }, { available: false }],
  });
  expect(await getEntryStats(token, "retell")).toMatchObject({
    last: { value: 3, of: 3 },
    done: [`1 · ${text.id}`],
  });

  // The audio alone fills the limit, so the JSON around it goes over.
  const long = { ...request, audioBase64: "A".repeat(3_800_000) };
  const refusal = await analyzeRetell(token, long).catch((error) => error);
  expect(retellErrorView(refusal).message).toBe("Запись слишком длинная. Попробуйте короче.");
});

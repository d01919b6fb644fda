/*
 * Checks on a test server the figures that are computed from earlier exercises: the diction share
 * with its change, and the comparison of two impromptu minutes. Each test first builds the history
 * it needs, by setting the clock or the scores of the coming take, and then reads the result
 * through the client.
 */
import { expect, test } from "vitest";
import { randomUuid } from "../../core/util/random-uuid";
import { getVoiceCompare } from "../../home/moments/voice-compare";
import { DICTION_CONTRACT_MODES } from "../schemas/diction";
import { signInToTestServer } from "../testing";
import { getAchievementProgress, getPracticeSkillExtras } from "./skills";

test("diction is the share of clean cards, against the 30 days before", async () => {
  const { token, send, sent } = await signInToTestServer();
  expect(await getPracticeSkillExtras(token)).toEqual({ diction: null, voice: null });
  expect(await getAchievementProgress(token)).not.toHaveLength(0);

  const now = Date.now();
  // Listed from oldest to newest, so the clock ends at the present. The attempt of 35 days ago
  // falls into the earlier period.
  for (const [daysAgo, selfRating] of [
    [35, "stumble"],
    [3, "clean"],
    [3, "stumble"],
    [0, "clean"],
  ] as const) {
    await send("POST /local/clock", { now: new Date(now - daysAgo * 86_400_000).toISOString() });
    const card = { cardId: "card", mode: DICTION_CONTRACT_MODES[0], tempo: "normal" };
    await sent("POST /v1/diction/attempts", { ...card, clientAttemptId: randomUuid(), selfRating });
  }
  // Two of the last three cards are clean, 67 percent; the earlier period has 0 of 1, so the delta
  // is 67 too. The series goes by day: 1 of 2 is 50, then 1 of 1 is 100.
  expect((await getPracticeSkillExtras(token)).diction).toMatchObject({
    percent: 67,
    delta: 67,
    count: 3,
    series: [{ value: 50 }, { value: 100 }],
  });
});

test("the first impromptu minute is compared with the latest, once there are two", async () => {
  const { token, send, sent } = await signInToTestServer();
  // Sets the scores before sending the take they are meant for. With all five equal, the overall
  // score is the same number.
  async function improvise(score: number) {
    const scores = {
      goalFit: score,
      clarity: score,
      structure: score,
      specificity: score,
      vocabulary: score,
    };
    await send("POST /local/takes", { scores, stages: [] });
    await sent("POST /v1/speech/analyze", {
      mode: "voice",
      scenarioId: "impromptu",
      scenarioTitle: "Окно или проход?",
      scenarioPrompt: "Окно или проход?",
      targetOutcome: "",
      saveToHistory: true,
      clientSessionId: randomUuid(),
      audioBase64: "A".repeat(64),
      audioFormat: "webm",
      audioDurationSec: 40,
      consentVersion: "voice-ai-v1",
    });
    return getVoiceCompare(token);
  }
  expect(await improvise(50)).toMatchObject({ status: "need_second", last: null });
  // Not looked at; it lies between the two so that the next check can tell the latest minute from
  // the second.
  await improvise(55);
  expect(await improvise(60)).toMatchObject({
    status: "ready",
    first: { score: 50, durationSec: 40 },
    last: { score: 60, quote: expect.any(String) },
  });
});

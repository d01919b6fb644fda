/*
 * Pins down the scoring with worked numbers: how text and voice join into one total, how each
 * voice measure moves the delivery score, when pauses count, and which turns a result quotes. The
 * spoken helper builds metrics directly, so the delivery tests skip the transcript; the pause test
 * goes through voiceAnswerMetrics instead. Analyses come from the shared testing helpers, and the
 * expected values depend on their defaults.
 */
import { expect, test } from "vitest";
import type { AudioFeatures } from "../../../api/schemas/speech-metrics";
import { analysisOf, turnOf } from "../testing";
import {
  contentScore,
  hybridScore,
  resultMiss,
  resultWins,
  type VoiceAnswerMetrics,
  voiceAnswerMetrics,
  voiceDelivery,
} from "./score";

/**
 * Pauses default to null, not 0: null leaves them out of the score, while 0 counts as a full mark
 * for them.
 */
const spoken = (
  durationSec: number,
  wpm: number,
  fillers = 0,
  hedges = 0,
  longPauses: number | null = null,
): VoiceAnswerMetrics => ({
  turnNumber: 1,
  durationSec,
  wpm,
  fillers,
  fillerWords: fillers > 0 ? { ну: fillers } : {},
  hedges,
  longPauses,
});

test("what was said and how it sounded make one score", () => {
  const content = contentScore(analysisOf());
  expect(content).toBe(69);
  expect(hybridScore(content, null)).toEqual({
    total: 69,
    content: 69,
    delivery: null,
    basis: "text",
  });

  // These last 60 seconds together. Pace is 5900 / 60, about 98, which earns 96; 5 fillers a
  // minute earn 65, one hedge an answer 70, and a mean of 1.5 pauses 55. Weighted, that is 7330 /
  // 100, so 73.
  const answers = [spoken(20, 85, 2, 1), spoken(30, 90, 3, 2, 1), spoken(10, 150, 0, 0, 2)];
  const delivery = voiceDelivery(answers);
  expect(delivery).toMatchObject({
    score: 73,
    pace: { wpm: 98, label: "slow" },
    fillers: { count: 5, perMinute: 5, top: [{ word: "ну", count: 5 }] },
    longPauses: { count: 3 },
  });
  expect(hybridScore(content, delivery)).toMatchObject({ total: 70, delivery: 73, basis: "voice" });
  expect(voiceDelivery(answers.slice(1))).toBeNull();
});

test.each([
  { wpm: 120, score: 100 },
  { wpm: 60, score: 78 },
  { wpm: 85, score: 89 },
  { wpm: 170, score: 100 },
  { wpm: 190, score: 89 },
  { wpm: 230, score: 78 },
  { wpm: 120, fillers: 5, score: 87 },
  { wpm: 120, hedges: 1, score: 93 },
  { wpm: 120, pauses: 0, score: 100 },
  { wpm: 120, pauses: 2, score: 88 },
])(
  "three minutes with $wpm words each, $fillers fillers, $hedges hedges, $pauses pauses: $score",
  ({ wpm, fillers, hedges, pauses, score }) => {
    // Three equal answers reach the minimum and keep the averages at the row's values. For 60
    // words a minute: (30 × 40 + 30 × 100 + 20 × 100) / 80 = 77.5, rounded to 78.
    const answer = spoken(60, wpm, fillers, hedges, pauses ?? null);
    expect(voiceDelivery([answer, answer, answer])?.score).toBe(score);
  },
);

test("the pauses of an answer count when they were measured in that answer", () => {
  const pause = (startSec: number, durationSec: number) => ({ startSec, durationSec });
  const features: AudioFeatures = {
    version: "audio-features-v1",
    source: "local-rms",
    captureDurationSec: 20,
    observedDurationSec: 20,
    audibleDurationSec: 12,
    interrupted: false,
    reliability: "measured",
    thresholdDbfs: -50,
    hysteresisDb: 6,
    minIntervalMs: 500,
    lowVolume: {
      count: 3,
      totalDurationSec: 6.1,
      longestDurationSec: 2.6,
      intervals: [pause(0.3, 2.6), pause(4, 2), pause(9, 1.5)],
    },
  };
  const measure = (durationSec: number, transcript = "Ну, какие-то цифры будут к девяти") =>
    voiceAnswerMetrics({ turnNumber: 1, transcript, durationSec, features });

  // Six words in 20 seconds make 18 a minute, the hyphenated one counting once. The pause at 0.3
  // starts too early, and only one of the other two is long enough.
  expect(measure(20)).toMatchObject({ wpm: 18, fillers: 1, fillerWords: { ну: 1 }, longPauses: 1 });
  // A longer recording, and one that was heard in part.
  expect([measure(17), measure(25)].map((metrics) => metrics?.longPauses)).toEqual([null, null]);
  expect([measure(0), measure(181), measure(20, "  ")]).toEqual([null, null, null]);
});

test("a result praises firm answers that can be quoted, and leaves the main turn to its own card", () => {
  expect(resultWins(analysisOf()).map(({ turn }) => turn)).toEqual([1, 5]);
  expect(resultMiss(analysisOf())).toEqual({
    turn: 2,
    said: "Ответ 2",
    verdict: "Вердикт yield",
  });
  // The only firm answer here is the main turn, so no win is left.
  const onlyMain = analysisOf({ turns: [turnOf(1, "push"), turnOf(2)] });
  expect(resultWins(onlyMain)).toEqual([]);
});

/*
 * Turns spoken answers and the analysis of a talk into scores and the turns worth showing. Each
 * answer is measured by voiceAnswerMetrics; once there are enough, voiceDelivery sums them up into
 * one report. contentScore rates what was said from the analysis, and hybridScore joins the two,
 * or uses the content alone when there is no report. All of it is pure calculation: "not measured"
 * travels as null from the first step to the last and is never turned into a zero.
 */
import type { DialogAnalysis } from "../../../api/schemas/dialogs";
import { type AudioFeatures, validateAudioFeatures } from "../../../api/schemas/speech-metrics";
import { LONG_PAUSE_SEC, TAKE_MAX_SEC } from "../../../api/trainers/trainer-constants";
import { clamp } from "../../../core/util/clamp";
import { mean } from "../../../core/util/mean";
import { detectSpeechMarks } from "../../../voice/marks/detect";
import { isFillerMark } from "../../../voice/marks/is-filler";

/* How somebody did in a talk, worked out on the device: what they said, and how it sounded. */

/** What was measured in one spoken answer. */
export interface VoiceAnswerMetrics {
  turnNumber: number;
  durationSec: number;
  wpm: number;
  fillers: number;
  /** How often each of them was said. */
  fillerWords: Record<string, number>;
  hedges: number;
  /** Null when the pauses weren't measured. */
  longPauses: number | null;
}

/** Before that somebody is still taking breath. */
const FIRST_PAUSE_SEC = 0.5;
/**
 * Parts joined by a hyphen or an apostrophe are one word, and digits count as words. The match is
 * Unicode-aware, so Cyrillic text is counted too.
 */
const WORD = /[\p{L}\p{N}]+(?:[-’'][\p{L}\p{N}]+)*/gu;

/** Null for an answer that tells nothing. */
export function voiceAnswerMetrics({
  turnNumber,
  transcript,
  durationSec,
  features,
}: {
  turnNumber: number;
  transcript: string;
  durationSec: number;
  features?: AudioFeatures | null;
}): VoiceAnswerMetrics | null {
  // Zero is excluded because the duration is the divisor of the pace below; a take of exactly the
  // maximum length still counts.
  const isMeasurable = durationSec > 0 && durationSec <= TAKE_MAX_SEC;
  if (!isMeasurable || !transcript.trim()) return null;
  const marks = marksOf(transcript);
  if (!marks) return null;

  const fillers = marks.filter(isFillerMark);
  // Fillers are grouped by the lowercased text they cover, so "Ну" and "ну" add up to one entry.
  const fillerWords = countWords(
    fillers.map(({ start, end }) => [transcript.slice(start, end).toLowerCase(), 1]),
  );
  const words = transcript.match(WORD)?.length ?? 0;
  return {
    turnNumber,
    durationSec,
    wpm: Math.round((words * 60) / durationSec),
    fillers: fillers.length,
    fillerWords: Object.fromEntries(fillerWords),
    hedges: marks.filter(({ kind }) => kind === "hedge").length,
    longPauses: longPausesIn(features, durationSec),
  };
}

/** In the order in which the words were first met. */
function countWords(counts: readonly (readonly [word: string, count: number])[]) {
  const words = new Map<string, number>();
  for (const [word, count] of counts) words.set(word, (words.get(word) ?? 0) + count);
  return words;
}

function marksOf(transcript: string) {
  // A failure in the detection drops this one answer's metrics instead of breaking the turn that
  // was being handled.
  try {
    return detectSpeechMarks(transcript);
  } catch {
    return null;
  }
}

function longPausesIn(
  features: AudioFeatures | null | undefined,
  durationSec: number,
): number | null {
  // Null here means unknown, while 0 means that the pauses were measured and none was long.
  // Missing or malformed features end as null.
  const checked = validateAudioFeatures(features);
  if (!checked.success) return null;
  const { reliability, captureDurationSec, observedDurationSec, lowVolume } = checked.output;
  // The measurements must fit the take: a capture may be at most 2 seconds longer, and at least
  // 90% of the take must have been observed. For 20 measured seconds, a take of 17 fails the first
  // check and one of 25 the second, since 22.5 would be needed.
  const isOfThisTake = captureDurationSec <= durationSec + 2;
  const isWhole = observedDurationSec >= 0.9 * durationSec;
  if (reliability !== "measured" || !isOfThisTake || !isWhole || !lowVolume?.intervals) return null;
  return lowVolume.intervals.filter(
    (pause) => pause.durationSec >= LONG_PAUSE_SEC && pause.startSec >= FIRST_PAUSE_SEC,
  ).length;
}

/** How all spoken answers of a talk sounded together. */
export interface VoiceDeliveryReport {
  score: number;
  answers: number;
  pace: { wpm: number; label: "slow" | "calm" | "fast" };
  fillers: { count: number; perMinute: number; top: { word: string; count: number }[] };
  longPauses: { count: number } | null;
  hedges: number;
}

/** Fewer say too little. */
const MIN_VOICE_ANSWERS = 3;
const SLOW_BELOW_WPM = 100;
const FAST_ABOVE_WPM = 170;

type Point = readonly [x: number, y: number];

/** Level outside the two points, a straight line between them. */
function ramp(x: number, [x0, y0]: Point, [x1, y1]: Point): number {
  // ramp(85, [70, 40], [100, 100]) is halfway, so 70; 60 gives 40 and 120 gives 100. The two x
  // values must differ, or the division has no meaning.
  return y0 + (y1 - y0) * clamp((x - x0) / (x1 - x0), 0, 1);
}

const clampScore = (score: number) => clamp(Math.round(score), 0, 100);
const sum = (numbers: readonly number[]) => numbers.reduce((total, one) => total + one, 0);

export function voiceDelivery(answers: readonly VoiceAnswerMetrics[]): VoiceDeliveryReport | null {
  if (answers.length < MIN_VOICE_ANSWERS) return null;
  const seconds = sum(answers.map(({ durationSec }) => durationSec));
  // Each pace is weighted by its duration, so a short burst doesn't dominate. 85, 90 and 150 words
  // a minute over 20, 30 and 10 seconds give 98, where a plain average would give 108.
  const spokenWords = sum(answers.map(({ wpm, durationSec }) => wpm * durationSec));
  const wpm = seconds > 0 ? Math.round(spokenWords / seconds) : 0;
  const fillerCount = sum(answers.map(({ fillers }) => fillers));
  const fillersPerMinute = seconds > 0 ? (fillerCount * 60) / seconds : fillerCount;
  const hedges = sum(answers.map((answer) => answer.hedges));
  // Answers with null drop out here, but a 0 stays and pulls the mean down.
  const pauses = answers.flatMap(({ longPauses }) => longPauses ?? []);

  // Both pace lines meet at 100 points, so anything from 100 to 170 words a minute gets the full
  // mark. Fillers are rated by the minute, hedges by the answer.
  const parts: { weight: number; score: number }[] = [
    {
      weight: 30,
      score: wpm < 100 ? ramp(wpm, [70, 40], [100, 100]) : ramp(wpm, [170, 100], [210, 40]),
    },
    { weight: 30, score: ramp(fillersPerMinute, [2, 100], [8, 30]) },
    { weight: 20, score: ramp(hedges / answers.length, [0, 100], [2, 40]) },
  ];
  if (pauses.length > 0) parts.push({ weight: 20, score: ramp(mean(pauses), [0, 100], [2, 40]) });

  // The divisor is what was actually rated: 80 without pauses, 100 with them. Unmeasured pauses
  // therefore neither help nor harm the score.
  const weights = sum(parts.map(({ weight }) => weight));
  return {
    score: clampScore(sum(parts.map(({ weight, score }) => weight * score)) / weights),
    answers: answers.length,
    pace: { wpm, label: wpm < SLOW_BELOW_WPM ? "slow" : wpm > FAST_ABOVE_WPM ? "fast" : "calm" },
    fillers: {
      count: fillerCount,
      perMinute: Math.round(fillersPerMinute * 10) / 10,
      top: topFillers(answers),
    },
    longPauses: pauses.length > 0 ? { count: sum(pauses) } : null,
    hedges,
  };
}

function topFillers(answers: readonly VoiceAnswerMetrics[]) {
  const counts = countWords(answers.flatMap(({ fillerWords }) => Object.entries(fillerWords)));
  // The sort is stable, so words with equal counts keep the order in which they were first met.
  return Array.from(counts, ([word, count]) => ({ word, count }))
    .sort((a, b) => b.count - a.count)
    .slice(0, 2);
}

const LEVEL_POINTS = { good: 90, almost: 65, grow: 35 };
const OUTCOME_POINTS = { agreed: 100, compromise: 80, conflict: 40, yielded: 30 };

export function contentScore({ scores, turns, outcome }: DialogAnalysis): number {
  // Levels weigh 60%, the share of firm answers 25% and the outcome 15%. All good, half firm and
  // agreed give 54 + 12.5 + 15 = 81.5, so 82. As a good level is worth 90, the highest result is
  // 94.
  const levels = mean(scores.map(({ level }) => LEVEL_POINTS[level]));
  const firmPercent = mean(turns.map(({ answer }) => (answer.strategy === "firm" ? 100 : 0)));
  return clampScore(0.6 * levels + 0.25 * firmPercent + 0.15 * OUTCOME_POINTS[outcome.id]);
}

export interface HybridScore {
  total: number;
  content: number;
  /** Null when too little was spoken. */
  delivery: number | null;
  basis: "voice" | "text";
}

export function hybridScore(content: number, delivery: VoiceDeliveryReport | null): HybridScore {
  if (!delivery) return { total: content, content, delivery: null, basis: "text" };
  // Content 69 and delivery 73 give 48.3 + 21.9 = 70.2, so 70.
  const total = clampScore(0.7 * content + 0.3 * delivery.score);
  return { total, content, delivery: delivery.score, basis: "voice" };
}

/** At most two firm answers, rather those that can be quoted. The main turn has a card of its own. */
export function resultWins({ turns, mainNow }: DialogAnalysis) {
  const firm = turns.filter(
    ({ turn, answer }) => answer.strategy === "firm" && turn !== mainNow.turn,
  );
  const isQuoted = ({ answer }: (typeof turns)[number]) => Boolean(answer.quote);
  // Quoted answers go first so that the cut to two prefers them; the sort afterwards restores the
  // order of the talk. With firm turns 1, 3 and 5, of which only 1 has no quote, 3 and 5 remain.
  return [...firm.filter(isQuoted), ...firm.filter((turn) => !isQuoted(turn))]
    .slice(0, 2)
    .sort((a, b) => a.turn - b.turn)
    .map(({ turn, answer: { verdict, quote } }) => ({ turn, verdict, quote }));
}

export function resultMiss({ turns, mainNow: { turn, said } }: DialogAnalysis) {
  // The words come from mainNow, but the verdict is looked up in the turns and is null when no
  // turn has that number.
  const verdict = turns.find((one) => one.turn === turn)?.answer.verdict ?? null;
  return { turn, said, verdict };
}

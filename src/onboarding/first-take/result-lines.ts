/*
 * Builds the texts of the first result from an analysis, its transcript and what the device
 * measured. `firstTakeResult` and `firstTakeResultV11` share `resultView` and differ in the unit
 * of the pace and the label of the fillers. A number that is missing or rests on a partial
 * measurement is left out and not shown as zero. The remaining functions make single lines: how
 * long one spoke, and how long the analysis took.
 */
import type { CoachAnalysis } from "../../api/schemas/coach-analysis";
import type { AudioFeatures } from "../../api/schemas/speech-metrics";
import { formatTenthsRu } from "../../core/numbers-ru";
import { countWithPluralRu, pluralRu, wordsNoun } from "../../core/plural-ru";
import { countAnalysisFillers } from "../../voice/feedback/achievement-links";
import { cleanModelText, cleanModelTexts } from "../../voice/feedback/analysis";
import { longPauseCount } from "../../voice/feedback/delivery-line";
import { shownTranscript } from "../../voice/marks/resolve";
import { formatDuration } from "../../voice/mic/audio";

/* What the first result says of a take. */

export interface FirstTakeStat {
  key: "pace" | "fillers" | "pauses";
  value: number;
  label: string;
}

export interface FirstTakeResultView {
  stats: FirstTakeStat[];
  firstWords: string | null;
  summary: string | null;
  tip: string | null;
}

interface AnalysedPhrase {
  analysis: CoachAnalysis;
  transcript: string;
  localFeatures?: AudioFeatures;
}

/**
 * A transcript of exactly 12 words is shown whole; from the thirteenth on it is cut.
 */
const FIRST_WORDS = 12;
/** From the start to the analysis. */
const TARGET_MS = 60_000;

/** Known before the coach has listened. */
export function speakLengthLine(features: AudioFeatures | null | undefined): string | null {
  if (features?.reliability !== "measured") return null;
  const spoken = Math.round(features.audibleDurationSec);
  const total = Math.round(features.captureDurationSec);
  // Tested after rounding, so 0.4 spoken seconds count as 0 and give no line.
  if (spoken <= 0 || total <= 0) return null;

  const { count = 0, longestDurationSec: longest = 0 } = features.lowVolume ?? {};
  // A longest pause under half a second is told as no long pauses, even where `count` is above
  // zero.
  return count === 0 || longest < 0.5
    ? `Говорили ${spoken} с из ${total} — без долгих пауз`
    : `Говорили ${spoken} с из ${total}, самая долгая пауза — ${formatTenthsRu(longest)} с`;
}

export const firstTakeResult = (phrase: AnalysedPhrase) => resultView(phrase, () => "слов/мин", 0);

export function firstTakeResultV11(phrase: AnalysedPhrase): FirstTakeResultView {
  const { analysis, localFeatures } = phrase;
  // `||` and not `??`, so a duration of 0 from the analysis also falls back to the device's own
  // length.
  const seconds = analysis.speechMetrics?.durationSec || localFeatures?.captureDurationSec || 0;
  // At least one second once anything was measured: 0.3 becomes 1. Zero stays zero and makes
  // `resultView` name the fillers without a time.
  const inTime = seconds > 0 ? Math.max(1, Math.round(seconds)) : 0;
  return resultView(phrase, (pace) => `${wordsNoun(pace)} в минуту`, inTime);
}

/** With `seconds` the fillers are told as so many in that time. */
function resultView(
  phrase: AnalysedPhrase,
  paceUnit: (wordsPerMinute: number) => string,
  seconds: number,
): FirstTakeResultView {
  const { analysis, transcript, localFeatures } = phrase;
  const { wordCount = 0, wordsPerMinute = 0, audioFeatures } = analysis.speechMetrics ?? {};
  const stats: FirstTakeStat[] = [];

  // Fewer than three words give no pace: two words at 200 a minute would say little about how one
  // speaks.
  if (wordCount >= 3 && wordsPerMinute > 0) {
    // Rounded before the word is chosen, so number and word agree: 99.6 is shown as 100 and called
    // "спокойно", 170.5 is shown as 171 and called "быстро".
    const value = Math.round(wordsPerMinute);
    stats.push({ key: "pace", value, label: `${paceUnit(value)} · ${paceWord(value)}` });
  }

  const fillers = countAnalysisFillers(analysis);
  const label = seconds
    ? `«э-э» за ${countWithPluralRu(seconds, "секунду", "секунды", "секунд")}`
    : pluralRu(fillers, "слово-паразит", "слова-паразита", "слов-паразитов");
  // Shown even at zero, unlike the pace and the pauses, so `stats` is never empty.
  stats.push({ key: "fillers", value: fillers, label });

  // The analysis's features win whenever they are present. If they are not fully measured, the
  // pauses are left out even where the device has a full measurement.
  const features = audioFeatures ?? localFeatures;
  const pauses = features?.reliability === "measured" ? longPauseCount(features) : null;
  if (pauses !== null) {
    const word = pluralRu(pauses, "пауза", "паузы", "пауз");
    stats.push({ key: "pauses", value: pauses, label: `${word} дольше 2 с` });
  }

  return {
    stats,
    firstWords: firstWordsOf(shownTranscript(analysis, transcript)),
    summary: cleanModelText(analysis.summary),
    tip: cleanModelTexts(analysis.growthPoints)[0] ?? cleanModelText(analysis.nextDrill),
  };
}

function paceWord(wordsPerMinute: number) {
  if (wordsPerMinute < 100) return "медленно";
  return wordsPerMinute <= 170 ? "спокойно" : "быстро";
}

/**
 * Splitting leaves empty strings at leading or trailing spaces, and the filter drops them; a blank
 * text gives an empty list.
 */
export const wordsOf = (text: string) => text.split(/\s+/).filter(Boolean);

/** Words that break off before their sentence ends. */
export const cutShort = (words: readonly string[]) =>
  `${words.join(" ").replace(/[.,;:!?—\s-]+$/, "")}…`;

function firstWordsOf(transcript: string): string | null {
  const words = wordsOf(transcript);
  // The cut list always lacks at least one word, so the ellipsis is never put after a complete
  // transcript.
  if (words.length > FIRST_WORDS) return cutShort(words.slice(0, FIRST_WORDS));
  return words.join(" ") || null;
}

export interface AnalysisTimeLine {
  text: string;
  onTarget: boolean;
}

/**
 * Exactly 60,000 ms is still on target. `short` drops only the words about the goal; `onTarget` is
 * told either way.
 */
export function analysisTimeLine(ms: number, short: boolean): AnalysisTimeLine {
  const onTarget = ms <= TARGET_MS;
  const text = `${formatDuration(ms / 1000)} от запуска до разбора`;
  return { text: onTarget && !short ? `${text} · цель — меньше минуты` : text, onTarget };
}

/** The same in the plain look. */
export function formatTimeToAnalysis(ms: number): string {
  const text = `${formatDuration(ms / 1000)} от начала до разбора`;
  return ms <= TARGET_MS ? text : `${text} — дольше обычного`;
}

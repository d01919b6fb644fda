/*
 * Builds the view of one analysed take that the later screens read. The transcript is masked first
 * and the marks are moved to fit it, because praise and observations then slice that text by those
 * marks. Scores yield the overall band, the weak criteria and the criterion tied to the growth
 * advice. Data that is missing or unreliable leaves out an observation or gives null, rather than
 * a made-up zero. The lookup helpers at the edges let other modules read marks and observations by
 * the same rules.
 */
import type { CoachAnalysis } from "../../../../api/schemas/coach-analysis";
import type { CriterionKey, CriterionScores } from "../../../../api/schemas/criteria";
import type { AudioFeatures, SpeechMark } from "../../../../api/schemas/speech-metrics";
import {
  LONG_PAUSE_SEC,
  overallScore,
  TARGET_SCORE,
} from "../../../../api/trainers/trainer-constants";
import { maskProfanity } from "../../../../core/profanity";
import { countAnalysisFillers } from "../../../../voice/feedback/achievement-links";
import { type TargetBand, targetBand } from "../../../../voice/feedback/criteria";
import { cleanInsightText, cleanQuoteText } from "../../../../voice/feedback/focus";
import { maskedSlice, profanityRanges } from "../../../../voice/marks/resolve";
import type { T10Input } from "../../run/state";

const T10_CRITERIA: readonly { key: CriterionKey; label: string }[] = [
  { key: "goalFit", label: "По делу" },
  { key: "clarity", label: "Ясность" },
  { key: "structure", label: "Структура" },
  { key: "specificity", label: "Примеры" },
  { key: "vocabulary", label: "Точные слова" },
];

export const t10CriterionLabel = (key: CriterionKey) =>
  T10_CRITERIA.find((row) => row.key === key)?.label ?? "";

export const T10_TARGET_SCORE = TARGET_SCORE;
export const T10_LONG_PAUSE_SEC = LONG_PAUSE_SEC;
/** A criterion this close to the lowest one is weak as well. */
const WEAK_SPREAD = 5;

export const T10_BAND_LABELS: Record<TargetBand, string> = {
  low: "Есть куда расти",
  near: "Почти у цели",
  in: "Хорошо",
};

export type T10Pace = "slow" | "calm" | "fast";

/**
 * Both limits belong to the calm band: 100 and 170 are calm, 99 is slow and 171 is fast.
 */
export function t10PaceOf(wordsPerMinute: number): T10Pace {
  if (wordsPerMinute < 100) return "slow";
  return wordsPerMinute > 170 ? "fast" : "calm";
}

export type T10TakeMark = Omit<SpeechMark, "source">;

export type T10Observation =
  | { key: "fillers"; count: number; quotes: string[] }
  | { key: "pace"; wordsPerMinute: number; pace: T10Pace }
  | { key: "pauses"; longestSec: number; longCount: number };

/**
 * The text is the coach's first growth point, while the criterion, score, quote and insight belong
 * to the lowest-scoring criterion. The two are picked independently.
 */
export interface T10GrowthPoint {
  text: string;
  criterion: CriterionKey;
  score: number;
  quote: string | null;
  insight: string | null;
}

/** An analysed take, as the screens after it show it. */
export interface T10TakeView {
  attempt: 1 | 2 | 3;
  input: T10Input;
  sessionId: string;
  score: number;
  band: TargetBand;
  criteria: { key: CriterionKey; label: string; score: number; weak: boolean }[];
  praise: { strength: string | null; strongPhrases: string[] };
  /** With swearing masked; the marks count its letters. */
  transcript: string | null;
  /**
   * Offsets into the transcript above, ascending and without overlap. t10MarkSegments relies on
   * that order.
   */
  marks: T10TakeMark[];
  observations: T10Observation[];
  growth: T10GrowthPoint | null;
}

interface AnalysedTake extends Pick<T10TakeView, "attempt" | "input" | "sessionId" | "transcript"> {
  analysis: CoachAnalysis;
}

export function buildT10TakeView(take: AnalysedTake): T10TakeView {
  const { analysis, attempt, input, sessionId } = take;
  const { scores } = analysis;
  const { transcript, marks } = shownSpeech(analysis, take.transcript);
  const score = overallScore(scores);
  // Weakness is relative to this score: with a lowest of 60, a criterion at 65 is weak and one at
  // 66 is not. A score at or above the target is not weak, however close it is.
  const lowest = scores[t10WeakestCriterion(scores)];
  return {
    attempt,
    input,
    sessionId,
    score,
    band: targetBand(score),
    criteria: T10_CRITERIA.map(({ key, label }) => ({
      key,
      label,
      score: scores[key],
      weak: scores[key] < T10_TARGET_SCORE && scores[key] - lowest <= WEAK_SPREAD,
    })),
    praise: {
      strength: analysis.strengths[0]?.trim() || null,
      strongPhrases: t10StrongPhrases(analysis, transcript, marks),
    },
    transcript,
    marks,
    observations: t10Observations(analysis, input, transcript, marks),
    growth: t10GrowthOf(analysis),
  };
}

/** The first where several are as weak. */
const t10WeakestCriterion = (scores: CriterionScores): CriterionKey =>
  T10_CRITERIA.map(({ key }) => key).reduce((low, key) => (scores[key] < scores[low] ? key : low));

/**
 * A missing or blank first growth point means no growth at all, even when the weakest criterion
 * has a reason with a quote.
 */
function t10GrowthOf({ growthPoints, scores, scoreReasons }: CoachAnalysis): T10GrowthPoint | null {
  const text = growthPoints[0]?.trim();
  if (!text) return null;
  const criterion = t10WeakestCriterion(scores);
  const reason = scoreReasons?.[criterion];
  return {
    text,
    criterion,
    score: scores[criterion],
    quote: cleanQuoteText(reason?.quote),
    insight: cleanInsightText(reason?.insight),
  };
}

/** A masked word has another length, which moves the marks behind it. */
function shownSpeech(analysis: CoachAnalysis, said: string | null) {
  // Blank speech becomes null with no marks, so later code has a single empty case to handle.
  if (!said?.trim()) return { transcript: null, marks: [] };
  const swearing = profanityRanges(said, analysis.speechMetrics?.marks ?? []);
  // The length of the masked text up to an offset is the new offset. If a five-letter word before
  // a mark is masked with three characters, a mark at 20 moves to 18.
  const shownUpTo = (end: number) => maskedSlice(said, 0, end, swearing);
  const marks = t10TakeMarks(analysis, said).map((mark) => ({
    ...mark,
    start: shownUpTo(mark.start).length,
    end: shownUpTo(mark.end).length,
  }));
  return { transcript: shownUpTo(said.length), marks };
}

const SHOWN_KINDS = ["filler", "hesitation", "strong"];

/** In order and apart: of two that overlap, the earlier one stays. */
function t10TakeMarks(analysis: CoachAnalysis, transcript: string): T10TakeMark[] {
  // On an equal start the longer mark comes first and wins. From 0–5, 0–3, 4–8 and 5–9, the loop
  // below keeps 0–5 and 5–9, since ends are exclusive and touching marks do not overlap. The
  // filter makes a new array, so sorting leaves the analysis untouched.
  const inOrder = (analysis.speechMetrics?.marks ?? [])
    .filter(({ kind, end }) => SHOWN_KINDS.includes(kind) && end <= transcript.length)
    .sort((a, b) => a.start - b.start || b.end - a.end);

  const kept: T10TakeMark[] = [];
  for (const { source: _, ...mark } of inOrder) {
    if (mark.start >= (kept.at(-1)?.end ?? 0)) kept.push(mark);
  }
  return kept;
}

/**
 * The marks kept in a view are strong, filler or hesitation, so code that negates this treats
 * hesitations as fillers too.
 */
export const isStrong = ({ kind }: T10TakeMark) => kind === "strong";

/**
 * Trims punctuation and spaces from both ends, so the result can be empty even for a mark that has
 * a length. Callers filter such marks out.
 */
export const t10MarkText = (text: string | null, { start, end }: T10TakeMark) =>
  (text ?? "").slice(start, end).replace(/^[\s,.;:!?—-]+|[\s,.;:!?—-]+$/g, "");

/**
 * Highlights are a fallback for when there are no strong marks at all. They need masking here
 * because they do not come from the masked transcript. Repeats are dropped regardless of case,
 * keeping the first spelling, and the limit of three applies after that.
 */
function t10StrongPhrases(analysis: CoachAnalysis, text: string | null, marks: T10TakeMark[]) {
  const marked = marks.filter(isStrong).map((mark) => t10MarkText(text, mark));
  const named = analysis.highlights
    .filter(({ kind }) => kind === "confident")
    .map(({ phrase }) => maskProfanity(phrase.trim()));
  const phrases = (marked.length > 0 ? marked : named).filter(Boolean);
  const lowered = phrases.map((phrase) => phrase.toLowerCase());
  return phrases.filter((phrase, at) => lowered.indexOf(phrase.toLowerCase()) === at).slice(0, 3);
}

function t10Observations(
  analysis: CoachAnalysis,
  input: T10Input,
  transcript: string | null,
  marks: T10TakeMark[],
): T10Observation[] {
  const { speechMetrics: metrics, highlights } = analysis;
  const found: T10Observation[] = [];
  // Without marks or highlights there is nothing to count from, and a zero would read as speech
  // free of fillers.
  if (metrics?.marks || highlights.length > 0) {
    const fillers = marks.filter((mark) => !isStrong(mark));
    const quotes = fillers.map((mark) => t10MarkText(transcript, mark)).filter(Boolean);
    // The count comes from the analysis and the quotes from the kept marks, so their numbers need
    // not match.
    found.push({ key: "fillers", count: countAnalysisFillers(analysis), quotes });
  }
  if (input !== "voice" || !metrics) return found;

  if (metrics.wordCount >= 3 && metrics.wordsPerMinute > 0) {
    // Rounding before choosing the band keeps the number and its word in agreement: 170.4 is shown
    // as 170 and called calm, although the raw value is above the limit.
    const wordsPerMinute = Math.round(metrics.wordsPerMinute);
    found.push({ key: "pace", wordsPerMinute, pace: t10PaceOf(wordsPerMinute) });
  }
  const pauses = pausesOf(metrics.audioFeatures);
  return pauses ? [...found, pauses] : found;
}

/**
 * Pauses are reported from measured audio alone; any other reliability, or no low-volume data,
 * gives null.
 */
function pausesOf(features: AudioFeatures | undefined): T10Observation | null {
  if (features?.reliability !== "measured" || !features.lowVolume) return null;
  const { longestDurationSec: longestSec, intervals } = features.lowVolume;
  // Without the list there is no telling how many were long.
  if (!intervals && longestSec >= T10_LONG_PAUSE_SEC) return null;
  // A missing list gets this far when the longest pause is below the limit, so zero long pauses is
  // then a sound answer.
  const long = intervals?.filter(({ durationSec }) => durationSec >= T10_LONG_PAUSE_SEC) ?? [];
  return { key: "pauses", longestSec, longCount: long.length };
}

/**
 * The type predicate narrows the result to the variant of the given key, so callers can read
 * fields such as count without a cast.
 */
export const observationOf = <Key extends T10Observation["key"]>(view: T10TakeView, key: Key) =>
  view.observations.find((it): it is Extract<T10Observation, { key: Key }> => it.key === key);

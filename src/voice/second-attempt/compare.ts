/*
 * Turns two analysed attempts into figures, and pairs of figures into rows, differences and a
 * headline. Scores, speech marks and the example quote become one side per attempt; two sides
 * become either numeric rows, from which both sides can be rebuilt later, or short rows of ready
 * text. The earlier attempt is the first argument throughout, so a positive difference is a rise
 * in the second. A figure that is null on either side leaves its row out instead of counting as
 * zero.
 */
import type { CoachAnalysis } from "../../api/schemas/coach-analysis";
import type { CriterionKey, CriterionScores } from "../../api/schemas/criteria";
import { formatTenthsRu, roundToTenth } from "../../core/numbers-ru";
import { cleanModelText, overallScore } from "../feedback/analysis";
import { TARGET_CRITERIA } from "../feedback/criteria";
import { weakestCriterion } from "../feedback/focus";
import {
  analysisMarks,
  countTranscriptWords,
  type EnabledMarks,
  fillersPer100Words,
  resolveSpeechMarks,
} from "../marks/resolve";

/** One attempt as the comparison sees it. Null is a figure that nobody took. */
export interface CompareSide {
  scores: CriterionScores;
  /** Hesitations included. */
  fillersPer100: number | null;
  /**
   * Also null on sides rebuilt from kept rows, which say nothing about an example.
   */
  hasExample: boolean | null;
}

export interface AttemptMetrics extends Omit<CompareSide, "hasExample"> {
  /**
   * A plain count, not a rate. Zero means that hedges were looked for and none was found; null
   * means that they were not counted.
   */
  hedges: number | null;
}

/** A line of the comparison card. The key is "overall", a criterion, "fillers", "step:Мысль" … */
export interface CompareRow {
  key: string;
  label: string;
  before: string;
  after: string;
  delta: string | null;
}

/** A line of the full comparison, which is kept and may be read again. */
export interface AttemptRow {
  key: string;
  label: string;
  before: number;
  after: number;
  /**
   * After minus before, rounded to a tenth, while before and after are kept as they came.
   */
  delta: number;
  /** Null when nothing changed. */
  better: boolean | null;
}

/** Null when the scores have no reasons. */
const hasExampleOf = ({ scoreReasons }: CoachAnalysis): boolean | null =>
  scoreReasons ? cleanModelText(scoreReasons.specificity.quote) !== null : null;

export function attemptSideMetrics(
  analysis: CoachAnalysis,
  transcript: string,
  enabled: EnabledMarks,
): AttemptMetrics {
  const { scores, speechMetrics } = analysis;
  // Without marks both figures are null and not 0, or an attempt that was never measured would
  // look like flawless speech.
  if (!speechMetrics?.marks) return { scores: { ...scores }, fillersPer100: null, hedges: null };

  const marks = resolveSpeechMarks(transcript, analysisMarks(analysis, transcript), enabled);
  // With || a stored count of 0 also falls back to counting the transcript's own words.
  const words = speechMetrics.wordCount || countTranscriptWords(transcript);
  // Fillers and hesitations share one rate, so it is taken while either is on. A setting that is
  // absent counts as on; only two explicit false values make the rate null.
  const countsFillers = enabled.filler !== false || enabled.hesitation !== false;
  return {
    scores: { ...scores },
    fillersPer100: countsFillers ? fillersPer100Words(marks, words) : null,
    hedges: enabled.hedge === false ? null : marks.filter(({ kind }) => kind === "hedge").length,
  };
}

export function toCompareSide(
  analysis: CoachAnalysis,
  transcript: string,
  enabled: EnabledMarks,
): CompareSide {
  const { scores, fillersPer100 } = attemptSideMetrics(analysis, transcript, enabled);
  return { scores, fillersPer100, hasExample: hasExampleOf(analysis) };
}

/**
 * Only null is unknown. A truthiness test would also drop an attempt with 0 fillers.
 */
const isKnown = <Value>(value: Value | null): value is Value => value !== null;

export function compareAttemptRows(first: AttemptMetrics, second: AttemptMetrics): AttemptRow[] {
  // Gives a list of one row or none, so the spreads and the flatMap below simply skip an unknown
  // figure.
  const row = (
    key: string,
    label: string,
    before: number | null,
    after: number | null,
    isLessBetter = false,
  ): AttemptRow[] => {
    if (!isKnown(before) || !isKnown(after)) return [];
    // Should rounding leave a negative zero, adding 0 makes it a plain 0.
    const delta = roundToTenth(after - before) + 0;
    // A rise is good unless less is better. Fillers from 6 to 4 give −2: false !== true, so better
    // is true. A score from 60 to 55 gives false !== false, so better is false.
    const better = delta === 0 ? null : delta > 0 !== isLessBetter;
    return [{ key, label, before, after, delta, better }];
  };
  return [
    ...row("overall", "Общий балл", overallScore(first.scores), overallScore(second.scores)),
    ...TARGET_CRITERIA.flatMap(({ key, label }) =>
      row(key, label, first.scores[key], second.scores[key]),
    ),
    ...row(
      "fillers",
      "Слова-паразиты и заминки на 100 слов",
      first.fillersPer100,
      second.fillersPer100,
      true,
    ),
    ...row("hedges", "Неуверенность", first.hedges, second.hedges, true),
  ];
}

/** Both attempts again, from the rows that were kept of them; null when a criterion is missing. */
export function compareSidesFromRows(
  rows: readonly AttemptRow[],
): { first: CompareSide; second: CompareSide } | null {
  // The "overall" and "hedges" rows are not looked up: the overall score is worked out again from
  // the criteria when it is needed.
  const find = (sought: string) => rows.find(({ key }) => key === sought);
  const criteria = TARGET_CRITERIA.flatMap(({ key }) => find(key) ?? []);
  // The cast to CriterionScores below would hide a missing score, so one absent criterion gives up
  // both sides. A missing "fillers" row is allowed and becomes null.
  if (criteria.length < TARGET_CRITERIA.length) return null;

  const side = (time: "before" | "after"): CompareSide => ({
    scores: Object.fromEntries(criteria.map((row) => [row.key, row[time]])) as CriterionScores,
    fillersPer100: find("fillers")?.[time] ?? null,
    hasExample: null,
  });
  return { first: side("before"), second: side("after") };
}

/** Either attempt, as far as its scores are compared. */
type Scored = Pick<CompareSide, "scores">;

export const overallDelta = (first: Scored, second: Scored) =>
  overallScore(second.scores) - overallScore(first.scores);

/**
 * Rounded before anything is decided, so a change that rounds to zero counts neither as a gain nor
 * as advice that worked.
 */
const criterionDelta = (first: Scored, second: Scored, key: CriterionKey) =>
  roundToTenth(second.scores[key] - first.scores[key]);

/** The criterion that rose most; null when none did. */
export function bestImprovedCriterion(first: Scored, second: Scored) {
  // The map makes a new array, so sorting leaves TARGET_CRITERIA in its order. On a tie the
  // criterion listed first wins, as the sort is stable.
  const [best] = TARGET_CRITERIA.map(({ key, label }) => ({
    key,
    label,
    delta: criterionDelta(first, second, key),
  })).sort((a, b) => b.delta - a.delta);
  return best && best.delta > 0 ? best : null;
}

export function compareFocusRows(first: CompareSide, second: CompareSide): CompareRow[] {
  // Without any gain the card shows the criterion that was weakest in the first attempt, even if
  // it fell further.
  const { key, label } = bestImprovedCriterion(first, second) ?? weakestCriterion(first.scores);
  const delta = criterionDelta(first, second, key);
  const rows: CompareRow[] = [
    {
      key,
      label,
      before: formatCompareNumber(first.scores[key]),
      after: formatCompareNumber(second.scores[key]),
      delta: delta === 0 ? null : formatSignedDelta(delta),
    },
  ];
  // One rate alone has nothing to stand beside, so both must be known; a rate of 0 still gets its
  // row.
  if (isKnown(first.fillersPer100) && isKnown(second.fillersPer100)) {
    rows.push({
      key: "fillers",
      label: "Слова-паразиты на 100 слов",
      before: formatCompareNumber(first.fillersPer100),
      after: formatCompareNumber(second.fillersPer100),
      delta: null,
    });
  }
  if (isKnown(first.hasExample) && isKnown(second.hasExample)) {
    const answer = (hasExample: boolean) => (hasExample ? "есть" : "нет");
    rows.push({
      key: "example",
      label: "Пример или факт",
      before: answer(first.hasExample),
      after: answer(second.hasExample),
      delta: null,
    });
  }
  return rows;
}

export function compareHeadline(first: CompareSide, second: CompareSide): string {
  const change = overallDelta(first, second);
  // The order of these checks makes the bands: −5 and lower is a drop, from there up to and
  // including 0 is "hardly changed", and whatever gets past both is a rise, however small.
  if (change <= -5) return "В этот раз балл ниже — посмотрите, что изменилось";
  if (change <= 0) {
    // One criterion may have risen while another pulled the overall score back.
    const hasGain = bestImprovedCriterion(first, second) !== null;
    return `Балл почти не изменился — ${hasGain ? "посмотрите, что уже лучше" : "сравните две попытки"}`;
  }
  // Compared with true and false outright, because null means unknown and must not pass for a
  // missing example.
  if (first.hasExample === false && second.hasExample === true) {
    return "Пример появился — речь стала убедительнее";
  }
  const best = bestImprovedCriterion(first, second);
  // The advice was about the weakest criterion.
  const hasWorked = criterionDelta(first, second, weakestCriterion(first.scores).key) > 0;
  // A rise elsewhere is not enough for praising the advice: the first attempt's weakest criterion
  // must have risen itself.
  if (!best || !hasWorked) return "Вторая попытка лучше первой";
  return `Совет сработал: ${best.label.toLowerCase()} ${formatSignedDelta(best.delta)}`;
}

/**
 * NaN and infinite values are shown as 0.
 */
export const formatCompareNumber = (value: number) =>
  formatTenthsRu(Number.isFinite(value) ? value : 0);

/** "+12", "−3,3", "0" */
export function formatSignedDelta(value: number): string {
  const size = formatCompareNumber(Math.abs(value));
  // The text is tested and not the value, so a tiny change that is written as "0" gets no sign.
  if (size === "0") return size;
  return `${value > 0 ? "+" : "\u2212"}${size}`;
}

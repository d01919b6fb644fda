/*
 * Builds the list of things to improve from one analysis. The lead comes from coachFocusFeedback,
 * the others from the criteria below TARGET_SCORE. They all draw on one pool of tips, so the order
 * of the steps decides who gets which tip.
 */
import type { CoachAnalysis } from "../../api/schemas/coach-analysis";
import { TARGET_SCORE } from "../../api/trainers/trainer-constants";
import { shownScore, TARGET_CRITERIA } from "../../voice/feedback/criteria";
import {
  cleanInsightText,
  cleanQuoteText,
  coachFocusFeedback,
  tipFor,
  tipsOf,
} from "../../voice/feedback/focus";
import { RESULT_CRITERION_LABELS } from "../frame/criterion-labels";

export interface GrowthPoint {
  key: keyof typeof RESULT_CRITERION_LABELS;
  label: string;
  /** 0 to 100. */
  value: number;
  note: string | null;
  quote: string | null;
  doIt: string | null;
}

/** What to work on: the weakest criterion, then the others that aren't good yet. */
export function growthPoints(analysis: CoachAnalysis, count: number): GrowthPoint[] {
  const { metric, note, quote, doIt } = coachFocusFeedback(analysis);
  if (count <= 0 || !metric) return [];

  const { scores, scoreReasons } = analysis;
  const labelled = (key: GrowthPoint["key"]) => ({
    key,
    label: RESULT_CRITERION_LABELS[key],
    value: shownScore(scores[key]),
  });

  // The lead's tip leaves the pool first, so no later point repeats it.
  const left = tipsOf(analysis).filter(({ text }) => text !== doIt);
  function takeTip(key: GrowthPoint["key"]): string | null {
    const tip = tipFor(key, left);
    if (!tip) return null;
    left.splice(left.indexOf(tip), 1);
    return tip.text;
  }

  // Sorting has to come before takeTip, which uses up the pool: the weaker criterion chooses
  // first. Equal scores keep the order of TARGET_CRITERIA. A note alone doesn't keep a point in
  // the list.
  const others = TARGET_CRITERIA.map(({ key }) => key)
    .filter((key) => key !== metric.key && scores[key] < TARGET_SCORE)
    .sort((a, b) => scores[a] - scores[b])
    .map((key) => ({
      ...labelled(key),
      note: cleanInsightText(scoreReasons?.[key].insight),
      quote: cleanQuoteText(scoreReasons?.[key].quote),
      doIt: takeTip(key),
    }))
    .filter((point) => point.quote !== null || point.doIt !== null);
  return [{ ...labelled(metric.key), note, quote, doIt }, ...others].slice(0, count);
}

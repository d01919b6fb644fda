import type { CoachAnalysis, ScoreReasons } from "../../api/schemas/coach-analysis";
import type { CriterionKey, CriterionScores } from "../../api/schemas/criteria";
import { lowerFirstUnlessAbbreviation, upperFirst } from "../../core/first-letter";
import { normalizeForMatch } from "../../core/stem-ru";
import { cleanModelText, cleanModelTexts } from "./analysis";
import { shownScore, TARGET_CRITERIA, type TargetCriterion } from "./criteria";
import type { FocusFeedback } from "./focus-feedback";

export const EMPTY_FOCUS: FocusFeedback = {
  metric: null,
  title: null,
  quote: null,
  note: null,
  doIt: null,
};

/** A quote without the marks around it, since every place that shows one sets its own. */
export const cleanQuoteText = (text: string | null | undefined) =>
  (cleanModelText(text) ?? "").replace(/^[«"“„\s]+|[»"“”\s]+$/g, "") || null;

/** The model puts the range of the score before its reason: "40–69: …". */
export const cleanInsightText = (text: string | null | undefined) =>
  upperFirst(
    (cleanModelText(text) ?? "").replace(/^\d{1,3}\s*[-–—]\s*\d{1,3}\s*:\s*/, "").trim(),
  ) || null;

const quotedWords = (text: string) =>
  Array.from(text.matchAll(/[«„“"]([^«»„“”"]+)[»“”"]/g), ([, words = ""]) =>
    normalizeForMatch(words),
  ).filter((words) => words.length >= 4);

/** To go on after "Получилось:". */
export function firstTipLowercased(tips: readonly string[] | null | undefined): string | null {
  const [tip] = cleanModelTexts(tips);
  return tip === undefined ? null : lowerFirstUnlessAbbreviation(tip);
}

/** The text, unless one of the others says it already. */
export function distinctFocusText(
  text: string | null | undefined,
  others: readonly (string | null | undefined)[],
): string | null {
  const sought = normalizeForMatch(text ?? "");
  const isSaid = others.some((other) => normalizeForMatch(other ?? "").includes(sought));
  return !text || sought === "" || isSaid ? null : text;
}

export const weakestCriterion = (scores: CriterionScores): TargetCriterion =>
  TARGET_CRITERIA.reduce((weakest, criterion) =>
    scores[criterion.key] < scores[weakest.key] ? criterion : weakest,
  );

/** Beginnings of words by which a tip shows what it is about. */
const criterionKeywordPatterns: Readonly<Record<CriterionKey, RegExp>> = {
  goalFit: beginningWith("цел[ьиея]|позици|по теме|по делу"),
  clarity: beginningWith("ясн|понятн|проще|запута|сразу с мысли|первой фраз|главную мысль"),
  structure: beginningWith("структур|вывод|итог|заверш|закончите|опор[ауые]|переход"),
  specificity: beginningWith("добавьте пример|добавьте факт|конкрет|цифр|случа[йяе]"),
  vocabulary: beginningWith("паразит|формулир|лексик|грубо|уберите «|замените «"),
};

function beginningWith(stems: string): RegExp {
  return new RegExp(`(?:^|\\P{L})(?:${stems})`, "u");
}

/** What a tip speaks about: the criteria whose quotes it takes up, or else those it names. */
export function tipCriteria(tip: string, scoreReasons: ScoreReasons | undefined): CriterionKey[] {
  const said = normalizeForMatch(tip);
  const words = quotedWords(tip);
  const keys = TARGET_CRITERIA.map(({ key }) => key);

  const quoted = keys.filter((key) => {
    const quote = normalizeForMatch(cleanQuoteText(scoreReasons?.[key].quote) ?? "");
    const isTakenUp = quote.length >= 8 && said.includes(quote);
    return isTakenUp || words.some((word) => quote.includes(word));
  });
  if (quoted.length > 0) return quoted;
  return keys.filter((key) => criterionKeywordPatterns[key].test(tip.toLowerCase()));
}

interface Tip {
  text: string;
  about: CriterionKey[];
}

export const tipsOf = ({ growthPoints, nextDrill, scoreReasons }: CoachAnalysis): Tip[] =>
  cleanModelTexts([...growthPoints, nextDrill]).map((text) => ({
    text,
    about: tipCriteria(text, scoreReasons),
  }));

/** One that is about this criterion alone, else the first that is about it too. */
export function tipFor(key: CriterionKey, tips: readonly Tip[]): Tip | undefined {
  const related = tips.filter(({ about }) => about.includes(key));
  return related.find(({ about }) => about.length === 1) ?? related[0];
}

/** The weakest criterion, the words that show it, and the one tip that helps it. */
export function coachFocusFeedback(analysis: CoachAnalysis): FocusFeedback {
  const { scores, scoreReasons } = analysis;
  const { key, label } = weakestCriterion(scores);
  const tips = tipsOf(analysis);
  const tip = tipFor(key, tips);
  return {
    metric: { key, label, value: shownScore(scores[key]) },
    title: null,
    quote: cleanQuoteText(scoreReasons?.[key].quote),
    note: cleanInsightText(scoreReasons?.[key].insight),
    doIt: (tip ?? tips[0])?.text ?? null,
    ...(!tip && tips.length > 0 && { looseTip: true }),
  };
}

export const coachFocusAdvice = (analysis: CoachAnalysis) =>
  coachFocusFeedback(analysis).doIt ?? analysis.nextDrill;

const RETRY_LABELS: Readonly<Record<CriterionKey, string>> = {
  goalFit: "Ещё раз — с позицией в начале",
  clarity: "Ещё раз — проще и яснее",
  structure: "Ещё раз — с выводом в конце",
  specificity: "Ещё раз — с примером",
  vocabulary: "Ещё раз — без лишних слов",
};

export function retryLabelForFocus(
  focus: FocusFeedback | null | undefined,
  fallback: string,
): string {
  if (focus?.looseTip) return "Ещё раз — с этим советом";
  return focus?.metric ? RETRY_LABELS[focus.metric.key] : fallback;
}

/** A note alone is none. */
export const hasFocusFeedback = (focus: FocusFeedback | null | undefined): focus is FocusFeedback =>
  Boolean(focus && (focus.metric || focus.title || focus.quote || focus.doIt));

import * as v from "valibot";
import type { CoachAnalysis, ScoreReason } from "../../src/api/schemas/coach-analysis";
import { CRITERION_KEYS, type CriterionKey } from "../../src/api/schemas/criteria";
import {
  type SpeechVariants,
  speechVariantsSchema,
  VARIANT_EXAMPLE_SENTENCE,
} from "../../src/api/schemas/speech-variants";
import { OWN_TEXT_MAX_CHARS } from "../../src/core/own-text";
import { countWithPluralRu } from "../../src/core/plural-ru";
import { clamp } from "../../src/core/util/clamp";
import { overallScore } from "../../src/voice/feedback/analysis";
import { countTranscriptWords } from "../../src/voice/marks/resolve";
import {
  bestSentences,
  firstWords,
  highlightsOf,
  mostFrequentFiller,
  polish,
  quoteOf,
  sentencesOf,
} from "./own-words";
import { type CoachTexts, countHits, fillTexts, type Line, pickLine, type Scores } from "./texts";

export interface WrittenAnswer {
  text: string;
  scenarioId: string;
  isFirstRun?: boolean;
  isOffTopic?: boolean;
  /** What the scores are set to, whatever the words say. */
  scores?: Partial<Scores>;
  /** The scores of the attempt before. */
  before?: Scores;
}

type Band = "low" | "near" | "in";
const bandOf = (score: number): Band => (score >= 70 ? "in" : score >= 40 ? "near" : "low");

/** These are rules that count words; the app shows their advice with less certainty. */
const CONFIDENCE = 0.6;

/** Analyses an answer by its words: what speaks for each criterion, and what against it. */
export function analyseWords(texts: CoachTexts, answer: WrittenAnswer): CoachAnalysis {
  const { patterns } = texts;
  const { text, isOffTopic = false } = answer;
  const scores = { ...scoreWords(texts, text, isOffTopic), ...answer.scores };
  const ascending = [...CRITERION_KEYS].sort((a, b) => scores[a] - scores[b]);
  const weakest = ascending[0] as CriterionKey;
  const band = bandOf(overallScore(scores));
  const isWeak = (key: CriterionKey) => bandOf(scores[key]) !== "in";
  // The same answer is told the same, and another one something else.
  const seed = text.length;

  const scoreReasons = reasonsFor(texts, text, scores);
  const toImprove = isWeak(weakest) ? ascending.filter(isWeak) : [weakest];
  const strong = ascending.filter((key) => !isWeak(key)).reverse();
  const risen = mostRisen(scores, answer.before);
  const strengths = [
    risen && patterns.risen[risen],
    ...strong.map((key) => pickLine(patterns.criteria[key].in.strengths, text, seed)),
  ].filter((line) => line !== undefined);
  const growthPoints = toImprove
    .map((key) => tipFor(texts, key, bandOf(scores[key]), text))
    .filter((line) => line !== undefined)
    .slice(0, 2);
  const summary = pickLine(patterns.summaries[band], text, seed) ?? "";
  const advice = isWeak(weakest) ? patterns.weakest[weakest] : "";

  const [best = ""] = bestSentences(sentencesOf(text), Object.values(patterns.signals));
  const analysis: CoachAnalysis = {
    version: "coach-analysis-v1",
    relevance: { onTopic: true, reason: "" },
    scores,
    scoreReasons,
    summary: `${summary} ${advice}`.trim(),
    strengths: strengths.slice(0, 2),
    growthPoints,
    evidence: distinctQuotes(ascending.map((key) => scoreReasons[key])).slice(0, 2),
    improvedAnswer: improve(texts, answer, { best, isStrong: band === "in" }),
    nextDrill: pickLine(patterns.criteria[weakest].drills, text, seed) ?? "",
    confidence: CONFIDENCE,
    highlights: highlightsOf(text),
    semantics: {
      coverage: band === "in" ? "full" : "partial",
      core: quoteOf(best).replace(/\.$/, ""),
      missing: isWeak(weakest) ? patterns.missing[weakest] : "",
      fragments: [],
      unclear: 0,
      example: true,
    },
  };
  if (answer.isFirstRun) analysis.firstRunVariants = variantsOf(texts, text);
  return isOffTopic ? { ...analysis, ...offTopicParts(texts, seed) } : analysis;
}

function scoreWords({ patterns }: CoachTexts, text: string, isOffTopic: boolean): Scores {
  const words = countTranscriptWords(text);
  const tooShort = words < 15 ? 10 : words < 25 ? 5 : 0;
  const scores = CRITERION_KEYS.map((key) => {
    const { base, up, down } = patterns.signals[key];
    const digits = key === "specificity" ? (text.match(/\d+/g)?.length ?? 0) : 0;
    const gain = 6 * Math.min(4, countHits(text, up) + digits);
    const loss = 7 * Math.min(5, countHits(text, down)) + tooShort;
    const isMissed = isOffTopic && key === "goalFit";
    return [key, isMissed ? 25 : clamp(base + gain - loss, 25, 88)];
  });
  return Object.fromEntries(scores);
}

function reasonsFor({ patterns }: CoachTexts, text: string, scores: Scores) {
  const sentences = sentencesOf(text);
  const reasons = CRITERION_KEYS.map((key, index): [CriterionKey, ScoreReason] => {
    const band = bandOf(scores[key]);
    const quote = findQuote(patterns.signals[key], key, band, sentences);
    const lines: { quoted: readonly Line[]; missing?: readonly Line[] } =
      patterns.criteria[key][band];
    const insight = quote
      ? pickLine(lines.quoted, quote, text.length + index)
      : pickLine(lines.missing ?? lines.quoted, text, text.length + index);
    // Each sentence is quoted once, as long as there are others.
    const used = sentences.findIndex((sentence) => quote && sentence.includes(quote));
    if (used >= 0) sentences.push(...sentences.splice(used, 1));
    return [key, { quote, insight: insight ?? "" }];
  });
  return Object.fromEntries(reasons) as Record<CriterionKey, ScoreReason>;
}

/** Empty when the answer lacks what the criterion asks for. */
function findQuote(
  { up, down }: { up: readonly string[]; down: readonly string[] },
  key: CriterionKey,
  band: Band,
  sentences: readonly string[],
): string {
  const find = (words: readonly string[]) => {
    const sentence = sentences.find((one) => countHits(one, words) > 0);
    return sentence && quoteOf(sentence, words);
  };
  // Here a quote says that there was an example.
  if (key === "specificity") {
    return find(up) ?? quoteOf(sentences.find((one) => /\d/.test(one)) ?? "");
  }
  if (band !== "in") return find(down) ?? "";
  const clean = sentences.find((one) => one.split(" ").length > 3 && countHits(one, down) === 0);
  return find(up) ?? quoteOf(clean ?? sentences[0] ?? "");
}

function distinctQuotes(reasons: readonly ScoreReason[]): ScoreReason[] {
  const byQuote = new Map(reasons.map((reason) => [reason.quote, reason]));
  byQuote.delete("");
  return [...byQuote.values()];
}

function tipFor(
  { patterns }: CoachTexts,
  key: CriterionKey,
  band: Band,
  text: string,
): string | undefined {
  const { word, count } = mostFrequentFiller(text);
  const tips: readonly Line[] = patterns.criteria[key][band === "in" ? "near" : band].tips;
  const possible = tips.filter((line) => {
    const tip = typeof line === "string" ? line : line.text;
    return (word || !tip.includes("{word}")) && (count > 1 || !tip.includes("{count}"));
  });
  const tip = pickLine(possible, text, text.length);
  return tip && fillTexts(tip, { word, count: countWithPluralRu(count, "раз", "раза", "раз") });
}

/** The criterion that gained most since the attempt before, if one did. */
function mostRisen(scores: Scores, before?: Scores): CriterionKey | undefined {
  if (!before) return undefined;
  const gain = (key: CriterionKey) => scores[key] - before[key];
  const [best] = [...CRITERION_KEYS].sort((a, b) => gain(b) - gain(a));
  return best && gain(best) >= 5 ? best : undefined;
}

function improve(
  { patterns }: CoachTexts,
  { scenarioId, text, isOffTopic }: WrittenAnswer,
  { best, isStrong }: { best: string; isStrong: boolean },
): string {
  const frames: Record<string, { open: string; close: string } | undefined> = patterns.frames;
  const frame = frames[scenarioId];
  const sentences = sentencesOf(text);
  const polished = sentences.map(polish).filter((one) => one.includes(" "));
  let improved = polished.slice(0, 12).join(" ") || text;
  if (scenarioId === "speech-structure-review") improved = orderOf(patterns, sentences);
  else if (frame && isOffTopic) improved = `${frame.open} ${frame.close}`;
  else if (frame && !isStrong) improved = `${frame.open} ${best} ${frame.close}`;
  // The app sets it in « », so quotes inside are the other ones.
  return firstWords(improved.replaceAll("«", "„").replaceAll("»", "“"), OWN_TEXT_MAX_CHARS);
}

/** In which order the parts of a speech work best. */
function orderOf({ order, signals }: CoachTexts["patterns"], sentences: readonly string[]): string {
  const [start, ...rest] = sentences.filter((one) => one.split(" ").length > 2);
  const [example] = rest
    .filter((one) => countHits(one, signals.specificity.up) > 0)
    .sort((a, b) => b.length - a.length);
  const end = rest.findLast((one) => one !== example && countHits(one, signals.goalFit.up) > 0);
  const steps = [
    start ? order.main : "",
    example ? order.example : order.noExample,
    end ? order.end : order.noEnd,
  ];
  const said = (sentence = "") => polish(sentence).replace(/\.$/, "");
  const values = { main: said(start), example: said(example), end: said(end) };
  return `${fillTexts(steps, values).filter(Boolean).join(". ")}.`;
}

/** Ways to say the first words about oneself again. None when there is nothing to rearrange. */
function variantsOf({ patterns }: CoachTexts, text: string): SpeechVariants | undefined {
  const [best = "", ...others] = bestSentences(sentencesOf(text), Object.values(patterns.signals));
  const intro = others.find((one) => countHits(one, ["зовут", "я "]) > 0) ?? others[0];
  if (!intro) return undefined;
  const variants = v.safeParse(speechVariantsSchema, {
    direct: `${intro} ${best}`,
    strengthFirst: `${best} ${intro}`,
    withExample: `${intro} ${best} ${VARIANT_EXAMPLE_SENTENCE}`,
    source: "template",
  });
  return variants.success ? variants.output : undefined;
}

function offTopicParts({ patterns }: CoachTexts, seed: number): Partial<CoachAnalysis> {
  const { reasons, summaries, tips } = patterns.offTopic;
  return {
    relevance: { onTopic: false, reason: pickLine(reasons, "", seed) ?? "" },
    summary: pickLine(summaries, "", seed) ?? "",
    strengths: [],
    growthPoints: tips,
    semantics: { coverage: "none", core: "", missing: "", fragments: [], unclear: 0 },
  };
}

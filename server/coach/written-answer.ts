/*
 * Builds a whole coach analysis from nothing but the words of an answer. The text is searched
 * once, and the findings serve twice: they are counted into scores, and they decide which of the
 * prepared lines are true here. The scores then settle the weakest criterion and the band, and
 * from those follow the summary, the tips, the drill and the rewritten answer. An off-topic answer
 * goes the same way, and its own parts are laid over the result at the end. Nothing is kept here
 * between two calls.
 */
import * as v from "valibot";
import type { CoachAnalysis, ScoreReason } from "../../src/api/schemas/coach-analysis";
import { CRITERION_KEYS, type CriterionKey } from "../../src/api/schemas/criteria";
import {
  type SpeechVariants,
  speechVariantsSchema,
  VARIANT_EXAMPLE_SENTENCE,
} from "../../src/api/schemas/speech-variants";
import { OWN_TEXT_MAX_CHARS } from "../../src/core/own-text";
import { withInnerQuotes } from "../../src/core/quotes";
import { clamp } from "../../src/core/util/clamp";
import { overallScore } from "../../src/voice/feedback/analysis";
import { targetBand } from "../../src/voice/feedback/criteria";
import { type Findings, findingsIn, firstTrueLine, type Line } from "./findings";
import { bestSentences, firstWords, highlightsOf, polish, quoteOf, sentencesOf } from "./own-words";
import { type CoachTexts, countHits, fillTexts, type Scores } from "./texts";

export interface WrittenAnswer {
  text: string;
  /**
   * Picks the frame for the rewritten answer; an id without a frame gets its own sentences back,
   * polished.
   */
  scenarioId: string;
  isFirstRun?: boolean;
  /**
   * Told by the caller, not found in the words. It holds goalFit at 25 unless `scores` says
   * otherwise.
   */
  isOffTopic?: boolean;
  /** What the scores are set to, whatever the words say. */
  scores?: Partial<Scores>;
  /** The scores of the attempt before. */
  before?: Scores;
}

/** These are rules that count words; the app shows their advice with less certainty. */
const CONFIDENCE = 0.6;
/**
 * A longer core is left out whole rather than cut in the middle; exactly 120 characters still
 * pass.
 */
const CORE_CHARS = 120;

/** Analyses an answer by its words: what speaks for each criterion, and what against it. */
export function analyseWords(texts: CoachTexts, answer: WrittenAnswer): CoachAnalysis {
  const { patterns } = texts;
  const { text, isOffTopic = false } = answer;
  const findings = findingsIn(text, patterns.words);
  const say = (lines: readonly Line[]) => firstTrueLine(lines, findings)?.insight;
  // The given scores come last and win key by key, so the weakest criterion, the band and the
  // lines below all follow them.
  const scores = { ...scoreFindings(texts, findings, isOffTopic), ...answer.scores };
  // Sorting is stable, so among equal scores the one that comes first in CRITERION_KEYS counts as
  // the weakest. The copy keeps the shared list in its order.
  const ascending = [...CRITERION_KEYS].sort((a, b) => scores[a] - scores[b]);
  const weakest = ascending[0] as CriterionKey;
  const band = targetBand(overallScore(scores));
  const isWeak = (key: CriterionKey) => targetBand(scores[key]) !== "in";
  const { first, missing, drills } = patterns.criteria[weakest];

  // A criterion without a true line still gets an entry, with an empty quote that distinctQuotes
  // leaves out of the evidence.
  const scoreReasons = Object.fromEntries(
    CRITERION_KEYS.map((key) => {
      const lines = patterns.criteria[key][isWeak(key) ? "weak" : "strong"];
      return [key, firstTrueLine(lines, findings) ?? { quote: "", insight: "" }];
    }),
  ) as Record<CriterionKey, ScoreReason>;
  // When nothing is weak, the lowest criterion still gets its chance at a tip.
  const toImprove = isWeak(weakest) ? ascending.filter(isWeak) : [weakest];
  const strong = ascending.filter((key) => !isWeak(key)).reverse();
  // A rise goes before the other strengths, so that it survives the cut to two.
  const risen = mostRisen(scores, answer.before);
  const strengths = [
    risen && patterns.risen[risen],
    ...strong.map((key) => say(patterns.criteria[key].strengths)),
  ].filter((line) => line !== undefined);
  // A criterion without a fitting tip gives an empty list, which flatMap swallows, so no gap takes
  // one of the two places.
  const growthPoints = toImprove.flatMap((key) => say(patterns.criteria[key].tips) ?? []);
  const advice = isWeak(weakest) ? say(first) : undefined;

  const [best = ""] = bestSentences(sentencesOf(text), patterns.words);
  const core = quoteOf(best).replace(/\.$/, "");
  const analysis: CoachAnalysis = {
    version: "coach-analysis-v1",
    relevance: { onTopic: true, reason: "" },
    scores,
    scoreReasons,
    summary: [say(patterns.summaries[band]), advice].filter(Boolean).join(" "),
    strengths: strengths.slice(0, 2),
    growthPoints: growthPoints.slice(0, 2),
    evidence: distinctQuotes(ascending.map((key) => scoreReasons[key])).slice(0, 2),
    improvedAnswer: improve(texts, answer, { best, isStrong: band === "in" }),
    // The same answer is told the same, and another one something else.
    nextDrill: drills[text.length % drills.length] ?? "",
    confidence: CONFIDENCE,
    highlights: highlightsOf(text),
    semantics: {
      coverage: band === "in" ? "full" : "partial",
      core: core.length > CORE_CHARS ? "" : core,
      missing: (isWeak(weakest) && say(missing)) || "",
      fragments: [],
      unclear: 0,
      example: true,
    },
  };
  if (answer.isFirstRun) analysis.firstRunVariants = variantsOf(texts, text);
  // The spread is shallow: semantics is replaced as a whole, while scores, reasons, drill and
  // improved answer stay as the words gave them.
  return isOffTopic ? { ...analysis, ...offTopicParts(texts) } : analysis;
}

/** An answer that says next to nothing earns next to nothing, however clean it is. */
function ceilingOf({ repeated, tiny, short }: Findings, key: CriterionKey): number {
  // The first match wins, so an answer both repeated and short is held to 35, or 25 for clarity,
  // and not to 60.
  if (repeated) return key === "clarity" ? 25 : 35;
  if (tiny) return 30;
  return short ? 60 : 88;
}

function scoreFindings({ patterns }: CoachTexts, findings: Findings, isOffTopic: boolean): Scores {
  const count = (names: readonly string[]) =>
    names.reduce((sum, name) => sum + (findings[name]?.times ?? 0), 0);
  const scores = CRITERION_KEYS.map((key) => {
    const { base, up, down } = patterns.signals[key];
    // Hits are capped, so one word said over and over can't decide the score: at most 24 points up
    // and 35 down. With a base of 60, three hits up and one down give 60 + 18 - 7 = 71.
    const earned = base + 6 * Math.min(4, count(up)) - 7 * Math.min(5, count(down));
    const isMissed = isOffTopic && key === "goalFit";
    // No ceiling is below 25, so the range never turns upside down; repeated text gets exactly 25
    // for clarity.
    return [key, isMissed ? 25 : clamp(earned, 25, ceilingOf(findings, key))];
  });
  return Object.fromEntries(scores);
}

function distinctQuotes(reasons: readonly ScoreReason[]): ScoreReason[] {
  // A Map keeps the place of the first reason with a quote but the value of the last. As the
  // reasons come weakest first, a shared quote carries the insight of the stronger criterion.
  const byQuote = new Map(reasons.map((reason) => [reason.quote, reason]));
  byQuote.delete("");
  return [...byQuote.values()];
}

/** The criterion that gained most since the attempt before, if one did. */
function mostRisen(scores: Scores, before?: Scores): CriterionKey | undefined {
  if (!before) return undefined;
  const gain = (key: CriterionKey) => scores[key] - before[key];
  const [best] = [...CRITERION_KEYS].sort((a, b) => gain(b) - gain(a));
  // Smaller gains are taken for chance: from 58 to 62 is no rise, from 58 to 63 is one.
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
  // Sentences of a single word are dropped; if none is left, the text itself stands in below.
  const polished = sentences.map(polish).filter((one) => one.includes(" "));
  let improved = polished.slice(0, 12).join(" ") || text;
  // This scenario is asked first, so neither the frame nor the off-topic case applies to it. It
  // takes the unpolished sentences, since orderOf polishes what it picks.
  if (scenarioId === "speech-structure-review") improved = orderOf(patterns, sentences);
  else if (frame && isOffTopic) improved = `${frame.open} ${frame.close}`;
  else if (frame && !isStrong) {
    // Who says what they want needs no opening that says it for them.
    const own = new Set([...polished.slice(0, 1), best]);
    const hasWish = countHits(text, patterns.words.wish) > 0;
    const opening = hasWish ? polished.slice(0, 3) : [frame.open, ...own];
    improved = [...opening, frame.close].join(" ");
  }
  return firstWords(withInnerQuotes(improved), OWN_TEXT_MAX_CHARS);
}

/** In which order the parts of a speech work best. */
function orderOf({ order, words }: CoachTexts["patterns"], sentences: readonly string[]): string {
  // Only sentences of three words or more can be a part of the speech. The first is the main
  // thought and is no candidate for the others.
  const [start, ...rest] = sentences.filter((one) => one.split(" ").length > 2);
  const [example] = rest
    .filter((one) =>
      [words.example, words.number, words.date].some((list) => countHits(one, list) > 0),
    )
    .sort((a, b) => b.length - a.length);
  // The last wish closes the speech, unless that sentence already serves as the example.
  const end = rest.findLast((one) => one !== example && countHits(one, words.wish) > 0);
  const steps = [
    start ? order.main : "",
    example ? order.example : order.noExample,
    end ? order.end : order.noEnd,
  ];
  // The full stop goes because the steps are joined with full stops below.
  const said = (sentence = "") => polish(sentence).replace(/\.$/, "");
  const values = { main: said(start), example: said(example), end: said(end) };
  return `${fillTexts(steps, values).filter(Boolean).join(". ")}.`;
}

/** Ways to say the first words about oneself again. None when there is nothing to rearrange. */
function variantsOf({ patterns }: CoachTexts, text: string): SpeechVariants | undefined {
  const sentences = sentencesOf(text);
  const saysWho = (words: string[]) => sentences.find((one) => countHits(one, words) > 0);
  // A sentence with the name is preferred, then one about oneself, then simply the first.
  const who = saysWho(["зовут"]) ?? saysWho(["я "]) ?? sentences[0] ?? "";
  const others = sentences.filter((one) => one !== who);
  const [best] = bestSentences(others, patterns.words);
  if (!best) return undefined;
  const intro = polish(who);
  // Variants that don't fit the schema are left out, and the analysis goes on without them.
  const variants = v.safeParse(speechVariantsSchema, {
    direct: `${intro} ${best}`,
    strengthFirst: `${best} ${intro}`,
    withExample: `${intro} ${best} ${VARIANT_EXAMPLE_SENTENCE}`,
    source: "template",
  });
  return variants.success ? variants.output : undefined;
}

function offTopicParts({ patterns }: CoachTexts): Partial<CoachAnalysis> {
  const { reason, summary, tips } = patterns.offTopic;
  return {
    relevance: { onTopic: false, reason },
    summary,
    strengths: [],
    growthPoints: tips,
    semantics: { coverage: "none", core: "", missing: "", fragments: [], unclear: 0 },
  };
}

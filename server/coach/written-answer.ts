import {
  type CoachAnalysis,
  CRITERION_KEYS,
  type CriterionKey,
  type ScoreReason,
} from "../../src/api/schemas/coach-analysis";
import { countWithPluralRu } from "../../src/core/plural-ru";
import { overallScore } from "../../src/voice/analysis";
import { detectSpeechMarks } from "../../src/voice/marks/detect";
import { countTranscriptWords } from "../../src/voice/marks/resolve";
import { type CoachTexts, countHits, type Line, pickLine, type Scores } from "./texts";

export interface WrittenAnswer {
  text: string;
  scenarioId: string;
  /** What the scores are set to, whatever the words say. */
  scores?: Partial<Scores>;
  isOffTopic: boolean;
  /** The scores of the first attempt, when this is the second. */
  before?: Scores;
}

type Band = "low" | "near" | "in";
const bandOf = (score: number): Band => (score >= 70 ? "in" : score >= 40 ? "near" : "low");

const CONFIDENCE = 0.6;

/** Analyses an answer by its words: what speaks for each criterion, and what against it. */
export function analyseWords(texts: CoachTexts, answer: WrittenAnswer): CoachAnalysis {
  const { patterns } = texts;
  const { text, scenarioId, isOffTopic } = answer;
  const scores = { ...scoreWords(texts, text, isOffTopic), ...answer.scores };
  const ascending = [...CRITERION_KEYS].sort((a, b) => scores[a] - scores[b]);
  const weakest = ascending[0] as CriterionKey;
  // The same answer gets the same words, and another one others.
  const seed = text.length;

  const sentences = sentencesOf(text);
  const reasons = Object.fromEntries(
    CRITERION_KEYS.map((key, index) => {
      const quote = quoteFor(texts, key, bandOf(scores[key]), sentences);
      const lines: Record<string, readonly Line[]> = patterns.criteria[key][bandOf(scores[key])];
      const insight = pickLine(
        (quote ? lines.quoted : lines.missing) ?? lines.quoted ?? [],
        quote || text,
        seed + index,
      );
      return [key, { quote, insight: insight ?? "" }];
    }),
  ) as Record<CriterionKey, ScoreReason>;

  const toImprove = ascending.filter((key) => bandOf(scores[key]) !== "in");
  const tips = (toImprove.length > 0 ? toImprove : [weakest]).flatMap(
    (key) => tipFor(texts, key, bandOf(scores[key]), text, seed) ?? [],
  );
  const strengths = ascending
    .toReversed()
    .filter((key) => bandOf(scores[key]) === "in")
    .map((key) => pickLine(patterns.criteria[key].in.strengths, text, seed) ?? "");
  const risen = mostRisen(scores, answer.before);
  if (risen) strengths.unshift(patterns.risen[risen]);

  const band = bandOf(overallScore(scores));
  const advice = bandOf(scores[weakest]) === "in" ? "" : ` ${patterns.weakest[weakest]}`;
  const best = bestSentence(texts, sentences);
  const analysis: CoachAnalysis = {
    version: "coach-analysis-v1",
    relevance: { onTopic: true, reason: "" },
    scores,
    scoreReasons: reasons,
    summary: (pickLine(patterns.summaries[band], text, seed) ?? "") + advice,
    strengths: strengths.slice(0, 2),
    growthPoints: tips.slice(0, 2),
    evidence: ascending
      .map((key) => reasons[key])
      .filter(({ quote }) => quote)
      .slice(0, 2),
    improvedAnswer: improve(texts, scenarioId, best),
    nextDrill: pickLine(patterns.criteria[weakest].drills, text, seed) ?? "",
    confidence: CONFIDENCE,
    highlights: highlightsOf(text),
    semantics: {
      coverage: band === "in" ? "full" : "partial",
      core: clip(best, 120),
      missing: bandOf(scores[weakest]) === "in" ? "" : patterns.missing[weakest],
      fragments: [],
      unclear: 0,
      example: true,
    },
  };
  return isOffTopic ? { ...analysis, ...offTopicParts(texts, seed) } : analysis;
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

function scoreWords({ patterns }: CoachTexts, text: string, isOffTopic: boolean): Scores {
  const words = countTranscriptWords(text);
  const tooShort = words < 15 ? 10 : words < 25 ? 5 : 0;
  const scores = CRITERION_KEYS.map((key) => {
    const { base, up, down } = patterns.signals[key];
    const digits = key === "specificity" ? (text.match(/\d+/g)?.length ?? 0) : 0;
    const gain = 6 * Math.min(4, countHits(text, up) + digits);
    const loss = 7 * Math.min(5, countHits(text, down)) + tooShort;
    const score = Math.min(88, Math.max(25, base + gain - loss));
    return [key, isOffTopic && key === "goalFit" ? 25 : score];
  });
  return Object.fromEntries(scores);
}

const sentencesOf = (text: string) =>
  (text.match(/[^.!?…\n]+[!?]*/g) ?? [])
    .map((part) => part.trim())
    .filter((part) => /\p{L}/u.test(part));

/** Short enough to be read at a glance, and word for word as it was said. */
function quoteOf(sentence: string, words: readonly string[]): string {
  if (sentence.length <= 90) return sentence;
  const clauses = sentence.split(/(?<=[,;:—])\s+/);
  const at = Math.max(
    0,
    clauses.findIndex((clause) => countHits(clause, words) > 0),
  );
  let quote = clauses[at] ?? sentence;
  for (const next of clauses.slice(at + 1)) {
    if (quote.length + next.length > 90) break;
    quote = `${quote} ${next}`;
  }
  return clip(quote.replace(/[\s,;:—]+$/, ""), 200);
}

/** Empty when the answer lacks what the criterion asks for. */
function quoteFor(
  { patterns }: CoachTexts,
  key: CriterionKey,
  band: Band,
  sentences: readonly string[],
): string {
  const { up, down } = patterns.signals[key];
  const find = (words: readonly string[]) => {
    const sentence = sentences.find((one) => countHits(one, words) > 0);
    return sentence && quoteOf(sentence, words);
  };
  const digits = sentences.find((one) => /\d/.test(one));
  // What is quoted for specificity counts as an example that was given.
  if (key === "specificity") return find(up) ?? (digits ? quoteOf(digits, []) : "");
  if (band !== "in") return find(down) ?? "";
  const clean = sentences.find(
    (one) => countTranscriptWords(one) > 3 && countHits(one, down) === 0,
  );
  return find(up) ?? quoteOf(clean ?? sentences[0] ?? "", []);
}

function tipFor(
  { patterns }: CoachTexts,
  key: CriterionKey,
  band: Band,
  text: string,
  seed: number,
): string | undefined {
  const { word, count } = mostFrequentFiller(text);
  const lines: readonly Line[] = patterns.criteria[key][band === "in" ? "near" : band].tips;
  const possible = lines.filter((line) => {
    const tip = typeof line === "string" ? line : line.text;
    return (word || !tip.includes("{word}")) && (count > 1 || !tip.includes("{count}"));
  });
  return pickLine(possible, text, seed)
    ?.replace("{word}", word)
    .replace("{count}", countWithPluralRu(count, "раз", "раза", "раз"));
}

function mostFrequentFiller(text: string): { word: string; count: number } {
  const counts = new Map<string, number>();
  for (const { kind, start, end } of detectSpeechMarks(text)) {
    if (!["filler", "hesitation", "hedge"].includes(kind)) continue;
    const word = text.slice(start, end).toLowerCase();
    counts.set(word, (counts.get(word) ?? 0) + 1);
  }
  const [word = "", count = 0] = [...counts].sort((a, b) => b[1] - a[1])[0] ?? [];
  return { word, count };
}

/** The criterion that gained most since the first attempt, if one did. */
function mostRisen(scores: Scores, before?: Scores): CriterionKey | undefined {
  if (!before) return undefined;
  const gain = (key: CriterionKey) => scores[key] - before[key];
  const [best] = [...CRITERION_KEYS].sort((a, b) => gain(b) - gain(a));
  return best && gain(best) >= 5 ? best : undefined;
}

function bestSentence({ patterns }: CoachTexts, sentences: readonly string[]): string {
  const signals = Object.values(patterns.signals);
  const worth = (sentence: string) =>
    signals.reduce(
      (sum, { up, down }) => sum + countHits(sentence, up) - countHits(sentence, down),
      Math.min(3, countTranscriptWords(sentence) / 4),
    );
  const [best = ""] = [...sentences].sort((a, b) => worth(b) - worth(a));
  return withoutFillers(best);
}

function withoutFillers(sentence: string): string {
  let clean = sentence;
  for (const { kind, start, end } of detectSpeechMarks(sentence).reverse()) {
    if (kind !== "filler" && kind !== "hesitation") continue;
    const before = clean.slice(0, start).replace(/,\s*$/, " ");
    clean = before + clean.slice(end).replace(/^\s*,?\s*/, " ");
  }
  clean = clean.replace(/\s+/g, " ").trim();
  return clean.charAt(0).toUpperCase() + clean.slice(1);
}

/** The app sets it in « », so quotes inside are the other ones. */
function improve({ patterns }: CoachTexts, scenarioId: string, best: string): string {
  const frames: Record<string, { open: string; close: string } | undefined> = patterns.frames;
  const { open, close } = frames[scenarioId] ?? patterns.frames.default;
  const middle = best && `${best}${/[!?]$/.test(best) ? "" : "."}`;
  return [open, middle, close].join(" ").replaceAll("«", "„").replaceAll("»", "“");
}

function highlightsOf(text: string): CoachAnalysis["highlights"] {
  const phrases = new Map<string, "filler" | "confident">();
  for (const { kind, start, end } of detectSpeechMarks(text)) {
    const phrase = text.slice(start, end).trim();
    const isFiller = kind === "filler" || kind === "hesitation";
    if (isFiller) phrases.set(phrase.toLowerCase(), "filler");
    else if (kind === "strong" && phrase.length <= 80) phrases.set(phrase, "confident");
  }
  return [...phrases].slice(0, 24).map(([phrase, kind]) => ({ kind, phrase }));
}

const clip = (text: string, max: number) =>
  text.length > max ? `${text.slice(0, max - 1).trimEnd()}…` : text;

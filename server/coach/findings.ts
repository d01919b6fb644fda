import type { ScoreReason } from "../../src/api/schemas/coach-analysis";
import { upperFirst } from "../../src/core/first-letter";
import { countWithPluralRu } from "../../src/core/plural-ru";
import { countTranscriptWords } from "../../src/voice/marks/resolve";
import { fillersOf, quoteOf, sentencesOf } from "./own-words";
import { type CoachTexts, countHits, fillTexts, findWords } from "./texts";

/* What can be found in an answer without understanding it. The coach claims nothing beyond that. */

interface Finding {
  /** How much it weighs in a score. */
  times: number;
  /** Where it was found. */
  sentence?: string;
  /** What a line's "{word}" and "{count}" stand for. */
  word?: string;
  count?: string;
}

/** By name: each list of words in content/coach.json, and what `findingsIn` adds. */
export type Findings = Record<string, Finding | undefined>;

/** A line is true when all that it names was found, and nothing that it names with "!". One that names nothing claims nothing. */
export interface Line {
  text: string;
  if?: readonly string[];
  /** It speaks of what isn't there, and has no quote. */
  isLack?: boolean;
}

type Words = CoachTexts["patterns"]["words"];

/** In different words. */
const TINY_BELOW = 5;
const SHORT_BELOW = 12;
/** In the words of one sentence. */
const BRIEF_UP_TO = 15;
const LONG_FROM = 25;

const when = (isSo: unknown, finding: Partial<Finding> = {}) =>
  isSo ? { times: 1, ...finding } : undefined;

const countedWords = (count: number) => countWithPluralRu(count, "слово", "слова", "слов");

export function findingsIn(text: string, words: Words): Findings {
  const sentences = sentencesOf(text);
  const listed = Object.entries(words).map(([name, list]) => [name, findListed(sentences, list)]);
  return {
    ...Object.fromEntries(listed),
    ...findAmount(text),
    ...findBuild(sentences, words),
    ...findFillers(sentences),
  };
}

/** The first line that is true of the answer, with the place that its first finding is about. */
export function firstTrueLine(lines: readonly Line[], findings: Findings): ScoreReason | undefined {
  const holds = (name: string) =>
    name.startsWith("!") ? !findings[name.slice(1)] : Boolean(findings[name]);
  const line = lines.find((one) => (one.if ?? []).every(holds));
  if (!line) return undefined;
  // An empty quote makes the app say that the answer lacks something, so it is a claim too.
  const anyPlace = line.isLack ? "" : (findings.opening?.sentence ?? "");
  const { sentence = anyPlace, word = "", count = "" } = findings[line.if?.[0] ?? ""] ?? {};
  const shown = line.text.startsWith("«") ? upperFirst(word.toLowerCase()) : word.toLowerCase();
  return { quote: quoteOf(sentence, word), insight: fillTexts(line.text, { word: shown, count }) };
}

/** The same word counts once. */
function findListed(sentences: readonly string[], list: readonly string[]) {
  const found = sentences.flatMap((sentence) =>
    findWords(sentence, list).map((word) => ({ sentence, word })),
  );
  const times = new Set(found.map(({ word }) => word.toLowerCase())).size;
  return when(times, { ...found[0], times });
}

function findAmount(text: string): Findings {
  const all = text.toLowerCase().match(/[\p{L}\p{N}]+/gu) ?? [];
  const different = new Set(all.filter((word) => /[а-яё]/.test(word))).size;
  const triples = all.slice(2).map((_, index) => all.slice(index, index + 3).join(" "));
  const count = countedWords(countTranscriptWords(text));
  return {
    // By the endings of the past tense: somebody may be telling what happened.
    story: when(all.filter((word) => /[аеёиоуыя]л[аио]?(ся|сь)?$/.test(word)).length > 1),
    foreign: when(different === 0),
    tiny: when(different < TINY_BELOW, { count }),
    short: when(different < SHORT_BELOW, { count }),
    repeated: when(new Set(triples).size < triples.length * 0.6),
  };
}

function findBuild(sentences: readonly string[], { wish, opinion, comparison }: Words): Findings {
  const stances = [...wish, ...opinion];
  const [opening = "", ...rest] = sentences;
  const ending = rest.at(-1) ?? "";
  // "Кошки лучше собак" is a stance where it opens an answer; further on it may be any remark.
  const early = findListed([opening], [...stances, ...comparison]);
  const longest = sentences.reduce(
    (top, next) => (countTranscriptWords(next) > countTranscriptWords(top) ? next : top),
    "",
  );
  const length = countTranscriptWords(longest);
  return {
    opening: when(opening, { sentence: opening }),
    ending: when(ending, { sentence: ending }),
    opensWithStance: when(early, { ...early, times: 1 }),
    lateStance: early ? undefined : findListed(rest, stances),
    endsWithStep: when(countHits(ending, wish), { sentence: ending }),
    single: when(sentences.length === 1),
    brief: when(sentences.length > 1 && length <= BRIEF_UP_TO),
    long: when(length >= LONG_FROM, { sentence: longest, count: countedWords(length) }),
  };
}

/** The most frequent one stands for all. */
function findFillers(sentences: readonly string[]): Findings {
  const found = sentences.flatMap((sentence) =>
    fillersOf(sentence).map((word) => ({ sentence, word: word.toLowerCase() })),
  );
  const [most = []] = [...new Set(found.map(({ word }) => word))]
    .map((word) => found.filter((one) => one.word === word))
    .sort((a, b) => b.length - a.length);
  const count = countWithPluralRu(most.length, "раз", "раза", "раз");
  return {
    filler: when(found.length, { ...most[0], times: found.length }),
    fillerAgain: when(most.length > 1, { ...most[0], count }),
  };
}

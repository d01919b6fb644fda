import { isProfaneWord } from "../../core/profanity";
import { type SpeechToken, tokenizeSpeech } from "../../core/speech-tokens";
import type { TextRange } from "./ranges";

export interface PhraseEntry<Tag> {
  /** As `normalizeWord` gives them. */
  words: readonly string[];
  /** Whether a comma may stand between the words. */
  allowComma: boolean;
  tag: Tag;
}

/** From the first to the last token, both included. */
export interface TokenSpan {
  first: number;
  last: number;
}
export interface PhraseSpan<Tag> extends TokenSpan {
  tag: Tag;
}

/** Phrases to look for, by their first word. Under each, the longer ones come first. */
export type PhraseList<Tag> = ReadonlyMap<string, readonly PhraseEntry<Tag>[]>;

export function phraseList<Tag>(entries: readonly PhraseEntry<Tag>[]): PhraseList<Tag> {
  const byFirstWord = new Map<string, PhraseEntry<Tag>[]>();
  for (const entry of [...entries].sort((a, b) => b.words.length - a.words.length)) {
    const [first = ""] = entry.words;
    const others = byFirstWord.get(first);
    if (others) others.push(entry);
    else byFirstWord.set(first, [entry]);
  }
  return byFirstWord;
}

/** What stands between two tokens. A "break" is more than white space and a single comma. */
type Gap = "none" | "space" | "comma" | "break" | "sentence end";

function gapOf(between: string): Gap {
  const signs = between.replace(/\s+/g, "");
  if (signs === "") return between === "" ? "none" : "space";
  if (signs === ",") return "comma";
  return /[.!?…]/.test(signs) ? "sentence end" : "break";
}

const HESITATION = /^(?:э+(?:-э+)*|э+м+|м{2,}|м+(?:-м+)+|х+м+|а+(?:-а+)+|а{3,})$/;

/**
 * A text as the rules see it: its words, and what divides them. A speech has thousands of words and
 * few that matter, so rules ask where theirs are instead of walking through all.
 */
export class TokenView {
  readonly tokens: readonly SpeechToken[];
  /** Where each word stands. */
  readonly words: ReadonlyMap<string, readonly number[]>;
  readonly hesitations: ReadonlySet<number>;
  readonly profane: ReadonlySet<number>;
  /** Before each token, and one after the last: both ends of a text divide. */
  readonly #gaps: Gap[];
  readonly #sentences: Uint32Array;

  constructor(text: string) {
    const words = new Map<string, number[]>();
    // Few differ, and there are thousands.
    const gaps = new Map<string, Gap>([[" ", "space"]]);
    let sentence = 0;
    this.tokens = tokenizeSpeech(text);
    this.#gaps = Array(this.tokens.length + 1).fill("break");
    this.#sentences = new Uint32Array(this.tokens.length);
    this.tokens.forEach(({ norm, start }, index) => {
      const before = this.tokens[index - 1];
      if (before) {
        const between = text.slice(before.end, start);
        const gap = gaps.get(between) ?? gapOf(between);
        gaps.set(between, gap);
        if (gap === "sentence end") sentence += 1;
        this.#gaps[index] = gap;
      }
      this.#sentences[index] = sentence;
      const places = words.get(norm);
      if (places) places.push(index);
      else words.set(norm, [index]);
    });

    this.words = words;
    this.profane = new Set(this.placesWhere(isProfaneWord));
    this.hesitations = new Set(
      this.placesWhere((word) => HESITATION.test(word)).filter((index) => !this.#isUnit(index)),
    );
  }

  /** "5 мм" are millimetres. */
  #isUnit(index: number): boolean {
    const isClose = this.adjacent(index) || this.#gaps[index] === "none";
    return this.norm(index) === "мм" && isClose && this.tokens[index - 1]?.number === true;
  }

  /** Empty beyond both ends. */
  norm(index: number): string {
    return this.tokens[index]?.norm ?? "";
  }

  /** 0 for the first sentence. */
  sentenceOf(index: number): number {
    return this.#sentences[index] ?? 0;
  }

  /** Whether only white space, and a comma if allowed, parts the token from the one before it. */
  adjacent(index: number, allowComma = false): boolean {
    const gap = this.#gaps[index];
    return gap === "space" || (allowComma && gap === "comma");
  }

  clauseStart(index: number): boolean {
    const gap = this.#gaps[index];
    return gap === "comma" || gap === "break" || gap === "sentence end";
  }

  clauseEnd(index: number): boolean {
    return this.clauseStart(index + 1);
  }

  /** In the order of the text. */
  placesOf(words: Iterable<string>): number[] {
    return Array.from(words, (word) => this.words.get(word) ?? [])
      .flat()
      .sort((a, b) => a - b);
  }

  placesWhere(test: (word: string) => boolean): number[] {
    return this.placesOf([...this.words.keys()].filter(test));
  }

  /** Whether the phrase goes on behind its first word, which stands here. */
  #goesOn(first: number, { words, allowComma }: PhraseEntry<unknown>): boolean {
    for (let offset = 1; offset < words.length; offset += 1) {
      const index = first + offset;
      if (this.norm(index) !== words[offset] || !this.adjacent(index, allowComma)) return false;
    }
    return true;
  }

  /** The longest phrase of the list that begins here. */
  phraseAt<Tag>(index: number, list: PhraseList<Tag>): PhraseEntry<Tag> | undefined {
    return list.get(this.norm(index))?.find((phrase) => this.#goesOn(index, phrase));
  }

  /** From left to right; phrases don't overlap. */
  findPhrases<Tag>(list: PhraseList<Tag>): PhraseSpan<Tag>[] {
    const found: PhraseSpan<Tag>[] = [];
    list.forEach((phrases, word) => {
      for (const first of this.words.get(word) ?? []) {
        const phrase = phrases.find((phrase) => this.#goesOn(first, phrase));
        if (phrase) found.push({ first, last: first + phrase.words.length - 1, tag: phrase.tag });
      }
    });
    let end = -1;
    return found
      .sort((a, b) => a.first - b.first)
      .filter(({ first, last }) => {
        if (first <= end) return false;
        end = last;
        return true;
      });
  }

  /** The words of a span as the lexicon writes them. */
  phrase({ first, last }: TokenSpan): string {
    return this.tokens
      .slice(first, last + 1)
      .map(({ norm }) => norm)
      .join(" ");
  }

  /** Where the tokens stand in the text. */
  span({ first, last }: TokenSpan): TextRange {
    return { start: this.tokens[first]?.start ?? 0, end: this.tokens[last]?.end ?? 0 };
  }
}

/** Each place as a span of its own. */
export const singly = (places: Iterable<number>): TokenSpan[] =>
  Array.from(places, (index) => ({ first: index, last: index }));

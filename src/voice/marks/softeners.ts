/*
 * Picks the places that weaken a speech out of phrases found beforehand. Hedges and intros are
 * sifted twice, first by context and then by how many are left, while apologies and colloquial
 * words go straight through. The strong spans have to be found first, since the claims and
 * conclusions in a sentence help decide what is kept.
 */
import type { SpeechMarkKind, StrongSubtype } from "../../api/schemas/speech-metrics";
import { COLLOQUIAL_WORDS, type LexiconPhrases } from "./lexicon";
import { type PhraseSpan, singly, type TokenView } from "./token-view";

const VAGUE_PRONOUN = /^(?:что-то|чего-то|чем-то|нечто|кое-что)$/;

/** What takes weight from a speech: doubts, needless openings, apologies, lowered words. */
export function softenerMarks(
  view: TokenView,
  phrases: LexiconPhrases,
  strong: readonly PhraseSpan<StrongSubtype>[],
): PhraseSpan<SpeechMarkKind>[] {
  const sentencesWith = (...subtypes: StrongSubtype[]) =>
    new Set(
      strong.filter(({ tag }) => subtypes.includes(tag)).map(({ first }) => view.sentenceOf(first)),
    );
  const claims = sentencesWith("position", "number");
  const conclusions = sentencesWith("conclusion");

  const hedges = phrases.hedges.filter((span) => {
    switch (view.phrase(span)) {
      case "как-то":
        // "Как-то раз" means "once", which is no doubt.
        return view.norm(span.last + 1) !== "раз";
      case "вроде":
      case "вроде бы":
        // "Что-то вроде" means "something like". A comma between the two words leaves "вроде" a
        // hedge.
        return !(view.adjacent(span.first) && VAGUE_PRONOUN.test(view.norm(span.first - 1)));
      default:
        return true;
    }
  });
  const intros = phrases.intros.filter((span) => {
    switch (view.phrase(span)) {
      case "вообще":
      case "в принципе":
        return view.norm(span.last + 1) !== "не";
      case "в целом":
        return !conclusions.has(view.sentenceOf(span.first));
      default:
        return true;
    }
  });

  // Lengths are taken after the filters: "как-то раз" and one "вроде" make a single hedge, kept
  // only beside a position or a number.
  return [
    // A single one only matters where it weakens a claim, or keeps the speech from beginning.
    ...hedges.filter(({ first }) => hedges.length > 1 || claims.has(view.sentenceOf(first))),
    ...intros.filter(({ first }) => intros.length > 1 || view.sentenceOf(first) === 0),
    ...phrases.apologies,
    ...singly(view.placesOf(COLLOQUIAL_WORDS)).map((span) => ({
      ...span,
      tag: "colloquial" as const,
    })),
  ];
}

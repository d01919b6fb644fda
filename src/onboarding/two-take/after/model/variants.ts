/*
 * Chooses the phrasing cards to offer a speaker and builds them. Supplied variants win if at least
 * one has text, then a single improved answer, and finally templates made from the speaker's name
 * and cleaned words. The templates have the same shape as supplied variants, so both go through
 * the same card builder, which adds names, steps and the gap position.
 */
import {
  T10_VARIANT_IDS,
  type T10VariantId,
} from "../../../../api/onboarding/first-run-vocabulary";
import {
  fillVariantGap,
  type SpeechVariants,
  VARIANT_EXAMPLE_SENTENCE,
  VARIANT_MAX_WORDS,
  variantGapRanges,
} from "../../../../api/schemas/speech-variants";
import { normalizeT10Name } from "../../run/answers";
import { hasLetterOrDigit, t10SaidCore } from "./said-core";

/** A part of the phrase about oneself. */
export type PhraseStep = "who" | "use" | "proof" | "result" | "example";

export interface PhrasingVariantCard {
  id: T10VariantId;
  name: string;
  text: string;
  /** Where the speaker puts a case of their own. */
  gap: { start: number; end: number } | null;
  steps: readonly PhraseStep[];
}

export interface T10VariantSet {
  /** Where the cards came from. */
  shown: "ai" | "improved" | "template";
  cards: PhrasingVariantCard[];
}

const T10_VARIANT_NAMES: Record<T10VariantId, string> = {
  direct: "Сразу к сути",
  strengthFirst: "Сильное — первым",
  withExample: "С примером",
};

const T10_VARIANT_STEPS: Record<T10VariantId, readonly PhraseStep[]> = {
  direct: ["who", "use", "proof"],
  strengthFirst: ["proof", "result", "who"],
  withExample: ["who", "example", "proof"],
};

interface Speaker {
  name: string | null;
  /** The transcript of take 1. */
  said: string | null;
}

/** The coach's phrasings, else its improved answer, else the speaker's own words in our order. */
export function chooseT10Variants({
  variants,
  improvedAnswer,
  ...speaker
}: Speaker & { variants?: SpeechVariants; improvedAnswer?: string }): T10VariantSet {
  const cards = variants ? t10VariantCards(variants) : [];
  // Variants whose texts are all blank produce no cards, and the choice falls through to the next
  // source.
  if (variants && cards.length > 0) return { shown: variants.source, cards };

  const improved = improvedAnswer?.trim();
  if (improved) return { shown: "improved", cards: [makePhrasingVariantCard("direct", improved)] };
  return { shown: "template", cards: t10VariantCards(t10TemplateVariants(speaker)) };
}

/**
 * Card order follows T10_VARIANT_IDS, not the order of the object's keys. A blank variant is left
 * out, so there may be fewer cards than ids.
 */
const t10VariantCards = (variants: SpeechVariants) =>
  T10_VARIANT_IDS.flatMap((id) => {
    const text = variants[id]?.trim();
    return text ? [makePhrasingVariantCard(id, text)] : [];
  });

const makePhrasingVariantCard = (id: T10VariantId, text: string): PhrasingVariantCard => ({
  id,
  name: T10_VARIANT_NAMES[id],
  text,
  gap: variantGapRanges(text)[0] ?? null,
  steps: T10_VARIANT_STEPS[id],
});

const STRENGTH_OPENING = "Лучше всего у меня получается…";
/**
 * Must equal the word count of STRENGTH_OPENING, as INTRO_WORDS must for "Меня зовут"; the word
 * budget below subtracts both.
 */
const STRENGTH_OPENING_WORDS = 5;
const INTRO_WORDS = 2;
const MOST_SAID_WORDS = 25;

function t10TemplateVariants(speaker: Speaker): SpeechVariants {
  // A gap inside the name is filled with a space so that the card does not take it for the
  // speaker's own example. At most three words of the name are used.
  const nameWords = fillVariantGap(normalizeT10Name(speaker.name) ?? "", " ")
    .split(" ")
    .filter(hasLetterOrDigit)
    .slice(0, 3);
  const name = nameWords.join(" ");
  // Reserves room for the opening, the introduction and the name. A two-word name leaves
  // VARIANT_MAX_WORDS minus 9, and MOST_SAID_WORDS caps that further.
  const wordsLeft = VARIANT_MAX_WORDS - STRENGTH_OPENING_WORDS - INTRO_WORDS - nameWords.length;
  const said = t10SaidCore(speaker.said, Math.min(MOST_SAID_WORDS, wordsLeft));

  const lowered = said?.toLowerCase() ?? "";
  // Avoids introducing the speaker twice. "зовут" must be a whole word, so "позовут" does not
  // count. The empty-name check is needed because every string includes "".
  const isIntroduced =
    /(?:^|\P{L})зовут(?!\p{L})/u.test(lowered) ||
    (name !== "" && lowered.includes(name.toLowerCase()));
  const intro = name ? `Меня зовут ${name}.` : "Меня зовут…";
  const body = said ?? "Я работаю…";
  const direct = isIntroduced ? body : `${intro} ${body}`;
  return {
    direct,
    strengthFirst: `${STRENGTH_OPENING} ${direct}`,
    withExample: `${direct} ${VARIANT_EXAMPLE_SENTENCE}`,
    source: "template",
  };
}

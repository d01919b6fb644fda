import type { KnowledgeItem } from "../../api/learn/knowledge";
import {
  type DictionCardMeta,
  type DictionMode,
  parseDictionFields,
} from "../../api/schemas/diction";
import { upperFirst } from "../../core/first-letter";
import { type EntryMode, normalizeDictionMode } from "./diction-modes";

export const CARD_TYPE = "tongue_twister";

export interface CardPiece {
  text: string;
  /** Differs also between parts that read the same. */
  key: string;
}

/** A knowledge item as the trainer reads it. */
export interface DictionCard extends Partial<DictionCardMeta> {
  id: string;
  title: string;
  mode: DictionMode;
  phrase: string;
  /** The whole phrase where the card names none. */
  parts: string[];
  pieces: CardPiece[];
  /** The place in the phrase that the cue is about. */
  focus: string | null;
  difficulty?: KnowledgeItem["difficulty"];
  exampleUrl: string | null;
}

export function readDictionCard(item: KnowledgeItem): DictionCard {
  const fields = parseDictionFields(item);
  const phrase = item.phrase || item.title;
  const parts = fields.dictionParts ?? [phrase];
  return {
    ...fields,
    id: item.id,
    title: item.title,
    mode: normalizeDictionMode(item.dictionMode),
    phrase,
    parts,
    pieces: piecesOf(parts),
    focus: cueFocus(phrase, fields.dictionCue),
    difficulty: item.difficulty,
    exampleUrl: exampleAudioUrl(item),
  };
}

export const piecesOf = (parts: readonly string[]): CardPiece[] =>
  parts.map((text, index) => {
    const occurrence = parts.slice(0, index + 1).filter((part) => part === text).length;
    return { text, key: `${text}:${occurrence}` };
  });

const exampleAudioUrl = ({ mediaUrl, mediaMimeType }: KnowledgeItem) =>
  (mediaMimeType?.toLowerCase().startsWith("audio/") && mediaUrl) || null;

export const hasParts = (card: DictionCard) => card.parts.length > 1;

const isTongueTwister = (item: KnowledgeItem) => item.type === CARD_TYPE;

const orderOf = (card: DictionCard) => card.dictionOrder ?? Number.MAX_SAFE_INTEGER;

const sortDictionDeck = (cards: readonly DictionCard[]) =>
  [...cards].sort(
    (a, b) =>
      orderOf(a) - orderOf(b) || a.title.localeCompare(b.title, "ru") || a.id.localeCompare(b.id),
  );

/** The diction cards among these items, in deck order. */
export const readDictionDeck = (items: readonly KnowledgeItem[]): DictionCard[] =>
  sortDictionDeck(items.filter(isTongueTwister).map(readDictionCard));

export const cardsOfMode = (cards: readonly DictionCard[], mode: EntryMode) =>
  cards.filter((card) => mode === "all" || card.mode === mode);

/** Where the card stands, or the beginning when it isn't there. */
export function deckStartIndex(deck: readonly DictionCard[], cardId?: string | null): number {
  const index = deck.findIndex(({ id }) => id === cardId);
  return Math.max(0, index);
}

const FOCUS_PREFIX = /^В «([^»]+)»:\s*/;

function cueFocus(phrase: string, cue = ""): string | null {
  const focus = cue.trim().match(FOCUS_PREFIX)?.[1]?.trim();
  return focus && phrase.includes(focus) ? focus : null;
}

/** The cue's advice, without the place that it names. */
export const cueText = (cue = "") => upperFirst(cue.trim().replace(FOCUS_PREFIX, "")) || null;

export function splitFocus(phrase: string, focus: string | null) {
  const at = focus ? phrase.indexOf(focus) : -1;
  if (!focus || at < 0) return null;
  return { before: phrase.slice(0, at), focus, after: phrase.slice(at + focus.length) };
}

/** The part that holds a character of the phrase. One that isn't in the phrase follows the one before. */
export function partIndexAt(phrase: string, parts: readonly string[], character: number): number {
  let found = 0;
  let cursor = 0;
  for (const [index, part] of parts.entries()) {
    const text = part.trim();
    const at = text ? phrase.indexOf(text, cursor) : -1;
    const start = at < 0 ? cursor : at;
    if (character < start) break;
    found = index;
    cursor = start + text.length + (at < 0 ? 1 : 0);
  }
  return found;
}

const DIFFICULTY_LABELS = { easy: "Лёгкая", medium: "Средняя", hard: "Сложная" };

/** A card that names no difficulty gets harder with its place in the deck. */
export function difficultyLabel(own: DictionCard["difficulty"], index: number, deckLength: number) {
  if (own) return DIFFICULTY_LABELS[own];
  const ratio = index / Math.max(deckLength - 1, 1);
  if (ratio < 0.34) return DIFFICULTY_LABELS.easy;
  return ratio < 0.67 ? DIFFICULTY_LABELS.medium : DIFFICULTY_LABELS.hard;
}

const PACE_WORDS = { slow: "медленно", steady: "ровно", fast: "быстро" };

export const paceLine = ({ dictionPace, dictionRepetitions }: DictionCard) =>
  dictionPace && `Темп: ${PACE_WORDS[dictionPace]}. Повторений: ${dictionRepetitions ?? ""}.`;

/** One of eight papers; a card always gets the same one. */
export const cardSurfaceVariant = (cardId: string) =>
  cardId.split("").reduce((hash, unit) => (hash * 31 + unit.charCodeAt(0)) >>> 0, 0) % 8;

/** The size of a phrase's type. */
export type PhraseSize = "l" | "m" | "s" | "xs";

export function phraseLengthClass({ length }: string): PhraseSize {
  if (length > 220) return "xs";
  if (length > 100) return "s";
  return length > 40 ? "m" : "l";
}

/** The same on the newer cards. */
export function phraseSizeClass(length: number): PhraseSize {
  if (length > 110) return "s";
  return length > 45 ? "m" : "l";
}

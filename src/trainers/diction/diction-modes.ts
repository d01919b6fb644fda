/*
 * Holds the words, pictures, icons and tempos that belong to each diction mode, and turns loose
 * values into valid modes and tempos. The mode and tempo ids come from the API contract, and the
 * records are keyed by them, so a mode added there doesn't compile until it has its texts and art.
 * "all" is a choice of cards for a round and not a mode of a card, which is why EntryMode is kept
 * apart from DictionMode. Lookups of unknown values fall back to a default instead of failing.
 */
import {
  DICTION_CONTRACT_MODES,
  type DICTION_CONTRACT_TEMPOS,
  type DictionMode,
} from "../../api/schemas/diction";
import type { BrandIconId } from "../../ui/brand/brand-icon-id";
import { isWithheldBrandIcon } from "../../ui/brand/icons";

/**
 * DICTION_MODES takes its order from the contract's list, so moving lines here changes nothing on
 * screen.
 */
const MODE_TITLES: Record<DictionMode, string> = {
  tongue_twisters: "Скороговорки",
  simple_sounds: "Простые звуковые сочетания",
  complex_sounds: "Сложные звуковые сочетания",
  complex_texts: "Сложные тексты",
};

/** In the order of every list and picker. */
export const DICTION_MODES = DICTION_CONTRACT_MODES.map((id) => ({ id, title: MODE_TITLES[id] }));

/**
 * Compares with the contract's ids at run time, so it can narrow a value from storage or the
 * server.
 */
const isDictionMode = (value: unknown): value is DictionMode =>
  DICTION_MODES.some(({ id }) => id === value);

/**
 * For a card's own mode. Undefined, an unknown string and even "all" become "tongue_twisters", so
 * a card always lands in one real mode.
 */
export const normalizeDictionMode = (value: unknown): DictionMode =>
  isDictionMode(value) ? value : "tongue_twisters";

/** What a round draws its cards from. */
export type EntryMode = DictionMode | "all";

/**
 * Unlike normalizeDictionMode, it accepts "all" and rejects the unknown, leaving the fallback to
 * the caller.
 */
export const isEntryMode = (value: unknown): value is EntryMode =>
  value === "all" || isDictionMode(value);

export const entryModeTitle = (mode: EntryMode) =>
  mode === "all" ? "Все режимы" : MODE_TITLES[mode];

/** For buttons and reels. */
export const DICTION_MODE_SHORT_LABELS: Record<DictionMode, string> = {
  tongue_twisters: "Скороговорки",
  simple_sounds: "Простые сочетания",
  complex_sounds: "Сложные сочетания",
  complex_texts: "Сложные тексты",
};

interface ModeTexts {
  description: string;
  /** How to read the whole card. */
  instruction: string;
  /** How to read it by parts. */
  parts: string;
  /** What to listen for. */
  help: string;
}

export const DICTION_MODE_TEXTS: Record<DictionMode, ModeTexts> = {
  tongue_twisters: {
    description: "Произносить фразы разборчиво",
    instruction: "Скажите фразу медленно, чтобы было слышно каждое слово.",
    parts: "Произнесите каждую часть отдельно. Затем попробуйте всю фразу.",
    help: "Прислушайтесь: не слились ли слова, слышны ли окончания? Трудную часть можно повторить медленнее.",
  },
  simple_sounds: {
    description: "Потренировать сочетания слогов",
    instruction: "Произнесите сочетания медленно. Между группами делайте короткую паузу.",
    parts: "Скажите одну группу слогов, затем следующую. Знаки читать не нужно.",
    help: "Старайтесь не пропускать согласные. Дефис соединяет слоги, а косая черта разделяет группы для паузы.",
  },
  complex_sounds: {
    description: "Разобрать непривычные группы звуков",
    instruction: "Произнесите каждую строку медленно. Если сбились, повторите сочетание отдельно.",
    parts: "Произнесите одну строку, затем переходите к следующей.",
    help: "Не ускоряйтесь, пока сочетание трудно произнести. Здесь важна последовательность звуков.",
  },
  complex_texts: {
    description: "Сохранять чёткость в длинных фразах",
    instruction:
      "Читайте вслух в удобном темпе. Делайте паузы по смыслу и не спешите к концу предложения.",
    parts: "Прочитайте один фрагмент, сделайте паузу и переходите к следующему.",
    help: "Следите, чтобы окончания оставались слышны до конца предложения. Незнакомое слово можно сначала произнести отдельно.",
  },
};

/**
 * The same card is explained differently by how it is shown: showsParts true takes the text for
 * reading piece by piece, false the one for the whole.
 */
export const modeInstruction = (mode: DictionMode, showsParts: boolean) =>
  DICTION_MODE_TEXTS[mode][showsParts ? "parts" : "instruction"];

export const DICTION_MODE_ART: Record<DictionMode, string> = {
  tongue_twisters: "/diction/modes-v2/rhythm.webp",
  simple_sounds: "/diction/modes-v2/sequence.webp",
  complex_sounds: "/diction/modes-v2/coordination.webp",
  complex_texts: "/diction/modes-v2/text-pause.webp",
};

export const ALL_MODES_ART = "/trainers/modes/diction.webp";

/**
 * Has an entry for "all" too, unlike DICTION_MODE_ART, whose picture for all modes is a constant
 * of its own.
 */
const MODE_ICON_IDS: Record<EntryMode, BrandIconId> = {
  all: "diction-mode-all",
  tongue_twisters: "diction-mode-tongue",
  simple_sounds: "diction-mode-simple",
  complex_sounds: "diction-mode-complex",
  complex_texts: "diction-mode-texts",
};

/** Null where the mode's picture has to stand in. */
export function modeIconId(mode: EntryMode, hasBrandIcons: boolean): BrandIconId | null {
  // Null in two cases: brand icons are off, or this one icon is withheld. A caller therefore can't
  // take hasBrandIcons alone as proof that an icon exists.
  const id = MODE_ICON_IDS[mode];
  return hasBrandIcons && !isWithheldBrandIcon(id) ? id : null;
}

export type TempoId = (typeof DICTION_CONTRACT_TEMPOS)[number];

/**
 * The two rates are set apart because they drive different sources: "slow" plays a recording at
 * 0.75 but has the voice read at 0.7.
 */
export interface DictionTempo {
  id: TempoId;
  label: string;
  /** How fast a card's own audio example plays. */
  playbackRate: number;
  /** How fast the phone's voice reads. */
  speechRate: number;
}

/**
 * Named apart from the list so that dictionTempo has a sure fallback; a lookup by id could give
 * undefined for the type checker.
 */
const NORMAL_TEMPO: DictionTempo = {
  id: "normal",
  label: "Обычно",
  playbackRate: 1,
  speechRate: 1,
};

export const DICTION_TEMPOS: readonly DictionTempo[] = [
  { id: "slow", label: "Медленно", playbackRate: 0.75, speechRate: 0.7 },
  NORMAL_TEMPO,
  { id: "fast", label: "Быстро", playbackRate: 1.3, speechRate: 1.3 },
];

/**
 * An absent or unknown id gives the normal tempo, so callers needn't check.
 */
export const dictionTempo = (id?: string): DictionTempo =>
  DICTION_TEMPOS.find((tempo) => tempo.id === id) ?? NORMAL_TEMPO;

/** The tempo that the trainer's level asks for. */
export function startingTempo(level?: number): TempoId {
  // Only levels 1 and 3 change the tempo. Level 2, no level and any other number, such as 4, start
  // at normal.
  if (level === 1) return "slow";
  return level === 3 ? "fast" : "normal";
}

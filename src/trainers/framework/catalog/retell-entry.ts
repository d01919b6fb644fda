/*
 * Fetches the texts for retelling, checks their shape and lays them out as paired reels and as a
 * library grouped by level. The reels carry labels and titles only, so a landed pair is resolved
 * by turning the label back into a level and then matching the title within it. The library works
 * from a separate list of levels, which lets a closed level show without its texts.
 */
import * as v from "valibot";
import { ask, readShape } from "../../../api/endpoint";
import { listOf, trimmedText, uuid, whole } from "../../../api/schemas/atoms";
import { type RetellLevel, retellLevelSchema } from "../../../api/schemas/retell";
import { RETELL_SIZES } from "../../../api/trainers/trainer-constants";
import { countWithPluralRu } from "../../../core/plural-ru";
import { ENTRY_LIBRARY_ART } from "../art";
import type { EntryLibrary, ReelColumn } from "../entry/props";

/* How retelling draws its text, and what its library holds. The server lists the texts. */

const LEVELS: readonly RetellLevel[] = [1, 2, 3];

const retellTextItemSchema = v.object({
  id: uuid,
  level: retellLevelSchema,
  title: trimmedText(1, 120),
  words: whole(1, 1000),
});
export type RetellTextItem = v.InferOutput<typeof retellTextItemSchema>;

/**
 * An empty list of texts is valid, and so is an answer without counts.
 */
const retellTextListSchema = v.object({
  texts: listOf(retellTextItemSchema, 0, 300),
  /** How many there are by level, closed levels included. */
  counts: v.optional(listOf(v.object({ level: retellLevelSchema, count: whole(0, 300) }), 0, 3)),
});
export type RetellTextList = v.InferOutput<typeof retellTextListSchema>;

/** The texts of the levels that are open. */
export const fetchRetellTexts = async (accessToken: string): Promise<RetellTextList> =>
  readShape(
    retellTextListSchema,
    await ask(accessToken, "GET /v1/retell/texts"),
    "The texts to retell are not readable",
  );

/** "2 · 120 слов" */
export const retellLevelLabel = (level: RetellLevel) =>
  `${level} · ${RETELL_SIZES[level].words} слов`;

/**
 * Rebuilds each level's label and compares, so a change in the label's format needs no second
 * parser. An undefined or unknown label gives null.
 */
export const retellLevelFromLabel = (label: string | undefined): RetellLevel | null =>
  LEVELS.find((level) => retellLevelLabel(level) === label) ?? null;

export function retellReelColumns(texts: readonly RetellTextItem[]): ReelColumn[] {
  const titlesOf = (level: RetellLevel) =>
    texts.filter((text) => text.level === level).map(({ title }) => title);
  // A level without texts is left off the reel, so nobody lands on a level with nothing to pair.
  // With texts at levels 1 and 3 only, the reel shows those two.
  const levels = LEVELS.filter((level) => titlesOf(level).length > 0);
  return [
    { label: "Уровень", items: levels.map(retellLevelLabel) },
    {
      label: "Текст",
      items: texts.map(({ title }) => title),
      pairedWith: Object.fromEntries(
        levels.map((level) => [retellLevelLabel(level), titlesOf(level)]),
      ),
    },
  ];
}

/**
 * The level is part of the match because two levels may hold the same title. An unknown label
 * makes the level null, which equals no text's level, so the result is null too.
 */
export function findRetellText(
  texts: readonly RetellTextItem[],
  [label, title]: readonly string[],
): RetellTextItem | null {
  const level = retellLevelFromLabel(label);
  return texts.find((text) => text.level === level && text.title === title) ?? null;
}

export interface RetellLibraryLevel {
  level: RetellLevel;
  available: boolean;
  /** Why it is closed. */
  lockText?: string;
  /**
   * Comes from the caller and is not derived from the texts, so it can differ from the number of
   * items shown.
   */
  count?: number;
}

export function retellLibrary(
  texts: readonly RetellTextItem[],
  levels: readonly RetellLibraryLevel[],
  onPick: EntryLibrary["onPick"],
): EntryLibrary {
  // Counts the texts passed in. Inside the map below, the name count means the level's own number
  // instead.
  const count = countWithPluralRu(texts.length, "текст", "текста", "текстов");
  return {
    intro: `${count} открытых уровней: работа, письма, новости. Тексты следующего уровня появятся здесь, когда он откроется.`,
    countBy: "items",
    groups: levels.map(({ level, available, lockText, count }) => ({
      id: String(level),
      label: `Уровень ${retellLevelLabel(level)}`,
      cover: ENTRY_LIBRARY_ART.retell(level),
      lockText: available ? undefined : lockText,
      count,
      items: texts
        .filter((text) => text.level === level)
        .map(({ id, title }) => ({ id, label: title })),
    })),
    onPick,
  };
}

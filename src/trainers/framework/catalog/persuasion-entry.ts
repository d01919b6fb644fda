/*
 * Turns the caller's situations and the fixed list of characters into reel columns and a browsable
 * library. The reel leaves out characters above the given level, whereas the library keeps them
 * all and attaches their levels. Reels deal in titles, so a landed title has to be looked up again
 * to get its character.
 */
import { countWithPluralRu } from "../../../core/plural-ru";
import { ENTRY_LIBRARY_ART } from "../art";
import { isUnlockedAtLevel } from "../entry/library";
import type { EntryLibrary, ReelColumn } from "../entry/props";
import { withLevelNote } from "./level-note";
import { PERSUASION_CHARACTERS, persuasionMinLevel } from "./persuasion";

/* How persuasion draws its task, and what its library holds. Any character can turn up anywhere. */

export const persuasionReelColumns = (
  situationTitles: readonly string[],
  level: number | null,
): ReelColumn[] => [
  { label: "Ситуация", items: situationTitles },
  {
    label: "Собеседник",
    items: PERSUASION_CHARACTERS.filter((character) => isUnlockedAtLevel(character, level)).map(
      ({ title }) => title,
    ),
  },
];

/**
 * The first exact match wins, so titles must stay unique; an undefined or unknown title gives
 * null.
 */
export const findCharacterByTitle = (title: string | undefined) =>
  PERSUASION_CHARACTERS.find((character) => character.title === title) ?? null;

export function persuasionLibrary(
  situations: readonly { id: string; title: string }[],
  onPick: EntryLibrary["onPick"],
  levelsKnown = false,
  /** Situations open with the level, too. */
  situationLevels = false,
): EntryLibrary {
  const count = countWithPluralRu(situations.length, "ситуация", "ситуации", "ситуаций");
  // "характеров" is fixed text that suits the present eight; a total such as 3 would need another
  // form.
  const intro = `${count} и ${PERSUASION_CHARACTERS.length} характеров собеседника.`;
  const note = situationLevels
    ? "Сложные ситуации и характеры открываются с уровнем."
    : "Сложные характеры открываются с уровнем.";
  const items = PERSUASION_CHARACTERS.map(({ id, title, minLevel }) => ({
    id,
    label: title,
    minLevel,
  }));
  // Without situationLevels the spread adds nothing, so groups have no minLevel key. The groups
  // also share one items array.
  return {
    intro: withLevelNote(intro, note, levelsKnown),
    countBy: "groups",
    groups: situations.map(({ id, title }) => ({
      id,
      label: title,
      cover: ENTRY_LIBRARY_ART.persuasion(id),
      ...(situationLevels && { minLevel: persuasionMinLevel(id) }),
      items,
    })),
    onPick,
  };
}

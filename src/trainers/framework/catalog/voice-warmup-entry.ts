/*
 * Offers the resonance exercises as a single reel and as a library in four level groups. Both
 * start from the list currently on offer, so the switch for extra exercises reaches them alike.
 * The reel drops what the level keeps closed; the library shows it with its level.
 */
import { BREATH_RHYTHM } from "../../../api/schemas/voice-warmup";
import { ENTRY_LIBRARY_ART } from "../art";
import { isUnlockedAtLevel } from "../entry/library";
import type { EntryLibrary, ReelColumn } from "../entry/props";
import { withLevelNote } from "./level-note";
import { currentResonanceExercises } from "./resonance";

/* How the voice warm-up draws its exercise, and what its library holds. */

const RESONANCE_LEVEL_GROUPS = [
  { id: "resonance-1", label: "Первый звук", minLevel: 1 },
  { id: "resonance-2", label: "Открыть звук", minLevel: 2 },
  { id: "resonance-3", label: "Подвижный звук", minLevel: 3 },
  { id: "resonance-4", label: "Звук в словах", minLevel: 4 },
];

export const resonanceReelColumns = (level: number | null): ReelColumn[] => [
  {
    label: "Резонанс сегодня",
    items: currentResonanceExercises()
      .filter((exercise) => isUnlockedAtLevel(exercise, level))
      .map(({ title }) => title),
  },
];

export function voiceWarmupLibrary(
  onPick: EntryLibrary["onPick"],
  levelsKnown = false,
): EntryLibrary {
  // Read once, so the number in the intro and the groups come from the same list.
  const exercises = currentResonanceExercises();
  const intro = `Дыхание ${BREATH_RHYTHM} и диапазон — каждый раз. Резонанс выбираете вы: ${exercises.length} упражнений.`;
  return {
    intro: withLevelNote(intro, "Новые открываются с уровнем.", levelsKnown),
    countBy: "items",
    // The group is ignored, so an exercise keeps its key even if it moves to another level.
    doneKey: (_, exerciseId) => exerciseId,
    groups: RESONANCE_LEVEL_GROUPS.map((group, position) => ({
      ...group,
      cover: ENTRY_LIBRARY_ART.voice(position),
      items: exercises
        .filter(({ minLevel }) => minLevel === group.minLevel)
        .map(({ id, title, minLevel }) => ({ id, label: title, minLevel })),
    })).filter(({ items }) => items.length > 0),
    onPick,
  };
}

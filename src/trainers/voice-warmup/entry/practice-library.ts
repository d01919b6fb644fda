/*
 * Turns the warm-up's catalogue into what the practice entry shows: groups with locks, the
 * exercise that is open, and its topic card. The entry keeps an id; `openPracticeExercise`
 * resolves it, and `resonanceTopic` describes the result.
 */
import { unlockedFirst } from "../../framework/art";
import { findResonanceById, type ResonanceExercise } from "../../framework/catalog/resonance";
import { voiceWarmupLibrary } from "../../framework/catalog/voice-warmup-entry";
import { isUnlockedAtLevel } from "../../framework/entry/library";
import type { EntryPracticeSection, EntryTopic } from "../../framework/entry/props";
import { levelLockLabel } from "../../levels/locks";
import { exercisesCount } from "../voice-warmup-copy";

/**
 * The pick callback does nothing because just the groups are read here.
 */
const libraryGroups = () => voiceWarmupLibrary(() => undefined).groups;

export function voicePracticeSections(level: number | null): EntryPracticeSection[] {
  // Groups and items are checked separately, and one without `minLevel` counts as level 1.
  const lockOf = ({ minLevel = 1 }: { minLevel?: number }) =>
    isUnlockedAtLevel({ minLevel }, level)
      ? { locked: false }
      : { locked: true, lockText: levelLockLabel(minLevel) };

  const groups = libraryGroups().map((group) => ({
    id: group.id,
    label: group.label,
    art: group.cover,
    artLarge: group.cover,
    line: exercisesCount(group.items.length),
    ...lockOf(group),
    items: group.items.map((item) => ({ id: item.id, label: item.label, ...lockOf(item) })),
  }));
  // The groups alone are rearranged. Items stay in catalogue order, which the topic's "3 из 8"
  // counts by.
  return [{ groups: unlockedFirst(groups) }];
}

/**
 * Null stands for no id, an unknown id and a locked exercise alike, so a caller needs one check.
 */
export function openPracticeExercise(id: string | null, level: number | null) {
  const exercise = id === null ? undefined : findResonanceById(id);
  return exercise && isUnlockedAtLevel(exercise, level) ? exercise : null;
}

export function resonanceTopic({ id, title, instruction }: ResonanceExercise): EntryTopic {
  const isIt = (item: { id: string }) => item.id === id;
  const group = libraryGroups().find(({ items }) => items.some(isIt));
  return {
    art: group?.cover ?? "",
    kicker: group
      ? `${group.label} · ${group.items.findIndex(isIt) + 1} из ${group.items.length}`
      : "Резонанс",
    title,
    line: instruction,
  };
}

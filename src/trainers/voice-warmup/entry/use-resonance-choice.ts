/*
 * Holds the exercise picked for the second step and offers the reel and library to pick it from.
 * Picks arrive as titles, are resolved to catalogue entries, and leave as the `exercise` to show
 * and the `request` to save.
 */
import { useState } from "react";
import { useTrainerEntryV11 } from "../../../ui/switches/trainer-looks";
import {
  DEFAULT_RESONANCE_ID,
  findResonanceById,
  findResonanceByTitle,
  findResonanceExercise,
  type ResonanceExercise,
} from "../../framework/catalog/resonance";
import {
  resonanceReelColumns,
  voiceWarmupLibrary,
} from "../../framework/catalog/voice-warmup-entry";
import type { EntryDraw, EntryLibrary } from "../../framework/entry/props";
import { useTrainerLevel } from "../../framework/entry/trainer-level";

/**
 * The cast relies on the default id being in the catalogue; every fallback below rests on it.
 */
const DEFAULT_EXERCISE = findResonanceExercise(DEFAULT_RESONANCE_ID) as ResonanceExercise;

export type ResonanceChoice = ReturnType<typeof useResonanceChoice>;

/**
 * Translates an id into a title, since `choose` looks exercises up by title. An unknown id picks
 * nothing.
 */
const onPick: EntryLibrary["onPick"] = (_, item) => {
  const title = findResonanceById(item.id)?.title;
  return title ? { values: [title], note: `Выбрано: ${title}` } : undefined;
};

/** Which exercise the second step has: what the entry offers for it, and what was taken. */
export function useResonanceChoice(token: string, isReelForced: boolean) {
  const on = useTrainerEntryV11();
  const level = useTrainerLevel("voice_warmup", token);
  const [chosen, setChosen] = useState<ResonanceExercise | null>(null);
  // An entry with the lever gets the reel even when the switch is off, but the library still needs
  // the switch.
  const hasReel = on || isReelForced;

  const draw: EntryDraw | undefined = hasReel
    ? {
        columns: resonanceReelColumns(level),
        memoryKey: "voice_warmup:v11",
        initial: [DEFAULT_EXERCISE.title],
      }
    : undefined;

  return {
    on,
    level,
    draw,
    library: on ? voiceWarmupLibrary(onPick, level !== null) : undefined,
    exercise: chosen ?? DEFAULT_EXERCISE,
    // An unknown or absent title falls back to the default exercise. Without a reel the call is
    // ignored, so `chosen` stays null.
    choose([title = ""]: readonly string[]) {
      if (hasReel) setChosen(findResonanceByTitle(title) ?? DEFAULT_EXERCISE);
    },
    /** The server keeps the exercise for the library's marks, so only where there is a library. */
    request: () => (on && chosen ? { resonanceId: chosen.id } : {}),
  };
}

import { useState } from "react";
import { readStoredText, writeStoredText } from "../../../core/storage";
import { tokenSubject } from "../../../core/token-subject";
import type { TrainerKey } from "../../../core/trainer-key";
import { useTrainerEntryV3 } from "../../../ui/switches/trainer-looks";
import type { TrainerExperience } from "./props";

/**
 * Game or practice, as this account last chose; null asks it. With the lever a trainer never asks:
 * it begins as a game, and its head switches. `opensAs` goes before the memory.
 */
export function useTrainerExperience(
  accessToken: string,
  trainer: TrainerKey,
  opensAs: TrainerExperience | null = null,
) {
  const account = tokenSubject(accessToken);
  const storageKey = account && `sanvel.trainerExperience.v1:${account}:${trainer}`;
  const hasLever = useTrainerEntryV3();
  const [chosen, setChosen] = useState(() => {
    const stored = opensAs ?? (storageKey && readStoredText(storageKey));
    return stored === "game" || stored === "practice" ? stored : null;
  });

  return {
    hasLever,
    experience: chosen ?? (hasLever ? "game" : null),
    choose(next: TrainerExperience) {
      if (storageKey) writeStoredText(storageKey, next);
      setChosen(next);
    },
    askAgain: () => setChosen(null),
  };
}

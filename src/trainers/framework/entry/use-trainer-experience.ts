import { useState } from "react";
import { readStoredText, writeStoredText } from "../../../core/storage";
import { tokenSubject } from "../../../core/token-subject";
import type { TrainerKey } from "../../../core/trainer-key";
import { useTrainerEntryV3 } from "../../../ui/switches/trainer-looks";
import type { TrainerExperience } from "./props";

const keyFor = (account: string, trainer: TrainerKey) =>
  `sanvel.trainerExperience.v1:${account}:${trainer}`;

function readTrainerExperience(
  account: string | null,
  trainer: TrainerKey,
): TrainerExperience | null {
  const stored = account && readStoredText(keyFor(account, trainer));
  return stored === "game" || stored === "practice" ? stored : null;
}

function writeTrainerExperience(
  account: string | null,
  trainer: TrainerKey,
  experience: TrainerExperience,
) {
  if (account) writeStoredText(keyFor(account, trainer), experience);
}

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
  const hasLever = useTrainerEntryV3();
  const [chosen, setChosen] = useState(() => opensAs ?? readTrainerExperience(account, trainer));

  return {
    hasLever,
    experience: chosen ?? (hasLever ? "game" : null),
    choose(next: TrainerExperience) {
      writeTrainerExperience(account, trainer, next);
      setChosen(next);
    },
    askAgain: () => setChosen(null),
  };
}

/*
 * Keeps the last chosen experience in storage, under one key per account and trainer, so that
 * accounts on one device don't mix. Without an account nothing is read or written.
 */
import { readStoredText, writeStoredText } from "../../../core/storage";
import type { TrainerKey } from "../../../core/trainer-key";
import type { TrainerExperience } from "./props";

const keyFor = (account: string, trainer: TrainerKey) =>
  `sanvel.trainerExperience.v1:${account}:${trainer}`;

/** How somebody last used the trainer; null before their first choice. The account is `tokenSubject`. */
export function readTrainerExperience(
  account: string | null,
  trainer: TrainerKey,
  storage: Storage | null,
): TrainerExperience | null {
  const stored = account && readStoredText(keyFor(account, trainer), storage);
  // Any other stored text counts as no choice.
  return stored === "game" || stored === "practice" ? stored : null;
}

export function writeTrainerExperience(
  account: string | null,
  trainer: TrainerKey,
  experience: TrainerExperience,
  storage: Storage | null,
): void {
  if (account) writeStoredText(keyFor(account, trainer), experience, storage);
}

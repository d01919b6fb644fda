/*
 * Describes three trainers as fixed data and tells their keys from other strings. The key type is
 * derived from the key list, so a key added there doesn't compile until `EXTRA_TRAINERS` has an
 * entry for it. `isExtraTrainer` narrows a plain string to that type, which lets
 * `extraTrainerMascot` look it up in the record.
 */
import { RETELL_SIZES } from "../../api/trainers/trainer-constants";
import type { CounterKey } from "../../api/trainers/usage";
import { resolveArtFallback } from "../../ui/art-fallback";

/** The trainers that joined the first five. */
export const EXTRA_TRAINER_KEYS = ["retell", "voice_warmup", "erudition"] as const;
export type ExtraTrainerKey = (typeof EXTRA_TRAINER_KEYS)[number];

export interface ExtraTrainer {
  title: string;
  description: string;
  /** Null when nobody counts its uses. */
  quotaKey: CounterKey | null;
  mascot: string;
}

export const EXTRA_TRAINERS: Readonly<Record<ExtraTrainerKey, ExtraTrainer>> = {
  retell: {
    title: "Пересказ",
    description: `Прочитать, скрыть, пересказать за ${RETELL_SIZES[1].retellSec} секунд`,
    quotaKey: "retell",
    mascot: "/trainers/mascot-v1/retell.webp",
  },
  voice_warmup: {
    title: "Голос и дыхание",
    description: "Разминка на три минуты",
    quotaKey: null,
    mascot: "/trainers/mascot-v1/voice-warmup.webp",
  },
  erudition: {
    title: "Словарный запас",
    description: "Синонимы на букву и небылица из обрывков",
    quotaKey: "speech", // shared with the teleprompter
    mascot: "/trainers/mascot-v1/erudition.webp",
  },
};

/**
 * The list is widened to strings first, since `includes` on a list of literals takes nothing but
 * those literals.
 */
export const isExtraTrainer = (key: string): key is ExtraTrainerKey =>
  (EXTRA_TRAINER_KEYS as readonly string[]).includes(key);

/** Null for the other trainers. */
export const extraTrainerMascot = (key: string): string | null =>
  isExtraTrainer(key) ? resolveArtFallback(EXTRA_TRAINERS[key].mascot) : null;

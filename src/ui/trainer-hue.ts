/*
 * Ties each trainer key to the hue whose name its styles and pictures carry.
 */
import type { TrainerKey } from "../core/trainer-key";

/** The trainers' colours; several styles and pictures are named after them. */
export const TRAINER_HUES = [
  "impromptu",
  "diction",
  "speech-analysis",
  "persuasion",
  "speech-structure",
  "retell",
  "voice-warmup",
  "erudition",
] as const;

export type TrainerHue = (typeof TRAINER_HUES)[number];

/**
 * `satisfies` makes a trainer without a hue, or with an unknown one, a type error, while `as
 * const` keeps the exact names.
 */
export const TRAINER_HUE = {
  trainer: "impromptu",
  tongue: "diction",
  diagnosis: "speech-analysis",
  situation: "persuasion",
  speech: "speech-structure",
  retell: "retell",
  voice_warmup: "voice-warmup",
  erudition: "erudition",
} as const satisfies Record<TrainerKey, TrainerHue>;

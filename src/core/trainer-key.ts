/** The trainers, in the order in which the app lists them. */
export const TRAINER_KEYS = [
  "trainer",
  "tongue",
  "diagnosis",
  "situation",
  "speech",
  "retell",
  "voice_warmup",
  "erudition",
] as const;

export type TrainerKey = (typeof TRAINER_KEYS)[number];

export const isTrainerKey = (value: unknown): value is TrainerKey =>
  (TRAINER_KEYS as readonly unknown[]).includes(value);

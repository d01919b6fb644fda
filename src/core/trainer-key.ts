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

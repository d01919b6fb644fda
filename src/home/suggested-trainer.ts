import type { BaseTrainerKey } from "../api/trainers/start-now";
import type { NextFocusTrainerId } from "../api/trainers/trainer-constants";

/** Which trainer the coach means when it suggests one. */
export const SUGGESTED_TRAINER_KEY: Readonly<
  Record<Exclude<NextFocusTrainerId, "tongue">, BaseTrainerKey>
> = {
  speech: "speech",
  trainer_research: "trainer",
  situation: "situation",
  diagnosis: "diagnosis",
};

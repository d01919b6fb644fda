import type { TrainerKey } from "../../core/trainer-key";
import type { ChallengeLaunch } from "./levels/challenge";

/** A challenge as tests start one. */
export const launchOf = (
  trainer: TrainerKey,
  attemptId: string,
  changes?: Partial<ChallengeLaunch>,
): ChallengeLaunch => ({
  trainer,
  attemptId,
  challengeId: `${trainer}.3`,
  targetLevel: 3,
  name: "Без подготовки",
  takeIds: [`${attemptId}-1`],
  issued: [],
  cards: null,
  speech: null,
  story: null,
  prompt: null,
  ownScreen: false,
  ...changes,
});

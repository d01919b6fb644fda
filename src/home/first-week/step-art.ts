import type { TrainerKey } from "../../core/trainer-key";
import { resolveArtFallback } from "../../ui/art-fallback";
import { TRAINER_HUE } from "../../ui/trainer-hue";

/** For the small circles of the week; `trainerArtUrl` has the large ones. */
export const stepMascotArt = (mascot: TrainerKey): string =>
  resolveArtFallback(`/trainers/mascot-v1/${TRAINER_HUE[mascot]}-160.webp`);

export const WEEK_BADGE_ART = "/trainers/v6/badge-week1-sm.webp";

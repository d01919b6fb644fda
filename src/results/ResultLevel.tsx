import type { TrainerKey } from "../core/trainer-key";

/** Where the take leaves somebody on the trainer's way of levels. A view passes it to its frame as `level`. */
export function ResultLevelSlot(_props: { accessToken: string | null; trainer: TrainerKey }) {
  return null;
}

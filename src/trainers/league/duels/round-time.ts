import { DUEL_PLAY_SEC } from "../../../api/schemas/duels";
import type { AnyDuelView } from "./duel-api";

/** What is left after the round for sending it. A device round has nothing long to send. */
const startMarginSec = (game: string) => (game === "device" ? 5 : 20);

/** For so long the own round can still be begun, or begun anew. Negative when it is too late. */
export function secondsToStart({ game, attempt }: AnyDuelView, now: number): number {
  const playSec = DUEL_PLAY_SEC[game] ?? DUEL_PLAY_SEC.synonyms;
  if (!attempt) return -playSec;
  const left = Math.floor((Date.parse(attempt.deadline) - now) / 1000);
  return left - startMarginSec(game) - playSec;
}

export const canStartRound = (duel: AnyDuelView, now: number) => secondsToStart(duel, now) >= 0;

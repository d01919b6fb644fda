/*
 * Follows the shared store of trainer levels and turns them into a speaker rank once they are all
 * known. Until then it reports "loading", and after eight seconds null, though levels that come
 * later still produce the rank.
 */
import { useEffect, useState, useSyncExternalStore } from "react";
import { TRAINER_KEYS } from "../../../core/trainer-key";
import { readTrainerLevel, subscribeTrainerLevels } from "../../../trainers/levels/store";
import { type SpeakerRank, speakerRankFromLevels } from "./speaker-rank";

const SPEAKER_RANK_WAIT_MS = 8000;

/** "1,2,1,…"; empty while one level is unknown. */
function speakerLevelsKey(token: string): string {
  const levels = TRAINER_KEYS.map((trainer) => readTrainerLevel(token, trainer));
  return levels.includes(null) ? "" : levels.join(",");
}

/** Asks for nothing: it waits a while for the levels that other blocks load. */
export function useSpeakerRank(token: string, enabled: boolean): SpeakerRank | "loading" | null {
  // The snapshot is a string because React compares snapshots by identity: a fresh array on each
  // read would look like a change every time.
  const key = useSyncExternalStore(subscribeTrainerLevels, () => speakerLevelsKey(token));
  // Holds the token, not a flag, so a different token starts out as loading again.
  const [givenUpFor, setGivenUpFor] = useState<string>();
  const isWaiting = enabled && key === "";

  useEffect(() => {
    if (!isWaiting) return undefined;
    const timer = setTimeout(() => setGivenUpFor(token), SPEAKER_RANK_WAIT_MS);
    return () => clearTimeout(timer);
  }, [isWaiting, token]);

  if (isWaiting) return givenUpFor === token ? null : "loading";
  return enabled ? speakerRankFromLevels(key.split(",").map(Number)) : null;
}

import { useEffect } from "react";
import { useLiveReducer } from "../../../core/live-reducer";
import { readTrainerPrefs, writeTrainerPrefs } from "../../../ui/state/trainers/trainer-prefs";
import {
  type ImpromptuSessionAction,
  type ImpromptuSessionState,
  impromptuSessionReducer,
  initialSessionState,
} from "./state";

/** The round on the screen, as it is now. */
export type Round = ReturnType<typeof useRound>;

const reduce = (state: ImpromptuSessionState, action: ImpromptuSessionAction, now = Date.now()) =>
  impromptuSessionReducer(state, action, now);

/** Begins with the stored settings, and with a topic when the trainer was opened on one. */
export function useRound(initialTopicId: string | null | undefined) {
  const round = useLiveReducer(reduce, () => {
    const prefs = readTrainerPrefs();
    return reduce(initialSessionState(prefs), { type: "hydrate", prefs, initialTopicId });
  });
  const { prefs } = round.state;
  useEffect(() => writeTrainerPrefs(prefs), [prefs]);
  return round;
}

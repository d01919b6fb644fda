import { useEffect, useRef } from "react";
import { useLiveReducer } from "../../../core/live-reducer";
import {
  readTrainerPrefs,
  type TrainerPrefs,
  writeTrainerPrefs,
} from "../../../ui/state/trainers/trainer-prefs";
import { findTopic } from "../topics";
import {
  type ImpromptuSessionAction,
  type ImpromptuSessionState,
  impromptuSessionReducer,
  initialSessionState,
} from "./state";

/** The round on the screen, as it is now. */
export type Round = ReturnType<typeof useRound>;

/** Where a topic comes from. */
type Sphere = Pick<TrainerPrefs, "mode" | "categoryId">;
const sphereOf = ({ mode, categoryId }: Sphere): Sphere => ({ mode, categoryId });

const reduce = (state: ImpromptuSessionState, action: ImpromptuSessionAction, now = Date.now()) =>
  impromptuSessionReducer(state, action, now);

/** Begins with the stored settings, and with a topic when the trainer was opened on one. */
export function useRound(initialTopicId: string | null | undefined) {
  /** A friend or a challenge has brought a topic of another sphere. One's own choice stays stored. */
  const lent = useRef<{ own: Sphere; shown: Sphere }>(null);
  const round = useLiveReducer(reduce, () => {
    const prefs = readTrainerPrefs();
    const topic = findTopic(initialTopicId);
    if (topic) lent.current = { own: sphereOf(prefs), shown: sphereOf(topic) };
    return reduce(initialSessionState(prefs), { type: "hydrate", prefs, initialTopicId });
  });
  const { prefs } = round.state;
  useEffect(() => {
    const { own, shown } = lent.current ?? {};
    const isLent = shown?.mode === prefs.mode && shown.categoryId === prefs.categoryId;
    // Whoever picks another sphere has made a choice of their own.
    if (!isLent) lent.current = null;
    writeTrainerPrefs(isLent ? { ...prefs, ...own } : prefs);
  }, [prefs]);

  return {
    ...round,
    lendSphere(topic: Sphere) {
      const { prefs: before } = round.get();
      lent.current = { own: lent.current?.own ?? sphereOf(before), shown: sphereOf(topic) };
      if (topic.mode !== before.mode) round.dispatch({ type: "set_mode", mode: topic.mode });
      round.dispatch({ type: "set_category", categoryId: topic.categoryId });
    },
  };
}

import { useEffect, useEffectEvent, useRef } from "react";
import {
  type ChallengeLaunch,
  useOwedChallenge,
  useTrainerChallengeLaunch,
} from "../../../ui/state/levels/challenge";
import { findTopic, type TrainerTopic, useTopicCatalog } from "../topics";
import type { Round } from "./round";

/** Puts the topic of a level challenge on the screen, once for each launch and between two rounds. */
export function useChallengeTopic(
  round: Round,
  take: (topic: TrainerTopic, takeId: string) => void,
): { launch: ChallengeLaunch | null; isOn: boolean } {
  const launch = useTrainerChallengeLaunch("trainer");
  const owed = useOwedChallenge("trainer");
  const taken = useRef<ChallengeLaunch>(null);
  const { phase, topic } = round.state;
  const isStill = phase === "idle" || phase === "drawn";
  const issuedId = launch?.issued[0];
  // The topic may be one that the server has just sent.
  const catalog = useTopicCatalog();

  const takeOnce = useEffectEvent(() => {
    const issued = findTopic(issuedId);
    const takeId = owed?.takeIds[0];
    if (!owed || !issued || !takeId || taken.current === owed) return;
    taken.current = owed;
    const { mode, categoryId } = issued;
    if (mode !== round.get().prefs.mode) round.dispatch({ type: "set_mode", mode });
    round.dispatch({ type: "set_category", categoryId });
    take(issued, takeId);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new catalog may have the topic
  useEffect(() => {
    if (isStill) takeOnce();
  }, [isStill, owed, catalog]);

  return { launch, isOn: topic !== null && topic.id === issuedId };
}

import { useEffect, useEffectEvent, useRef } from "react";
import {
  type ChallengeLaunch,
  useOwedChallenge,
  useTrainerChallengeLaunch,
} from "../../../ui/state/levels/challenge";
import { findTopic, type TrainerTopic, useTopicCatalog } from "../topics";
import type { Round } from "./round";

interface ChallengeTopic {
  launch: ChallengeLaunch | null;
  /** Its topic is on the screen. */
  isOn: boolean;
  /** Under this id the server awaits the take, as long as none was sent. */
  owedTakeId: string | null;
}

/** Puts the topic of a level challenge on the screen, once for each launch and between two rounds. */
export function useChallengeTopic(
  round: Round,
  show: (topic: TrainerTopic) => void,
): ChallengeTopic {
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
    if (!owed || !issued || taken.current === owed) return;
    taken.current = owed;
    round.lendSphere(issued);
    show(issued);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new catalog may have the topic
  useEffect(() => {
    if (isStill) takeOnce();
  }, [isStill, owed, catalog]);

  const isOn = topic !== null && topic.id === issuedId;
  return { launch, isOn, owedTakeId: (isOn && owed?.takeIds[0]) || null };
}

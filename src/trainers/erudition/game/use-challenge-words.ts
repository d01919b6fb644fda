import { useEffect, useEffectEvent, useRef, useState } from "react";
import {
  type ChallengeLaunch,
  markChallengeAttemptSent,
  useOwedChallenge,
  useTrainerChallengeLaunch,
} from "../../../ui/state/levels/challenge";
import type { SynonymDraw } from "../game-props";

/** One take of a level challenge: its word, and the id by which the server knows it. */
export interface ChallengeWord {
  draw: SynonymDraw;
  roundId: string;
}

function wordAt({ issued, takeIds }: ChallengeLaunch, step: number): ChallengeWord | null {
  const [word, letter] = issued[step]?.split(":") ?? [];
  const roundId = takeIds[step];
  return word && letter && roundId ? { draw: { letter, word }, roundId } : null;
}

/** Leads through the words of a level challenge. Each launch begins once, from the menu. */
export function useChallengeWords(isInMenu: boolean, play: (word: ChallengeWord) => void) {
  const launch = useTrainerChallengeLaunch("erudition");
  const owed = useOwedChallenge("erudition");
  const started = useRef<ChallengeLaunch>(null);
  const [step, setStep] = useState(0);

  const startOnce = useEffectEvent(() => {
    const word = owed && owed !== started.current ? wordAt(owed, 0) : null;
    if (!word) return;
    started.current = owed;
    setStep(0);
    play(word);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new launch begins
  useEffect(() => {
    if (isInMenu) startOnce();
  }, [isInMenu, owed]);

  function noteRound(clientRoundId: string) {
    if (!launch) return;
    const ids = launch.takeIds.map((id) => id.toLowerCase());
    const position = ids.indexOf(clientRoundId.toLowerCase());
    if (position < 0) return;
    if (position === ids.length - 1) {
      markChallengeAttemptSent(launch.attemptId);
      return;
    }
    const next = wordAt(launch, position + 1);
    // The same round may be told of twice.
    if (!next || position + 1 <= step) return;
    setStep(position + 1);
    play(next);
  }

  return { step, count: launch?.takeIds.length ?? 0, noteRound };
}

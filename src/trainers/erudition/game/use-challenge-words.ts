import { useState } from "react";
import {
  type ChallengeLaunch,
  markChallengeAttemptSent,
  noteTakeArrived,
  useChallengeBeginning,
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

/** Leads through the words of a level challenge, from the menu on. */
export function useChallengeWords(isInMenu: boolean, play: (word: ChallengeWord) => void) {
  const launch = useTrainerChallengeLaunch("erudition");
  const [step, setStep] = useState(0);

  useChallengeBeginning(useOwedChallenge("erudition"), isInMenu, (owed) => {
    const word = wordAt(owed, 0);
    if (!word) return;
    setStep(0);
    play(word);
  });

  function noteRound(clientRoundId: string) {
    // Its minute may have waited on the device while the page was loaded anew.
    if (!launch) return noteTakeArrived(clientRoundId);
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

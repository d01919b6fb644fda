/*
 * Turns a sent challenge into its result dialog. While the launch counts as sent, the effect
 * follows it and the verdict lands in state; leaving the dialog ends the attempt and then clears
 * the verdict, which unmounts it.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { useChallengeLaunch } from "../../../ui/state/levels/challenge";
import { type ChallengeVerdict, endAttempt, followVerdict } from "../attempt";
import { ChallengeResult } from "./ChallengeResult";

/** Waits for the verdict on a challenge whose takes are sent, wherever its speaker has gone meanwhile. */
export function ChallengeResultHost({ token }: { token: string }) {
  const { launch, sent } = useChallengeLaunch();
  const [verdict, setVerdict] = useState<ChallengeVerdict | null>(null);
  const owed = sent ? launch : null;
  const follow = useEffectEvent((of: NonNullable<typeof owed>) =>
    followVerdict(token, of, setVerdict),
  );
  // Depends on the launch alone, so a new token doesn't start the following over.
  useEffect(() => (owed ? follow(owed) : undefined), [owed]);

  if (!verdict) return null;
  return (
    <ChallengeResult
      key={verdict.finish.attempt.id}
      verdict={verdict}
      onDone={() => {
        endAttempt(token, verdict);
        setVerdict(null);
      }}
    />
  );
}

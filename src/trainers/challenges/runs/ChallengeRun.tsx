import { useState } from "react";
import type { TrainerKey } from "../../../core/trainer-key";
import { useChallengeLaunch } from "../../../ui/state/levels/challenge";
import { CardsRun } from "./CardsRun";
import { ReadingRun } from "./ReadingRun";
import { StoryRun } from "./StoryRun";
import { VoiceRun } from "./VoiceRun";

/** The sheet that records a challenge where the trainer's own screen doesn't. */
export function ChallengeRun({
  trainer,
  accessToken,
}: {
  trainer: TrainerKey;
  accessToken: string;
}) {
  const { launch, sent } = useChallengeLaunch();
  // Begun again from its card, the same attempt starts from its first step.
  const [run, setRun] = useState({ launch, count: 0 });
  if (run.launch !== launch) setRun({ launch, count: run.count + 1 });

  if (!launch || sent || launch.trainer !== trainer) return null;
  const props = { launch, accessToken };
  if (launch.ownScreen) return <VoiceRun key={run.count} {...props} />;
  if (trainer === "tongue" && launch.cards) {
    return <CardsRun key={run.count} {...props} cards={launch.cards} />;
  }
  if (trainer === "speech" && launch.speech?.[0]) {
    return <ReadingRun key={run.count} {...props} take={launch.speech[0]} />;
  }
  return trainer === "erudition" && launch.story ? (
    <StoryRun key={run.count} {...props} story={launch.story} />
  ) : null;
}

/*
 * Chooses the sheet that runs a challenge outside the trainer's screen. A launch counts while it
 * belongs to this trainer, isn't sent and is meant for a sheet; once its beginning is reported,
 * the matching run is mounted with the launch and token.
 */
import { useState } from "react";
import type { TrainerKey } from "../../../core/trainer-key";
import {
  type ChallengeLaunch,
  isRunInSheet,
  useChallengeBeginning,
  useChallengeLaunch,
} from "../../../ui/state/levels/challenge";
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
  const owed = launch?.trainer === trainer && !sent && isRunInSheet(launch) ? launch : null;
  // Begun again from its card, the same attempt starts from its first step.
  const [run, setRun] = useState({ launch: null as ChallengeLaunch | null, count: 0 });
  // The count serves as the key, so a second beginning of the same launch remounts the run and
  // drops its state.
  useChallengeBeginning(owed, true, (begun) => setRun({ launch: begun, count: run.count + 1 }));

  if (!owed || run.launch !== owed) return null;
  const props = { launch: owed, accessToken };
  // Checked before the trainers, so such a launch goes to the voice run whichever trainer it has.
  if (owed.ownScreen) return <VoiceRun key={run.count} {...props} />;
  if (trainer === "tongue" && owed.cards) {
    return <CardsRun key={run.count} {...props} cards={owed.cards} />;
  }
  if (trainer === "speech" && owed.speech?.[0]) {
    return <ReadingRun key={run.count} {...props} take={owed.speech[0]} />;
  }
  return trainer === "erudition" && owed.story ? (
    <StoryRun key={run.count} {...props} story={owed.story} />
  ) : null;
}

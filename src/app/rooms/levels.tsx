/*
 * Draws nothing for a challenge's result, and a placeholder sheet when a trainer's challenge is
 * requested.
 */
import { useState } from "react";
import type { TrainerKey } from "../../core/trainer-key";
import { useChallengeStartRequest } from "../../ui/state/levels/challenge";
import { RoomSheet } from "./RoomSheet";

/* The levels' challenges show nothing yet, but answer whoever asks for one. */

export const ChallengeResultHost = () => null;

export function TrainerChallengeCard({ trainer }: { trainer: TrainerKey }) {
  // Closing the sheet sets this back to false, so a later request can open it again.
  const [isAsked, setAsked] = useState(false);
  useChallengeStartRequest(trainer, true, () => setAsked(true));
  return (
    isAsked && (
      <RoomSheet
        title="Испытание"
        art="/trainers/v5/challenge-card.webp"
        lead="Испытания ещё готовятся."
        onClose={() => setAsked(false)}
      />
    )
  );
}

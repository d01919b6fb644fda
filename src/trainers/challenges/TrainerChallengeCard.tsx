/*
 * Shows the next challenge of a trainer as a button, in a full or a compact form, and opens the
 * sheet for it. The data of `useTrainerChallenges` decides first between nothing, an error, a
 * placeholder, the finished card and the button. The app-wide launch then overrides the chip and
 * line while an attempt for this trainer is under way. A press on the button and a start request
 * from elsewhere both end in the same `isOpen` state.
 */
import { useState } from "react";
import { hapticSelection } from "../../core/bridge/haptics";
import type { TrainerKey } from "../../core/trainer-key";
import { BoundText } from "../../ui/kit/BoundText";
import { ErrorNotice } from "../../ui/kit/ErrorNotice";
import { useChallengeLaunch, useChallengeStartRequest } from "../../ui/state/levels/challenge";
import { TRAINER_HUE } from "../../ui/trainer-hue";
import { ChallengeDoneCard } from "./card/ChallengeDoneCard";
import { ChallengeSheet } from "./card/ChallengeSheet";
import {
  CHALLENGE_COPY,
  challengeCardLine,
  challengeStatusChip,
  challengeTitle,
  progressText,
} from "./challenge-copy";
import { ChallengePips, ChallengeShield, shieldState } from "./pictures";
import { ChallengeRun } from "./runs/ChallengeRun";
import { useTrainerChallenges } from "./use-trainer-challenges";
import "./TrainerChallengeCard.css";

/**
 * The same three values are handed on to `ChallengeDoneCard` in part, so both cards keep one size
 * in their place.
 */
interface TrainerChallengeCardProps {
  trainer: TrainerKey;
  accessToken: string;
  /** Stands in a row with the level. */
  compact?: boolean;
}

/** A trainer's next challenge on its entry, with the sheet that begins it and those that record it. */
export function TrainerChallengeCard({
  trainer,
  accessToken,
  compact = false,
}: TrainerChallengeCardProps) {
  const { status, data, retry } = useTrainerChallenges(accessToken, trainer);
  const [isOpen, setOpen] = useState(false);
  const { launch } = useChallengeLaunch();
  // Undefined while loading and empty once no challenge is left. The two are told apart below by
  // `data`, so the check for `data` must come before the one for `next`.
  const next = data?.challenge.next;
  // Stands above the early returns because hooks must run in the same order on every render. The
  // flag tells it whether there is a challenge to open yet.
  useChallengeStartRequest(trainer, Boolean(next), () => setOpen(true));

  if (status === "hidden") return null;
  if (status === "error") return <ErrorNotice text={CHALLENGE_COPY.loadError} onRetry={retry} />;
  if (!data) {
    return <span className={compact ? "sv-challenge-slot is-compact" : "sv-challenge-slot"} />;
  }
  if (!next) return <ChallengeDoneCard view={data} accessToken={accessToken} compact={compact} />;
  // `next` carries the status and progress, the list entry the name and conditions, and
  // `targetLevel` joins them. Without a match there is nothing to name, and the card stays away.
  const item = data.challenge.challenges.find(
    ({ targetLevel }) => targetLevel === next.targetLevel,
  );
  if (!item) return null;

  // The launch is shared by the whole app, so one that belongs to another trainer leaves this card
  // as it is.
  const isLaunched = launch?.trainer === trainer;
  const chip = isLaunched ? CHALLENGE_COPY.pending : challengeStatusChip(next.status);
  const line = isLaunched
    ? CHALLENGE_COPY.pendingLine
    : challengeCardLine(next, data.level, item.conditions);
  // A streak takes precedence over a count in a row. If either is there, it replaces the line on
  // the full card and the chip on the compact one, even during a launch.
  const progress = next.streak ?? next.inARow;
  const title = challengeTitle(next.targetLevel);

  function open() {
    hapticSelection();
    setOpen(true);
  }

  // The sheet's key changes with `isOpen`, so it mounts anew on each opening and closing and keeps
  // no state from the time before. `ChallengeRun` stands outside it and stays mounted when the
  // sheet closes.
  return (
    <>
      <button
        type="button"
        className={compact ? "sv-challenge-mini" : "sv-challenge-card"}
        data-hue={TRAINER_HUE[trainer]}
        data-challenge-card={trainer}
        data-challenge-status={next.status}
        aria-haspopup="dialog"
        aria-label={`${title}: ${item.name}. ${chip ?? CHALLENGE_COPY.pass}`}
        onClick={open}
      >
        <ChallengeShield state={shieldState(next.status)} size={compact ? 22 : 44} />
        {compact ? (
          <span>
            <b>Испытание</b>
            <small>{progress ? progressText(progress) : (chip ?? CHALLENGE_COPY.pass)}</small>
          </span>
        ) : (
          <>
            <span>
              <small>{title}</small>
              <b>
                <BoundText text={item.name} />
              </b>
              {progress ? (
                <small>
                  <ChallengePips progress={progress} /> {progressText(progress)}
                </small>
              ) : (
                line && (
                  <small>
                    <BoundText text={line} />
                  </small>
                )
              )}
            </span>
            <em data-chip={chip ? next.status : undefined}>{chip ?? CHALLENGE_COPY.pass}</em>
          </>
        )}
      </button>
      <ChallengeSheet
        key={String(isOpen)}
        open={isOpen}
        view={data}
        item={item}
        accessToken={accessToken}
        onClose={() => setOpen(false)}
      />
      <ChallengeRun trainer={trainer} accessToken={accessToken} />
    </>
  );
}

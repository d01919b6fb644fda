/*
 * Shows that a trainer's challenges are complete, and changes to the picture and words for all
 * trainers once the fetched totals say `allComplete`. While the totals load, or if they fail, the
 * card shows the trainer's own result from `view`, so it never waits for them.
 */
import { useAnswer } from "../../../core/session/use-answer";
import { TRAINER_HUE } from "../../../ui/trainer-hue";
import { CHALLENGE_COPY, challengeLevelName, trainerPassedTitle } from "../challenge-copy";
import { fetchChallengeTotals, type TrainerChallengeView } from "../challenges-api";
import { ALL_COMPLETE_ART, ChallengePicture, COMPLETE_RIBBON_ART, masterArt } from "../pictures";

interface ChallengeDoneCardProps {
  view: TrainerChallengeView;
  accessToken: string;
  compact: boolean;
}

/** Where a trainer has no further challenge. */
export function ChallengeDoneCard({ view, accessToken, compact }: ChallengeDoneCardProps) {
  const [answer] = useAnswer(accessToken, "totals", () => fetchChallengeTotals(accessToken));
  // One value makes the choice for picture, headline, line and status below, so these can't
  // disagree.
  const totals = answer.stage === "ready" && answer.data.allComplete ? answer.data : null;
  const { trainer, level, passed, total } = view.challenge;
  const art = totals ? ALL_COMPLETE_ART : masterArt(trainer);
  const headline = totals ? CHALLENGE_COPY.allDone : CHALLENGE_COPY.trainerDone;
  // With 5 of 5 passed, the trainer's line starts "5 из 5 испытаний" and ends with the level's
  // name. The line for all trainers has counts only, and the compact form shows neither.
  const line = totals
    ? `${totals.passed} из ${totals.total} испытаний`
    : `${passed} из ${total} испытаний · ${challengeLevelName(level)}`;
  return (
    <div
      className={compact ? "sv-challenge-mini is-done" : "sv-challenge-card is-done"}
      data-hue={TRAINER_HUE[trainer]}
      data-challenge-card={trainer}
      data-challenge-status={totals ? "all-complete" : "complete"}
    >
      <ChallengePicture {...art} size={compact ? 22 : 48} />
      {compact ? (
        <span>
          <b>{headline}</b>
        </span>
      ) : (
        <>
          <span>
            <small>{headline}</small>
            <b>{trainerPassedTitle(view.level.title)}</b>
            <small>{line}</small>
          </span>
          <ChallengePicture {...COMPLETE_RIBBON_ART} size={28} />
        </>
      )}
    </div>
  );
}

/*
 * Lays out the ceremony of a raised level: emblem, heading, a line about what was won, proof of
 * the attempt and the button onwards. Two facts in the verdict, whether all challenges are
 * complete and whether this trainer's are, change the words; the first of them and the new level
 * choose the emblem. Once still, the seal, the burst and the skip hint leave the tree while the
 * words and button stay.
 */
import { MASTER_LEVEL, TOP_LEVEL } from "../../../api/trainers/level-keys";
import { lowerFirst } from "../../../core/first-letter";
import { clamp } from "../../../core/util/clamp";
import { LayeredScene } from "../../../ui/brand/LayeredScene";
import { RewardBurst } from "../../../ui/brand/RewardBurst";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { LevelEmblem } from "../../levels/LevelEmblem";
import type { ChallengeVerdict } from "../attempt";
import {
  CHALLENGE_COPY,
  challengeLevelName,
  progressText,
  trainerPassedTitle,
} from "../challenge-copy";
import { ALL_COMPLETE_ART, ChallengePicture, ChallengeShield, masterArt } from "../pictures";
import { conditionsLine, measuredLine } from "./check-words";
import "../../../ui/patterns/Ceremony.css";

interface RitualProps {
  verdict: ChallengeVerdict;
  isStill: boolean;
  onNext: () => void;
}

/** A new level, won by a challenge. */
export function Ritual({ verdict, isStill, onNext }: RitualProps) {
  const { finish, totals } = verdict;
  const { to } = finish.transition;
  const { title } = finish.level;
  const isTrainerDone = finish.challenge?.complete === true;
  // Totals count for the words below only once everything is complete.
  const all = totals?.allComplete ? totals : null;

  // The widest achievement wins: a challenge that completes both its trainer and the whole set is
  // announced as the whole set. The line below follows the same order.
  const eyebrow = all
    ? CHALLENGE_COPY.allDone
    : isTrainerDone
      ? CHALLENGE_COPY.trainerDone
      : CHALLENGE_COPY.newLevel;
  const line = all
    ? `${all.passed} из ${all.total} испытаний`
    : isTrainerDone
      ? trainerPassedTitle(title)
      : `${title} · уровень ${to}`;

  return (
    <>
      <div className="sv-ceremony-words">
        <div className="sv-ceremony-light sv-challenge-stage">
          {!isStill && (
            <span className="sv-challenge-seal" aria-hidden="true">
              <ChallengeShield state="open" size={120} eager />
              <ChallengeShield state="passed" size={120} eager />
            </span>
          )}
          {!isStill && <RewardBurst seed={to} />}
          <span className="sv-challenge-emblem" data-ritual-level={to}>
            <Emblem verdict={verdict} />
          </span>
        </div>
        <p className="sv-eyebrow">{eyebrow}</p>
        <h2>{challengeLevelName(to)}</h2>
        <p>
          <BoundText text={line} />
        </p>
        <p className="sv-challenge-proof">
          <BoundText text={proofOf(verdict)} />
        </p>
      </div>
      <div className="sv-challenge-result__action">
        {!isStill && (
          <small className="sv-challenge-skip" aria-hidden="true">
            Коснитесь, чтобы пропустить
          </small>
        )}
        <Button variant="gold" size="lg" full onClick={onNext}>
          {CHALLENGE_COPY.next}
        </Button>
      </div>
    </>
  );
}

/**
 * Progress of a row comes first, then how clearly the takes were heard, and the count of met
 * conditions when nothing was heard. With neither a row nor a result the list is empty, and the
 * line ends at 0 of 0.
 */
function proofOf({ launch, finish }: ChallengeVerdict): string {
  const results = finish.attempt.result?.results ?? [];
  const measured = measuredLine(results);
  if (finish.inARow) return `${launch.name}: ${progressText(finish.inARow)}`;
  return measured
    ? `${launch.name}: ${lowerFirst(measured)}`
    : conditionsLine(launch.name, results);
}

function Emblem({ verdict: { finish, totals } }: Pick<RitualProps, "verdict">) {
  const { to } = finish.transition;
  // The full set has art of its own even at the top level, so it is ruled out first. The scene
  // stands alone, without the mascot.
  if (!totals?.allComplete && to >= TOP_LEVEL) return <LayeredScene scene="guru" />;
  const mascot = `/challenges/v1/rank-mascot-v1-${clamp(Math.round(to), 2, 5)}`;
  return (
    <>
      {totals?.allComplete ? (
        <ChallengePicture {...ALL_COMPLETE_ART} size={132} eager />
      ) : to === MASTER_LEVEL ? (
        <ChallengePicture {...masterArt(finish.attempt.trainer)} size={132} eager />
      ) : (
        <LevelEmblem level={to} size={124} />
      )}
      <img
        className="sv-challenge-mascot"
        src={`${mascot}@2x.webp`}
        srcSet={`${mascot}@2x.webp 168w, ${mascot}@3x.webp 252w, ${mascot}.webp 336w`}
        sizes="84px"
        alt=""
        width={84}
        height={84}
        draggable={false}
      />
    </>
  );
}

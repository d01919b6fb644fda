/*
 * Explains a challenge that didn't raise the level: void, passed, expired or missed. The finish is
 * first turned into a title, a middle line and a closing, then into rows of checks, and both feed
 * one frame. The card of checks appears when there are rows or advice to put in it.
 */
import { challengeFor } from "../../../api/trainers/challenges/table";
import { TakeFrame } from "../../../ui/frames/TakeFrame";
import { Icon } from "../../../ui/icons/Icon";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import type { ChallengeVerdict } from "../attempt";
import { CHALLENGE_COPY, challengeEyebrow, progressText } from "../challenge-copy";
import type { ChallengeFinish } from "../challenges-api";
import { ChallengePips, ChallengeShield } from "../pictures";
import { firstMissLine, inARowPassLine, measuredLine, verdictRows } from "./check-words";
import "../../../ui/kit/Card.css";

interface VerdictWords {
  title: string;
  line: string | null;
  closing: string;
}

/**
 * The order of the tests matters: the first two go by outcome, and the reason is read only for
 * what remains, so an expired attempt gets its own words in place of "not yet".
 */
function wordsOf({ attempt, inARow }: ChallengeFinish): VerdictWords {
  const { outcome, result, targetLevel } = attempt;
  const results = result?.results ?? [];
  if (outcome === "void") {
    return { title: CHALLENGE_COPY.voided, line: null, closing: CHALLENGE_COPY.voidedLine };
  }
  if (outcome === "passed") {
    // With a row, a pass is one step and the closing tells how many are left; without one there is
    // nothing to count, and the closing is the plain keep text.
    return {
      title: inARow ? CHALLENGE_COPY.counted : CHALLENGE_COPY.passed,
      line: measuredLine(results),
      closing: inARow ? inARowPassLine(inARow, targetLevel) : CHALLENGE_COPY.keep,
    };
  }
  if (result?.reason === "expired") {
    return { title: CHALLENGE_COPY.expired, line: null, closing: CHALLENGE_COPY.expiredLine };
  }
  const keep = `${CHALLENGE_COPY.keep}. Снова можно завтра`;
  // A miss in a row adds that the count starts again, ahead of the same closing that other misses
  // get. Without a first miss the middle line is left out.
  return {
    title: CHALLENGE_COPY.notYet,
    line: result?.firstMiss ? firstMissLine(result.firstMiss) : null,
    closing: inARow ? `Счёт подряд начнётся заново. ${keep}` : keep,
  };
}

/** What came of a challenge that left the level where it was. */
export function Verdict({
  verdict: { launch, finish },
  onNext,
}: {
  verdict: ChallengeVerdict;
  onNext: () => void;
}) {
  const { attempt, inARow } = finish;
  const { outcome, result, trainer, targetLevel } = attempt;
  const { title, line, closing } = wordsOf(finish);
  // A void attempt shows neither checks nor the count of the row, whatever its result holds.
  const rows = outcome === "void" ? [] : verdictRows(result?.results ?? []);
  // Advice goes with a real miss, so neither a pass, a void nor an expired attempt looks it up in
  // the table.
  const hasMissed = outcome === "failed" && result?.reason !== "expired";
  const advice = hasMissed ? challengeFor(trainer, targetLevel)?.advice : null;

  return (
    <TakeFrame
      className="sv-challenge-verdict"
      action={
        <>
          <p>
            <BoundText text={closing} />
          </p>
          <Button full size="lg" onClick={onNext}>
            {CHALLENGE_COPY.next}
          </Button>
        </>
      }
    >
      <header>
        <ChallengeShield state={outcome === "passed" ? "passed" : "open"} size={96} eager />
        <div>
          <p className="sv-eyebrow">
            <BoundText text={challengeEyebrow(launch.name)} />
          </p>
          <h2 className="sv-title">
            <BoundText text={title} />
          </h2>
        </div>
      </header>
      {inARow && outcome !== "void" && (
        <p className="sv-challenge-count">
          <b>{progressText(inARow)}</b> <ChallengePips progress={inARow} /> <small>подряд</small>
        </p>
      )}
      {line && (
        <p className="sv-challenge-verdict__line">
          <BoundText text={line} />
        </p>
      )}
      {(rows.length > 0 || advice) && (
        <div className="sv-card sv-challenge-checks">
          <ul>
            {rows.map(({ key, name, value, need, passed }) => (
              <li key={key} data-passed={passed || undefined}>
                <i aria-hidden="true">
                  <Icon name={passed ? "check" : "close"} size={15} />
                </i>
                <span>
                  <BoundText text={name} />
                </span>
                <span>
                  <b>{value}</b>
                  {need && <small>{` · ${need}`}</small>}
                </span>
                <span className="sv-sr-only">{passed ? "выполнено" : "не выполнено"}</span>
              </li>
            ))}
          </ul>
          {advice && (
            <div className="sv-challenge-advice">
              <small className="sv-eyebrow">{CHALLENGE_COPY.helps}</small>
              <p>
                <BoundText text={advice} />
              </p>
            </div>
          )}
        </div>
      )}
    </TakeFrame>
  );
}

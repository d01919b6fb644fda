import { AdviceOrStructureBlock, SecondAttemptSteps } from "../../../results/SecondAttempt";
import { RetryOnScreenText } from "../retry/RetryOnScreenText";
import type { ImpromptuSession } from "../session/session";
import "../../../ui/kit/Card.css";
import "./SecondTakeKeeps.css";

/** The attempt has something of the one before it to show. */
export const hasKeeps = ({ isSecondTake, keeps }: ImpromptuSession): boolean =>
  isSecondTake && Boolean(keeps.advice || keeps.text || keeps.stepHints);

/** What a second attempt keeps in sight of the first one: to think about before, to do while speaking. */
export function SecondTakeKeeps({ session }: { session: ImpromptuSession }) {
  const { keeps, state } = session;
  if (!hasKeeps(session)) return null;
  const isWaiting = state.phase === "ready_gate";
  return (
    <>
      {(isWaiting || state.phase === "prep") && <StepHints session={session} />}
      <div className="sv-card sv-take__card sv-take-keeps">
        {!isWaiting && keeps.advice && (
          <AdviceOrStructureBlock advice={keeps.advice} fallback="none" label="Сделайте так" />
        )}
        {keeps.text && <RetryOnScreenText {...keeps.text} />}
      </div>
    </>
  );
}

/** What to keep and what to add, for reading before the speech. */
export const StepHints = ({ session: { isSecondTake, keeps } }: { session: ImpromptuSession }) =>
  isSecondTake && keeps.stepHints && <SecondAttemptSteps hints={keeps.stepHints} />;

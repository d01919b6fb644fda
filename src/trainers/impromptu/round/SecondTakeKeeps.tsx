import { AdviceOrStructureBlock, SecondAttemptSteps } from "../../../results/SecondAttempt";
import { RetryOnScreenText } from "../retry/RetryOnScreenText";
import type { ImpromptuSession } from "../session/session";

/** What a second attempt keeps in sight of the first one: to think about before, to do while speaking. */
export function SecondTakeKeeps({ session }: { session: ImpromptuSession }) {
  const { isSecondTake, keeps, state } = session;
  if (!isSecondTake) return null;
  const isWaiting = state.phase === "ready_gate";
  const hasHints = keeps.stepHints !== null && (isWaiting || state.phase === "prep");
  return (
    <>
      {!isWaiting && keeps.advice && (
        <AdviceOrStructureBlock advice={keeps.advice} fallback="none" label="Сделайте так" />
      )}
      {hasHints && <SecondAttemptSteps hints={keeps.stepHints ?? []} />}
      {keeps.text && <RetryOnScreenText {...keeps.text} />}
    </>
  );
}

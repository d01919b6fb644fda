import type { T10GuessKey, T10VariantId } from "../../../api/onboarding/first-run-vocabulary";
import type { FirstRunRefusal } from "../../first-take/first-take";
import type { T10Motion } from "../chrome/T10Step";
import {
  T10_AFTER_STAGES,
  type T10AfterStage,
  type T10AfterState,
  type T10Input,
  type T10LaterAttempt,
  type T10PendingTake,
  t10TakeCount,
  t10TakeSession,
} from "../run/state";

interface AfterFlowPorts {
  after(): T10AfterState;
  patch(change: Partial<T10AfterState>): void;
  /** Take 1 has unlocked an award that is to be shown. */
  hasReward(): boolean;
}

export type AfterFlow = ReturnType<typeof createAfterFlow>;

/** Every move between the stages after take 1. */
export function createAfterFlow({ after, patch, hasReward }: AfterFlowPorts) {
  /** Apart from the stage: a result may come after the person has gone back. */
  let attemptInFlight: T10LaterAttempt | null = null;
  /** A take that a newer one of the same attempt has replaced; the server may have counted it. */
  let earlier: T10PendingTake | null = null;

  const attempt = () => after().attempt ?? 2;
  const onward = (): T10AfterStage => (hasReward() ? "reward" : "week");

  return {
    attempt,
    show: (stage: T10AfterStage) => patch({ stage }),
    goOn: () => patch({ stage: onward() }),
    guess: (guess: T10GuessKey) => patch({ guess }),

    /** False when that take was made already: its outcome shows instead. */
    startTake(next: T10LaterAttempt, variant: T10VariantId | null): boolean {
      const isMade = t10TakeSession(after(), next) !== null;
      if (isMade) patch({ stage: "outcome", attempt: next });
      else patch({ stage: "take", attempt: next, variant, guess: null });
      return !isMade;
    },

    leaveTake() {
      if (attempt() === 3) patch({ stage: "outcome", attempt: 2 });
      else patch({ stage: "variants", attempt: null });
    },

    sent(take: Omit<T10PendingTake, "attempt">) {
      const { sent } = after();
      attemptInFlight = attempt();
      earlier = sent?.attempt === attemptInFlight ? sent : null;
      patch({ stage: "compare", sent: { attempt: attemptInFlight, ...take } });
    },

    /** The take that an earlier page has sent and that is still awaited. */
    resume(): T10PendingTake | null {
      const { stage, sent } = after();
      if (stage !== "compare" || !sent) return null;
      attemptInFlight = sent.attempt;
      return sent;
    },

    analysed(sessionId: string) {
      const take = (attemptInFlight ?? attempt()) === 3 ? "take3" : "take2";
      patch({ [take]: sessionId, sent: null });
    },

    /** Gives the earlier take, when that is the one to wait for. */
    refused(code: FirstRunRefusal): T10PendingTake | null {
      const counted = code === "COACH_FIRST_RUN_ATTEMPT_USED" ? earlier : null;
      earlier = null;
      if (counted) patch({ stage: "compare", attempt: counted.attempt, sent: counted });
      else patch({ stage: onward(), sent: null });
      return counted;
    },
  };
}

/** A new key is a new screen. */
export function t10AfterStepKey(after: T10AfterState, input: T10Input, hasFailed: boolean): string {
  const { stage, attempt } = after;
  if (stage === "take") return `take${attempt}-${input}`;
  if (stage === "compare") return `compare${attempt}${hasFailed ? "-failure" : ""}`;
  return stage === "outcome" ? `outcome${t10TakeCount(after)}` : stage;
}

export function t10AfterMotion(from: T10AfterState, to: T10AfterState): T10Motion {
  const isSent = from.stage === "take" && to.stage === "compare";
  if (from.stage === to.stage || isSent || to.stage === "reward") return "stage";
  if (from.stage === "outcome" && to.stage === "take") return "push";
  if (from.attempt === 3 && to.stage === "outcome" && to.attempt === 2) return "pop";
  const isLater = T10_AFTER_STAGES.indexOf(to.stage) > T10_AFTER_STAGES.indexOf(from.stage);
  return isLater ? "push" : "pop";
}

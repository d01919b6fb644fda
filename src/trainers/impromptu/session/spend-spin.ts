import { consumeQuota, type UsageCounter } from "../../../api/trainers/usage";
import { ApiRequestError, isHeldUp } from "../../../core/api/errors";
import { withDeadline } from "../../../core/api/wall-clock";
import { type GateKind, gateKindFromError } from "../../framework/quota";

const DEADLINE_MS = 8000;

export type SpinSpend =
  | { kind: "spent"; counter: UsageCounter }
  /** Nothing is left. */
  | { kind: "closed"; gate: GateKind }
  /** The draw is taken back without a notice. */
  | { kind: "not_now" }
  | { kind: "refused" }
  /** No answer in time, or none to go by: it may or may not have been counted. */
  | { kind: "late" }
  | { kind: "unknown" };

/** Counts one draw. */
export async function spendSpin(accessToken: string, key: string): Promise<SpinSpend> {
  try {
    const spend = consumeQuota(accessToken, "spin", key);
    const answer = await withDeadline(spend, Date.now() + DEADLINE_MS);
    return answer.timedOut ? { kind: "late" } : { kind: "spent", counter: answer.value };
  } catch (error) {
    return refusalOf(error);
  }
}

function refusalOf(error: unknown): SpinSpend {
  const gate = gateKindFromError(error);
  if (gate) return { kind: "closed", gate };
  if (!(error instanceof ApiRequestError)) return { kind: "unknown" };
  const { status, code } = error;
  if (status === 503 && code === "TRY_AGAIN_LATER") return { kind: "not_now" };
  // A guest is being asked to sign in, which says enough.
  if (code === "GUEST_SIGN_IN_REQUIRED") return { kind: "not_now" };
  const isOpen = status >= 500 || code === "QUOTA_LOCK_TIMEOUT" || isHeldUp(error);
  return { kind: isOpen ? "unknown" : "refused" };
}

/** Then the use keeps its key, so that the next draw isn't counted on top of it. */
export const mayBeCounted = ({ kind }: SpinSpend) => kind === "late" || kind === "unknown";

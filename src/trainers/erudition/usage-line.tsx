/*
 * Turns the erudition counter into a status text for when nothing is left to use, and draws that
 * text as a small paragraph.
 */
import type { UsageCounter } from "../../api/trainers/usage";
import type { QuotaLine } from "../framework/head/TrainerMiniShell";
import { counterRemaining, isDailyCounter, outText, QUOTA_COPY } from "../framework/quota";

/** Null while there are uses left, or nobody counts them. */
export function eruditionQuotaLine(counter: UsageCounter | null | undefined): QuotaLine | null {
  if (!counter || counter.limit === null) return null;
  const isOut = !counter.allowed || counterRemaining(counter) === 0;
  if (isOut) {
    return { label: outText("erudition", isDailyCounter("erudition", counter)), unlimited: false };
  }
  // Reached when the counter allows a use and its remainder isn't 0. With a limit of 5 the answer
  // is null, and no paragraph appears.
  return counter.limit <= 0 ? { label: QUOTA_COPY.zeroLimit, unlimited: false } : null;
}

export const EruditionUsageLine = ({ line }: { line: QuotaLine | null }) =>
  line && (
    <p className="sv-small" role="status">
      {line.label}
    </p>
  );

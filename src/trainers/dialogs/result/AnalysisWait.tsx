/*
 * Picks what stands in for the analysis: a skeleton while it is being prepared, or a notice with
 * the ways on when it was declined or failed.
 */
import { ScreenSkeleton } from "../../../ui/skeleton/ScreenSkeleton";
import { DIALOGS_COPY } from "../dialogs-copy";
import { DialogNotice } from "../pieces";
import type { DialogAnalysisState } from "./use-dialog-analysis";

const COPY = DIALOGS_COPY.result;

interface AnalysisWaitProps extends Omit<DialogAnalysisState, "analysis"> {
  onBack: () => void;
}

/** In the analysis' place until it comes. */
export function AnalysisWait({ error, declined, retry, onBack }: AnalysisWaitProps) {
  const toList = { secondaryLabel: COPY.toList, onSecondary: onBack };
  // Checked before the error, so a refusal wins if both are set.
  if (declined) {
    return (
      <DialogNotice text={COPY.declined} actionLabel={COPY.askAgain} onAction={retry} {...toList} />
    );
  }
  if (!error) return <ScreenSkeleton label={COPY.preparing} title={false} />;
  // Both limits get a notice without a retry button; other errors offer one.
  const isForToday = error === "retry_turn" || error === "retry_day";
  return isForToday ? (
    <DialogNotice text={COPY.limit} {...toList} />
  ) : (
    <DialogNotice text={COPY.failed} actionLabel={COPY.retry} onAction={retry} {...toList} />
  );
}

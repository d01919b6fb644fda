/*
 * Asks before the analysis history is cleared and then shows the outcome, from the state that
 * useHistoryClearing keeps. The confirm, busy and error states share one panel, so after a failure
 * the same button starts the clearing again.
 */
import { PRIVACY_COPY as COPY } from "../../../api/account/privacy-copy";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import { bringIntoView } from "./ExportPanel";
import type { HistoryClearing } from "./use-history-clearing";

/**
 * `onDevice` is a text, and an empty one leaves the warning about this device out.
 */
export function ClearHistoryPanel({ state, onDevice, toggle, clear }: HistoryClearing) {
  if (state.status === "idle") return null;
  // The result line takes the place of the question, so nothing is left to press twice.
  if (state.status === "done") {
    return (
      <p className="sv-privacy__panel is-ready" role="status">
        {state.line}
      </p>
    );
  }
  const isBusy = state.status === "busy";
  return (
    <div className="sv-privacy__panel sv-privacy__panel--question" ref={bringIntoView}>
      <p>
        <BoundText text={COPY.clearQuestion} />
      </p>
      {onDevice && (
        <p>
          <BoundText text={COPY.clearFromDevice(onDevice)} />
        </p>
      )}
      <p className="sv-small">{COPY.clearKeeps}</p>
      {state.status === "error" && <ErrorNotice text={COPY.clearError} />}
      <Button full variant="danger" loading={isBusy} onClick={clear}>
        {COPY.clearConfirm}
      </Button>
      <Button full variant="ghost" disabled={isBusy} onClick={toggle}>
        {COPY.clearCancel}
      </Button>
    </div>
  );
}

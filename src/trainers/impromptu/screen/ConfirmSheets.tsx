/*
 * Renders the two sheets that stand between a tap and the loss of a round. Both take their texts
 * or open state from the session and hold no state of their own. The abort sheet follows a flag in
 * the reducer's state, while the other is drawn from the pending question itself, so answering or
 * cancelling goes back through the session's callbacks.
 */
import { Button } from "../../../ui/kit/Button";
import { Sheet } from "../../../ui/sheet/Sheet";
import type { ImpromptuSession } from "../session/session";
import "./ConfirmSheets.css";

/** Asks before a round is broken off. */
export function AbortSheet({ session }: { session: ImpromptuSession }) {
  const { state, dispatch, abortRound } = session;
  // Dismissing the sheet and pressing its second button share this handler, so closing it keeps
  // the round.
  const goOn = () => dispatch({ type: "abort_cancel" });
  return (
    <Sheet open={state.abortConfirm} title="Прервать раунд?" onClose={goOn}>
      <div className="sv-confirm-sheet">
        <p className="sv-lead">Текущая попытка и запись будут удалены.</p>
        <Button full variant="danger" onClick={abortRound}>
          Прервать
        </Button>
        <Button full variant="ghost" onClick={goOn}>
          Продолжить
        </Button>
      </div>
    </Sheet>
  );
}

/** Asks before a finished round leaves the screen. */
export function ConfirmSheet({ session }: { session: ImpromptuSession }) {
  const { confirm, acceptConfirm, cancelConfirm } = session;
  // The title and texts come out of `confirm`, so there is no closed version of this sheet to
  // draw.
  if (!confirm) return null;
  const { copy } = confirm;
  return (
    <Sheet open title={copy.title} onClose={cancelConfirm}>
      <div className="sv-confirm-sheet">
        <p className="sv-lead">{copy.body}</p>
        <Button full variant={copy.isDanger ? "danger" : "primary"} onClick={acceptConfirm}>
          {copy.confirm}
        </Button>
        <Button full variant="ghost" onClick={cancelConfirm}>
          {copy.cancel}
        </Button>
      </div>
    </Sheet>
  );
}

/*
 * Explains what deleting an account means and runs the deletion when it is confirmed. The `step`
 * state draws the progress, while a ref blocks a second run and any closing in the meantime, so
 * the two have to change together.
 */
import { useRef, useState } from "react";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { ErrorNotice } from "../../ui/kit/ErrorNotice";
import { Sheet } from "../../ui/sheet/Sheet";
import { ACCOUNT_DELETION_COPY as COPY } from "./deletion-copy";
import "./AccountDeletionSheet.css";

interface AccountDeletionSheetProps {
  open: boolean;
  onClose: () => void;
  /** After its success the app says goodbye in the place of every screen. */
  onDelete: () => Promise<void>;
}

/**
 * Closing unmounts the inner sheet, so an old error is gone and the next opening starts at the
 * explanation.
 */
export const AccountDeletionSheet = ({ open, ...sheet }: AccountDeletionSheetProps) =>
  open ? <OpenDeletionSheet {...sheet} /> : null;

function OpenDeletionSheet({ onClose, onDelete }: Omit<AccountDeletionSheetProps, "open">) {
  const [step, setStep] = useState<"explain" | "deleting" | "error">("explain");
  // A second press can come before the next render.
  const isDeleting = useRef(false);

  async function confirm() {
    if (isDeleting.current) return;
    isDeleting.current = true;
    setStep("deleting");
    try {
      await onDelete();
    } catch {
      // Only a failure lifts the guard. After a success it stays, so the sheet can neither delete
      // again nor call `onClose`.
      isDeleting.current = false;
      setStep("error");
    }
  }

  function close() {
    // The sheet's own ways to close, such as Escape, come here too, and the disabled button below
    // doesn't stop those.
    if (!isDeleting.current) onClose();
  }

  const footer = (
    <>
      {step === "deleting" && (
        <p className="sv-small" role="status">
          {COPY.deleting}
        </p>
      )}
      {step === "error" && <ErrorNotice text={COPY.error} />}
      <Button full variant="danger" loading={step === "deleting"} onClick={confirm}>
        {COPY.confirmAction}
      </Button>
      <Button full variant="ghost" disabled={step === "deleting"} onClick={close}>
        {COPY.keepAccount}
      </Button>
    </>
  );

  return (
    <Sheet open title={COPY.explainTitle} className="sv-deletion" footer={footer} onClose={close}>
      <p>{COPY.explainIntro}</p>
      <ul>
        {COPY.explainPoints.map((point) => (
          <li key={point}>
            <BoundText text={point} />
          </li>
        ))}
      </ul>
      <p className="sv-deletion__warning">
        <BoundText text={COPY.confirmBody} />
      </p>
    </Sheet>
  );
}

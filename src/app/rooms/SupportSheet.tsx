/*
 * Takes one written message in a sheet, hands it to the owner's onSubmit and shows a line for the
 * result. Whether the sheet is open and whether a message is on its way are the owner's state,
 * while the text and the last answer live here. The variant changes the title only, and the kind
 * sent is the one the owner chose, as the form offers no choice.
 */
import { type FormEvent, useState } from "react";
import { Button } from "../../ui/kit/Button";
import { Sheet } from "../../ui/sheet/Sheet";
import "../../ui/patterns/Field.css";
import "./SupportSheet.css";

export type SupportKind = "support" | "review" | "idea";

/** Nothing: the press was ignored, and the sheet waits. */
export type BugReportResult =
  { status: "sent"; ticketId: string | null } | { status: "queued" } | { status: "failed" };

export interface SupportSheetProps {
  variant?: "support" | "bug";
  open: boolean;
  initialKind?: SupportKind;
  /** Support is a screen of its own, where the new ticket can be followed. */
  chatEnabled?: boolean;
  hint?: string;
  submitting: boolean;
  onClose: () => void;
  onSubmit: (
    kind: SupportKind,
    message: string,
    attachmentAssetId?: string,
  ) => Promise<BugReportResult | undefined>;
  onOpenThread?: (ticketId: string) => void;
  onUploadScreenshot?: (picture: File) => Promise<string>;
}

/** Until support has its own: one field, which is enough to be heard. */
export function SupportSheet(props: SupportSheetProps) {
  const { variant = "support", initialKind = "support", open, hint, submitting } = props;
  const [message, setMessage] = useState("");
  const [answer, setAnswer] = useState<BugReportResult | null>(null);

  // Without preventDefault the browser would submit the form itself and load a page. The text goes
  // out trimmed, so "  hi " is sent as "hi".
  async function send(event: FormEvent) {
    event.preventDefault();
    const result = await props.onSubmit(initialKind, message.trim());
    // An ignored press gives undefined, which becomes null, so no answer line is drawn and the
    // text stays.
    setAnswer(result ?? null);
    // After a failure the text is kept, so that the person can press again without retyping it.
    if (result?.status === "sent" || result?.status === "queued") setMessage("");
  }

  return (
    <Sheet
      open={open}
      title={variant === "bug" ? "Что случилось?" : "Написать нам"}
      onClose={() => {
        // Closing forgets the answer but not the text, so a reopened sheet has no stale status
        // line, and an unsent message is still there while the component stays mounted.
        setAnswer(null);
        props.onClose();
      }}
    >
      <form className="sv-support-form" onSubmit={send}>
        <div className="sv-field">
          <label className="sv-field-label" htmlFor="support-message">
            Сообщение
          </label>
          <textarea
            id="support-message"
            className="sv-input"
            rows={5}
            required
            value={message}
            onChange={(event) => setMessage(event.target.value)}
          />
          {hint && <p className="sv-small">{hint}</p>}
        </div>
        {answer && <p role="status">{ANSWERS[answer.status]}</p>}
        <Button type="submit" full loading={submitting} disabled={!message.trim()}>
          Отправить
        </Button>
      </form>
    </Sheet>
  );
}

/**
 * It may stand below the component because it is read only during a render, after the module has
 * been evaluated.
 */
const ANSWERS = {
  sent: "Спасибо, сообщение у нас.",
  queued: "Спасибо. Отправим, когда вход восстановится.",
  failed: "Не удалось отправить. Попробуйте ещё раз.",
};

/*
 * Shows a sheet with a text field, sends what was written as a review, and records on the device
 * that it was sent or put off. A successful sending marks it and closes; a failed one leaves the
 * sheet open.
 */
import { useState } from "react";
import { submitFeedback } from "../../api/late";
import { useAction } from "../../core/session/use-action";
import { Button } from "../../ui/kit/Button";
import { Sheet } from "../../ui/sheet/Sheet";
import { markFeedbackSubmitted, snoozeFeedbackPrompt } from "./feedback-memory";
import "../../ui/patterns/Field.css";
import "./FeedbackPromptSheet.css";

export interface FeedbackPromptSheetProps {
  accessToken: string;
  open: boolean;
  onClose: () => void;
}

const MIN_LENGTH = 2;

/** Asks for a few words about the app. */
export function FeedbackPromptSheet({ accessToken, open, onClose }: FeedbackPromptSheetProps) {
  const [text, setText] = useState("");
  // The trimmed text is both measured and sent, so spaces alone can't reach the minimum length.
  const message = text.trim();

  const [sending, send] = useAction(accessToken, async (sameSession) => {
    // The mark and the closing wait for this: if it throws, the text stays in the field for
    // another try.
    sameSession(await submitFeedback(accessToken, { kind: "review", message }));
    markFeedbackSubmitted();
    onClose();
  });
  const isSending = sending.stage === "running";

  // For closing the sheet and for "Не сейчас". Going back calls onClose directly, without a
  // snooze, so the prompt may return sooner.
  function putOff() {
    snoozeFeedbackPrompt(accessToken);
    onClose();
  }
  return (
    <Sheet open={open} title="Как вам Sanvel?" onClose={putOff} onBack={onClose}>
      <div className="sv-feedback">
        <p id="feedback-why">Короткий отзыв помогает сделать приложение точнее.</p>
        <textarea
          className="sv-input"
          rows={4}
          aria-labelledby="feedback-why"
          placeholder="Что уже помогает? Чего не хватает?"
          value={text}
          onChange={({ target }) => setText(target.value)}
        />
        {sending.stage === "failed" && <p role="alert">Не отправилось. Попробуйте ещё раз.</p>}
        <Button full loading={isSending} disabled={message.length < MIN_LENGTH} onClick={send}>
          Отправить
        </Button>
        <Button full variant="ghost" onClick={putOff}>
          Не сейчас
        </Button>
      </div>
    </Sheet>
  );
}

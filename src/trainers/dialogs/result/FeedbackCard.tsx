/*
 * Takes a star vote on a talk, with an optional comment, and shows it read-only once it has
 * arrived. Stars and text are local state until they are sent. The score in the server's reply
 * goes up through onSent, and the form gives way to the thanks only when the parent hands a score
 * back as sent.
 */
import { useId, useState } from "react";
import { DIALOG_FEEDBACK_COMMENT_MAX } from "../../../api/text-limits";
import { useAction } from "../../../core/session/use-action";
import { Button } from "../../../ui/kit/Button";
import { ErrorLine } from "../../../ui/kit/ErrorLine";
import { StarRatingInput } from "../../../ui/kit/StarRatingInput";
import { bringIntoView } from "../../../ui/scroll/bring-into-view";
import { sendDialogFeedback } from "../dialogs-api";
import { DIALOGS_COPY } from "../dialogs-copy";
import "../../../ui/patterns/Field.css";

const COPY = DIALOGS_COPY.hybrid.result;

interface FeedbackCardProps {
  token: string;
  runId: string;
  /** The score that has arrived; nothing can be changed after that. */
  sent: number | null;
  /**
   * Has to lead to a new value of sent, or the form stays open after a vote that went through.
   */
  onSent: (score: number) => void;
}

/** How real the talk felt. */
export function FeedbackCard({ token, runId, sent, onSent }: FeedbackCardProps) {
  const headingId = useId();
  // 0 stands for no star yet. The comment and the send button wait for a score above it, so a vote
  // of 0 can't be sent from here.
  const [score, setScore] = useState(0);
  const [comment, setComment] = useState("");
  // A rejected request never gets to onSent, so score and comment stay as they were and the same
  // button sends them again.
  const [sending, send] = useAction(token, async (sameSession) => {
    // A comment of blanks alone is trimmed to nothing and goes out as null.
    const vote = { score, comment: comment.trim() || null };
    const { feedback } = sameSession(await sendDialogFeedback(token, runId, vote));
    // Reports the server's score, not the local one: if 4 is sent and the reply says 5, the parent
    // gets 5.
    onSent(feedback.score);
  });
  const isSending = sending.stage === "running";

  return (
    <section className="sv-talk-vote" aria-labelledby={headingId}>
      <h2 id={headingId}>{COPY.feedback}</h2>
      {sent === null ? (
        <StarRatingInput
          value={score}
          onChange={setScore}
          labelledBy={headingId}
          caption={false}
          disabled={isSending}
        />
      ) : (
        <>
          <StarRatingInput readOnly value={sent} size={24} />
          <p role="status">{COPY.feedbackThanks}</p>
        </>
      )}
      {sent === null && score > 0 && (
        <>
          <textarea
            ref={bringIntoView}
            className="sv-input"
            aria-label={COPY.feedbackComment}
            placeholder={COPY.feedbackComment}
            maxLength={DIALOG_FEEDBACK_COMMENT_MAX}
            rows={2}
            disabled={isSending}
            value={comment}
            onChange={({ target }) => setComment(target.value)}
          />
          <Button full variant="secondary" loading={isSending} onClick={() => void send()}>
            {COPY.feedbackSend}
          </Button>
          {sending.stage === "failed" && <ErrorLine text={COPY.feedbackFailed} />}
        </>
      )}
    </section>
  );
}

/*
 * Lays out the ways to sign in on a sheet and leaves the attempt itself to the parent. From
 * running come the blocked buttons, the busy words, the timing of the Apple hint and whether the
 * sheet may close. Presses go out through onSignIn, and the sheet itself remembers just whether
 * the review form is open.
 */
import { type ReactNode, useId, useState } from "react";
import { hapticImpact } from "../../core/bridge/haptics";
import { Button } from "../../ui/kit/Button";
import { ErrorLine } from "../../ui/kit/ErrorLine";
import { Sheet } from "../../ui/sheet/Sheet";
import { GUEST_SAVE_COPY } from "./guest-save-copy";
import type { SignInKind, SignInRequest } from "./guest-sign-in";
import { ReviewForm, ReviewToggle } from "./ReviewForm";
import {
  AppleSignInButton,
  AppleSlowHint,
  GoogleSignInButton,
  TelegramSignInButton,
  useSlowFlag,
} from "./SignInButtons";
import "./SignInSheet.css";

export interface SignInSheetProps {
  open: boolean;
  title: string;
  lead: string;
  /** Under the ways in. */
  note?: ReactNode;
  /**
   * Also decides the focus: with footer the form takes it on opening, with body it doesn't.
   */
  reviewToggle: "footer" | "body";
  /**
   * A way that is false or left out gets no button.
   */
  ways: { apple: boolean; google: boolean; telegram?: boolean };
  /** The way that is being taken. */
  running: SignInKind | null;
  error: string | null;
  onSignIn: (request: SignInRequest) => unknown;
  onAppleRetry: () => void;
  /** Calls off the way through the messenger, which has no window of its own to close. */
  onCancel?: () => void;
  onLater: () => void;
}

/** The ways in of the phone shell, under the words of whoever asks. */
export function SignInSheet(props: SignInSheetProps) {
  const { open, title, lead, note, reviewToggle, ways, running, error } = props;
  const { onSignIn, onAppleRetry, onCancel, onLater } = props;
  // The clock runs only while Apple is the way being taken, so a long wait for another provider
  // brings up no hint.
  const isAppleSlow = useSlowFlag(running === "apple");
  const [isReviewOpen, setReviewOpen] = useState(false);
  // Ties the toggle's aria-controls to the form it opens.
  const formId = useId();
  const isBusy = running !== null;

  // With running at google, all three kinds are disabled, but only Google's button is busy and
  // changes its words.
  const buttonOf = (kind: "apple" | "google" | "telegram") => ({
    disabled: isBusy,
    busy: running === kind,
    onClick() {
      hapticImpact("medium");
      onSignIn({ kind });
    },
  });
  // Built once and placed either in the footer or in the body, as reviewToggle says.
  const toggle = (
    <ReviewToggle
      isOpen={isReviewOpen}
      formId={formId}
      disabled={isBusy}
      onToggle={setReviewOpen}
    />
  );
  // While the messenger's way runs and onCancel is given, a cancel button takes the place of the
  // later one. During any other attempt the later button stays, disabled.
  const footer = (
    <div className="sv-sign-in-footer">
      {onCancel && running === "telegram" ? (
        <Button full variant="ghost" onClick={onCancel}>
          {GUEST_SAVE_COPY.cancel}
        </Button>
      ) : (
        <Button full variant="ghost" disabled={isBusy} onClick={onLater}>
          {GUEST_SAVE_COPY.later}
        </Button>
      )}
      {reviewToggle === "footer" && toggle}
    </div>
  );

  // onClose does nothing during an attempt, as isBusy || onLater() stops at its first part.
  // Otherwise the sheet could be dismissed with a sign-in still pending.
  return (
    <Sheet
      open={open}
      title={title}
      className="guest-save-sheet"
      footer={footer}
      onClose={() => isBusy || onLater()}
    >
      <div className="sv-sign-in-ways">
        <p className="sv-lead">{lead}</p>
        {ways.apple && <AppleSignInButton {...buttonOf("apple")} />}
        {isAppleSlow && <AppleSlowHint onRetry={onAppleRetry} />}
        {ways.google && <GoogleSignInButton {...buttonOf("google")} />}
        {ways.telegram && <TelegramSignInButton {...buttonOf("telegram")} />}
        <ErrorLine text={error} />
        {note && <p className="sv-small">{note}</p>}
        {reviewToggle === "body" && toggle}
        {isReviewOpen && (
          <ReviewForm
            id={formId}
            takesFocus={reviewToggle === "footer"}
            disabled={isBusy}
            busy={running === "review"}
            onSignIn={onSignIn}
          />
        )}
      </div>
    </Sheet>
  );
}

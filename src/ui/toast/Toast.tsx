/*
 * Draws one toast and runs its clock: it comes, stays, leaves and then tells its owner through
 * `onClose`. The timer, the action and the close button all end in `leave`, which starts the
 * leaving move and reports only when that is over. A single timer ref serves both the stay and the
 * move out, so starting one phase or unmounting cancels the other. Alongside the drawing, the
 * message is sent to a live region for screen readers.
 */
import { useCallback, useEffect, useLayoutEffect, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { motionReduced } from "../../core/device/motion";
import { classNames } from "../class-names";
import { BoundText } from "../kit/BoundText";
import { useFailureText } from "../kit/failure-text";
import { CloseMark } from "../sheet/CloseMark";
import { announceToast } from "./announce-toast";
import type { ToastEntry, ToastTone } from "./toast-queue";
import "../kit/Button.css";
import "./Toast.css";

/**
 * Counted without the moves: by default a toast lasts 250 + 4000 + 250 = 4500 ms.
 */
const STAY_MS = 4000;
/** Coming and leaving, each. */
const MOVE_MS = 250;

const ICONS: Record<ToastTone, string> = {
  neutral: "/ui-kit/toast-clock.webp",
  success: "/ui-kit/toast-check.webp",
  error: "/ui-kit/toast-offline.webp",
};

interface ToastProps extends ToastEntry {
  /** It has left the screen. */
  onClose: () => void;
}

/** One message above the tab bar. Screens don't render it, they use the queue. */
export function Toast({
  message: given,
  tone = "neutral",
  action,
  onClose,
  durationMs = STAY_MS,
  className = "",
  inline = false,
}: ToastProps) {
  const message = useFailureText(given);
  const [isLeaving, setLeaving] = useState(false);
  // Never set back, so a failed picture stays hidden while this toast is mounted. The host gives
  // each toast a new key and thereby a new try.
  const [isIconMissing, setIconMissing] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const latestClose = useRef(onClose);
  // `Infinity` can't go to `setTimeout`, which would treat it as 0 and fire at once. It means no
  // timer, and a close button instead.
  const staysUntilClosed = !Number.isFinite(durationMs);

  // Clears the stay timer first, so that a toast closed by hand isn't told to leave a second time.
  // With reduced motion there is nothing to wait for and `onClose` runs within this call.
  const leave = useCallback(() => {
    clearTimeout(timer.current);
    setLeaving(true);
    const finish = () => latestClose.current();
    if (moveMs() > 0) timer.current = setTimeout(finish, moveMs());
    else finish();
  }, []);

  // `leave` is made once and would otherwise keep calling the `onClose` of the first render.
  useLayoutEffect(() => {
    latestClose.current = onClose;
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another message gets its full time
  useEffect(() => {
    // A new message may arrive while the old one is leaving. The cleanup has then cancelled the
    // pending `onClose`, and this brings the card back.
    setLeaving(false);
    if (!staysUntilClosed) timer.current = setTimeout(leave, moveMs() + durationMs);
    return () => clearTimeout(timer.current);
  }, [message, durationMs]);
  useEffect(() => announceToast(message, tone === "error"), [message, tone]);

  function act() {
    // The card stays clickable during the 250 ms of leaving, and a second click must not repeat
    // the action.
    if (isLeaving) return;
    leave();
    action?.onClick();
  }

  const classes = classNames("sv-toast", `is-${tone}`, isLeaving && "is-leaving", className);
  const card = (
    <div className={classes} data-toast-tone={tone}>
      {!isIconMissing && (
        <img
          className="sv-toast__icon"
          src={ICONS[tone]}
          width={44}
          height={44}
          alt=""
          onError={() => setIconMissing(true)}
        />
      )}
      <span className="sv-toast__text">
        <BoundText text={message} />
      </span>
      {action && (
        <button type="button" className="sv-toast__action" onClick={act}>
          {action.label}
        </button>
      )}
      {staysUntilClosed && (
        <button
          type="button"
          className="sv-icon-button sv-toast__close"
          aria-label="Закрыть"
          onClick={leave}
        >
          <CloseMark size={20} tone={tone === "neutral" ? "wine" : "cream"} />
        </button>
      )}
    </div>
  );
  return inline ? card : createPortal(card, document.body);
}

/**
 * Asked anew at each use, so a change of the motion setting counts from the next phase on.
 */
const moveMs = () => (motionReduced() ? 0 : MOVE_MS);

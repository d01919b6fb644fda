/*
 * Shows a modal yes-or-no question above the page while `open` is set. Escape, the shade, the back
 * button and the safe button all lead to one cancel function, which does nothing while `busy`.
 * Effects lock the page's scrolling, enter the shared modal handling and place the focus. The
 * caller owns the state and answers the callbacks by changing `open` and `busy`.
 */
import {
  type KeyboardEvent,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useId,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { createPortal } from "react-dom";
import { useBackButtonHandler } from "../../core/bridge/back-handlers";
import { useExitGhost } from "../sheet/exit-ghost";
import { enterModal } from "../sheet/modal-focus";
import { lockBodyScroll, unlockBodyScroll } from "../sheet/scroll-lock";
import { guardSecondPress } from "../sheet/second-press";
import { BoundText } from "./BoundText";
import "../sheet/Dialog.css";
import "./Spinner.css";

/** Asks before something is lost. Whatever isn't a clear yes is a no. */
export function ConfirmDialog({ open, ...dialog }: ConfirmDialogProps) {
  // Mounted only while open, so each opening starts with fresh state and closing runs the cleanups
  // of all effects.
  return open ? createPortal(<OpenDialog {...dialog} />, document.body) : null;
}

export interface ConfirmDialogProps {
  /**
   * Neither answer closes the dialog by itself; it stays until the caller turns this off.
   */
  open: boolean;
  tone?: "normal" | "danger";
  /** Which of the dialog pictures; each tone has its own. */
  art?: string;
  title: string;
  children?: ReactNode;
  confirmLabel: string;
  cancelLabel: string;
  onConfirm: () => void;
  onCancel: () => void;
  /** The confirmed thing is under way, and can't be called off any more. */
  busy?: boolean;
}

function OpenDialog({
  tone = "normal",
  art = tone === "danger" ? "delete" : "microphone-off",
  title,
  children,
  confirmLabel,
  cancelLabel,
  onConfirm,
  onCancel,
  busy = false,
}: Omit<ConfirmDialogProps, "open">) {
  const id = useId();
  const layer = useExitGhost();
  const dialog = useRef<HTMLDivElement>(null);
  const safeButton = useRef<HTMLButtonElement>(null);
  // Holds the name of the picture that failed, not a flag: if "exit" is missing and `art` becomes
  // "delete", the new one still gets its try.
  const [missingArt, setMissingArt] = useState<string>();

  function cancel() {
    if (!busy) onCancel();
  }
  // The modal effect below runs once, on mounting; through this it still meets the current `busy`
  // and `onCancel` instead of those of the first render.
  const cancelLatest = useEffectEvent(cancel);
  useBackButtonHandler(true, cancel);

  // The same guard runs on opening and, as the cleanup, on closing.
  useLayoutEffect(() => {
    guardSecondPress();
    return guardSecondPress;
  }, []);
  useEffect(() => {
    lockBodyScroll();
    return unlockBodyScroll;
  }, []);
  useEffect(() => {
    if (dialog.current) return enterModal(dialog.current, () => cancelLatest());
  }, []);
  // Busy buttons let the focus go; it waits on the dialog, so that no key reaches the page meanwhile.
  useEffect(() => {
    // On opening this picks the safe button. When `busy` goes from true to false after a failure,
    // the buttons are already enabled again by the time the effect runs, so the safe one can take
    // the focus back.
    const place = busy ? dialog.current : safeButton.current;
    place?.focus({ preventScroll: true });
  }, [busy]);

  /** The page underneath may have an Escape of its own. */
  function keepEscape(event: KeyboardEvent) {
    if (event.key !== "Escape") return;
    event.stopPropagation();
    // A held key repeats, but counts as one no. The repeats are still kept from the page.
    if (!event.repeat) cancel();
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only keeps keys from the page
    <div className="sv-dialog-layer" ref={layer} onKeyDown={keepEscape}>
      <button
        type="button"
        className="sv-dialog-shade"
        aria-hidden="true"
        tabIndex={-1}
        onClick={cancel}
      />
      <div
        ref={dialog}
        className={`sv-dialog is-${tone}`}
        role="alertdialog"
        aria-modal="true"
        aria-labelledby={`${id}title`}
        aria-describedby={children ? `${id}text` : undefined}
        tabIndex={-1}
      >
        {art !== missingArt && (
          <img
            className="sv-dialog__art"
            src={`/ui-kit/dialog-${art}.webp`}
            alt=""
            aria-hidden="true"
            width={112}
            height={112}
            onError={() => setMissingArt(art)}
          />
        )}
        <div className="sv-dialog__text">
          <h2 id={`${id}title`}>
            <BoundText text={title} />
          </h2>
          {children && (
            <p id={`${id}text`}>
              <BoundText text={children} />
            </p>
          )}
        </div>
        <div className="sv-dialog__actions">
          <button
            type="button"
            className="sv-dialog__confirm"
            disabled={busy}
            aria-busy={busy || undefined}
            onClick={() => onConfirm()}
          >
            {busy && <span className="sv-spinner" aria-hidden="true" />}
            {confirmLabel}
          </button>
          <button
            ref={safeButton}
            type="button"
            className="sv-dialog__safe"
            disabled={busy}
            onClick={cancel}
          >
            {cancelLabel}
          </button>
        </div>
      </div>
    </div>
  );
}

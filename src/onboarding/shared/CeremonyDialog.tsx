/*
 * Shows an award's scene in a modal over the page, first playing and then final. A tap, Enter or
 * Space skips while it plays; the parent answers by setting isFinal, which brings the button to
 * life and moves the focus there. Finishing goes through one guarded function, whether it comes
 * from the button, Escape or "back".
 */
import {
  type CSSProperties,
  type KeyboardEvent,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useRef,
} from "react";
import { createPortal } from "react-dom";
import { classNames } from "../../ui/class-names";
import { Button } from "../../ui/kit/Button";
import { enterModal } from "../../ui/sheet/modal-focus";
import { guardSecondPress } from "../../ui/sheet/second-press";
import "../../ui/patterns/Ceremony.css";
import "./CeremonyDialog.css";

interface CeremonyDialogProps {
  /**
   * Read out as the dialog's name, since no visible heading is tied to it.
   */
  label: string;
  /** Until then the button waits, and a tap anywhere skips. */
  isFinal: boolean;
  /** What Escape and "back" do while it plays. */
  escape: "skips" | "finishes";
  action: string;
  /** In the button's place while it plays. */
  hint?: string;
  onSkip: () => void;
  /** Called once. */
  onFinish: () => void;
  className: string;
  style?: CSSProperties;
  children: ReactNode;
}

/** The dark room of an award: it plays by itself, can be skipped, and has one way on. */
export function CeremonyDialog(props: CeremonyDialogProps) {
  const { label, isFinal, action, hint, onSkip, onFinish, className, style, children } = props;
  const dialog = useRef<HTMLDivElement>(null);
  // A ref rather than state: it changes at once, so a second press before the next render is
  // stopped too.
  const isFinished = useRef(false);

  function finish() {
    if (isFinished.current) return;
    isFinished.current = true;
    onFinish();
  }

  function skip() {
    // The button's click bubbles up to the dialog, which calls this as well; once final it must do
    // nothing.
    if (isFinal) return;
    // The button may come up under the finger.
    guardSecondPress();
    onSkip();
  }

  // An effect event sees the current isFinal and props, though the effect below runs on mount
  // alone. A plain closure would go on acting as if the scene were still playing.
  const leave = useEffectEvent(() => (isFinal || props.escape === "finishes" ? finish() : skip()));
  useEffect(() => {
    if (!dialog.current) return undefined;
    const leaveModal = enterModal(dialog.current, () => leave());
    // Key presses reach answerKey just when the focus is inside the dialog, so it takes the focus
    // itself.
    dialog.current.focus({ preventScroll: true });
    return leaveModal;
  }, []);

  useEffect(() => {
    // Moves the focus on only if it is still on the dialog, so it isn't pulled away from anything
    // else.
    if (!isFinal || document.activeElement !== dialog.current) return;
    dialog.current?.querySelector("button")?.focus({ preventScroll: true });
  }, [isFinal]);

  function answerKey(event: KeyboardEvent<HTMLElement>) {
    const { key, target, currentTarget } = event;
    const isOnDialog = target === currentTarget;
    if (key === "Tab") {
      // Tab is handled by hand so that the focus can't leave for the page behind.
      event.preventDefault();
      // Once final, Tab goes back and forth between the dialog and its button. While it plays the
      // button is inert, and the focus stays on the dialog.
      (isFinal && isOnDialog ? currentTarget.querySelector("button") : currentTarget)?.focus();
    } else if (isOnDialog && (key === "Enter" || key === " ")) {
      // Keeps Space from scrolling. Keys pressed on the button have another target and are left to
      // the button.
      event.preventDefault();
      skip();
    }
  }

  // Rendered into the body, outside the parent's markup, so an ancestor's clipping or stacking
  // doesn't affect it.
  return createPortal(
    <div
      ref={dialog}
      className={classNames("sv-ceremony", isFinal ? "is-final" : "is-playing", className)}
      style={style}
      role="dialog"
      aria-modal="true"
      aria-label={label}
      tabIndex={-1}
      onClick={skip}
      onKeyDown={answerKey}
    >
      {children}
      <div className="sv-ceremony-foot">
        <div className="sv-ceremony-foot__action" inert={!isFinal}>
          <Button full size="lg" variant="gold" onClick={finish}>
            {action}
          </Button>
        </div>
        {hint && !isFinal && <small>{hint}</small>}
      </div>
    </div>,
    document.body,
  );
}

/** Rays, halo and flash around an award's picture. */
export const AwardStage = ({ children }: { children: ReactNode }) => (
  <div className="sv-award-stage" aria-hidden="true">
    <i className="sv-award-stage__rays" />
    <i className="sv-award-stage__halo" />
    <i className="sv-award-stage__flash" />
    {children}
  </div>
);

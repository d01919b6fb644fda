/*
 * Shows a modal dialog over the whole page that explains the coming microphone request and offers
 * one button. The focus is taken on mount and given back on unmount, so the caller must mount it
 * only while it is to be seen. The button merely calls `onContinue`; taking the dialog away is up
 * to the caller.
 */
import { type CSSProperties, type ReactNode, useEffect, useId, useRef } from "react";
import { createPortal } from "react-dom";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { enterModal } from "../../ui/sheet/modal-focus";
import { guardSecondPress } from "../../ui/sheet/second-press";
import type { MicHost } from "../../voice/mic/mic-permission";
import "../../ui/sheet/Sheet.css";
import "./MicPrompt.css";

/** Who is about to ask for the microphone. */
export const MIC_ASKERS: Record<MicHost, string> = {
  ios: "iPhone",
  android: "телефон",
  telegram: "Telegram",
  web: "браузер",
};

interface MicPromptProps {
  art: ReactNode;
  title: string;
  text: string;
  action: string;
  onContinue: () => void;
  /** Before it rises. */
  delayMs?: number;
  /** Which of the wow look's sheets this is. */
  variant?: string;
  children?: ReactNode;
}

/** Says why the microphone is needed. It has one way on: saying no is for the platform's own question. */
export function MicPrompt(props: MicPromptProps) {
  const { art, title, text, action, onContinue, delayMs = 0, variant, children } = props;
  const panel = useRef<HTMLDivElement>(null);
  // Keeps the title and text ids unique, so the dialog's label and description point at its own
  // elements.
  const id = useId();

  useEffect(() => {
    if (!panel.current) return undefined;
    const leaveModal = enterModal(panel.current, () => {});
    // Takes the first match in document order: a `.sv-button` inside `art` or `children` would get
    // the focus before the one in the footer. `preventScroll` keeps the page from jumping to it.
    panel.current.querySelector<HTMLElement>(".sv-button")?.focus({ preventScroll: true });
    guardSecondPress();
    return () => {
      leaveModal();
      guardSecondPress();
    };
  }, []);

  // Rendered into the body, so no parent's overflow or stacking can clip it. React events still
  // bubble to the component that rendered it.
  return createPortal(
    <div
      className="sv-sheet-layer sv-mic-prompt"
      style={{ "--sv-mic-delay": `${delayMs}ms` } as CSSProperties}
      data-sheet="mic"
      data-wow-mic={variant}
    >
      <div className="sv-sheet-backdrop" />
      <div
        ref={panel}
        className="sv-sheet"
        role="dialog"
        aria-modal="true"
        aria-labelledby={`${id}-title`}
        aria-describedby={`${id}-text`}
      >
        <div className="sv-sheet-body">
          <div className="sv-mic-prompt__art">{art}</div>
          <h2 id={`${id}-title`} className="sv-heading">
            {title}
          </h2>
          <p id={`${id}-text`} className="sv-lead">
            <BoundText text={text} />
          </p>
          {children}
        </div>
        <footer className="sv-sheet-footer">
          <Button full size="lg" onClick={onContinue}>
            {action}
          </Button>
        </footer>
      </div>
    </div>,
    document.body,
  );
}

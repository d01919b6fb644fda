import {
  type ReactNode,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { createPortal } from "react-dom";
import { useBackButtonHandler } from "../../core/bridge/back-handlers";
import { classNames } from "../class-names";
import { scrollStop } from "../focus/scroll-stop";
import { BoundText } from "../kit/BoundText";
import { CloseMark } from "./CloseMark";
import { useExitGhost } from "./exit-ghost";
import { enterModal, focusModalStart } from "./modal-focus";
import { motionV3Enabled } from "./motion-v3";
import { lockBodyScroll, unlockBodyScroll } from "./scroll-lock";
import { guardSecondPress } from "./second-press";
import { usePullDown } from "./use-pull-down";
import "../kit/Button.css";
import "./Sheet.css";

export interface SheetProps {
  open: boolean;
  title: string;
  /** The sheet only asks to be closed, however that is asked of it; its owner sets `open`. */
  onClose: () => void;
  /** Where going back means less than closing, such as "later" in place of "no". */
  onBack?: () => void;
  children?: ReactNode;
  /** Stays in sight under the scrolling body. */
  footer?: ReactNode;
  className?: string;
  hideClose?: boolean;
  /** A small badge before the title. */
  mark?: string;
  /** What screen readers call it, where the title alone says too little. */
  ariaLabel?: string;
  height?: "half" | "tall" | "full";
}

/** A panel that comes up from the bottom edge, over everything. */
export function Sheet({ open, ...sheet }: SheetProps) {
  return open ? createPortal(<OpenSheet {...sheet} />, document.body) : null;
}

function OpenSheet({
  title,
  onClose,
  onBack = onClose,
  children,
  footer,
  className = "",
  hideClose = false,
  mark,
  ariaLabel = title,
  height,
}: Omit<SheetProps, "open">) {
  const panel = useRef<HTMLDivElement>(null);
  const layer = useExitGhost(".sv-sheet-body");
  const hasHostBack = useBackButtonHandler(true, onBack);
  const close = useEffectEvent(onClose);
  const goBack = useEffectEvent(onBack);

  useLayoutEffect(() => {
    guardSecondPress();
    return guardSecondPress;
  }, []);
  useLayoutEffect(() => {
    // The last one leaves before this one comes.
    const leaving = document.querySelector(".sv-exit .sv-sheet");
    const isInSight = leaving && leaving.getBoundingClientRect().top < window.innerHeight;
    if (isInSight && panel.current) {
      panel.current.style.animationDelay = "var(--sv-duration-sheet)";
    }
  }, []);
  useEffect(() => {
    lockBodyScroll();
    return unlockBodyScroll;
  }, []);
  useEffect(() => {
    if (panel.current)
      return enterModal(
        panel.current,
        () => close(),
        () => goBack(),
      );
  }, []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another title is another page to read
  useEffect(() => {
    if (panel.current) focusModalStart(panel.current);
  }, [title]);

  const [followsFinger] = useState(motionV3Enabled);
  usePullDown(panel, onClose, followsFinger);

  const classes = classNames("sv-sheet", height && `sv-sheet-${height}`, className);
  return (
    <div className="sv-sheet-layer" ref={layer}>
      <button
        type="button"
        className="sv-sheet-backdrop"
        aria-label="Закрыть"
        onClick={() => onClose()}
      />
      <div
        ref={panel}
        className={classes}
        role="dialog"
        aria-modal="true"
        aria-label={ariaLabel}
        tabIndex={-1}
      >
        <header className={classNames("sv-sheet-head", !(hideClose || hasHostBack) && "has-close")}>
          <h2 {...(hasHostBack && { "data-autofocus": "", tabIndex: -1 })}>
            {mark && (
              <span className="sv-sheet-mark" aria-hidden="true">
                {mark}
              </span>
            )}
            <BoundText text={title} />
          </h2>
          {!hideClose && (
            <button
              type="button"
              className={classNames("sv-icon-button", hasHostBack && "sv-sr-only")}
              aria-label="Закрыть"
              onClick={() => onClose()}
            >
              <CloseMark />
            </button>
          )}
        </header>
        <div className="sv-sheet-body" ref={scrollStop}>
          {children}
        </div>
        {footer && <footer className="sv-sheet-footer">{footer}</footer>}
      </div>
    </div>
  );
}

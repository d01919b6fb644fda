import { type ReactNode, useLayoutEffect, useRef } from "react";
import { useTelegramBackVisible } from "../../core/bridge/back-handlers";
import { measureStickyAction } from "../../core/viewport/layout";
import { classNames } from "../../ui/class-names";
import { CloseMark } from "../../ui/sheet/CloseMark";
import { useHideChrome } from "../../ui/state/chrome-hide";
import type { TrainerHue } from "../../ui/trainer-hue";
import "../../ui/patterns/StickyAction.css";
import "./TrainerRoundScreen.css";

export interface TrainerRoundScreenProps {
  /** Names the round for tests and measurements. */
  trainer: string;
  hue: TrainerHue;
  title: ReactNode;
  onClose?: () => void;
  closeLabel?: string;
  /** Without it the messenger's own back button, where it shows, is the way out. */
  showClose?: boolean;
  /** The bar at the top takes the place of the app's header. */
  bar?: boolean;
  barEnd?: ReactNode;
  action?: ReactNode;
  /** "flow" leaves the action under the content. */
  actionPlacement?: "pinned" | "flow";
  /** Each new key begins at the top; null leaves the scroll alone. */
  resetScrollKey?: string | null;
  className?: string;
  /** False keeps the tab bar, on the teleprompter too. */
  tabs?: boolean;
  children?: ReactNode;
}

/** The frame of every round: a bar, the round, and what to press next. */
export function TrainerRoundScreen({
  trainer,
  hue,
  title,
  onClose,
  closeLabel = "Выйти",
  showClose,
  bar = true,
  barEnd,
  action,
  actionPlacement = "pinned",
  resetScrollKey = null,
  className = "",
  tabs = true,
  children,
}: TrainerRoundScreenProps) {
  const frame = useRef<HTMLElement>(null);
  const isBackElsewhere = useTelegramBackVisible();
  const hasClose = showClose ?? !isBackElsewhere;
  const hasAction = action != null && action !== false;

  useHideChrome("round", bar, tabs, true);

  useLayoutEffect(() => {
    if (resetScrollKey !== null) scrollToTop(frame.current);
  }, [resetScrollKey]);

  return (
    <section
      ref={frame}
      className={classNames("sv-round", `sv-round--${hue}`, bar && "has-bar", className)}
      data-trainer-round={trainer}
    >
      {bar && (
        <header className="sv-round__bar" data-header-bar>
          {hasClose ? (
            <button type="button" aria-label={closeLabel} onClick={onClose}>
              <CloseMark />
            </button>
          ) : (
            <span />
          )}
          <h1>{title}</h1>
          <div>{barEnd}</div>
        </header>
      )}
      {children}
      {hasAction && actionPlacement === "pinned" && <PinnedAction>{action}</PinnedAction>}
      {hasAction && actionPlacement === "flow" && (
        <div className="sv-round__action is-flow" data-round-action="flow">
          {action}
        </div>
      )}
    </section>
  );
}

/** The page keeps as much room free at its end as the action takes, whatever grows in it. */
function PinnedAction({ children }: { children: ReactNode }) {
  const area = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    measureStickyAction();
    if (!area.current || typeof ResizeObserver === "undefined") return undefined;
    const observer = new ResizeObserver(measureStickyAction);
    observer.observe(area.current);
    return () => observer.disconnect();
  }, []);

  return (
    <div ref={area} className="sv-sticky-action sv-round__action" data-round-action="pinned">
      {children}
    </div>
  );
}

function scrollToTop(frame: HTMLElement | null) {
  for (let element = frame?.parentElement; element; element = element.parentElement) {
    if (element.scrollHeight > element.clientHeight) element.scrollTop = 0;
  }
}

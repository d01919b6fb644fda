import { type ReactNode, useLayoutEffect, useRef } from "react";
import { useTelegramBackVisible } from "../../core/bridge/back-handlers";
import { classNames } from "../../ui/class-names";
import { FrameBar } from "../../ui/frames/FrameBar";
import { PinnedAction } from "../../ui/frames/PinnedAction";
import { useHideChrome } from "../../ui/state/chrome-hide";
import type { TrainerHue } from "../../ui/trainer-hue";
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

/** Around every round: a bar, the round, and what to press next. A frame of `ui/frames` inside it brings its own action. */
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
      className={classNames(
        "sv-round",
        `sv-round--${hue}`,
        bar && "has-bar",
        hasAction && "has-action",
        className,
      )}
      data-trainer-round={trainer}
    >
      {bar && (
        <FrameBar
          title={title}
          leave={hasClose ? "close" : null}
          leaveLabel={closeLabel}
          onLeave={onClose}
          end={barEnd}
        />
      )}
      {children}
      {hasAction && actionPlacement === "pinned" && (
        <PinnedAction className="sv-round__action" data-round-action="pinned">
          {action}
        </PinnedAction>
      )}
      {hasAction && actionPlacement === "flow" && (
        <div className="sv-round__action is-flow" data-round-action="flow">
          {action}
        </div>
      )}
    </section>
  );
}

function scrollToTop(frame: HTMLElement | null) {
  for (let element = frame?.parentElement; element; element = element.parentElement) {
    if (element.scrollHeight > element.clientHeight) element.scrollTop = 0;
  }
}

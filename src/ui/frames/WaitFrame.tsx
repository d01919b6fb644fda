import type { ReactNode } from "react";
import { classNames } from "../class-names";
import { BoundText } from "../kit/BoundText";
import type { FrameProps } from "./frame-props";
import { PinnedAction } from "./PinnedAction";
import "./Frame.css";
import "./WaitFrame.css";

interface WaitFrameProps extends FrameProps {
  /** An `img` or a `BrandIcon`; the frame gives it its size and its light. */
  art?: ReactNode;
  title: ReactNode;
  /** A line or two under the title. */
  text?: ReactNode;
  /** The head is read out as soon as it shows. */
  failed?: boolean;
  /** The head shrinks to a row, and its figure stands on the card below: a game, a list. */
  compact?: boolean;
  /** At the end of the page, where it may scroll away: a note, quiet ways out. */
  foot?: ReactNode;
}

/** Something is on its way, or has failed: a lit figure, what is going on, and what one can do. */
export function WaitFrame({
  bar,
  art,
  title,
  text,
  failed = false,
  compact = false,
  foot,
  action,
  hue,
  className,
  children,
  ...section
}: WaitFrameProps) {
  const classes = classNames("sv-frame sv-wait-frame", compact && "is-compact", className);
  return (
    <section className={classes} data-hue={hue} {...section}>
      {bar}
      <div className="sv-wait-frame__body">
        <div className="sv-wait-frame__head" role={failed ? "alert" : undefined}>
          {art && <div className="sv-wait-frame__art">{art}</div>}
          <h2>
            <BoundText text={title} />
          </h2>
          {text && (
            <p>
              <BoundText text={text} />
            </p>
          )}
        </div>
        {children}
      </div>
      {foot && <div className="sv-wait-frame__foot">{foot}</div>}
      {action && <PinnedAction className="sv-frame__action">{action}</PinnedAction>}
    </section>
  );
}

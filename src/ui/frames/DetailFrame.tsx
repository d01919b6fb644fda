import { type ReactNode, useId } from "react";
import { classNames } from "../class-names";
import type { FrameProps } from "./frame-props";
import { PinnedAction } from "./PinnedAction";
import "./Frame.css";
import "./DetailFrame.css";

interface DetailFrameProps extends FrameProps {
  eyebrow?: ReactNode;
  /** The screen's heading. Leave it out where the bar has one, or the children begin with their own. */
  title?: ReactNode;
  lead?: ReactNode;
  /** A lit figure beside the title. It goes on a short screen. */
  art?: ReactNode;
}

/** A page of any length that scrolls under its pinned action: a result, a form, a list. */
export function DetailFrame({
  bar,
  eyebrow,
  title,
  lead,
  art,
  action,
  hue,
  className,
  children,
  ...section
}: DetailFrameProps) {
  return (
    <section className={classNames("sv-frame", className)} data-hue={hue} {...section}>
      {bar}
      <div className="sv-detail">
        {title && (
          <div className="sv-detail__head">
            <div>
              {eyebrow && <p className="sv-eyebrow">{eyebrow}</p>}
              <h1 className="sv-title">{title}</h1>
              {lead && <p className="sv-detail__lead">{lead}</p>}
            </div>
            {art && <div className="sv-detail__art sv-goes-next">{art}</div>}
          </div>
        )}
        {children}
      </div>
      {action && <PinnedAction className="sv-frame__action">{action}</PinnedAction>}
    </section>
  );
}

interface DetailChapterProps {
  title: ReactNode;
  /** A line under the heading. */
  note?: ReactNode;
  children: ReactNode;
}

/** A serif heading on the ground, then one surface. */
export function DetailChapter({ title, note, children }: DetailChapterProps) {
  const id = useId();
  return (
    <section className="sv-detail__chapter" aria-labelledby={id}>
      <div>
        <h2 id={id} className="sv-heading">
          {title}
        </h2>
        {note && <p className="sv-small">{note}</p>}
      </div>
      {children}
    </section>
  );
}

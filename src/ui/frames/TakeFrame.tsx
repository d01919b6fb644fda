import type { ComponentProps, ReactNode } from "react";
import { classNames } from "../class-names";
import { scrollStop } from "../focus/scroll-stop";
import type { FrameProps } from "./frame-props";
import "./Frame.css";
import "./TakeFrame.css";

interface TakeFrameProps extends FrameProps {
  /** Stays at the top: the task, or a clock that stands above its text. */
  head?: ReactNode;
  /** Stays over the action: the time, the dial, the steps. */
  clock?: ReactNode;
}

/**
 * A screen exactly as high as the phone, for speaking, reading against time, or a verdict.
 * Only the children give way: a `TakeRoom` or a `TakeText` among them shrinks, and then they scroll.
 */
export function TakeFrame({
  bar,
  head,
  clock,
  action,
  hue,
  className,
  children,
  ...section
}: TakeFrameProps) {
  return (
    <section className={classNames("sv-frame sv-take", className)} data-hue={hue} {...section}>
      {bar}
      {head && <div className="sv-take__head">{head}</div>}
      <div className="sv-take__body" ref={scrollStop}>
        {children}
      </div>
      {clock && <div className="sv-take__clock">{clock}</div>}
      {action && <div className="sv-frame__action">{action}</div>}
    </section>
  );
}

/** Takes the height that is left. A ball or a ring in it measures itself in `--sv-room-h` and `--sv-room-w`. */
export const TakeRoom = ({ className, ...room }: ComponentProps<"div">) => (
  <div className={classNames("sv-take__room", className)} {...room} />
);

/** Text that scrolls by itself and fades at its end. In a card, the card gets `sv-take__card`. */
export const TakeText = ({
  label,
  className,
  ...text
}: ComponentProps<"section"> & { label: string }) => (
  <section
    className={classNames("sv-take__text", className)}
    aria-label={label}
    // biome-ignore lint/a11y/noNoninteractiveTabindex: what scrolls is scrolled by keyboard too
    tabIndex={0}
    {...text}
  />
);

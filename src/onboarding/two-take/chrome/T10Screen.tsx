/*
 * Gives the question screens their common page, top bar and layered picture. A screen builds a
 * `T10Header` and hands it to `T10Screen` as the frame's bar; the remaining frame props pass
 * straight through. Nothing here holds state, so what is drawn follows from the props alone.
 */
import type { ComponentProps } from "react";
import { classNames } from "../../../ui/class-names";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { FrameBar } from "../../../ui/frames/FrameBar";
import { BoundText } from "../../../ui/kit/BoundText";
import { RunLink } from "../../shared/RunLink";
import "../../../ui/patterns/Steps.css";
import "./T10Screen.css";

interface T10ScreenProps extends ComponentProps<typeof DetailFrame> {
  /**
   * Becomes both a class suffix and a data attribute: "goal" gives `sv-t10--goal`, so a rename
   * must reach the styles too.
   */
  name: string;
  label: string;
  /** Nothing inside moves. */
  still?: boolean;
}

/** The page of every light screen of the run. */
export function T10Screen({
  name,
  label,
  still,
  title,
  lead,
  className,
  ...frame
}: T10ScreenProps) {
  // The caller's props are spread first, so the class, label, title and lead set below win over
  // them. An empty title or lead is passed on as it is, without a `BoundText` around it.
  return (
    <DetailFrame
      {...frame}
      className={classNames("sv-t10", `sv-t10--${name}`, still && "is-still", className)}
      data-t10-screen={name}
      aria-label={label}
      title={title && <BoundText text={title} />}
      lead={lead && <BoundText text={lead} />}
    />
  );
}

/**
 * Name is 1, role 2, problems 3 and goal 4; the how-to page that follows is not counted and passes
 * no progress.
 */
const T10_QUESTION_COUNT = 4;

interface T10HeaderProps {
  onBack: () => void;
  /** The number of the question. */
  progress?: number;
  eyebrow?: string;
  title?: string;
  onSkip?: () => void;
}

export function T10Header({ onBack, progress, eyebrow, title, onSkip }: T10HeaderProps) {
  // The eyebrow wins over the title, and both give way to the dots once there is a progress
  // number.
  const words = eyebrow ? <span className="sv-eyebrow">{eyebrow}</span> : title;
  return (
    <FrameBar
      title={progress ? <QuestionDots progress={progress} /> : words}
      isHeading={false}
      leave="back"
      onLeave={onBack}
      end={<RunLink label="Пропустить" onClick={onSkip} />}
    />
  );
}

/**
 * Comes to [1, 2, 3, 4], so a dot can be compared with the progress directly.
 */
const DOTS = Array.from({ length: T10_QUESTION_COUNT }, (_, index) => index + 1);

/**
 * Progress counts from 1 and includes the current question: at 3, dots 1 to 3 are done and dot 4
 * is not.
 */
const QuestionDots = ({ progress }: { progress: number }) => (
  <span
    className="sv-steps sv-t10__dots"
    role="progressbar"
    aria-label="Вопросы"
    aria-valuemin={1}
    aria-valuemax={T10_QUESTION_COUNT}
    aria-valuenow={progress}
  >
    {DOTS.map((dot) => (
      <i key={dot} className={dot <= progress ? "is-done" : undefined} />
    ))}
  </span>
);

/** A picture of several sheets, as large as `--sv-t10-icon` says. */
export const T10Icon = ({ layers }: { layers: readonly string[] }) => (
  <span className="sv-t10-icon">
    {layers.map((layer) => (
      <img key={layer} src={layer} alt="" decoding="async" draggable={false} />
    ))}
  </span>
);

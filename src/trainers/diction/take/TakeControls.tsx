/*
 * Small controls shared by the views of a take. StopButton counts down from the recorder's elapsed
 * time and ends the recording, TakeTrouble shows what went wrong with it, and useCardBackInView
 * undoes the scrolling that StopButton may cause when it appears.
 */
import { useEffect, useId, useRef } from "react";
import { DICTION_TAKE_SECONDS } from "../../../api/trainers/trainer-constants";
import { ErrorLine } from "../../../ui/kit/ErrorLine";
import { formatDuration } from "../../../voice/mic/audio";
import type { CardTake } from "./use-card-take";
import "../../../ui/patterns/Field.css";
import "./take.css";

/** Ends the take, and shows the time that is left of it. */
export function StopButton({ take: { recorder } }: { take: CardTake }) {
  const button = useRef<HTMLButtonElement>(null);
  const timerId = useId();
  // Held at zero so that an elapsed time past the limit can't give a negative bar. With a limit of
  // 15 and 6 elapsed, 9 are left and the bar is scaled to 0.600.
  const leftSec = Math.max(0, DICTION_TAKE_SECONDS - recorder.elapsed);
  const clock = formatDuration(leftSec);

  useEffect(() => {
    // Runs once, on mount; "nearest" moves nothing if the button is already in view.
    button.current?.scrollIntoView({ block: "nearest" });
  }, []);

  return (
    <button
      ref={button}
      type="button"
      className="sv-diction-take__stop"
      aria-label="Остановить запись"
      aria-describedby={timerId}
      onClick={recorder.stop}
    >
      <i />
      <span id={timerId} role="timer" aria-label={`Осталось ${clock}`}>
        {clock}
      </span>
      <b style={{ transform: `scaleX(${(leftSec / DICTION_TAKE_SECONDS).toFixed(3)})` }} />
    </button>
  );
}

export const TakeTrouble = ({ take: { trouble } }: { take: CardTake }) => (
  <ErrorLine text={trouble} />
);

/** The stop button may have scrolled the card away; when the take ends, it comes back. */
export function useCardBackInView({ recorder: { recording } }: CardTake): void {
  useEffect(() => {
    if (!recording) return undefined;
    // As a cleanup this runs when recording turns false, and also if the component goes away
    // during a take.
    return () => document.querySelector(".sv-diction-card")?.scrollIntoView({ block: "nearest" });
  }, [recording]);
}

interface TakeLinkProps {
  children: string;
  onClick?: () => void;
  muted?: boolean;
  disabled?: boolean;
}

/**
 * muted is taken out here because it only picks the class and isn't an attribute of a button.
 */
export const TakeLink = ({ muted, ...button }: TakeLinkProps) => (
  <button type="button" className={muted ? "sv-link is-muted" : "sv-link"} {...button} />
);

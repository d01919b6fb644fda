import type { CSSProperties } from "react";
import { clamp } from "../../../core/util/clamp";
import { formatDuration } from "../../../voice/mic/audio";
import { formatPauseSec } from "../copy";
import type { SpeechReading } from "./speech-reading";
import "./PauseStrip.css";

type Pause = NonNullable<SpeechReading["pauses"]>["places"][number];

interface PauseStripProps {
  places: readonly Pause[];
  lengthSec: number;
  /** Null where there is no recording to hear. */
  onPlayFrom: ((seconds: number) => void) | null;
}

/** What is heard before a pause, so that one knows the place. */
const LEAD_SEC = 2;
/** Shorter ones couldn't be seen. */
const LEAST_WIDTH = 1.4;

/** In percent of the strip. */
function pausePlace({ startSec, durationSec }: Pause, lengthSec: number) {
  const left = Math.min(100, (startSec / lengthSec) * 100);
  const width = clamp((durationSec / lengthSec) * 100, LEAST_WIDTH, 100 - left);
  return { left, width };
}

/** The recording from left to right, with its quiet places. */
export const PauseStrip = ({ places, lengthSec, onPlayFrom }: PauseStripProps) => (
  <div className="sv-pauses">
    {/* biome-ignore lint/a11y/useSemanticElements: a fieldset is for forms */}
    <div className="sv-pauses__strip" role="group" aria-label="Паузы на записи">
      {places.map((pause) => (
        <Mark key={pause.startSec} pause={pause} lengthSec={lengthSec} onPlayFrom={onPlayFrom} />
      ))}
    </div>
    <p aria-hidden="true">
      <span>0:00</span>
      <span>{formatDuration(lengthSec)}</span>
    </p>
  </div>
);

function Mark({
  pause,
  lengthSec,
  onPlayFrom,
}: Omit<PauseStripProps, "places"> & { pause: Pause }) {
  const { startSec, durationSec, isLong } = pause;
  const { left, width } = pausePlace(pause, lengthSec);
  const length = formatPauseSec(durationSec);
  const shared = {
    className: ["sv-pause", isLong && "is-long", left < 8 && "is-start", left > 85 && "is-end"]
      .filter(Boolean)
      .join(" "),
    style: { left: `${left.toFixed(2)}%`, width: `${width.toFixed(2)}%` } as CSSProperties,
  };
  const label = isLong && <small aria-hidden="true">{length}</small>;
  if (!onPlayFrom) {
    return (
      <span {...shared} aria-hidden="true">
        {label}
      </span>
    );
  }
  return (
    <button
      type="button"
      {...shared}
      aria-label={`Пауза ${length} на ${formatDuration(startSec)}${isLong ? ", долгая" : ""}`}
      onClick={() => onPlayFrom(Math.max(0, startSec - LEAD_SEC))}
    >
      {label}
    </button>
  );
}

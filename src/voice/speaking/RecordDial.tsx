import type { ReactNode } from "react";
import { clamp } from "../../core/util/clamp";
import { b10Art, trainerArtSources } from "../../ui/brand/art-sources";
import { useGlow } from "./record-glow";
import "./RecordDial.css";

export type RecordDialState =
  "ready" | "countdown" | "recording" | "done" | "sending" | "denied" | "error";

export interface RecordDialProps {
  state: RecordDialState;
  /** From 0 to 1; the ring shows it while recording. */
  progress?: number;
  /** The last seconds of a take. */
  lastStretch?: boolean;
  /** The take has ended, and its recording is on its way from the platform. */
  saving?: boolean;
  /** While recording, the dial glows with the microphone … */
  meter?: boolean;
  /** … and otherwise with this level, from 0 to 1. */
  level?: number | null;
  /** The figure of the countdown. */
  count?: number | null;
  /** Without it the dial is a picture. */
  onPress?: () => void;
  pressLabel?: string;
  /** Makes the dial a timer for those who listen to the screen. */
  timerLabel?: string;
  /** Small, with its status beside it: a text needs the room. */
  aside?: boolean;
  /** Stands under the dial: its `RecordStatus`. */
  children?: ReactNode;
}

/** A take, from the first look at the microphone to its way to the coach. */
export function RecordDial({
  state,
  progress = 0,
  lastStretch = false,
  saving = false,
  meter = false,
  level = null,
  count = null,
  onPress,
  pressLabel,
  timerLabel,
  aside = false,
  children,
}: RecordDialProps) {
  const isRecording = state === "recording";
  const glow = useGlow(meter && isRecording && !saving, level);
  const share = isRecording && Number.isFinite(progress) ? clamp(progress, 0, 1) : 0;

  const faces = (
    <>
      <span className="sv-record__lit" ref={glow.inside} />
      <Face name="idle" size={66} {...b10Art("mic-idle")} />
      <Face name="active" size={66} {...b10Art("mic-active")} />
      <Face name="done" size={48} {...trainerArtSources("/trainers/b10/record-done")} />
      <b className="sv-record__face sv-record__count">{count}</b>
      <SendingFace />
      <Badges />
    </>
  );

  return (
    <div
      className={aside ? "sv-record sv-record--aside" : "sv-record"}
      data-recording-indicator
      data-rec-state={state}
      data-rec-saving={saving || undefined}
      data-rec-last={(isRecording && lastStretch) || undefined}
      {...(timerLabel && { role: "timer", "aria-label": timerLabel })}
    >
      <div className="sv-record__dial">
        <span className="sv-record__glow" ref={glow.behind} />
        <DialRing share={share} />
        {onPress ? (
          <button
            type="button"
            className="sv-record__disc"
            aria-label={pressLabel}
            onClick={onPress}
          >
            {faces}
          </button>
        ) : (
          <span className="sv-record__disc" aria-hidden="true">
            {faces}
          </span>
        )}
      </div>
      {children}
    </div>
  );
}

const TICKS = Array.from({ length: 48 }, (_, index) => {
  const angle = (index * 7.5 * Math.PI) / 180;
  const at = (radius: number) => [
    (72 + radius * Math.sin(angle)).toFixed(2),
    (72 - radius * Math.cos(angle)).toFixed(2),
  ];
  const [x1, y1] = at(index % 4 === 0 ? 65 : 67);
  const [x2, y2] = at(70);
  return { x1, y1, x2, y2 };
});

/** How much of a time has passed, from 0 to 1. */
export function DialRing({ share }: { share: number }) {
  return (
    <svg className="sv-record__ring" viewBox="0 0 144 144" aria-hidden="true">
      {TICKS.map((tick, index) => (
        <line
          key={`${tick.x2} ${tick.y2}`}
          {...tick}
          className={index < share * TICKS.length ? "is-past" : undefined}
        />
      ))}
      <circle cx="72" cy="72" r="59" />
      {share > 0 && (
        <circle
          className="sv-record__progress"
          cx="72"
          cy="72"
          r="59"
          pathLength="1"
          strokeDasharray={`${share} 1`}
        />
      )}
    </svg>
  );
}

interface FaceProps {
  name: string;
  size: number;
  src: string;
  srcSet: string;
}

const Face = ({ name, size, ...sources }: FaceProps) => (
  <img
    className={`sv-record__face sv-record__${name}`}
    width={size}
    height={size}
    {...sources}
    alt=""
    draggable={false}
  />
);

/** A tray with an arrow up, and three dots that wait. */
const SendingFace = () => (
  <span className="sv-record__face sv-record__sending">
    <svg viewBox="0 0 48 48" aria-hidden="true">
      <path d="M24 30V8M15 16l9-9 9 9M8 28v10a3 3 0 0 0 3 3h26a3 3 0 0 0 3-3V28" />
    </svg>
    <i />
    <i />
    <i />
  </span>
);

const Badges = () => (
  <>
    <i className="sv-record__face sv-record__badge sv-record__stop" />
    <svg
      className="sv-record__face sv-record__badge sv-record__denied"
      viewBox="0 0 24 24"
      aria-hidden="true"
    >
      <path d="M12 3.5a8.5 8.5 0 1 0 0 17 8.5 8.5 0 0 0 0-17ZM6 6l12 12" />
    </svg>
    <svg
      className="sv-record__face sv-record__badge sv-record__error"
      viewBox="0 0 24 24"
      aria-hidden="true"
    >
      <path d="M12 4v10M12 20v.01" />
    </svg>
  </>
);

export interface RecordStatusProps {
  /** The clock; those who listen to the screen hear the dial's label instead. */
  time: string;
  status: string;
  detail: string;
}

/** The three lines under the dial. */
export function RecordStatus({ time, status, detail }: RecordStatusProps) {
  return (
    <div className="sv-record-status">
      <b aria-hidden="true">{time}</b>
      <p role="status">{status}</p>
      <small>{detail}</small>
    </div>
  );
}

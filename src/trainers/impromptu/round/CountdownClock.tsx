/*
 * Draws the time left as a shrinking ring, a turning hand and digits, all from the same two
 * numbers. Nothing ticks here: the clock moves when its owner passes a new `remainingSec`. The
 * drawing and the digits are hidden from screen readers, which get `name` instead.
 */
import { formatDuration } from "../../../voice/mic/audio";
import "./CountdownClock.css";

interface CountdownClockProps {
  remainingSec: number;
  totalSec: number;
  /** Under the time. */
  label: string;
  /** For those who listen to the screen. */
  name: string;
}

/**
 * Angles of the sixty marks, from 0 to 354 degrees. Those divisible by 30 are drawn twice as long.
 */
const MINUTES = Array.from({ length: 60 }, (_, minute) => minute * 6);
const NUMERALS = [
  { text: "12", x: 120, y: 42 },
  { text: "3", x: 200, y: 126 },
  { text: "6", x: 120, y: 209 },
  { text: "9", x: 40, y: 126 },
];

/** A clock whose hand goes round once in the whole time. */
export function CountdownClock({ remainingSec, totalSec, label, name }: CountdownClockProps) {
  // The share left; a total of 0 gives 0 instead of a division by zero. With 15 of 60 seconds left
  // it is 0.25: the ring, whose length is set to 1, keeps a quarter, and the hand stands at 270
  // degrees, by the 9.
  const left = totalSec > 0 ? remainingSec / totalSec : 0;
  return (
    <div className="sv-clock" role="timer" aria-label={name}>
      <svg viewBox="0 0 240 240" aria-hidden="true">
        <circle className="sv-clock__track" cx="120" cy="120" r="108" />
        <circle
          className="sv-clock__left"
          cx="120"
          cy="120"
          r="108"
          pathLength="1"
          strokeDasharray={`${left} 1`}
          transform="rotate(-90 120 120)"
        />
        {MINUTES.map((angle) => (
          <line
            key={angle}
            x1="120"
            y1="20"
            x2="120"
            y2={angle % 30 === 0 ? 30 : 25}
            transform={`rotate(${angle} 120 120)`}
          />
        ))}
        {NUMERALS.map(({ text, x, y }) => (
          <text key={text} x={x} y={y}>
            {text}
          </text>
        ))}
        <path
          className="sv-clock__hand"
          d="M120 66V34"
          transform={`rotate(${(1 - left) * 360} 120 120)`}
        />
      </svg>
      <span aria-hidden="true">
        <b>{formatDuration(remainingSec)}</b>
        <small>{label}</small>
      </span>
    </div>
  );
}

/*
 * Draws the progress of a recording as a ring of ticks, an arc and beads, with the time in figures
 * in the middle. Seconds become a share of the planned time from 0 to 1, and `pointAt` turns a
 * share into a place on the ring, so ticks, arc and beads agree. The drawing is hidden from screen
 * readers, which get the timer text.
 */
import { clamp } from "../../../core/util/clamp";
import { liveTalkClock } from "../live-talk-model";

/**
 * The middle of the 340 by 340 view box; a change to one needs a change to the other.
 */
const CENTRE = 170;
const RADIUS = 148;
/**
 * The full way round, about 929.9 units. The arc is one dash cut from it: a share of 0.25 gives a
 * dash of 232.5.
 */
const LENGTH = 2 * Math.PI * RADIUS;

/**
 * The quarter turn taken off puts share 0 at the top instead of at the right. As y grows
 * downwards, shares run clockwise: 0.25 at radius 148 gives (318, 170). The SVG arc gets the same
 * start from its `rotate(-90)`.
 */
function pointAt(share: number, radius: number): [x: number, y: number] {
  const angle = 2 * Math.PI * share - Math.PI / 2;
  return [CENTRE + radius * Math.cos(angle), CENTRE + radius * Math.sin(angle)];
}

/**
 * Computed once, as the ticks don't depend on props. Each fifth one reaches out to 167 instead of
 * 163. An array in a template joins with a comma, so the first path reads "M170.0,12.0L170.0,3.0".
 */
const TICKS = Array.from({ length: 60 }, (_, index) => {
  const share = index / 60;
  const isLong = index % 5 === 0;
  const [from, to] = [pointAt(share, 158), pointAt(share, isLong ? 167 : 163)];
  const path = `M${from.map((at) => at.toFixed(1))}L${to.map((at) => at.toFixed(1))}`;
  return { share, path };
});

interface RecordingDialProps {
  elapsedSec: number;
  plannedSec: number;
  marks: readonly number[];
}

/** A clock that can be read from a lectern, with the marks on its ring. */
export function RecordingDial({ elapsedSec, plannedSec, marks }: RecordingDialProps) {
  // The floor of 1 avoids dividing by zero, and the clamp keeps late seconds at the top of the
  // ring. With 600 planned, second 150 gives 0.25 and second 700 gives 1.
  const shareOf = (second: number) => clamp(second / Math.max(1, plannedSec), 0, 1);
  const share = shareOf(elapsedSec);
  return (
    <div className="sv-live-dial">
      <svg viewBox="0 0 340 340" aria-hidden="true">
        {TICKS.map((tick) => (
          <path
            key={tick.share}
            className={tick.share <= share ? "tick is-past" : "tick"}
            d={tick.path}
          />
        ))}
        <circle className="track" cx={CENTRE} cy={CENTRE} r={RADIUS} />
        {share > 0 && (
          <circle
            className="arc"
            cx={CENTRE}
            cy={CENTRE}
            r={RADIUS}
            strokeDasharray={`${(share * LENGTH).toFixed(1)} ${LENGTH.toFixed(1)}`}
            transform={`rotate(-90 ${CENTRE} ${CENTRE})`}
          />
        )}
        {marks.map((second, index) => {
          // A mark's place depends on the planned time, not on the elapsed time, so beads stay put
          // while the arc grows past them.
          const [x, y] = pointAt(shareOf(second), RADIUS);
          // biome-ignore lint/suspicious/noArrayIndexKey: two marks may fall on one second
          return <circle key={index} className="bead" cx={x} cy={y} r="7.5" />;
        })}
      </svg>
      <div className="sv-live-dial__face">
        <img src="/trainers/mascot-v1/speech-structure.webp" alt="" draggable={false} />
        <p role="timer">
          <time>{liveTalkClock(elapsedSec)}</time>
          <small>{` из ${liveTalkClock(plannedSec)}`}</small>
        </p>
      </div>
    </div>
  );
}

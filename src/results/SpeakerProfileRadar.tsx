/*
 * Draws five scores as a radar: an SVG with rings, spokes and the score polygon, and HTML labels
 * laid over it. One geometry, picked by whether values are shown beside the names, feeds both
 * layers, and both place things through the same polar conversion, so a label stays in line with
 * its spoke. SVG points are in units of the square picture, while labels are in percent of a box
 * that may be wider. The scores are made presentable once, before anything is drawn, spoken or
 * listed.
 */
import { type CSSProperties, memo } from "react";
import type { CriterionKey, CriterionScores } from "../api/schemas/criteria";
import { classNames } from "../ui/class-names";
import { shownScore, TARGET_CRITERIA } from "../voice/feedback/criteria";
import { formatSignedDelta } from "../voice/second-attempt/compare";
import "../ui/patterns/Radar.css";
import "./SpeakerProfileRadar.css";

interface SpeakerProfileRadarProps {
  scores: CriterionScores;
  /** In pixels. */
  size?: number;
  /** The scores in a list below. */
  legend?: boolean;
  /** Or beside the names. */
  values?: boolean;
  /** A score to aim at. */
  goal?: number;
  /** With `values`: what has changed, and what needs the most work. */
  deltas?: Partial<Record<CriterionKey, number | null>>;
  /**
   * Marks labels only together with `values`; without them it has no effect.
   */
  weakest?: readonly CriterionKey[];
}

interface Geometry {
  /** How wide the square is that holds the picture. */
  side: number;
  /**
   * The distance from the centre at which a score of 100 lies.
   */
  radius: number;
  labelRadius: number;
  /** How much wider than the picture the room for the labels is. */
  stretch: number;
  /** Labels so close to the middle stand above or below their spoke, not beside it. */
  band: number;
  dot: number;
}

const WITH_VALUES: Geometry = {
  side: 220,
  radius: 66,
  labelRadius: 76,
  stretch: 1.6,
  band: 19,
  dot: 4,
};

/**
 * Without values the drawing grows with the size: 176 gives a side of 264 and a radius of 59.84,
 * leaving the rest for the names. With values the geometry is fixed, and the size only sets the
 * widest the chart may be.
 */
const withNames = (size: number): Geometry => ({
  side: size + 88,
  radius: size * 0.34,
  labelRadius: size * 0.34 + 22,
  stretch: 1,
  band: 8,
  dot: 3.5,
});

const RINGS = [25, 50, 75, 100];

/** A speaker's five criteria, one spoke for each. */
export const SpeakerProfileRadar = memo(function SpeakerProfileRadar({
  scores,
  size = 176,
  legend = true,
  values = false,
  goal,
  deltas = {},
  weakest = [],
}: SpeakerProfileRadarProps) {
  const geometry = values ? WITH_VALUES : withNames(size);
  const { side, radius, stretch, dot } = geometry;
  const spokes = TARGET_CRITERIA.map((criterion, index) => {
    const score = scores[criterion.key];
    // A score that is missing or not finite counts as 0 here, so it is drawn at the centre and
    // also spoken and listed as 0.
    return { ...criterion, index, score: Number.isFinite(score) ? shownScore(score) : 0 };
  });

  // Takes a percentage of the radius and not a distance; the strings have one decimal, ready for
  // SVG attributes.
  const pointAt = (index: number, percent: number) => {
    const { x, y } = placeOf(geometry, index, (radius * percent) / 100);
    return { x: x.toFixed(1), y: y.toFixed(1) };
  };
  const polygon = (percents: readonly number[]) =>
    percents
      .map((percent, index) => pointAt(index, percent))
      .map(({ x, y }) => `${x},${y}`)
      .join(" ");
  // A ring is the polygon of five equal scores, so the grid and the goal have their corners
  // exactly on the spokes.
  const ring = (percent: number) => polygon(spokes.map(() => percent));

  const plainName = "Профиль спикера по пяти метрикам";
  const spokenScores = spokes.map(({ label, score }) => `${label} ${score}`).join(", ");
  // With values the default size of 176 gives 176 * 1.6, rounded to 282 pixels; without them the
  // side of the drawing is used as it is.
  const width = values ? Math.round(size * stretch) : side;
  return (
    <figure className="sv-radar sv-speaker-radar">
      <div
        className="sv-speaker-radar__chart"
        role="img"
        aria-label={values ? `Профиль спикера: ${spokenScores}` : plainName}
        style={{ "--speaker-radar-max": `${width}px`, aspectRatio: stretch } as CSSProperties}
      >
        <svg viewBox={`0 0 ${side} ${side}`} aria-hidden="true">
          {!values && <title>{plainName}</title>}
          {RINGS.map((percent) => (
            <polygon key={percent} className="grid" points={ring(percent)} />
          ))}
          {spokes.map(({ key, index }) => {
            const end = pointAt(index, 100);
            return (
              <line key={key} className="grid" x1={side / 2} y1={side / 2} x2={end.x} y2={end.y} />
            );
          })}
          <polygon className="shape" points={polygon(spokes.map(({ score }) => score))} />
          {goal !== undefined && <polygon className="goal" points={ring(shownScore(goal))} />}
          {spokes.map(({ key, index, score }) => {
            const { x, y } = pointAt(index, score);
            return <circle key={key} className="dot" cx={x} cy={y} r={dot} />;
          })}
        </svg>
        {spokes.map(({ key, index, label, score }) => {
          // Labels that are names only get a small vertical shift; those with values stay exactly
          // on their radius.
          const { side: at, style } = labelPlace(geometry, index, !values);
          const isWeak = values && weakest.includes(key);
          return (
            <span key={key} className={classNames(`is-${at}`, isWeak && "is-weak")} style={style}>
              {label}{" "}
              {values && (
                <b>
                  {score} <Delta value={deltas[key]} />
                </b>
              )}
            </span>
          );
        })}
      </div>
      {legend && (
        <ul className="sv-speaker-radar__legend">
          {spokes.map(({ key, label, definition, score }) => (
            <li key={key} title={definition}>
              {label} <b>{score}</b>
            </li>
          ))}
        </ul>
      )}
    </figure>
  );
});

function Delta({ value }: { value: number | null | undefined }) {
  // No mark for an unknown change, which differs from a change of 0: that one is shown, but
  // without a direction class.
  if (value === null || value === undefined || !Number.isFinite(value)) return null;
  const direction = value > 0 ? "is-up" : "is-down";
  return <small className={value === 0 ? undefined : direction}>{formatSignedDelta(value)}</small>;
}

/** The first spoke points up, the others follow clockwise. */
function placeOf({ side }: Geometry, index: number, distance: number) {
  // Five spokes are 72 degrees apart, and -90 turns the first one up. As y grows downwards, larger
  // angles go clockwise: the second spoke is at -18 degrees, to the right and slightly up.
  const angle = ((index * 72 - 90) * Math.PI) / 180;
  return {
    x: side / 2 + distance * Math.cos(angle),
    y: side / 2 + distance * Math.sin(angle),
  };
}

/** Beside, above or below its spoke, with as much room as there is up to the edge. */
function labelPlace(geometry: Geometry, index: number, isNudged: boolean) {
  const { side, stretch, band, labelRadius } = geometry;
  const { x, y } = placeOf(geometry, index, labelRadius);
  const [right, down] = [x - side / 2, y - side / 2];
  // The square picture is centred in a box `stretch` times as wide, so x is scaled down and moved
  // by the margin. With a stretch of 1.6 the margin is 18.75%, and the centre of the picture comes
  // out at 18.75 + 31.25 = 50%.
  const left = ((1 - 1 / stretch) / 2 + x / side / stretch) * 100;
  const nudge = isNudged ? nudgeOf(down) : 0;

  let at: "left" | "right" | "top" | "bottom" = down < 0 ? "top" : "bottom";
  // A label above or below is centred on its point, so it can be twice as wide as the distance to
  // the nearer edge, less 2%: 98% for the top label.
  let room = 2 * Math.min(left, 100 - left) - 2;
  // A label at the side grows outwards only, so its room ends 1% before that edge. With values,
  // the second spoke's label starts at about 70.5% and has about 28.5%.
  if (right > band) {
    at = "right";
    room = 99 - left;
  } else if (right < -band) {
    at = "left";
    room = left - 1;
  }
  const style = {
    left: `${left.toFixed(2)}%`,
    top: `${(((y + nudge) / side) * 100).toFixed(2)}%`,
    "--speaker-radar-room": `${room.toFixed(2)}%`,
  } as CSSProperties;
  return { side: at, style };
}

function nudgeOf(down: number): number {
  // Labels nearly level with the centre stay put; the others move away from it, by 2 units above
  // and 6 below.
  if (Math.abs(down) <= 4) return 0;
  return down < 0 ? -2 : 6;
}

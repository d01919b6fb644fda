/*
 * Draws daily scores as an SVG line chart. Each point with a score becomes a place in a drawing
 * 320 units wide, and the places are split into runs of neighbouring days, so a line and the
 * shading under it never cross a day without a score. The dots come from the places of all runs
 * together, and the newest one also carries its score. With fewer than two scored days a sentence
 * stands in for the curve, and a spoken summary names the picture either way.
 */
import { memo, useId } from "react";
import type { ScoreTrendPoint } from "../api/schemas/score-trend";
import { scoreTrendDigest } from "./trend-digest";
import "../ui/patterns/Trend.css";

interface ScoreTrendChartProps {
  /** One for each day, the oldest first. */
  points: readonly ScoreTrendPoint[];
  days: 7 | 30;
  /** Lower, and without its axes. */
  compact?: boolean;
}

interface Place {
  x: number;
  y: number;
  score: number;
}

const WIDTH = 320;
const RIGHT = 16;
const TOP = 16;
const FULL = { height: 170, left: 26, bottom: 22, grid: [25, 50, 75, 100] };
const COMPACT = { height: 110, left: 8, bottom: 10, grid: [50, 100] };
/** With more points than this there is no room for every day's name. */
const DENSE = 10;
const WEEKDAYS = ["вс", "пн", "вт", "ср", "чт", "пт", "сб"];

/** The average score of each of the last days. A day without an analysis leaves a gap. */
export const ScoreTrendChart = memo(function ScoreTrendChart({
  points,
  days,
  compact = false,
}: ScoreTrendChartProps) {
  // The gradient is found by id across the whole page, so two charts on one screen need different
  // ids.
  const fade = useId();
  const { height, left, bottom, grid } = compact ? COMPACT : FULL;
  // A dense chart labels every seventh day counted back from the newest: of 30 points, those at
  // index 29, 22, 15, 8 and 1, as day and month. Otherwise each day gets its weekday, read in UTC
  // because a bare ISO date is parsed as UTC midnight, and local time could give the day before.
  const isDense = points.length > DENSE;
  // The floor of 1 keeps a single point at the left edge instead of dividing 0 by 0.
  const xOf = (index: number) =>
    left + (index * (WIDTH - left - RIGHT)) / Math.max(1, points.length - 1);
  // SVG's y grows downwards, so 100 is at the top. In the full layout 170 - 16 - 22 leaves 132
  // units: 100 is at 16, 50 at 82 and 0 at 148.
  const yOf = (score: number) => TOP + ((100 - score) * (height - TOP - bottom)) / 100;

  // Only null makes a gap; a score of 0 is a real place on the bottom line.
  const runs = runsOf(
    points.map(({ score }, index) =>
      score === null ? null : { x: xOf(index), y: yOf(score), score },
    ),
  );
  // Flattening keeps the same objects in day order, which lets the dots find the newest one by
  // identity.
  const places = runs.flat();
  const last = places.at(-1);
  // Two scored days with a gap between them are enough: they show as two dots without a line.
  const hasTrend = places.length > 1;

  return (
    <svg
      className="sv-trend"
      viewBox={`0 0 ${WIDTH} ${height}`}
      role="img"
      aria-label={spokenTrend(points, days)}
    >
      <linearGradient id={fade} x1="0" y1="0" x2="0" y2="1">
        <stop stopColor="var(--sv-gold-warm)" stopOpacity=".34" />
        <stop offset="1" stopColor="var(--sv-gold-warm)" stopOpacity="0" />
      </linearGradient>
      {grid.map((score) => (
        <g key={score}>
          <line className="grid" x1={left} x2={WIDTH - RIGHT} y1={yOf(score)} y2={yOf(score)} />
          {!compact && (
            <text x={left - 6} y={yOf(score) + 3} textAnchor="end">
              {score}
            </text>
          )}
        </g>
      ))}
      {!compact &&
        points.map(({ day }, index) =>
          isDense && (points.length - 1 - index) % 7 !== 0 ? null : (
            <text key={day} x={xOf(index)} y={height - 6} textAnchor="middle">
              {isDense ? `${day.slice(8)}.${day.slice(5, 7)}` : WEEKDAYS[new Date(day).getUTCDay()]}
            </text>
          ),
        )}
      {hasTrend ? (
        <>
          {runs
            .filter((run) => run.length > 1)
            .map((run) => (
              <Run key={run[0]?.x} run={run} baseline={yOf(0)} fill={`url(#${fade})`} />
            ))}
          {places.map((place) => (
            <circle
              key={place.x}
              className={place === last ? "last" : "dot"}
              cx={place.x.toFixed(1)}
              cy={place.y.toFixed(1)}
              r={radiusOf(place === last, isDense)}
            />
          ))}
          {last && (
            <text className="score" x={last.x - 8} y={Math.max(12, last.y - 9)} textAnchor="end">
              {last.score}
            </text>
          )}
        </>
      ) : (
        // Between two lines of the grid.
        <text x={WIDTH / 2} y={yOf(compact ? 75 : 62.5) + 4} textAnchor="middle">
          Нужно хотя бы два дня с разбором
        </text>
      )}
    </svg>
  );
});

function radiusOf(isLast: boolean, isDense: boolean): number {
  if (isDense) return isLast ? 4.5 : 2.5;
  return isLast ? 5.5 : 4;
}

/** Days in a row that have a score. */
function runsOf(places: readonly (Place | null)[]): Place[][] {
  const runs: Place[][] = [];
  places.forEach((place, index) => {
    if (!place) return;
    // A place before this one means that the last run ends with it, so this one joins that run.
    // For example, [a, null, b, c] gives [[a], [b, c]].
    if (index > 0 && places[index - 1]) runs.at(-1)?.push(place);
    else runs.push([place]);
  });
  return runs;
}

function Run({ run, baseline, fill }: { run: Place[]; baseline: number; fill: string }) {
  const line = run.map(({ x, y }) => `${x.toFixed(1)},${y.toFixed(1)}`).join(" ");
  // Rounded just as the line is, so the sides of the shaded area drop straight down to the
  // baseline.
  const [from, to] = [run[0]?.x, run.at(-1)?.x].map((x) => x?.toFixed(1));
  return (
    <>
      <polygon style={{ fill }} points={`${line} ${to},${baseline} ${from},${baseline}`} />
      <polyline className="line" points={line} />
    </>
  );
}

function spokenTrend(points: readonly ScoreTrendPoint[], days: 7 | 30): string {
  const digest = scoreTrendDigest(points, days);
  if (!digest) return "Пока меньше двух дней с разбором, график появится позже.";
  const { average, delta, period } = digest;
  // Without a delta the whole clause is dropped, while a change of 0 is still spoken.
  const change = delta === null ? "" : `, изменение ${delta} ${period}`;
  const analyzed = points.filter(({ score }) => score !== null).length;
  return `Средний балл ${average}${change}. Дней с разбором: ${analyzed} из ${points.length}.`;
}

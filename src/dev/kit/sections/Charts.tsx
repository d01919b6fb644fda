/*
 * Draws a trend line and a five-sided radar as plain SVG from fixed scores. The scores are turned
 * into coordinates once, at load, and the same points feed the line, the fill and the dots. In the
 * radar, one function places the corners for the grid, the goal and the reached shape.
 */
import type { KitSection } from "../kit-section";

/**
 * Points run from x 10 to about 290 in a picture 80 high. SVG's y grows downwards, so higher
 * scores get smaller values: 48 lands at 52.22 and 74 at 20.76. The goal line at 26 is close to a
 * score of 70.
 */
const TREND = [48, 55, 52, 61, 58, 64, 74].map((score, index) => ({
  x: 10 + index * 46.7,
  y: 74 - (score - 30) * 1.21,
}));
const LINE = TREND.map(({ x, y }) => `${x},${y}`).join(" ");

/**
 * The order sets the corners, clockwise from the top, so each label's `at` must fit its place in
 * the list.
 */
const SKILLS = [
  { name: "Цель", score: 70, at: { left: "50%", top: 34, transform: "translate(-50%, -100%)" } },
  { name: "Ясность", score: 68, at: { left: "calc(50% + 72px)", top: 78 } },
  { name: "Структура", score: 58, at: { left: "calc(50% + 45px)", top: 163 } },
  { name: "Конкретика", score: 52, at: { right: "calc(50% + 45px)", top: 163 } },
  { name: "Словарь", score: 72, at: { right: "calc(50% + 72px)", top: 78 } },
];

/** The corners of a five-sided shape around the middle of the picture. */
function corners(radiusOf: (index: number) => number) {
  return SKILLS.map((_, index) => {
    // Starts at the top and steps 72 degrees.
    const angle = -Math.PI / 2 + (index * 2 * Math.PI) / SKILLS.length;
    const radius = radiusOf(index);
    // The centre is 110,110: a radius of 46.2 puts the first corner at 110,63.8.
    return { x: 110 + radius * Math.cos(angle), y: 110 + radius * Math.sin(angle) };
  });
}
const outline = (radiusOf: (index: number) => number) =>
  corners(radiusOf)
    .map(({ x, y }) => `${x},${y}`)
    .join(" ");
/**
 * A full score reaches the outer ring at 66, so 70 gives 46.2, exactly the goal's radius.
 */
const reached = (index: number) => (66 * (SKILLS[index]?.score ?? 0)) / 100;

export default {
  group: "Баллы и рост",
  title: "Графики",
  content: (
    <>
      <div className="sv-card">
        <svg className="sv-trend" viewBox="0 0 300 80" role="img" aria-label="Баллы по разборам">
          <linearGradient id="sv-trend-fade" x1="0" y1="0" x2="0" y2="1">
            <stop stopColor="var(--sv-gold-warm)" stopOpacity=".34" />
            <stop offset="1" stopColor="var(--sv-gold-warm)" stopOpacity="0" />
          </linearGradient>
          <polygon className="area" points={`${LINE} 290,80 10,80`} />
          <line className="goal" x2="300" y1="26" y2="26" />
          <polyline className="line" points={LINE} />
          {TREND.map(({ x, y }, index) => {
            // The newest score gets the larger dot.
            const isLast = index === TREND.length - 1;
            return (
              <circle
                key={x}
                className={isLast ? "last" : "dot"}
                cx={x}
                cy={y}
                r={isLast ? 5.5 : 3.2}
              />
            );
          })}
        </svg>
      </div>
      <div className="sv-card">
        <figure className="sv-radar">
          <svg viewBox="0 0 220 220" aria-hidden="true">
            {[16.5, 33, 49.5, 66].map((radius) => (
              <polygon key={radius} className="grid" points={outline(() => radius)} />
            ))}
            <polygon className="shape" points={outline(reached)} />
            <polygon className="goal" points={outline(() => 46.2)} />
            {corners(reached).map(({ x, y }) => (
              <circle key={x} className="dot" cx={x} cy={y} r="4" />
            ))}
          </svg>
          {SKILLS.map(({ name, score, at }) => (
            <span key={name} style={at}>
              {name} <b>{score}</b>
            </span>
          ))}
        </figure>
      </div>
    </>
  ),
} satisfies KitSection;

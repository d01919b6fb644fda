import type { CSSProperties } from "react";

const COLOURS = [
  "var(--sv-gold)",
  "var(--sv-primary)",
  "var(--sv-success)",
  "var(--sv-gold-light)",
];

/** They fly in a circle; every other one not so far. */
const PIECES = Array.from({ length: 14 }, (_, index) => {
  const angle = (index / 14) * 2 * Math.PI;
  const distance = index % 2 === 0 ? 120 : 78;
  return {
    "--x": `${Math.round(Math.cos(angle) * distance)}px`,
    "--y": `${Math.round(Math.sin(angle) * distance)}px`,
    background: COLOURS[index % COLOURS.length],
  } as CSSProperties;
});

/** One burst for a new best score. */
export const RecordConfetti = () => (
  <span className="sv-wait-game__confetti">
    {PIECES.map((style, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the pieces never change their order
      <i key={index} style={style} />
    ))}
  </span>
);

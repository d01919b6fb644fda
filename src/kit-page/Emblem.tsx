/*
 * Draws a two-layer SVG medal with its level in the middle, for the kit page. Colours come from
 * the level and the ahead flag, size goes in as a CSS variable, and the drawing is hidden from
 * assistive technology, so a level that matters must be told elsewhere.
 */
import { type CSSProperties, useId } from "react";

/** A stand-in medal, to see its sizes in place. */
export function Emblem({ level, size, ahead }: EmblemProps) {
  // SVG ids are shared by the whole page; a fixed one would let several emblems point at the same
  // gradient.
  const id = useId();
  // ahead wins over level, so such a medal is grey at any level. Otherwise the colours change
  // between 2 and 3.
  const [light, dark, face] = ahead
    ? ["#e4e4e7", "#a1a1aa", "#f4f4f5"]
    : level > 2
      ? ["#f1d58f", "#a8802e", "#f6ecd9"]
      : ["#d9a071", "#8a5129", "#f6ecd9"];
  return (
    <svg
      className="sv-emblem"
      style={{ "--size": `${size}px` } as CSSProperties}
      viewBox="0 0 64 64"
      aria-hidden="true"
    >
      <linearGradient id={id} x1="0" y1="0" x2="0" y2="1">
        <stop stopColor={light} />
        <stop offset="1" stopColor={dark} />
      </linearGradient>
      <path d="m32 3 25 14.5v29L32 61 7 46.5v-29Z" fill={`url(#${id})`} />
      <path d="m32 14.5 15 8.8v17.4l-15 8.8-15-8.8V23.3Z" fill={face} />
      <text x="32" y="32.5" fontSize="24" fill={ahead ? "#8b8b94" : "#6b1f2a"}>
        {level}
      </text>
    </svg>
  );
}

interface EmblemProps {
  level: number;
  size: number;
  ahead?: boolean;
}

import type { CSSProperties } from "react";

export interface Flood {
  x: number;
  y: number;
  /** To the farthest corner of the screen. */
  radius: number;
}

export const centerOf = ({ left, top, width, height }: DOMRect) => ({
  x: left + width / 2,
  y: top + height / 2,
});

/** The circle that covers the screen from this point. */
export function floodFrom({ x, y }: { x: number; y: number }): Flood {
  const { innerWidth, innerHeight } = window;
  return { x, y, radius: Math.hypot(Math.max(x, innerWidth - x), Math.max(y, innerHeight - y)) };
}

export const floodBox = ({ x, y, radius }: Flood): CSSProperties => ({
  left: x - radius,
  top: y - radius,
  width: 2 * radius,
  height: 2 * radius,
});

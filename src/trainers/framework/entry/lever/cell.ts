/** What a window of the machine shows: one row, and a peek at its neighbours. In pixels. */
export const ENTRY3_CELL = { row: 104, peek: 26 };
export const ENTRY3_CELL_COMPACT = { row: 76, peek: 14 };

/** How far a strip is shifted, so that the target stands in the middle of its window. */
export const entry3StripOffset = (target: number, { row, peek } = ENTRY3_CELL): number =>
  peek - target * row;

/** The movement of strips; it overshoots slightly. */
export const WINDOW_EASING = "cubic-bezier(0.32, 0.1, 0.2, 1.05)";

/** Only the neighbours of the cell in the middle stand aside; the rest passes by as it is. */
export function cellClass(index: number, target: number, from = target): string {
  if (index === target) return "sv-reel-cell is-target";
  const isAbove = index === target - 1 || index === from - 1;
  const isBelow = index === target + 1 || index === from + 1;
  if (isAbove) return "sv-reel-cell is-above";
  return isBelow ? "sv-reel-cell is-below" : "sv-reel-cell is-passing";
}

/** What a window of the machine shows: one row, and a peek at its neighbours. In pixels. */
export const ENTRY3_CELL = { row: 104, peek: 26 };
export const ENTRY3_CELL_COMPACT = { row: 76, peek: 14 };

/** How far a strip is shifted, so that the target stands in the middle of its window. */
export const entry3StripOffset = (target: number, { row, peek } = ENTRY3_CELL): number =>
  peek - target * row;

/** A stretch of a text; the end is exclusive. */
export interface TextRange {
  start: number;
  end: number;
}

/** Sorts the longest first; where two are as long, the one that begins first. */
export const byLength = (a: TextRange, b: TextRange) =>
  b.end - b.start - (a.end - a.start) || a.start - b.start;

/** Keeps stretches apart: the first to come gets its characters, whoever overlaps it gets none. */
export function claimCharacters(length: number): (range: TextRange) => boolean {
  const claimed = new Uint8Array(length);
  return ({ start, end }) => {
    for (let index = start; index < end; index += 1) if (claimed[index]) return false;
    claimed.fill(1, start, end);
    return true;
  };
}

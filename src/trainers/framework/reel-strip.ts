import { shuffled } from "./entry/reels";

const REEL_CELLS = 14;
/** The place of what was drawn; what follows it shows below. */
export const REEL_WINNER = 11;

/** What a reel shows on its way, from top to bottom, with what was drawn in its place. */
export function buildReelStrip(passing: readonly string[], winner: string): string[] {
  const rows = shuffled([...new Set(passing)]);
  return Array.from({ length: REEL_CELLS }, (_, cell) =>
    cell === REEL_WINNER ? winner : (rows[cell % rows.length] ?? winner),
  );
}

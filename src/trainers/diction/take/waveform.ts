import { clamp } from "../../../core/util/clamp";

const BAR_COUNT = 40;
const FLAT = 0.12;
/** Three to a bar. */
export const LEVEL_COUNT = 3 * BAR_COUNT;

/** Each bar is the loudest of its share of the levels. Without levels they are all flat. */
export const waveformBars = (levels: readonly number[]): number[] =>
  Array.from({ length: BAR_COUNT }, (_, bar) => {
    const from = Math.floor((bar * levels.length) / BAR_COUNT);
    const to = Math.max(from + 1, Math.floor(((bar + 1) * levels.length) / BAR_COUNT));
    const loudest = Math.max(0, ...levels.slice(from, to).map((level) => level || 0));
    return Math.round(clamp(loudest, FLAT, 1) * 100) / 100;
  });

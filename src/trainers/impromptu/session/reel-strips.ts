import { clamp } from "../../../core/util/clamp";
import { shuffled } from "../../framework/entry/reels";
import { type TopicMode, topicsOf } from "../topics";

/* What the reels show on their way to what was drawn. */

export const REEL_CELLS = 14;
/** The drawn title; what follows it shows below. */
export const REEL_WINNER = 11;
const FILLERS_MAX = 28;

/** The titles of a spin from top to bottom, with the drawn one in its cell. */
export function buildReelStrip(
  mode: TopicMode,
  categoryId: string,
  title: string,
  target = REEL_WINNER,
  random?: () => number,
): string[] {
  const others = shuffled(topicsOf(mode, categoryId), random)
    .slice(0, FILLERS_MAX)
    .map((topic) => topic.title)
    .filter((other) => other !== title);
  const fillers = others.length > 0 ? [...new Set(others)] : [title];
  const cells = Array.from({ length: REEL_CELLS }, (_, cell) => fillers[cell % fillers.length]);
  cells[clamp(target, 0, REEL_CELLS - 1)] = title;
  return cells as string[];
}

export const REEL_EASING = "cubic-bezier(.12,.68,.12,1)";

const bezier = (u: number, first: number, second: number) =>
  3 * (1 - u) ** 2 * u * first + 3 * (1 - u) * u ** 2 * second + u ** 3;

/** `REEL_EASING` for where the reel is moved frame by frame. */
export function reelEasing(share: number): number {
  if (share <= 0) return 0;
  if (share >= 1) return 1;
  let low = 0;
  let high = 1;
  for (let step = 0; step < 20; step += 1) {
    const middle = (low + high) / 2;
    if (bezier(middle, 0.12, 0.12) < share) low = middle;
    else high = middle;
  }
  return bezier((low + high) / 2, 0.68, 1);
}

const SPHERE_PASSES = 2;
const SPHERE_PASS_LENGTH = 6;

/** The ids of a sphere's window: the target between its neighbours, and what passes by before. */
export function categoryReelStrip(
  ids: readonly string[],
  targetId: string,
  isMoving: boolean,
  random?: () => number,
): { cells: string[]; target: number } {
  const position = Math.max(0, ids.indexOf(targetId));
  const neighbour = (step: number) =>
    ids.length > 1 ? (ids.at((position + step) % ids.length) ?? "") : "";
  const passing =
    isMoving && ids.length > 1
      ? Array.from({ length: SPHERE_PASSES }, () =>
          shuffled(ids, random).slice(0, SPHERE_PASS_LENGTH),
        ).flat()
      : [];
  const cells = [neighbour(-1), ...passing, targetId, neighbour(1)];
  return { cells, target: cells.length - 2 };
}

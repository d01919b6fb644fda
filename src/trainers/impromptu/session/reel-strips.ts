import { shuffled } from "../../framework/entry/reels";
import { buildReelStrip } from "../../framework/reel-strip";
import { type TopicMode, topicsOf } from "../topics";

/* What the reels show on their way to what was drawn. */

/** The titles of a spin from top to bottom. The drawn one passes by only once. */
export const topicReelStrip = (mode: TopicMode, categoryId: string, title: string): string[] =>
  buildReelStrip(
    topicsOf(mode, categoryId)
      .map((topic) => topic.title)
      .filter((other) => other !== title),
    title,
  );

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

import { clamp } from "../../../core/util/clamp";

/* How the small pictures of the four steps move while somebody speaks: a quarter of a minute each. */

/** Where one layer of a picture stands. The shift is in percent of its size. */
export interface LayerPose {
  x: number;
  y: number;
  scale: number;
  opacity: number;
}

/** So much of its own time a step's picture plays, however long the step lasts. */
export const STEP_ART_MS = 15_000;

const pose = (x: number, y: number, scale: number, opacity = 1): LayerPose => ({
  x,
  y,
  scale,
  opacity,
});
const seen = (opacity: number) => pose(0, 0, 1, opacity);

function smoothstep(share: number): number {
  const t = clamp(share, 0, 1);
  return t * t * (3 - 2 * t);
}
export function smootherstep(share: number): number {
  const t = clamp(share, 0, 1);
  return t * t * t * (t * (6 * t - 15) + 10);
}

export const mixPoses = (from: LayerPose, to: LayerPose, share: number): LayerPose => {
  const mix = (key: keyof LayerPose) => from[key] + (to[key] - from[key]) * share;
  return pose(mix("x"), mix("y"), mix("scale"), mix("opacity"));
};

const FANNED = [pose(-19, -10, 0.66), pose(0, 0, 0.66), pose(19, 10, 0.66)];
const IN_A_ROW = [pose(-27, -10, 0.56), pose(0, -2, 0.56), pose(27, 6, 0.56)];

/** One card after the other comes forward. */
const CARDS: readonly (readonly [second: number, poses: readonly LayerPose[]])[] = [
  [0, FANNED],
  [0.6, FANNED],
  [2.4, [pose(-13, -8, 0.88), pose(25, 16, 0.36), pose(35, 28, 0.36)]],
  [3.15, [pose(-13, -8, 0.88), pose(25, 16, 0.36), pose(35, 28, 0.36)]],
  [5.05, [pose(-33, 24, 0.36), pose(0, -8, 0.88), pose(33, 24, 0.36)]],
  [5.8, [pose(-33, 24, 0.36), pose(0, -8, 0.88), pose(33, 24, 0.36)]],
  [7.7, [pose(-35, 28, 0.36), pose(-25, 16, 0.36), pose(13, -8, 0.88)]],
  [8.45, [pose(-35, 28, 0.36), pose(-25, 16, 0.36), pose(13, -8, 0.88)]],
  [10.3, IN_A_ROW],
  [11, IN_A_ROW],
  [13.3, FANNED],
  [15, FANNED],
];

/** By step: what its layers look like while nothing moves. */
export const STEP_ART_REST: readonly (readonly LayerPose[])[] = [
  [seen(1), seen(0)], // a bulb that is off, and one that is lit
  [seen(1), seen(1), seen(0), seen(0), seen(0)], // a question mark, and three dots
  FANNED,
  [seen(1)], // a tick; its scale tells how far it is put together
];

/** The layers of a step's picture at a moment of its quarter of a minute. */
export function stepArtPose(step: number, ms: number): readonly LayerPose[] {
  const second = (ms % STEP_ART_MS) / 1000;
  const halfSecond = (ms % (STEP_ART_MS / 2)) / 1000;
  /** Fades in at `from` and out at `to`, twice within a step's `STEP_ART_MS`. */
  const between = (from: number, to: number, fade: number) =>
    smoothstep((halfSecond - from) / fade) * (1 - smoothstep((halfSecond - to) / fade));

  switch (step) {
    case 0: {
      const lit = between(0.5, 6.05, 0.95);
      return [seen(1 - lit), seen(lit)];
    }
    case 1: {
      const dots = between(1.1, 5.25, 1.25);
      const mark = seen(1 - dots);
      const dot = seen(dots);
      return [mark, mark, dot, dot, dot];
    }
    case 2:
      return cardsAt(second);
    default:
      return [pose(0, 0, tickAssembly(second))];
  }
}

function cardsAt(second: number): readonly LayerPose[] {
  const next = CARDS.findIndex(([at]) => at > second);
  const before = CARDS[next - 1];
  const after = CARDS[next];
  if (!before || !after) return FANNED;
  const share = smootherstep((second - before[0]) / (after[0] - before[0]));
  return before[1].map((from, card) => mixPoses(from, after[1][card] ?? from, share));
}

/** 1 is the whole tick, 0 three loose strokes. */
function tickAssembly(second: number): number {
  if (second < 3.4) return 1 - smootherstep((second - 0.4) / 3);
  return smootherstep((second - 4) / 7.8);
}

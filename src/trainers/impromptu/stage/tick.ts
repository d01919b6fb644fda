import { smootherstep } from "./step-art-pose";

type Point = readonly [x: number, y: number];
interface Stroke {
  /** Its place in the tick. */
  tick: readonly [Point, Point];
  /** Where it lies while the tick is in pieces. */
  loose: readonly [Point, Point];
}

/** In a box of 100 by 100. */
export const TICK_STROKES: readonly Stroke[] = [
  {
    tick: [
      [25, 53],
      [42, 70],
    ],
    loose: [
      [16, 22],
      [26, 36],
    ],
  },
  {
    tick: [
      [42, 70],
      [54, 58],
    ],
    loose: [
      [50, 13],
      [50, 35],
    ],
  },
  {
    tick: [
      [54, 58],
      [79, 33],
    ],
    loose: [
      [84, 22],
      [74, 36],
    ],
  },
];

const LAG = 0.055;

const angleOf = ([[x1, y1], [x2, y2]]: Stroke["tick"]) => Math.atan2(y2 - y1, x2 - x1);
const lengthOf = ([[x1, y1], [x2, y2]]: Stroke["tick"]) => Math.hypot(x2 - x1, y2 - y1);

/** Takes a stroke from its place in the tick to where it is at this stage; later ones follow a little behind. */
export function tickStrokeTransform(index: number, assembly: number): string {
  const stroke = TICK_STROKES[index];
  if (!stroke || assembly >= 1) return "none";
  const { tick, loose } = stroke;
  const share = smootherstep((assembly - LAG * index) / (1 - LAG * index));
  const at = (end: 0 | 1): Point => [
    loose[end][0] + (tick[end][0] - loose[end][0]) * share,
    loose[end][1] + (tick[end][1] - loose[end][1]) * share,
  ];
  const now = [at(0), at(1)] as const;
  const [x, y] = now[0];
  const [fromX, fromY] = tick[0];
  const turn = angleOf(now) - angleOf(tick);
  const scale = lengthOf(now) / lengthOf(tick);
  return `translate(${x}px, ${y}px) rotate(${turn}rad) scale(${scale}) translate(${-fromX}px, ${-fromY}px)`;
}

/** The tick is red once it is nearly whole. */
export const tickRedness = (assembly: number) => smootherstep((assembly - 0.6) / 0.4);

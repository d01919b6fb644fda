/** The songbird: one puppet, many poses. */
import { INKS, type Ink, mix } from "./inks";
import { group, LIT, line } from "./shapes";

/** Degrees, then how far it reaches: 0 points forward, 90 up, 130 up and back. */
type Wing = readonly [angle: number, reach: number];

export interface Pose {
  /** In profile, turned (the body in profile, the face to us), or facing us. */
  face: "side" | "turned" | "front";
  /** In degrees, up is positive. */
  head: number;
  /** From 0, closed, to 1, singing. */
  beak: number;
  eye: keyof typeof EYES;
  /** From -1, cross, to 1, worried. Worry shows only when she faces us. */
  brow: number;
  /** The near wing; at rest without it. */
  wing?: Wing | null;
  /** The far wing; hidden without it. */
  far?: Wing | null;
  legs: keyof typeof LEGS;
  /** In degrees, backwards is positive. */
  lean: number;
  /** Drawn on her head. */
  wears: string;
  /** Drawn before her breast, under the near wing. */
  holds: string;
  /** Nothing but the near wing, for a layer that waves. The body beneath takes `wing: [0, 0]`. */
  only?: "wing";
}

const CALM: Pose = {
  face: "side",
  head: 0,
  beak: 0,
  eye: "open",
  brow: 0,
  legs: "stand",
  lean: 0,
  wears: "",
  holds: "",
};

/** A pose says only what differs from standing calmly. */
const POSES = {
  calm: {},
  speak: { head: 3, beak: 0.6, far: [6, 1] },
  sing: { head: 17, beak: 1, eye: "happy", lean: 3, far: [-14, 0.95] },
  wave: { head: 5, beak: 0.5, wing: [122, 1.2] },
  cheer: {
    head: 13,
    beak: 1,
    eye: "happy",
    wing: [130, 1.22],
    far: [24, 1.2],
    legs: "jump",
    lean: 4,
  },
  listen: { face: "turned", head: 8, wing: [113, 0.98] },
  think: { head: 6, eye: "up", wing: [31, 0.9] },
  read: { head: -13, wing: [4, 0.92], far: [6, 0.84] },
  comfort: { head: -8, eye: "happy", far: [8, 1.15], wing: [-2, 1.06] },
  tired: { head: -13, eye: "shut", lean: -2 },
  front: { face: "front" },
  asleep: { head: -14, eye: "shut", legs: "sit" },
  point: { head: 2, beak: 0.4, far: [18, 1.2] },
  hold: { far: [10, 0.95], wing: [4, 0.9] },
  stern: { head: 2, brow: -1, wing: [-6, 0.8] },
  doubt: { face: "turned", head: -8, brow: 0.8, eye: "up", wing: [38, 0.78] },
} as const satisfies Record<string, Partial<Pose>>;

export type PoseName = keyof typeof POSES;

/** A start point, then cubic curves. The head bends by moving these points, so there is no seam. */
type Outline = readonly (readonly number[])[];

const BACK: Outline = [
  [68.2, 64, 69.8, 71.3, 71.5, 78.5],
  [72.3, 81.2, 71, 82, 68.5, 82],
  [54, 82, 40, 82, 26, 82],
];
const CREST: Outline = [
  [35, -3.6, 46, -6.5, 56, -4.6],
  [60, -3.8, 60, 1, 56, 2.2],
  [54, 2.9, 52, 4, 50, 6],
];
const OUTLINES: Record<Pose["face"], Outline> = {
  side: [
    [50.6, 10.9],
    [55.9, 26.3, 61.2, 41.6, 66.5, 57],
    ...BACK,
    [12, 82, 5, 72.5, 5.8, 60],
    [6.6, 47, 8.6, 33, 10.3, 21.5],
    [11.6, 8, 19.5, 0, 31, 0],
    [39.5, 0, 48, 0, 56.5, 0],
    [61.8, 0, 61.6, 5.6, 59, 8.2],
    [57, 10.2, 54.3, 10.9, 50.6, 10.9],
  ],
  turned: [
    [50, 6],
    [56, 13, 58.6, 26, 60.3, 38],
    [61.6, 46, 64.6, 51, 66.5, 57],
    ...BACK,
    [12, 82, 5, 72.5, 5.8, 60],
    [6.4, 52, 8, 46, 8.6, 37],
    [9.5, 14, 18, 3, 31, 2.5],
    ...CREST,
  ],
  front: [
    [50, 6],
    [56, 13, 58.4, 27, 59.5, 40],
    [60.4, 50, 63.3, 56, 63.3, 64],
    [63.3, 76, 56, 82, 46, 82],
    [38, 82, 30, 82, 22, 82],
    [12, 82, 4.7, 76, 4.7, 64],
    [4.7, 56, 7.6, 50, 8.5, 40],
    [9.6, 14, 18, 3, 31, 2.5],
    ...CREST,
  ],
};
const FOLDED_WING: Outline = [
  [51, 24],
  [43, 32, 34.5, 39, 35.6, 51],
  [37, 66, 45, 76.5, 53, 81.2],
  [54.5, 82, 56, 82, 58, 82],
  [61.5, 82, 65, 82, 68.5, 82],
  [71, 82, 72.3, 81.2, 71.5, 78.5],
  [69.8, 71.3, 68.2, 64, 66.5, 57],
  [62.6, 45, 59, 34, 55, 23.4],
  [54, 22, 52.4, 22.6, 51, 24],
];
const TAIL = "M50 66 91.7 44.3Q95.3 42.7 95.3 46.5V79Q95.3 82 92.3 82H50Z";
/** An open wing that points to the right, from the shoulder at 0, 0. */
export const WING =
  "M-12 -9C0 -14 18 -13.5 32 -9.5 38 -7.7 42 -5 42 -1.9 42 1 39.4 2.3 36.7 2.3 38.5 5.5 36 8.6 32 8.2 32.3 11.3 28.5 13 24.5 12 14 13.5 -2 14 -12 9.5Z";

const NECK = { x: 33.6, y: 42 };
const INSIDE_BEAK = "#3d0d16";
const PUPIL = "#1c0c12";

const tenth = (value: number) => Math.round(value * 10) / 10;

function turned(x: number, y: number, about: { x: number; y: number }, degrees: number) {
  const angle = (degrees * Math.PI) / 180;
  const [dx, dy] = [x - about.x, y - about.y];
  return {
    x: tenth(about.x + dx * Math.cos(angle) - dy * Math.sin(angle)),
    y: tenth(about.y + dx * Math.sin(angle) + dy * Math.cos(angle)),
  };
}

/** Above y = 30 the head turns fully; from there it fades out, and below y = 64 the body stays. */
function turnOfHead(y: number): number {
  const share = Math.min(1, Math.max(0, (64 - y) / 34));
  return share * share * (3 - 2 * share);
}

function bent(outline: Outline, degrees: number): string {
  const curves = outline.map((numbers, row) => {
    const points: number[] = [];
    for (let at = 0; at < numbers.length; at += 2) {
      const [x = 0, y = 0] = numbers.slice(at);
      const moved = turned(x, y, NECK, degrees * turnOfHead(y));
      points.push(moved.x, moved.y);
    }
    return (row ? "C" : "M") + points.join(" ");
  });
  return `${curves.join("")}Z`;
}

const pupil = (x: number, y: number, radius: number, glintX: number, glintY: number) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${PUPIL}"/><circle cx="${x + glintX}" cy="${y + glintY}" r="${radius * 0.32}" fill="#fff6e6"/>`;
const EYES = {
  open: (x: number, y: number) => pupil(x, y, 2.5, 0.8, -0.9),
  wide: (x: number, y: number) => pupil(x, y, 3.3, 1, -1.1),
  up: (x: number, y: number) => pupil(x - 0.4, y - 1, 2.5, -0.4, -1.1),
  half: (x: number, y: number) =>
    `<path d="M${x - 2.9} ${y - 0.7}L${x + 2.9} ${y + 0.8}A2.9 2.9 0 0 1 ${x - 2.9} ${y - 0.7}Z" fill="${PUPIL}"/>` +
    line(`M${x - 3.7} ${y - 1}L${x + 3.7} ${y + 1}`, PUPIL, 1.2),
  happy: (x: number, y: number) => line(`M${x - 3.2} ${y + 1.2}q3.2-4.4 6.4 0`, PUPIL, 1.6),
  shut: (x: number, y: number) => line(`M${x - 3.2} ${y}q3.2 3.2 6.4 0`, PUPIL, 1.5),
};

const CLOSED_BEAK = "M12 19.3 .9 25Q-1 26.3 .7 27.9L10 35.6Z";
const golden = (path: string, transform = "") =>
  `<path d="${path}" fill="url(#gold)" ${LIT}${transform && ` transform="${transform}"`}/>`;

/** An open beak in profile: the throat, the tongue, and both halves turned apart. */
function openBeak(open: number): string {
  const up = 15 * open;
  const down = -34 * open;
  const upper = turned(-1, 26, { x: 13, y: 27 }, up);
  const lower = turned(1, 28, { x: 13, y: 29 }, down);
  const throat = `M12 21 ${tenth(upper.x + 3)} ${tenth(upper.y + 0.8)} ${tenth(lower.x + 2)} ${tenth(lower.y - 0.8)} 11 36Q17 29 12 21Z`;
  const tongue = `M14.5 30.5Q9 28.5 ${tenth(lower.x + 4.5)} ${tenth(lower.y - 1.5)} 10 36 14.5 30.5Z`;
  return (
    `<path d="${throat}" fill="${INSIDE_BEAK}"/><path d="${tongue}" fill="#c0606a"/>` +
    golden(
      "M14 29.3Q7 27.5 .8 28 -.8 28.4 .6 29.8 5 34.5 11.5 36 15.5 33.5 14 29.3Z",
      `rotate(${tenth(down)} 13 29)`,
    ) +
    golden(
      "M12.5 17.8Q5 19.5 -1.5 25 -3 26.8 -1 27.4 7 28.6 14 27.4 15.5 21 12.5 17.8Z",
      `rotate(${tenth(up)} 13 27)`,
    )
  );
}

function beakFromFront(x: number, open: number): string {
  const tip = open ? 33 : 36.5;
  const upper = `M${x - 7} 28.5C${x - 5} 23.5 ${x + 5} 23.5 ${x + 7} 28.5 ${x + 5} 32 ${x + 2} ${tip} ${x} ${open ? 33 : 37} ${x - 2} ${tip} ${x - 5} 32 ${x - 7} 28.5Z`;
  if (!open) return golden(upper);
  return (
    `<path d="M${x - 5.5} 29.5H${x + 5.5}L${x} ${34 + open * 7}Z" fill="${INSIDE_BEAK}"/>` +
    golden(`M${x - 3.8} ${30.5 + open * 4}h7.6L${x} ${36 + open * 7}Z`) +
    golden(upper)
  );
}

const leg = (x: number, slant = 1.8, height = 15) => `M${x} 79h5.6l${-slant} ${height + 1}h-5.6Z`;
const FEET = "M14.5 100V99a4.8 4.8 0 0 1 4.8-4.8H56a4.8 4.8 0 0 1 4.8 4.8v1Z";
const path = (d: string) => `<path d="${d}"/>`;
const LEGS = {
  stand: path(leg(28)) + path(leg(46)) + path(FEET),
  jump:
    group(path(leg(28, 2, 10)) + path("M13 95.5a4.5 4.5 0 0 1 4.5-5H32v5Z"), "rotate(14 30 82)") +
    group(path(leg(46, 2, 10)) + path("M31 95.5a4.5 4.5 0 0 1 4.5-5H50v5Z"), "rotate(-14 48 82)"),
  sit: path("M8 82.2V81a4.6 4.6 0 0 1 4.6-4.6H36v5.8Z"),
  none: "",
};

/** Her whole outline at rest, the brand's mark: a gap tells the beak from the head. */
export const OUTLINE =
  `${bent(OUTLINES.side, 0)}${TAIL}M9 20.8 .9 25Q-1 26.3 .7 27.9L7.3 33.3Z` +
  leg(28) +
  leg(46) +
  FEET;

const openWing = ([angle, reach]: Wing, x: number, y: number, attributes: string) =>
  group(
    `<path d="${WING}" ${attributes}/>`,
    `translate(${x} ${y}) rotate(${180 + angle}) scale(${reach} ${-reach})`,
  );

/** What lies over the body on our side: an open wing with its shadow, or folded ones. */
function nearWing({ face, head, wing }: Pose, ink: Ink, clip: string): string {
  const fill = `fill="url(#${ink}-wing)" ${LIT}`;
  const deep = INKS[ink][0];
  if (wing) {
    const shadow = `fill="${deep}" opacity=".42" filter="url(#soft)" mask="url(#shoulder)"`;
    return (
      `<g clip-path="url(#${clip})">${openWing(wing, 47, 56.5, shadow)}</g>` +
      openWing(wing, 48, 54, `${fill} mask="url(#shoulder)"`)
    );
  }
  if (face === "front") {
    return (
      `<path d="M9 44C1 53-2 66 3 77 10 75 15 60 14.5 47Z" ${fill}/>` +
      `<path d="M59 44C67 53 70 66 65 77 58 75 53 60 53.5 47Z" ${fill}/>`
    );
  }
  const folded = bent(FOLDED_WING, head);
  const shadow = `<path d="${folded}" transform="translate(-2.8 1)" fill="${deep}" opacity=".5" filter="url(#soft)"/>`;
  return `<g clip-path="url(#${clip})">${shadow}</g><path d="${folded}" ${fill}/>`;
}

/** Where the eyes are, and the middle of the beak. */
const FACES = {
  side: { eyes: [25.2], y: 23.3, beak: 0 },
  turned: { eyes: [15.5, 36], y: 24, beak: 25.5 },
  front: { eyes: [22.5, 45.5], y: 24.5, beak: 34 },
};

function faceOf({ face, beak, eye, brow }: Pose, ink: Ink): string {
  const { eyes, y, beak: middle } = FACES[face];
  const brows = eyes.map((x, index) => {
    if (!brow) return "";
    const side = index ? 1 : -1;
    const outer = tenth(17.5 - (brow > 0 ? 3 : 1.6) * brow);
    const inner = tenth(17.5 + (brow > 0 ? 2.2 : 1.4) * brow);
    return line(`M${x - 3.6 * side} ${outer}L${x + 3.4 * side} ${inner}`, INKS[ink][0], 1.5);
  });
  const fromSide = beak ? openBeak(beak) : "";
  return (
    (face === "side" ? fromSide : beakFromFront(middle, beak)) +
    eyes.map((x) => EYES[eye](x, y)).join("") +
    brows.join("")
  );
}

/** A bird 100 units tall that looks to the left: feet on y = 100, middle at x = 42. */
export function songbird(name: PoseName, ink: Ink = "wine", changes: Partial<Pose> = {}): string {
  const pose: Pose = { ...CALM, ...POSES[name], ...changes };
  const { face, head, beak, far, legs, lean, wears, holds, wing } = pose;
  const outline = bent(OUTLINES[face], head);
  const clip = `body-${face}${head}`.replace(".", "-");
  const turn = `rotate(${head} ${NECK.x} ${NECK.y})`;
  const near = nearWing(pose, ink, clip);
  const standing = face === "front" ? group(LEGS[legs], "translate(-3.5 0)") : LEGS[legs];
  const golds = (inner: string) => `<g fill="url(#gold)" ${LIT}>${inner}</g>`;

  const backToFront = [
    face !== "front" && `<path d="${TAIL}" fill="url(#${ink})" filter="url(#lit-body)"/>`,
    far && openWing(far, 24, 50, `fill="${mix(INKS[ink][2], INKS[ink][1], 0.3)}" ${LIT}`),
    legs !== "sit" && golds(standing),
    face === "side" && !beak && group(golden(CLOSED_BEAK), turn),
    `<path d="${outline}" fill="url(#${ink}-body)" filter="url(#lit-body)"/>`,
    !wing && near,
    group(faceOf(pose, ink) + wears, turn),
    legs === "sit" && golds(LEGS.sit),
    holds,
    wing && near,
  ];
  const drawing = pose.only === "wing" ? near : backToFront.filter(Boolean).join("");
  return (
    `<defs><clipPath id="${clip}"><path d="${outline}"/></clipPath></defs>` +
    group(drawing, `translate(0 ${legs === "sit" ? 18 : 0}) rotate(${lean} 40 98)`)
  );
}

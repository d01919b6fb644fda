/*
 * Builds awards and festive decoration as strings of SVG. A later string is painted over an
 * earlier one, so the order of each sum is the order of the layers. Compound pictures reuse simple
 * ones: the rosette sets a seal and a star on its ribbons, and the medal takes a drawing for its
 * face. Wings, branches and beads repeat one piece by turning, mirroring or moving it.
 */
import { fillOf } from "../inks";
import {
  around,
  at,
  box,
  type Colour,
  corners,
  disc,
  flat,
  group,
  LIT,
  LIT_LINE,
  line,
  on,
  rounded,
  shape,
} from "../shapes";
import { WING } from "../songbird";
import { star } from "./signs";

/** A medal on two ribbons; its face may have an ink of its own. */
export const medal = (inner = star("paper"), face?: Colour) =>
  shape("M24 6H46L56 42H38Z", "wine") +
  shape("M76 6H54L44 42H62Z", "blue") +
  disc(50, 64, 30, "gold") +
  (face ? flat(50, 64, 24, face) : "") +
  on(inner, 50, 64, 0.46);
export const shield = (ink: Colour, inner = "") =>
  shape("M50 7C62 15 74 18 86 18 88 54 78 78 50 93 22 78 12 54 14 18 26 18 38 15 50 7Z", ink) +
  inner;
export const cup = (ink: Colour = "gold") =>
  line("M26 24H12C12 46 22 50 32 52M74 24H88C88 46 78 50 68 52", ink, 7.5, LIT_LINE) +
  shape("M24 12H76C76 46 66 60 50 62 34 60 24 46 24 12Z", ink) +
  box(44, 58, 12, 18, 3, ink) +
  box(28, 76, 44, 13, 6, "wine");
export const seal = (ink: Colour = "wine") =>
  rounded(corners(12, 40, { turn: 0, inner: 35 }), ink, 6) +
  '<circle cx="50" cy="50" r="27" fill="none" stroke="#fff0d2" stroke-opacity=".35" stroke-width="3"/>';
export const rosette = () =>
  shape("M30 54 22 92 37 84 48 94 50 60ZM70 54 78 92 63 84 52 94 50 60Z") +
  on(seal("gold"), 50, 40, 0.86) +
  on(star("paper"), 50, 40, 0.42);
export const crown = (ink: Colour = "gold") =>
  rounded(["18 74", "12 34", "33 50", "50 22", "67 50", "88 34", "82 74"], ink, 7) +
  disc(50, 62, 6, "wine");
/**
 * The rounding adds half its width outside the corners, so they are pulled in by that much: radius
 * 40 with roundness 10 places them at 35.
 */
export const hexagon = (radius: number, ink: Colour, roundness: number) =>
  rounded(corners(6, radius - roundness / 2, { y: 52 }), ink, roundness);

/** A pair of wings behind something. */
export const wings = (ink: Colour = "gold") => {
  // The left wing is the right one mirrored: -34 degrees becomes 180 + 34 = 214, and the negative
  // y scale keeps the same edge on top.
  const wing = `<path d="${WING}" fill="${fillOf(ink)}" ${LIT}/>`;
  return (
    group(wing, "translate(64 52) rotate(-34) scale(.96)") +
    group(wing, "translate(36 52) rotate(214) scale(.96 -.96)")
  );
};
/** Two branches around the middle. */
export const laurel = (ink: Colour = "gold", leaves = 7, radius = 41) =>
  [-1, 1]
    .flatMap((side) =>
      Array.from({ length: leaves }, (_, index) => {
        // Both branches start 16 degrees from the bottom and end 128 from it, which leaves the top
        // open. On the right, that is from 74 to -38 degrees. A single leaf would divide 0 by 0
        // and write NaN, so a branch needs at least 2.
        const degrees = 90 - side * (16 + (index * 112) / (leaves - 1));
        const leaf = `<path d="M-9 0C-5 -6 5 -6 10 0 5 6 -5 6 -9 0Z" fill="${fillOf(ink)}" ${LIT}/>`;
        const place = around(50, 50, radius, degrees);
        // The tilt of 62 changes sign with the side, so the branches mirror each other: the first
        // leaves are turned by 12 and by 168 degrees.
        return group(leaf, `translate(${place}) rotate(${(degrees - side * 62).toFixed(0)})`);
      }),
    )
    .join("");

/** Beads on a ring, from the top on. */
export const beads = (inks: Colour[], { radius = 33, size = 5.6, turn = 0 }) =>
  inks
    .map((ink, index) => {
      // Angle 0 points right, so 90 is taken off to begin at the top. Four beads without a turn
      // lie at -90, 0, 90 and 180.
      const place = around(50, 50, radius, turn - 90 + (index * 360) / inks.length);
      return group(disc(0, 0, size, ink), `translate(${place})`);
    })
    .join("");

const CONFETTI = [
  [14, 18, "wine", 20],
  [32, 10, "gold", -30],
  [24, 36, "teal", 60],
  [42, 30, "blue", 10],
  [10, 44, "gold", 0],
  [62, 12, "teal", 40],
  [84, 16, "wine", -20],
  [74, 32, "gold", 15],
  [92, 40, "blue", 70],
  [58, 40, "wine", -50],
  [12, 70, "teal", -15],
  [30, 60, "wine", 45],
  [22, 88, "gold", 30],
  [42, 78, "blue", -40],
  [44, 58, "gold", 80],
  [62, 62, "gold", 20],
  [82, 58, "teal", -60],
  [72, 80, "wine", 10],
  [90, 84, "gold", 50],
  [58, 90, "teal", -10],
] as const;
export const confetti = () =>
  CONFETTI.map(([x, y, ink, turn], index) => {
    // Indexes 0, 3, 6 and so on become discs, the others strips. A row inserted into CONFETTI
    // therefore changes the form of rows after it.
    const scrap = index % 3 ? box(-4.5, -2.6, 9, 5.2, 1.6, ink) : disc(0, 0, 3.2, ink);
    return group(scrap, at(x, y, 1, turn));
  }).join("");

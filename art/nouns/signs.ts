/*
 * Draws symbols for actions and marks, many of them as one thick stroke. Each is laid out on the
 * full canvas, so that `badge` or `on` can shrink it onto another drawing. A stroke grows to both
 * sides of its path, so a larger `width` also makes the sign reach further out.
 */
import {
  box,
  type Colour,
  corners,
  disc,
  group,
  LIT_LINE,
  line,
  on,
  rounded,
  shape,
} from "../shapes";

export const tick = (ink: Colour = "teal", width = 13) =>
  line("M24 53 43 71 77 32", ink, width, LIT_LINE);
export const cross = (ink: Colour = "wine", width = 13) =>
  line("M28 28 72 72M72 28 28 72", ink, width, LIT_LINE);
export const plus = (ink: Colour = "wine", width = 13) =>
  line("M50 22V78M22 50H78", ink, width, LIT_LINE);
/**
 * A level line's box has no height, so a filter region in percentages of that box would be empty.
 * That is why light.ts gives `lit-line` the whole canvas.
 */
export const minus = (ink: Colour = "wine", width = 13) => line("M22 50H78", ink, width, LIT_LINE);

/** Points to the right, or where its turn says. */
export const arrow = (ink: Colour = "wine", turn = 0, width = 12) =>
  group(line("M18 50H80M57 26 81 50 57 74", ink, width, LIT_LINE), `rotate(${turn} 50 50)`);
/**
 * The arc runs anticlockwise the long way round, from 74, 30 to 82, 54. The head is painted over
 * its start, so the arrow reads clockwise.
 */
export const again = (ink: Colour = "wine") =>
  line("M74 30A32 32 0 1 0 82 54", ink, 11, LIT_LINE) + shape("M84 12V40H56Z", ink);
export const back = () =>
  line("M36 36H60A20 20 0 0 1 60 78H34", "wine", 11, LIT_LINE) + shape("M42 14V58L14 36Z");

export const play = (ink: Colour = "wine") => rounded(["34 24", "76 50", "34 76"], ink, 12);
export const pause = (ink: Colour = "wine") =>
  box(25, 20, 18, 60, 7, ink) + box(57, 20, 18, 60, 7, ink);
/**
 * The centres are 29 apart: the default radius leaves 9 between the discs, and at 14.5 they would
 * touch.
 */
export const dots = (ink: Colour = "wine", radius = 10) =>
  [21, 50, 79].map((x) => disc(x, 50, radius, ink)).join("");
export const question = () =>
  line("M33 34C33 14 68 14 68 36 68 52 50 50 50 64", "wine", 13, LIT_LINE) + disc(50, 83, 8);
export const exclaim = (ink: Colour = "wine") => line("M50 18V56", ink, 15) + disc(50, 80, 9, ink);
/**
 * The second mark is the first one moved 40 to the right, so a change to one belongs in both.
 */
export const quotes = () =>
  shape(
    "M44 30C34 33 32 40 32 44A13 13 0 1 1 17 57C17 38 26 24 42 20ZM84 30C74 33 72 40 72 44A13 13 0 1 1 57 57C57 38 66 24 82 20Z",
  );
/**
 * The stroke starts and ends at the crossing, 50, 50, and takes the left loop first.
 */
export const infinity = () =>
  line(
    "M50 50C41 36 34 31 28 31A19 19 0 0 0 28 69C34 69 41 64 50 50 59 36 66 31 72 31A19 19 0 0 1 72 69C66 69 59 64 50 50",
    "violet",
    11,
    LIT_LINE,
  );

export const star = (ink: Colour = "gold") => rounded(corners(5, 36, { y: 54, inner: 17 }), ink, 9);
export const heart = (ink: Colour = "wine") =>
  shape("M50 84C22 64 10 50 12 34 14 16 38 12 50 31 62 12 86 16 88 34 90 50 78 64 50 84Z", ink);
export const outlineHeart = () =>
  line(
    "M50 80C24 62 14 50 16 36 18 20 40 17 50 34 60 17 82 20 84 36 86 50 76 62 50 80Z",
    "wine",
    8,
    LIT_LINE,
  );

/** A sign, or any drawing, on a disc. */
export const badge = (drawing: string, ink: Colour = "wine", scale = 0.6) =>
  disc(50, 50, 44, ink) + on(drawing, 50, 50, scale);

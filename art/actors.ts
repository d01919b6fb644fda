/**
 * Who and what stands in a picture. Actors are given from back to front; x is their middle and the
 * next number their height, in hundredths of the canvas's height. They learn from their canvas where
 * its floor is.
 */
import type { Hex, Ink } from "./inks";
import { word } from "./letters";
import * as n from "./nouns";
import type { PieceName } from "./pieces";
import { at, box, disc, group, line, on, shape } from "./shapes";
import { type Pose, type PoseName, songbird } from "./songbird";

export type Actor = (floor: number) => string;

export const shadow = (x: number, y: number, width: number) =>
  `<ellipse cx="${x}" cy="${y}" rx="${(width / 2).toFixed(1)}" ry="${Math.max(1.6, width * 0.07).toFixed(1)}" fill="url(#floor)"/>`;

interface Placing {
  /** How far above the floor. */
  up?: number;
  turn?: number;
  /** Mirrored; the songbird then looks to the right. */
  flip?: boolean;
}

/** The songbird in a pose, or with what a pose may say. */
export const she =
  (
    pose: PoseName,
    x: number,
    height: number,
    { ink = "wine", flip = false, up = 0, turn = 0, ...changes }: SongbirdOptions = {},
  ): Actor =>
  (floor) => {
    const scale = height / 100;
    const feet = x + (flip ? 1 : -1) * 4 * scale;
    const hasShadow = up <= 12 && !changes.only;
    return (
      (hasShadow ? shadow(feet, floor - 0.4, 58 * scale * (1 - up / 30)) : "") +
      group(
        songbird(pose, ink, changes),
        `${at(x, floor - up, scale, turn, flip)} translate(-42 -100)`,
      )
    );
  };

type SongbirdOptions = Placing & { ink?: Ink } & Partial<Pose>;

/** Several who face us, by where they stand. */
export const crowd =
  (inks: Record<number, Ink>, height: number, options: SongbirdOptions = {}): Actor =>
  (floor) =>
    Object.entries(inks)
      .map(([x, ink]) => she("front", Number(x), height, { ...options, ink })(floor))
      .join("");

interface ThingOptions extends Placing {
  /** Floats, without a shadow on the floor; whatever is well above it does so by itself. */
  air?: boolean;
  /** How wide its shadow is. */
  width?: number;
}

const standing =
  (drawing: string, x: number, width: number, options: ThingOptions): Actor =>
  (floor) => {
    const { up = 0, turn = 0, flip = false, air = up > 6 } = options;
    return (
      (air ? "" : shadow(x, floor - 0.2, options.width ?? width)) +
      group(drawing, at(x, floor - up, 1, turn, flip))
    );
  };

/** A packaged piece. */
export const prop = (name: PieceName, x: number, height: number, options: ThingOptions = {}) =>
  standing(
    `<image href="piece:${name}" x="${-2 * height}" y="${-height}" width="${4 * height}" height="${height}" preserveAspectRatio="xMidYMax meet"/>`,
    x,
    height * 0.86,
    options,
  );

/** A drawn noun. */
export const drawn = (noun: string, x: number, height: number, options: ThingOptions = {}) =>
  standing(
    `<g transform="scale(${height / 100}) translate(-50 -92)">${noun}</g>`,
    x,
    height * 0.8,
    options,
  );

/** A speech bubble: up to three letters, or three dots. */
export const says =
  (text: string, x: number, width: number, { up = 52, flip = false } = {}): Actor =>
  (floor) =>
    group(
      group(n.bubble(), flip ? "translate(100 0) scale(-1 1)" : "") +
        (text
          ? word(text, 50, 54, Math.min(34, 74 / text.length))
          : on(n.dots("gold", 9), 50, 42, 0.8)),
      `translate(${x - width / 2} ${floor - up - width * 0.8}) scale(${width / 100})`,
    );

/** A table; whoever comes before it stands behind it. */
export const table =
  (x: number, width: number, height = 26, ink: Ink = "bronze"): Actor =>
  (floor) =>
    shadow(x, floor - 0.2, width * 0.9) +
    box(x - width / 2 + 5, floor - height + 3, 5, height - 3, 2, ink) +
    box(x + width / 2 - 10, floor - height + 3, 5, height - 3, 2, ink) +
    box(x - width / 2, floor - height, width, 7, 3.5, ink);

const hat = (name: PieceName, x: number, y: number, width: number, turn: number) =>
  `<image href="piece:${name}" x="${x - width / 2}" y="${y - width}" width="${width}" height="${width}" preserveAspectRatio="xMidYMax meet" transform="rotate(${turn} ${x} ${y})"/>`;

const glasses = (ink: Hex) =>
  `<circle cx="24.5" cy="23.5" r="7" fill="#fffaf0" fill-opacity=".1" stroke="${ink}" stroke-width="2.4"/>` +
  line("M31.5 22 50 17", ink, 2.2);

/** What she `wears` on her head. */
export const HATS = {
  scholar: hat("cap", 33, 17, 48, -4),
  crown: hat("crown", 32, 5, 32, -3),
  rescuer: on(n.rescueHelmet(), 31, -6, 0.56, -3),
  builder: on(n.helmet("blue"), 31, -6, 0.56, -3),
  chef:
    shape("M14 -2C0 -6 2 -24 16 -22 18 -34 42 -35 45 -23 60 -25 62 -5 49 -2Z", "paper") +
    box(13, -6, 37, 13, 4, "paper"),
  captain:
    shape("M8 -2C-2 -14 12 -20 32 -20 52 -20 64 -13 54 -2Z", "paper") +
    box(10, -4, 43, 10, 4, "blue") +
    shape("M14 3Q0 4 -2 11 12 14 27 5Z", "plum") +
    disc(25, -6, 5, "gold"),
  pilot:
    shape("M9 -2C0 -13 12 -19 32 -18 52 -17 62 -11 53 -2Z", "blue") +
    box(11, -4, 41, 9, 4, "plum") +
    shape("M14 2Q0 3 -2 10 12 13 27 4Z", "plum") +
    shape("M14 -11 25 -7 36 -11 29 -4H21Z", "gold"),
  headset:
    line("M34 -4C46 -4 51 6 47 22", "plum", 4.5) +
    disc(46, 25, 8, "gold") +
    line("M44 32Q34 42 14 38", "plum", 2.6) +
    disc(13, 38, 3.2, "plum"),
  glasses: glasses("#d8a951"),
  darkGlasses: glasses("#50303f"),
};

/** What she `holds` before her breast. */
export const TIE =
  shape("M10 42H20L17.5 47 21 66 15 73 9 66 12.5 47Z", "blue") +
  shape("M5 37 15 44 8 50ZM26 37 15 44 23 50Z", "paper");
/** A noun between her wings, for the poses read and hold. */
export const held = (noun: string, size = 40, x = 4, y = 58) => on(noun, x, y, size / 100);
export const heldPiece = (name: PieceName, size: number, x: number, y = 58, turn = 0) =>
  `<image href="piece:${name}" x="${x - size / 2}" y="${y - size / 2}" width="${size}" height="${size}" transform="rotate(${turn} ${x} ${y})"/>`;

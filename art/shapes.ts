/** The few strokes that everything is drawn with, on a canvas of 100 units. */
import { fillOf, type Hex, type Ink, strokeOf } from "./inks";

export type Colour = Ink | Hex;

/** Attributes that put a shape, or a line, under the lamp. */
export const LIT = 'filter="url(#lit)"';
export const LIT_LINE = 'filter="url(#lit-line)"';

const tidy = (value: number) => Math.round(value * 100) / 100;

export const group = (inner: string, transform: string) =>
  `<g transform="${transform}">${inner}</g>`;

/** A transform that puts the origin somewhere, turned, larger or mirrored. */
export function at(x: number, y: number, scale = 1, turn = 0, isMirrored = false): string {
  const turned = turn ? ` rotate(${tidy(turn)})` : "";
  const scaled =
    scale !== 1 || isMirrored ? ` scale(${tidy(isMirrored ? -scale : scale)} ${tidy(scale)})` : "";
  return `translate(${tidy(x)} ${tidy(y)})${turned}${scaled}`;
}

/** Puts a drawing smaller, turned or elsewhere: x and y say where its middle goes. */
export const on = (drawing: string, x = 50, y = 50, scale = 1, turn = 0) =>
  group(group(drawing, "translate(-50 -50)"), at(x, y, scale, turn));

export const shape = (path: string, colour: Colour = "wine", more = "") =>
  `<path d="${path}" fill="${fillOf(colour)}" ${LIT} ${more}/>`;

export const box = (
  x: number,
  y: number,
  width: number,
  height: number,
  radius: number,
  colour: Colour = "wine",
) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" fill="${fillOf(colour)}" ${LIT}/>`;

export const disc = (x: number, y: number, radius: number, colour: Colour = "wine") =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fillOf(colour)}" ${LIT}/>`;

/** A disc that the lamp leaves alone: the flat middle of something lit. */
export const flat = (x: number, y: number, radius: number, colour: Colour) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fillOf(colour)}"/>`;

export const line = (path: string, colour: Colour = "wine", width = 8, more = "") =>
  `<path d="${path}" fill="none" stroke="${strokeOf(colour)}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`;

export const ring = (x: number, y: number, radius: number, colour: Colour = "wine", width = 8) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="none" stroke="${strokeOf(colour)}" stroke-width="${width}" ${LIT_LINE}/>`;

/** A shape with straight sides and round corners. */
export const rounded = (points: string[], colour: Colour, roundness: number) =>
  `<path d="M${points.join("L")}Z" fill="${fillOf(colour)}" stroke="${fillOf(colour)}" stroke-width="${roundness}" stroke-linejoin="round" ${LIT}/>`;

/** A point on a circle, in degrees: 0 is right, 90 down. */
export function around(x: number, y: number, radius: number, degrees: number): string {
  const angle = (degrees * Math.PI) / 180;
  return `${(x + radius * Math.cos(angle)).toFixed(1)} ${(y + radius * Math.sin(angle)).toFixed(1)}`;
}

/** The corners of a regular shape, from `turn` on; with `inner` those of a star. */
export function corners(
  count: number,
  radius: number,
  { x = 50, y = 50, turn = -90, inner = 0 } = {},
): string[] {
  const points = inner ? count * 2 : count;
  return Array.from({ length: points }, (_, index) =>
    around(x, y, inner && index % 2 ? inner : radius, turn + (index * 360) / points),
  );
}

/** The resting form of a lit drawing. */
export const muted = (drawing: string) => `<g filter="url(#muted)">${drawing}</g>`;

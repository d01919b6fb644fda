/** The kinds of pictures: who stands where, in what light, and on what ground. */
import { type Actor, shadow } from "./actors";
import { DARK_WINE, type Hex, HUES, type Hue, INKS, type Ink, mix } from "./inks";
import { word } from "./letters";
import * as n from "./nouns";
import type { PieceName } from "./pieces";
import { box, type Colour, disc, flat, group, muted, on } from "./shapes";

/** A picture as an SVG without its frame and definitions; `piece:name` stands for a packaged piece. */
export interface Drawing {
  svg: string;
  /** Width and height in the drawing's own units. */
  canvas: readonly [number, number];
  /** How far the drawing goes on beyond its canvas, so that the lamp doesn't shade the cut. */
  bleed?: number;
  /** The same for a landscape file. */
  wide?: Drawing;
}

/** Drawings that lie exactly over each other, by the end of their files' names. */
export interface Stack {
  layers: Record<string, Drawing>;
}

export type Picture = Drawing | Stack | (Drawing & Stack);

/** Pictures by their paths, without the ends that only tell their sizes. A mere noun is an icon. */
export type Pictures = Record<string, Picture | string>;

export const under = (folder: string, pictures: Pictures): Pictures =>
  Object.fromEntries(
    Object.entries(pictures).map(([name, picture]) => [`${folder}/${name}`, picture]),
  );

/* Icons: one noun, or a few, on a clear square */

export const icon = (svg: string): Drawing => ({ svg, canvas: [100, 100] });

/** The parts of one picture: `layers({ base, move, glow })`. */
export const layers = (parts: Record<string, string | Drawing>): Stack => ({
  layers: Object.fromEntries(
    Object.entries(parts).map(([layer, part]) => [
      layer,
      typeof part === "string" ? icon(part) : part,
    ]),
  ),
});

/** A still icon that also exists in layers. */
export const withLayers = (svg: string, parts: Record<string, string>): Drawing & Stack => ({
  ...icon(svg),
  ...layers(parts),
});

/** An icon muted at rest and in full colour when it is chosen, which may open it, too. */
export const pair = (noun: string, { chosen = noun, atRest = "idle" } = {}): Stack =>
  layers({ [atRest]: muted(noun), active: chosen });

/** A packaged piece inside an icon. */
export const piece = (name: PieceName, x = 50, y = 50, size = 88) =>
  `<image href="piece:${name}" x="${x - size / 2}" y="${y - size / 2}" width="${size}" height="${size}"/>`;

/* Stages */

const cast = (actors: Actor[], floor: number) => actors.map((actor) => actor(floor)).join("");

/** Actors on a clear square. */
export const figure = (...actors: Actor[]): Drawing =>
  icon(group(cast(actors, 93), "translate(3 5.5) scale(.94)"));

interface StageOptions {
  width: number;
  floor: number;
  /** Where the lamp hangs. */
  lamp?: number;
  isNight?: boolean;
}

const NIGHT = { far: "#140a10", near: "#4a1c2a", glow: "#f6dfa4", beam: 0.5, pool: [0.55, 0.22] };
const DAY = { glow: "#fffaf0", beam: 0.95, pool: [1, 0.8] };

/** A stage that fills its canvas: warm light from above, a floor, the trainer's hue behind. */
export function stage(
  hue: Hue,
  { width, floor, lamp = width * 0.56, isNight = false }: StageOptions,
  actors: Actor[],
): Drawing {
  const { near, far, own } = HUES[hue];
  const light = isNight ? NIGHT : { ...DAY, near, far: mix(far, own, 0.13) };
  const id = isNight ? "night" : `day-${hue}`;
  const [middle, half] = light.pool;
  const glow = (offset: number, opacity = 0) =>
    `<stop offset="${offset}" stop-color="${light.glow}" stop-opacity="${opacity}"/>`;
  return {
    canvas: [width, 100],
    bleed: 7,
    svg: `<defs><linearGradient id="${id}" x2="0" y2="1"><stop stop-color="${light.far}"/><stop offset=".82" stop-color="${light.near}"/></linearGradient>
<linearGradient id="${id}-beam" x2="0" y2="1">${glow(0, light.beam)}${glow(0.95)}</linearGradient>
<radialGradient id="${id}-pool">${glow(0, middle)}${glow(0.6, half)}${glow(1)}</radialGradient></defs>
<path d="M-9-9H${width + 9}V109H-9Z" fill="url(#${id})"/>
<path d="M${lamp - 9}-14H${lamp + 9}L${lamp + width * 0.4} 100H${lamp - width * 0.4}Z" fill="url(#${id}-beam)" filter="url(#soft)"/>
<ellipse cx="${lamp}" cy="${floor + 1}" rx="${width * 0.46}" ry="17" fill="url(#${id}-pool)"/>${cast(actors, floor)}`,
  };
}

/** A cover or a scene, 8:5, by day or by night. */
export const cover = (hue: Hue, ...actors: Actor[]) =>
  stage(hue, { width: 160, floor: 90 }, actors);
export const night = (hue: Hue, ...actors: Actor[]) =>
  stage(hue, { width: 160, floor: 90, isNight: true }, actors);

/** A bust: a square whose stage grows sideways for landscape files. The floor lies below the frame. */
export function portrait(hue: Hue, ...actors: Actor[]): Drawing {
  const onStage = (width: number) => {
    const inTheMiddle = actors.map(
      (actor): Actor =>
        (floor) =>
          group(actor(floor), `translate(${(width - 100) / 2} 0)`),
    );
    return stage(hue, { width, floor: 126, lamp: width / 2 }, inTheMiddle);
  };
  return { ...onStage(100), wide: onStage(160) };
}

/** A small round portrait with a sign beside it. */
export const avatar = (actor: Actor, sign: string): Drawing =>
  icon(
    `<clipPath id="face"><circle cx="48" cy="52" r="40"/></clipPath>${disc(48, 52, 45, "gold")}<g clip-path="url(#face)"><path d="M0 0H100V100H0Z" fill="#fbf1e3"/>${actor(92)}</g>${sign}`,
  );

/* Honours */

/** A gold ring with a trainer's hue in it, her act in the ring, and the number on a ribbon. */
export function award(hue: Hue, number: number | string, ...actors: Actor[]): Drawing {
  const { near, far, own } = HUES[hue];
  const id = `enamel-${hue}`;
  const ribbon = number
    ? `<path d="M11 81H29V96H11L16.5 88.5ZM89 81H71V96H89L83.5 88.5Z" fill="#5e1a28"/><path d="M23 89H29V96ZM77 89H71V96Z" fill="#2c0b16"/>${box(23, 76.5, 54, 15.5, 3.5)}${word(String(number), 50, 88.6, 8.8, "#fff0c8")}`
    : "";
  return icon(
    `<defs><radialGradient id="${id}" cx=".5" cy=".16" r="1"><stop stop-color="#fffdf6"/><stop offset=".4" stop-color="${near}"/><stop offset="1" stop-color="${mix(far, own, 0.3)}"/></radialGradient></defs>
${shadow(50, 94.5, 62)}${disc(50, 51, 43, "gold")}<circle cx="50" cy="51" r="37.5" fill="url(#${id})" stroke="#a9742a" stroke-opacity=".55" stroke-width=".8"/>
${shadow(50, 79, 56)}${cast(actors, 79.5)}${ribbon}`,
  );
}

interface LevelOptions {
  face?: Hex;
  ink?: Hex;
  behind?: string;
  above?: string;
}

/** A hexagonal medal: a rim of metal, a face of enamel, and its number, or a lock without one. */
export const level = (number: number | null, metal: Ink, options: LevelOptions = {}): Drawing => {
  const { face = "#f6ecd9", ink = DARK_WINE, behind = "", above = "" } = options;
  const groove = mix(INKS[metal][1], INKS[metal][2], 0.45);
  return icon(
    behind +
      n.hexagon(45, metal, 9) +
      n.hexagon(34.5, groove, 7) +
      n.hexagon(31, face, 6) +
      (number ? word(String(number), 50, 68, 32, ink) : on(n.lock("silver"), 50, 51, 0.4)) +
      above,
  );
};

/** A round medal. */
export const medal = (
  metal: Ink,
  face: Colour,
  inner: string,
  { behind = "", above = "" } = {},
): Drawing =>
  icon(behind + disc(50, 52, 38, metal) + flat(50, 52, 30, face) + on(inner, 50, 52, 0.5) + above);

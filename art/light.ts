/** What drawings refer to by `url(#name)`: the inks as lit fills, the one lamp, blurs and glows. */
import { INKS, type Ink, mix } from "./inks";

/** Colours from one corner to the other; each is an ink's step, or a share of the way between two. */
function gradient(id: string, line: string, colours: readonly string[]): string {
  const stops = colours.map((colour, index) => {
    const offset = index / (colours.length - 1);
    return `<stop${offset ? ` offset="${offset}"` : ""} stop-color="${colour}"/>`;
  });
  return `<linearGradient id="${id}" ${line}>${stops.join("")}</linearGradient>`;
}

/** An ink as a fill, lit from the upper right; and as a songbird's body and wing. */
function inkFills(ink: Ink): Record<string, string> {
  const [, dark, base, light] = INKS[ink];
  const towards = (end: typeof dark | typeof light, share: number) => mix(base, end, share);
  return {
    [ink]: gradient(ink, 'x1=".72" y1="0" x2=".2" y2="1"', [
      towards(light, 0.72),
      base,
      towards(dark, 0.62),
    ]),
    [`${ink}-body`]: gradient(`${ink}-body`, 'x1="0" y1=".5" x2="1" y2=".15"', [
      towards(dark, 0.7),
      base,
      towards(light, 0.75),
    ]),
    [`${ink}-wing`]: gradient(`${ink}-wing`, 'x1=".25" y1="0" x2=".8" y2="1"', [
      towards(light, 0.25),
      towards(light, 0.8),
      towards(light, 0.3),
    ]),
  };
}

const AROUND = 'x="-12%" y="-12%" width="124%" height="124%"';
/** A straight line has no height that a region could grow from, so it gets the whole canvas. */
const WHOLE_CANVAS = 'filterUnits="userSpaceOnUse" x="-10" y="-10" width="120" height="120"';

/** The lamp: a soft shade on the lower left edge and warm light on the upper right one. */
const lamp = (id: string, reach: number, shade: number, light: number, region = AROUND) =>
  `<filter id="${id}" ${region} color-interpolation-filters="sRGB">
<feGaussianBlur in="SourceAlpha" stdDeviation="${reach}" result="soft"/>
<feOffset in="soft" dx="${reach * 0.75}" dy="${-reach * 1.05}" result="up"/>
<feFlood flood-color="#2c0b16" flood-opacity="${shade}"/><feComposite in2="up" operator="out"/>
<feComposite in2="SourceGraphic" operator="atop" result="shaded"/>
<feOffset in="soft" dx="${-reach * 0.5}" dy="${reach * 0.8}" result="down"/>
<feFlood flood-color="#fff0d2" flood-opacity="${light}"/><feComposite in2="down" operator="out"/>
<feComposite in2="shaded" operator="atop"/></filter>`;

const blur = (id: string, reach: number, margin: number) =>
  `<filter id="${id}" x="-${margin}%" y="-${margin}%" width="${100 + 2 * margin}%" height="${100 + 2 * margin}%"><feGaussianBlur stdDeviation="${reach}"/></filter>`;

const DEFINITIONS: Record<string, string> = {
  ...Object.assign({}, ...Object.keys(INKS).map((ink) => inkFills(ink as Ink))),
  lit: lamp("lit", 1.3, 0.46, 0.34),
  "lit-line": lamp("lit-line", 1.3, 0.46, 0.34, WHOLE_CANVAS),
  "lit-body": lamp("lit-body", 3, 0.6, 0.2),
  soft: blur("soft", 2.2, 40),
  softest: blur("softest", 5, 60),
  muted:
    '<filter id="muted"><feColorMatrix values=".5 .3 .08 0 .16 .2 .56 .08 0 .13 .17 .3 .32 0 .11 0 0 0 .66 0"/></filter>',
  floor:
    '<radialGradient id="floor"><stop stop-color="#2c0b16" stop-opacity=".44"/><stop offset=".55" stop-color="#2c0b16" stop-opacity=".2"/><stop offset="1" stop-color="#2c0b16" stop-opacity="0"/></radialGradient>',
  halo: '<radialGradient id="halo"><stop stop-color="#fff3d0"/><stop offset=".45" stop-color="#f6dfa4" stop-opacity=".72"/><stop offset="1" stop-color="#f0c66e" stop-opacity="0"/></radialGradient>',
  // Where a wing grows out of the shoulder, it fades in.
  shoulder:
    '<mask id="shoulder" maskUnits="userSpaceOnUse" x="-20" y="-24" width="74" height="48"><linearGradient id="shoulder-ramp" gradientUnits="userSpaceOnUse" x1="-12" x2="10"><stop stop-color="#000"/><stop offset="1" stop-color="#fff"/></linearGradient><path d="M-20-24H54V24H-20Z" fill="url(#shoulder-ramp)"/></mask>',
};

/** The definitions that a drawing refers to. */
export function definitionsFor(svg: string): string {
  const names = new Set([...svg.matchAll(/url\(#([\w-]+)\)/g)].map((match) => match[1] ?? ""));
  const used = [...names].sort().map((name) => DEFINITIONS[name] ?? "");
  return `<defs>${used.join("")}</defs>`;
}

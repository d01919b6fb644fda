/** Prints packaged pieces: their many colours become our few inks, and their greys warm paper. */

type Triple = readonly [number, number, number];

const blend = (from: Triple, to: Triple, share: number): Triple => [
  from[0] + (to[0] - from[0]) * share,
  from[1] + (to[1] - from[1]) * share,
  from[2] + (to[2] - from[2]) * share,
];

/** 0 below the first edge, 1 above the second, and no kink at either. */
function smooth(value: number, from: number, to: number): number {
  const share = Math.min(1, Math.max(0, (value - from) / (to - from)));
  return share * share * (3 - 2 * share);
}

type Step = [at: number, value: Triple];

/** What lies between the steps, for every whole number from the first to the last. */
function tableOf(steps: Step[]): Triple[] {
  return steps.flatMap(([at, value], index) => {
    const [nextAt, nextValue] = steps[index + 1] ?? [at + 1, value];
    return Array.from({ length: nextAt - at }, (_, step) =>
      blend(value, nextValue, step / (nextAt - at)),
    );
  });
}

/** An ink by lightness, from 0 to 1. */
function inkOf(steps: Record<number, string>): (lightness: number) => Triple {
  const table = tableOf(
    Object.entries(steps).map(([percent, hex]) => {
      const value = Number.parseInt(hex, 16);
      return [Math.round(Number(percent) * 2.55), [value >> 16, (value >> 8) & 255, value & 255]];
    }),
  );
  return (lightness) => table[Math.round(Math.min(1, Math.max(0, lightness)) * 255)] as Triple;
}

const gold = inkOf({ 0: "5b3a0f", 30: "a9742a", 60: "d8a951", 85: "f3d894", 100: "fff6dc" });
const plum = inkOf({ 0: "160b12", 50: "341a28", 100: "6b4456" });
const paper = inkOf({
  0: "1d0f15",
  30: "4b3239",
  60: "9c8480",
  82: "dccdbd",
  93: "f6ecdc",
  100: "fffaf0",
});

/** Where each hue goes, in degrees, and how much of its saturation and lightness stays. */
const NEW_HUES = tableOf([
  [0, [-9, 0.66, 0.76]],
  [14, [2, 0.68, 0.83]],
  [26, [27, 0.72, 0.93]],
  [40, [36, 0.76, 0.96]],
  [55, [42, 0.78, 0.97]],
  [72, [66, 0.5, 0.9]],
  [100, [148, 0.4, 0.8]],
  [170, [172, 0.44, 0.84]],
  [200, [204, 0.42, 0.9]],
  [250, [212, 0.36, 0.88]],
  [285, [330, 0.3, 0.88]],
  [320, [344, 0.5, 0.82]],
  [360, [351, 0.66, 0.76]],
]);

const lightnessOf = ([red, green, blue]: Triple) => (0.3 * red + 0.59 * green + 0.11 * blue) / 255;

function hueOf([red, green, blue]: Triple, highest: number, range: number): number {
  if (highest === red) return (((green - blue) / range + 6) % 6) * 60;
  if (highest === green) return ((blue - red) / range + 2) * 60;
  return ((red - green) / range + 4) * 60;
}

/** One of the three channels of a hue, from -1 to 1; each is a third of the circle further on. */
function channelOf(hue: number, offset: number): number {
  const place = (offset + (hue + 360) / 30) % 12;
  return Math.max(-1, Math.min(place - 3, 9 - place, 1));
}

function fromHsl(hue: number, saturation: number, lightness: number): Triple {
  const reach = saturation * Math.min(lightness, 1 - lightness);
  return [
    255 * (lightness - reach * channelOf(hue, 0)),
    255 * (lightness - reach * channelOf(hue, 8)),
    255 * (lightness - reach * channelOf(hue, 4)),
  ];
}

function inColour(colour: Triple): Triple {
  const highest = Math.max(colour[0], colour[1], colour[2]);
  const range = highest - Math.min(colour[0], colour[1], colour[2]);
  const grey = paper(lightnessOf(colour));
  const colourful = smooth(range / 255, 0.09, 0.3);
  if (!colourful) return grey;

  const lightness = (highest - range / 2) / 255;
  const saturation = range / 255 / (1 - Math.abs(2 * lightness - 1));
  const [hue, kept, dimmed] = NEW_HUES[Math.round(hueOf(colour, highest, range))] as Triple;
  const printed = fromHsl(hue, Math.min(1, saturation * kept), lightness * dimmed);
  return blend(grey, [printed[0], printed[1] * 0.985, printed[2] * 0.955], colourful);
}

/** Light metal turns to gold, dark metal to plum. */
function asMetal(colour: Triple): Triple {
  const lightness = lightnessOf(colour);
  const light = gold(smooth(lightness, 0.25, 1) * 0.95);
  return blend(plum(lightness * 2), light, smooth(lightness, 0.26, 0.4));
}

const asGold = (colour: Triple) => gold(0.25 + lightnessOf(colour) * 2.4);

const IN_ONE_INK: Record<string, (colour: Triple) => Triple> = {
  mic: asMetal,
  "hand-mic": asMetal,
  headphones: asMetal,
  note: asGold,
};

/** Reprints the pixels (red, green, blue, alpha) of a piece in place. */
export function reprint(piece: string, pixels: Uint8ClampedArray): void {
  const inkFor = IN_ONE_INK[piece] ?? inColour;
  for (let at = 0; at < pixels.length; at += 4) {
    if (!pixels[at + 3]) continue;
    const [red, green, blue] = inkFor([pixels[at] ?? 0, pixels[at + 1] ?? 0, pixels[at + 2] ?? 0]);
    pixels[at] = red;
    pixels[at + 1] = green;
    pixels[at + 2] = blue;
  }
}

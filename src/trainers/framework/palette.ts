import { sixDigitColour } from "../../core/hex-colour";
import type { TrainerHue } from "../../ui/trainer-hue";

/** Colours as "#rrggbb". Styles take theirs from `--sv-hue`; these are for what no style sheet reaches. */
export interface TrainerPalette {
  base: string;
  deep: string;
  tint: string;
}

export interface DerivedPalette extends TrainerPalette {
  /** Light text can't be read on this hue. */
  onLight: boolean;
}

export const HUE_PALETTES: Readonly<Record<TrainerHue, TrainerPalette>> = {
  impromptu: { base: "#8a4b08", deep: "#562f05", tint: "#fbf1e3" },
  diction: { base: "#1f4f82", deep: "#133151", tint: "#e9f0f8" },
  "speech-analysis": { base: "#6b1f2a", deep: "#42131a", tint: "#f6ecee" },
  persuasion: { base: "#5b2a7a", deep: "#381a4c", tint: "#f1eaf6" },
  "speech-structure": { base: "#2f4858", deep: "#1d2d37", tint: "#e9eef1" },
  retell: { base: "#28553a", deep: "#193524", tint: "#eaeeeb" },
  "voice-warmup": { base: "#14555f", deep: "#0c353b", tint: "#e8eeef" },
  erudition: { base: "#33357a", deep: "#20214c", tint: "#ebecf6" },
};

type Rgb = [red: number, green: number, blue: number];

const DEEP_FACTOR = 0.62;
/** What a tile's text has to hold against its ground. */
const READABLE_CONTRAST = 4.5;

export function parseHexColour(text: string | null | undefined): Rgb | undefined {
  const colour = sixDigitColour(text);
  const channelAt = (start: number) => Number.parseInt(colour?.slice(start, start + 2) ?? "", 16);
  return colour ? [channelAt(1), channelAt(3), channelAt(5)] : undefined;
}

const writeColour = (rgb: number[]) =>
  `#${rgb.map((channel) => Math.round(channel).toString(16).padStart(2, "0")).join("")}`;

function change(colour: string, channelOf: (channel: number) => number): string | undefined {
  const rgb = parseHexColour(colour);
  return rgb && writeColour(rgb.map(channelOf));
}

export const darkenColour = (colour: string, factor = DEEP_FACTOR) =>
  change(colour, (channel) => channel * factor);

/** From the colour itself at 0 to white at 1. */
const mixWithWhite = (colour: string, share: number) =>
  change(colour, (channel) => channel + (255 - channel) * share);

/** 0 for what is no colour. */
function relativeLuminance(colour: string): number {
  const [red, green, blue] = (parseHexColour(colour) ?? [0, 0, 0]).map((channel) => {
    const part = channel / 255;
    return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
  }) as Rgb;
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

/** From 1 to 21. */
export function contrastRatio(a: string, b: string): number {
  const luminances = [relativeLuminance(a), relativeLuminance(b)];
  return (Math.max(...luminances) + 0.05) / (Math.min(...luminances) + 0.05);
}

/** Makes a palette of one colour that somebody chose; null when it isn't one. */
export function derivePalette(colour: string | null | undefined): DerivedPalette | null {
  const rgb = parseHexColour(colour);
  if (!rgb) return null;
  const base = writeColour(rgb);
  const light = mixWithWhite(base, 0.17) ?? base;
  return {
    base,
    deep: darkenColour(base) ?? base,
    tint: mixWithWhite(base, 0.9) ?? base,
    onLight: contrastRatio("#ffffff", light) < READABLE_CONTRAST,
  };
}

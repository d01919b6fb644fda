/** Five steps of each ink, from its deepest shade to its light. Everything is drawn with these. */
export const INKS = {
  wine: ["#2c0b16", "#5e1a28", "#8e2b3b", "#b64850", "#e08a80"],
  gold: ["#5b3a0f", "#a9742a", "#d8a951", "#f0d28a", "#fff0c8"],
  blue: ["#101d2c", "#24425c", "#3f6a8a", "#7396b0", "#c4d8e2"],
  teal: ["#0a2522", "#17534c", "#2c7d72", "#62a697", "#c2e2d8"],
  plum: ["#160b12", "#341a28", "#50303f", "#765061", "#b79aa6"],
  violet: ["#1f0f2b", "#381a4c", "#64407c", "#8f6ca6", "#d5c3e0"],
  green: ["#10241a", "#193524", "#3f7452", "#7ba488", "#cfe0d4"],
  paper: ["#8a7068", "#c4a98c", "#f0dfc6", "#fdf5e6", "#ffffff"],
  grey: ["#5a4a4c", "#8f7f7d", "#b9aba5", "#d6cbc3", "#f0e9e2"],
  bronze: ["#4a2410", "#8a4d27", "#bb7b48", "#dda878", "#f6d9b8"],
  silver: ["#4b4a55", "#85848f", "#b6b5bd", "#dcdbe0", "#fbfafb"],
} as const;

export type Ink = keyof typeof INKS;
export type Hex = `#${string}`;

/** The stage of each trainer: the colour near the lamp, the one far from it, and the trainer's own. */
export const HUES = {
  impromptu: { near: "#fbf1e3", far: "#ead8c2", own: "#8a4b08" },
  diction: { near: "#e9f0f8", far: "#cbd8e6", own: "#1f4f82" },
  "speech-analysis": { near: "#f6ecee", far: "#e1cdd1", own: "#6b1f2a" },
  persuasion: { near: "#f1eaf6", far: "#dacde3", own: "#5b2a7a" },
  "speech-structure": { near: "#e9eef1", far: "#cdd5da", own: "#2f4858" },
  retell: { near: "#eaeeeb", far: "#cdd7d0", own: "#28553a" },
  "voice-warmup": { near: "#e8eeef", far: "#c8d7d9", own: "#14555f" },
  erudition: { near: "#ebecf6", far: "#cfd1e3", own: "#33357a" },
} as const satisfies Record<string, Record<string, Hex>>;

export type Hue = keyof typeof HUES;

/** Letters and fine lines: on paper, and on ink. */
export const DARK_WINE = "#6b1f2a";
export const CREAM = "#fff6e6";

const isInk = (colour: Ink | Hex): colour is Ink => colour in INKS;

/** What a lit shape is filled with: an ink's gradient, or a plain colour. */
export const fillOf = (colour: Ink | Hex) => (isInk(colour) ? `url(#${colour})` : colour);

/** What a line is drawn with: an ink's middle step, or a plain colour. */
export const strokeOf = (colour: Ink | Hex) => (isInk(colour) ? INKS[colour][2] : colour);

export function mix(from: Hex, to: Hex, share: number): Hex {
  const channels = [1, 3, 5].map((at) => {
    const [a, b] = [from, to].map((hex) => Number.parseInt(hex.slice(at, at + 2), 16)) as [
      number,
      number,
    ];
    return Math.round(a + (b - a) * share)
      .toString(16)
      .padStart(2, "0");
  });
  return `#${channels.join("")}`;
}

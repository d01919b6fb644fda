/*
 * Reads the colour tokens out of the stylesheet as text and checks that words keep a contrast of
 * at least 4.5 on the grounds they stand on. A token becomes a luminance, two luminances become a
 * ratio, and the tables of pairs say which ratios matter. A new pairing of text and ground is
 * checked once it is added to a table.
 */
import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { TRAINER_HUES } from "./trainer-hue";

const CSS = readFileSync(new URL("./tokens.css", import.meta.url), "utf8");
const TOKENS = new Map(
  [...CSS.slice(0, CSS.indexOf("@media")).matchAll(/(--sv-[\w-]+):\s*(#[0-9a-f]{6});/g)].map(
    ([, name = "", value = ""]) => [name, value],
  ),
);

function luminance(token: string) {
  const hex = TOKENS.get(`--sv-${token}`);
  if (!hex) throw new Error(`--sv-${token} is not a plain colour`);
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((start) => {
    const part = Number.parseInt(hex.slice(start, start + 2), 16) / 255;
    // Undoes the sRGB curve, as light must be added up on a linear scale: 0x80 is 0.502 of the
    // range but about 0.216 of the light.
    return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

function contrast(text: string, ground: string) {
  // Sorted, so text may be the lighter or the darker one. Equal colours give 1, black and white
  // 1.05 / 0.05 = 21.
  const [dark = 0, light = 0] = [luminance(text), luminance(ground)].sort((a, b) => a - b);
  return (light + 0.05) / (dark + 0.05);
}

/** Which text stands on which grounds. */
const PAIRS: Record<string, string[]> = {
  ink: ["ground", "paper", "cream", "cream-soft", "primary-soft", "success-soft"],
  "ink-soft": ["ground", "paper", "cream", "cream-soft"],
  "ink-faint": ["ground", "paper", "cream", "cream-soft", "field"],
  primary: ["ground", "paper", "cream", "cream-light", "primary-soft"],
  "primary-deep": ["gold-light", "gold-warm"],
  danger: ["ground", "paper", "primary-soft"],
  "gold-ink": ["ground", "paper", "cream", "cream-soft"],
  success: ["ground", "paper"],
  "success-ink": ["success-soft"],
  "on-primary": ["primary", "success"],
  "on-dark": ["boot", "stage-chrome", "primary", "success"],
  "on-dark-soft": ["boot", "stage-chrome"],
  "gold-light": ["stage-chrome", "primary"],
  "band-in": ["ground", "paper"],
  "band-near": ["ground", "paper"],
  "band-low": ["ground", "paper"],
  "mark-strong": ["paper"],
  "mark-filler": ["paper", "cream"],
  "mark-hedge": ["paper", "cream"],
};

test.each(Object.entries(PAIRS))("%s can be read on its grounds", (text, grounds) => {
  for (const ground of grounds) {
    // A soft expectation lets the loop go on, so one run names every pair that fails.
    expect.soft(contrast(text, ground), `${text} on ${ground}`).toBeGreaterThanOrEqual(4.5);
  }
});

test.each(TRAINER_HUES)("words of %s can be read in its own light", (hue) => {
  const base = `trainer-${hue}`;
  for (const [text, ground] of [
    [base, "ground"],
    [base, "paper"],
    [base, `${base}-tint`],
    [`${base}-deep`, `${base}-wash`],
    ["ink-soft", `${base}-tint`],
    ["ink-faint", `${base}-tint`],
    ["on-primary", base],
  ] as const) {
    expect.soft(contrast(text, ground), `${text} on ${ground}`).toBeGreaterThanOrEqual(4.5);
  }
});

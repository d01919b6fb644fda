/*
 * Compares the trainer palettes in code with the variables in the style sheet, and checks how a
 * colour of one's own is parsed and judged.
 */
import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { TRAINER_HUES } from "../../ui/trainer-hue";
import {
  contrastRatio,
  darkenColour,
  derivePalette,
  HUE_PALETTES,
  parseHexColour,
} from "./palette";

const TOKENS = readFileSync(new URL("../../ui/tokens.css", import.meta.url), "utf8");

test.each(TRAINER_HUES)("%s has the colours of the style sheets", (hue) => {
  const { base, deep, tint } = HUE_PALETTES[hue];
  expect(TOKENS).toContain(`--sv-trainer-${hue}: ${base};`);
  expect(TOKENS).toContain(`--sv-trainer-${hue}-deep: ${deep};`);
  expect(TOKENS).toContain(`--sv-trainer-${hue}-tint: ${tint};`);
  // The deep shade must also follow from the base by calculation, not just match the style sheet.
  expect(darkenColour(base)).toBe(deep);
});

test("a colour of one's own makes a palette, and says when white can't be read on it", () => {
  expect(derivePalette("#8a4b08")).toMatchObject({ base: "#8a4b08", onLight: false });
  expect(derivePalette(" #FC0 ")).toMatchObject({ base: "#ffcc00", onLight: true });
  expect(derivePalette("")).toBeNull();
  // Short colours double each digit: A becomes AA, which is 170.
  expect(parseHexColour(" #ABC ")).toEqual([170, 187, 204]);
  // Four digits, a missing # and null are all refused.
  expect(["#abcd", "abc", null].map(parseHexColour)).toEqual([undefined, undefined, undefined]);
  expect(contrastRatio("#000000", "#ffffff")).toBeCloseTo(21);
});

import { createHash } from "node:crypto";
import { existsSync, readFileSync, writeFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import subsetFont from "subset-font";
import type { Plugin } from "vite";

/** Everything else that a font can do is small capitals, old figures and the like. */
const FEATURES = ["calt", "ccmp", "kern", "liga", "lnum", "locl", "mark", "mkmk", "tnum"];

const FACE =
  /font-weight: (?<min>\d+) (?<max>\d+);[^}]*?url\("(?<font>@[^"]+)"\)[^}]*?unicode-range:(?<range>[^;]+);/g;

/**
 * Ships of each font only the weights and letters that its `@font-face` names: half of what a new phone
 * would load otherwise, just when it also fetches the next screens.
 */
export const leanFonts = (): Plugin => ({
  name: "sanvel-lean-fonts",
  apply: "build",
  enforce: "pre",
  transform: {
    filter: { id: /\/fonts\.css$/ },
    async handler(css) {
      let lean = css;
      for (const [face, min, max, font, range] of css.matchAll(FACE)) {
        if (!min || !max || !font || !range) continue;
        const leanFont = await leanFontOf(font, { min: Number(min), max: Number(max) }, range);
        lean = lean.replace(face, face.replace(font, leanFont));
      }
      return lean;
    },
  },
});

/** It lies beside the whole font, so that the licence there comes along. */
async function leanFontOf(font: string, weights: { min: number; max: number }, range: string) {
  const wanted = createHash("sha256").update(JSON.stringify([weights, range, FEATURES]));
  const ending = `-${wanted.digest("hex").slice(0, 8)}.woff2`;
  const path = fileURLToPath(import.meta.resolve(font));
  const leanPath = path.replace(/\.woff2$/, ending);
  if (!existsSync(leanPath)) {
    const wishes = {
      targetFormat: "woff2",
      keepFeatures: FEATURES,
      variationAxes: { wght: weights },
    } as const;
    writeFileSync(leanPath, await subsetFont(readFileSync(path), lettersOf(range), wishes));
  }
  return font.replace(/\.woff2$/, ending);
}

/** All of "U+0041-005A, U+00AB". */
const lettersOf = (range: string) =>
  range
    .split(",")
    .map((part) => {
      const [first = 0, last = first] = part
        .replace("U+", "")
        .split("-")
        .map((code) => Number(`0x${code.trim()}`));
      return String.fromCodePoint(
        ...Array.from({ length: last - first + 1 }, (_, index) => first + index),
      );
    })
    .join("");

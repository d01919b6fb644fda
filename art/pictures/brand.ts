/** The brand's own marks. */
import type { Pictures } from "../canvases";
import * as n from "../nouns";
import { box, LIT_LINE, on } from "../shapes";

const goldenBird = `<g ${LIT_LINE}>${n.outline("#f0d28a")}</g>`;

export const brand: Pictures = {
  // The launch mark: her outline serves as a mask, and the wave lies over it.
  "/brand/launch/glyph": n.outline(),
  "/brand/launch/wave": on(n.wave([20, 38, 62, 90, 62, 38, 20], "#ffffff"), 41, 62, 0.34),
  "/brand/reward-monogram": box(2, 2, 96, 96, 23) + on(goldenBird, 50, 51, 0.74),
};

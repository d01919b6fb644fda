/*
 * Checks the icon tables through the addresses they yield: how directory, id, edition, file and
 * density are joined, and that a file used by several layers is listed once. It also checks which
 * edition is chosen and which icons are held back. No image is loaded.
 */
import { expect, test } from "vitest";
import { BRAND_ICONS, brandIconImageUrls, brandIconSpec, isWithheldBrandIcon } from "./icons";

test("each file of an icon is named once, for both densities", () => {
  // Three windows wipe in the same file.
  expect(brandIconImageUrls("row-speech")).toEqual([
    "/result/row-speech-base@2x.webp",
    "/result/row-speech-base@3x.webp",
    "/result/row-speech-move@2x.webp",
    "/result/row-speech-move@3x.webp",
  ]);
  // The files inside the group come out in its place, between the glow and the ribbon.
  expect(
    brandIconImageUrls("achievement-medal", true).filter((url) => url.includes("@2x")),
  ).toEqual([
    "/rituals/achievement-medal-v2-glow@2x.webp",
    "/rituals/achievement-medal-v2-ring-back@2x.webp",
    "/rituals/achievement-medal-v2-medal-front@2x.webp",
    "/rituals/achievement-medal-v2-ribbon@2x.webp",
  ]);
});

test("icons of the second edition have file names of their own, except parts that were redrawn earlier", () => {
  expect(brandIconImageUrls("stage-proof", true)).toContain(
    "/trainers/stages/stage-proof-v2-bar-1@2x.webp",
  );
  expect(brandIconImageUrls("analysis-ready", true)).toEqual(
    expect.arrayContaining([
      "/rituals/analysis-ready-v3-glow@2x.webp",
      "/rituals/analysis-ready-v2-filament-lit@3x.webp",
    ]),
  );
  // This icon has no second edition, so the very same object must come back; brandIconImageUrls
  // compares by identity.
  expect(brandIconSpec("row-rate", true)).toBe(BRAND_ICONS["row-rate"]);
});

test("some icons are withheld", () => {
  expect(isWithheldBrandIcon("listen")).toBe(true);
  expect(isWithheldBrandIcon("analysis-ready")).toBe(false);
});

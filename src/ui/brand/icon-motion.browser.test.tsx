/*
 * Plays the movement of each icon in a real browser, once for each edition. The icons are rendered
 * at rest and the computed look of their sheets is noted; then a class starts each movement, which
 * is finished at once and measured. The time is held against `ms` in BRAND_ICONS, and the look
 * afterwards must equal the one noted before.
 */
import { afterEach, expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { setBrandArt } from "../switches/switches";
import { BrandIcon } from "./BrandIcon";
import type { BrandIconId } from "./brand-icon-id";
import { BRAND_ICONS } from "./icons";
import "../tokens.css";

const ids = Object.keys(BRAND_ICONS) as BrandIconId[];
const icons = () => [...document.querySelectorAll<HTMLElement>("[data-brand-icon]")];

afterEach(() => setBrandArt(false, false));

const lookOf = (icon: HTMLElement) =>
  [...icon.querySelectorAll(".bi-ly, .bi-wp-in")].map((sheet) => {
    const { opacity, transform, clipPath } = getComputedStyle(sheet);
    return [opacity, transform, clipPath];
  });

/** Lets an icon's movement pass, and says how long it takes. */
function playThrough(icon: HTMLElement): number {
  icon.classList.add("is-play");
  const ends = icon.getAnimations({ subtree: true }).map((animation) => {
    animation.finish();
    // endTime counts the delay as well as the duration, so a sheet that starts late is measured in
    // full.
    return Number(animation.effect?.getComputedTiming().endTime);
  });
  // The 0 stands in for an icon without animations, where Math.max alone would give -Infinity.
  return Math.round(Math.max(0, ...ends));
}

test.each(["first", "second"])(
  "the %s edition moves within its time and ends at rest",
  async (edition) => {
    setBrandArt(true, edition === "second");
    await render(ids.map((id) => <BrandIcon key={id} id={id} play="none" />));
    const atRest = icons().map(lookOf);

    const faults = icons().flatMap((icon) => {
      const { ms } = BRAND_ICONS[icon.dataset.brandIcon as BrandIconId];
      const taken = playThrough(icon);
      // An icon with a time must move, and one with 0 ms must not.
      return taken > ms || (ms > 0 && taken === 0)
        ? [`${icon.className}: ${taken} of ${ms} ms`]
        : [];
    });
    expect(faults).toEqual([]);
    expect(icons().map(lookOf)).toEqual(atRest);
  },
);

/*
 * Shows the brand icons that aren't withheld and moves all their animations with one slider. The
 * moment reaches the animations through the DOM, not through props. Switching the edition changes
 * the key of the icons' box, so React builds them anew and the held animations go with the old
 * elements.
 */
import { useRef, useState } from "react";
import { BrandIcon } from "../../ui/brand/BrandIcon";
import type { BrandIconId } from "../../ui/brand/brand-icon-id";
import { BRAND_ICONS, isWithheldBrandIcon } from "../../ui/brand/icons";
import { setBrandArt } from "../../ui/switches/switches";

const IDS = (Object.keys(BRAND_ICONS) as BrandIconId[]).filter((id) => !isWithheldBrandIcon(id));
/**
 * The slider's end is the longest ms among the icons shown; withheld ones don't stretch it.
 */
const LONGEST_MS = Math.max(...IDS.map((id) => BRAND_ICONS[id].ms));

/** The layered icons, held at any moment of their movement. */
export function MovingIcons() {
  const [ms, setMs] = useState(LONGEST_MS);
  const [isRedrawn, setRedrawn] = useState(false);
  const icons = useRef<HTMLDivElement>(null);

  function holdAt(moment: number) {
    setMs(moment);
    for (const icon of icons.current?.querySelectorAll(".bi") ?? []) {
      // The class comes before getAnimations, so that animations it starts are already in the
      // list.
      icon.classList.add("is-play");
      for (const animation of icon.getAnimations({ subtree: true })) {
        // Paused first, or the time would run on from the moment set below.
        animation.pause();
        animation.currentTime = moment;
      }
    }
  }

  function switchEdition() {
    // The new key takes effect at the next render, by which time this switch is set, so the
    // rebuilt icons are drawn after the change.
    setBrandArt(true, !isRedrawn);
    setRedrawn(!isRedrawn);
    // The rebuilt icons haven't been held anywhere yet, so the slider returns to its starting
    // value.
    setMs(LONGEST_MS);
  }

  return (
    <section>
      <h2>Живые значки · {ms} мс</h2>
      <input
        className="pictures__time"
        type="range"
        max={LONGEST_MS}
        step={20}
        value={ms}
        aria-label="Миг движения"
        onChange={(event) => holdAt(event.target.valueAsNumber)}
      />
      <label>
        <input type="checkbox" checked={isRedrawn} onChange={switchEdition} /> вторая серия
      </label>
      <div className="pictures__ground" ref={icons} key={String(isRedrawn)}>
        {IDS.map((id) => (
          <span key={id} title={id}>
            <BrandIcon id={id} play="none" />
          </span>
        ))}
      </div>
    </section>
  );
}

/*
 * Shows the animated brand icons as buttons that replay them, with a switch between two series of
 * drawings. The choice of series lives outside React in `setBrandArt`, and local state mirrors it
 * to pick the label and rebuild the icons.
 */
import { useState } from "react";
import { BrandIcon, replayBrandIcon } from "../../../ui/brand/BrandIcon";
import type { BrandIconId } from "../../../ui/brand/brand-icon-id";
import { BRAND_ICONS, isWithheldBrandIcon } from "../../../ui/brand/icons";
import { Button } from "../../../ui/kit/Button";
import { setBrandArt } from "../../../ui/switches/switches";
import type { KitSection } from "../kit-section";

/**
 * `Object.keys` gives plain strings, hence the cast.
 */
const IDS = Object.keys(BRAND_ICONS) as BrandIconId[];

/** A press plays an icon again. The second edition of some is drawn anew. */
function Icons() {
  const [isRedrawn, setRedrawn] = useState(false);

  function switchSeries() {
    // The outer switch changes before the rerender, so the rebuilt icons can read the new series.
    setBrandArt(true, !isRedrawn);
    setRedrawn(!isRedrawn);
  }

  // The changed `key` remounts the whole line. Withheld icons are left out, and sizes are capped
  // at 96.
  return (
    <>
      <Button variant="secondary" size="sm" onClick={switchSeries}>
        {isRedrawn ? "Показать первую серию" : "Показать вторую серию"}
      </Button>
      <div className="kit-line" key={String(isRedrawn)}>
        {IDS.filter((id) => !isWithheldBrandIcon(id)).map((id) => (
          <button
            key={id}
            type="button"
            title={id}
            aria-label={`Ещё раз: ${id}`}
            onClick={(event) => replayBrandIcon(event.currentTarget.querySelector("span"))}
          >
            <BrandIcon
              id={id}
              size={Math.min(BRAND_ICONS[id].size, 96)}
              play="view"
              loading="lazy"
            />
          </button>
        ))}
      </div>
    </>
  );
}

export default {
  group: "Основа",
  title: "Живые значки",
  wide: true,
  content: <Icons />,
} satisfies KitSection;

/*
 * Draws the icon of a result row in one of two ways: a brand icon that plays when it comes into
 * view, or a stack of image layers turning around a pivot set in CSS. Both take the same ref, so a
 * row can ask for a replay without knowing which one is drawn.
 */
import type { CSSProperties, Ref } from "react";
import { BrandIcon } from "../../ui/brand/BrandIcon";
import { classNames } from "../../ui/class-names";
import { useBrandIcons } from "../../ui/switches/switches";
import type { ResultRowIconName } from "./props";
import { ROW_ICON_LAYERS, ROW_ICON_PIVOTS, rowBrandIconId, rowIconPath } from "./row-icon-art";
import "./ResultRowIcon.css";

/** One after the other, as somebody scrolls to them. */
const TURN_MS = 60;

interface ResultRowIconProps {
  name: ResultRowIconName;
  /** The row's place in the list, from 0. */
  place: number;
  /**
   * Adds the "is-on" class; an action row passes its pressed state here.
   */
  isLit?: boolean;
  /** What `replayBrandIcon` takes to move it once more. */
  ref: Ref<HTMLSpanElement>;
}

export function ResultRowIcon({ name, place, isLit = false, ref }: ResultRowIconProps) {
  const hasBrandIcons = useBrandIcons();
  // Null when the switch is off or the name has no brand icon; the layers are drawn then. For a
  // brand icon the delay grows with the place: the row at place 3 waits 3 × 60 = 180 ms.
  const id = hasBrandIcons ? rowBrandIconId(name) : null;
  return (
    <span className={classNames("sv-row-icon sv-result-icon", isLit && "is-on")}>
      {id ? (
        <BrandIcon ref={ref} id={id} size={32} play="view" delay={place * TURN_MS} loading="lazy" />
      ) : (
        <span
          ref={ref}
          className="sv-result-icon__layers"
          style={{ "--pivot": ROW_ICON_PIVOTS[name] } as CSSProperties}
          aria-hidden="true"
        >
          {ROW_ICON_LAYERS.map((layer) => (
            <img
              key={layer}
              className={`is-${layer}`}
              src={rowIconPath(name, layer)}
              alt=""
              width={40}
              height={40}
              loading="lazy"
              draggable={false}
            />
          ))}
        </span>
      )}
    </span>
  );
}

/*
 * Shows growth points as cards, alone or in a row to swipe. The lit dot follows the scroll
 * position and not the press: a dot scrolls the row, the scrolling calls `follow`, and that sets
 * the current card. Swipes and presses thus share one path.
 */
import { useRef, useState } from "react";
import { hapticSelection } from "../../core/bridge/haptics";
import { clamp } from "../../core/util/clamp";
import { PointCard } from "../frame/PointCard";
import type { ListenMoment } from "../frame/props";
import type { GrowthPoint } from "./growth-points";
import "./GrowthPointCards.css";

export interface ShownPoint extends GrowthPoint {
  listen: ListenMoment | null;
}

export const GrowthPointCard = ({ point, kicker }: { point: ShownPoint; kicker: string }) => (
  <PointCard
    kicker={kicker}
    metric={point}
    title={point.note}
    quote={point.quote}
    listen={point.listen}
    advice={point.doIt}
  />
);

/** Two or three of them, to swipe through. */
export function GrowthPointCards({ points }: { points: readonly ShownPoint[] }) {
  // Only two is told apart, so the title is right just for lists of two or three.
  const title = points.length === 2 ? "Две точки роста" : "Три точки роста";
  const [current, setCurrent] = useState(0);
  const row = useRef<HTMLDivElement>(null);

  function follow() {
    if (!row.current) return;
    // At least 1, so that a row without cards or without a layout doesn't divide by zero. With
    // cards 300 wide, a scroll of 460 gives 1.53 and so index 2, the third card.
    const width = Math.max(1, row.current.firstElementChild?.clientWidth ?? 0);
    const index = Math.round(row.current.scrollLeft / width);
    setCurrent(clamp(index, 0, points.length - 1));
  }
  function show(index: number) {
    hapticSelection();
    const card = row.current?.children[index];
    if (!row.current || !card) return;
    // Measured from the row's visible edge, so it is a distance from the present scroll position
    // and needs `scrollBy`. A card to the left gives a negative distance and scrolls back.
    const left = card.getBoundingClientRect().left - row.current.getBoundingClientRect().left;
    row.current.scrollBy({ left, behavior: "smooth" });
  }

  return (
    <section className="sv-growth-points" aria-label={title}>
      <h3 className="sv-heading">{title}</h3>
      <div className="sv-growth-points__row" ref={row} onScroll={follow}>
        {points.map((point, index) => (
          <GrowthPointCard key={point.key} point={point} kicker={String(index + 1)} />
        ))}
      </div>
      <div className="sv-growth-points__dots">
        {points.map((point, index) => (
          <button
            key={point.key}
            type="button"
            tabIndex={-1}
            className={index === current ? "is-on" : undefined}
            aria-label={`${index + 1} · ${point.label}`}
            onClick={() => show(index)}
          />
        ))}
      </div>
    </section>
  );
}

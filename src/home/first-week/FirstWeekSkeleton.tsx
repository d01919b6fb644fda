/*
 * Draws grey shapes in the place of the week card while its data loads. It borrows the card's own
 * classes and stylesheet, so spacing follows the real card, while the heights are written by hand
 * and have to be changed along with it. The moving shapes are hidden from screen readers, which
 * hear one status text instead.
 */
import { SkeletonBar, SkeletonBlock } from "../../ui/skeleton/pieces";
import type { useSkeletonHold } from "../../ui/skeleton/skeleton-hold";
import "../../ui/kit/Card.css";
import "./FirstWeekWowCard.css";

/**
 * One circle for each day, as in the strip of the real card; the number serves as the key.
 */
const DAYS = [1, 2, 3, 4, 5, 6, 7];

/** As tall as the card of the week, so that nothing below moves when it comes. */
export const FirstWeekSkeleton = ({
  onShown,
}: {
  /**
   * The second item of what useSkeletonHold returns. It runs when the skeleton's animation starts,
   * not on render, and animation events bubble, so shapes inside can set it off too.
   */
  onShown: ReturnType<typeof useSkeletonHold>[1];
}) => (
  <section className="sv-card sv-card-main sv-week-card" aria-busy="true">
    <span className="sv-sr-only" role="status">
      Загружаем
    </span>
    <div className="sv-skel" aria-hidden="true" onAnimationStart={onShown}>
      <div className="sv-week-card__head">
        <SkeletonBar width="48%" height={21} />
      </div>
      <div className="sv-week-strip">
        {DAYS.map((day) => (
          <SkeletonBlock key={day} width={40} height={40} radius={20} />
        ))}
      </div>
      <SkeletonBlock height={163} radius={0} />
      <div className="sv-week-card__foot">
        <SkeletonBlock height={52} radius={26} />
        <div className="sv-week-card__links">
          <SkeletonBar width="30%" />
          <SkeletonBar width="42%" />
        </div>
      </div>
    </div>
  </section>
);

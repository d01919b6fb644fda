/*
 * Fills the league's place while it loads: one tall block, then five equal rows, with a busy
 * status and a label for screen readers.
 */
import { SkeletonBlock } from "../../../ui/skeleton/pieces";
import { useSkeletonFadeSync } from "../../../ui/skeleton/skeleton-fade-sync";

const ROWS = [1, 2, 3, 4, 5];

export const LeagueSkeleton = () => (
  <div
    className="sv-skel sv-league-skeleton"
    role="status"
    aria-busy="true"
    aria-label="Загружаем лигу"
    onAnimationStart={useSkeletonFadeSync()}
  >
    <SkeletonBlock height={112} radius={18} />
    {ROWS.map((row) => (
      <SkeletonBlock key={row} height={48} radius={14} />
    ))}
  </div>
);

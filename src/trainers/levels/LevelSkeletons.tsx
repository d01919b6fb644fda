import { SkeletonBar, SkeletonBlock } from "../../ui/skeleton/pieces";
import { useSkeletonFadeSync } from "../../ui/skeleton/skeleton-fade-sync";
import "./LevelSkeletons.css";

/** The shape of a trainer's level. */
export const LevelRowSkeleton = ({ label = "Загружаем уровень" }: { label?: string }) => (
  <div
    className="sv-skel sv-level-row-skeleton"
    role="status"
    aria-busy="true"
    aria-label={label}
    onAnimationStart={useSkeletonFadeSync()}
  >
    <SkeletonBlock width={44} height={44} />
    <span className="sv-skel-col">
      <SkeletonBar width="58%" />
      <SkeletonBar width="36%" height={8} />
    </span>
  </div>
);

/** The shape of all trainers' levels, one below the other. */
export function LevelListSkeleton({ title, rows = 8 }: { title: string; rows?: number }) {
  return (
    <section aria-busy="true" aria-label={title} onAnimationStart={useSkeletonFadeSync()}>
      <h2 className="sv-heading">{title}</h2>
      <div className="sv-skel sv-level-list-skeleton" role="status" aria-label="Загружаем уровни">
        {Array.from({ length: rows }, (_, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the bars never change their order
          <SkeletonBlock key={index} height={56} />
        ))}
      </div>
    </section>
  );
}

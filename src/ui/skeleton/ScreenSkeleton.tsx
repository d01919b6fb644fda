import { SkeletonSection, type SkeletonShape } from "./SkeletonSection";
import { useSkeletonFadeSync } from "./skeleton-fade-sync";

/** Stands in for a screen or a part of it, and says so to those who listen. */
export function ScreenSkeleton({ label, shape = "screen", title }: ScreenSkeletonProps) {
  return (
    <div className="sv-skel" aria-busy="true" onAnimationStart={useSkeletonFadeSync()}>
      <p className="sv-sr-only" role="status">
        {label}
      </p>
      <SkeletonSection shape={shape} title={title} />
    </div>
  );
}

interface ScreenSkeletonProps {
  /** «Загружаем…», or what exactly. */
  label: string;
  shape?: SkeletonShape;
  title?: boolean;
}

/** The diction deck loads in two places, under one name. */
export const dictionLoadingLabel = "Загружаем Дикцию";

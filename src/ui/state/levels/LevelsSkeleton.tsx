/*
 * Draws the placeholder for the profile's levels under their real heading, with as many blocks as
 * TRAINER_KEYS has entries.
 */
import { TRAINER_KEYS } from "../../../core/trainer-key";
import { SkeletonBlock } from "../../skeleton/pieces";
import { useSkeletonFadeSync } from "../../skeleton/skeleton-fade-sync";
import "./LevelsSkeleton.css";

/** The shape of the profile's levels: one cell for each trainer. */
export function LevelsSkeleton({ title }: { title: string }) {
  // useSkeletonFadeSync is called inside the JSX, yet it is a hook: an early return above this
  // would break the hook order.
  return (
    <section
      className="pf3-block sv-levels-profile"
      aria-busy="true"
      aria-label={title}
      onAnimationStart={useSkeletonFadeSync()}
    >
      <div className="pf3-head">
        <h2 className="sv-heading">{title}</h2>
      </div>
      <div className="sv-skel sv-levels-skeleton" role="status" aria-label="Загружаем уровни">
        {TRAINER_KEYS.map((trainer) => (
          <SkeletonBlock key={trainer} height={92} radius={16} />
        ))}
      </div>
    </section>
  );
}

/*
 * Draws placeholder shapes laid out like a result and hidden from screen readers, with an optional
 * status text that tells those readers what is being waited for.
 */
import { SkeletonBar, SkeletonBlock } from "../ui/skeleton/pieces";
import { useSkeletonFadeSync } from "../ui/skeleton/skeleton-fade-sync";
import "./ResultSkeleton.css";

interface ResultSkeletonProps {
  /** What is being waited for. */
  label: string;
  /**
   * When false, the round block (92 wide with a radius of 46) is left out and the two bars beside
   * it stand alone.
   */
  ring?: boolean;
  /** Off where the screen says already what it waits for. */
  announce?: boolean;
}

/** The shape of a result that is still to come. */
export function ResultSkeleton({ label, ring = true, announce = true }: ResultSkeletonProps) {
  // The animationstart event bubbles, so one handler on the wrapper hears the animations of the
  // pieces inside.
  const syncFade = useSkeletonFadeSync();
  return (
    <div className="sv-result-skeleton" aria-busy="true" onAnimationStart={syncFade}>
      {announce && (
        <p className="sv-sr-only" role="status">
          {label}
        </p>
      )}
      <div className="sv-skel" aria-hidden="true">
        <span className="sv-skel-row">
          {ring && <SkeletonBlock width={92} height={92} radius={46} />}
          <span className="sv-skel-col">
            <SkeletonBar width="46%" height={22} />
            <SkeletonBar width="78%" />
          </span>
        </span>
        <span className="sv-card sv-skel-col">
          <SkeletonBar width="34%" height={11} />
          <SkeletonBar width="58%" height={20} />
          <SkeletonBar width="100%" height={10} />
          <SkeletonBar width="92%" />
          <SkeletonBar width="64%" />
        </span>
        <SkeletonBlock height={52} radius={26} />
      </div>
    </div>
  );
}

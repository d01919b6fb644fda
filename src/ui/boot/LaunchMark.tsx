/*
 * Draws the launch bird from pictures that the stylesheet receives as custom properties. Given a
 * fill, it slides a layer of light in from the left and leaves out the glow, rings and wave;
 * without one, `lit` decides about those. The fill is clamped before it becomes a shift, so values
 * outside 0 to 1 look empty or full.
 */
import type { CSSProperties } from "react";
import { clamp } from "../../core/util/clamp";
import { resolveArtFallback } from "../art-fallback";
import { classNames } from "../class-names";
import "./LaunchMark.css";

const ART = {
  "--launch-glyph": `url("${resolveArtFallback("/brand/launch/glyph.png")}")`,
  "--launch-wave": `url("${resolveArtFallback("/brand/launch/wave.png")}")`,
} as CSSProperties;

/** The songbird's outline. With a `fill` from 0 to 1 it is a progress bar, else it stands in her light. */
export function LaunchMark({ lit = true, fill, className }: LaunchMarkProps) {
  // Compared with undefined because a fill of 0 is still a progress bar, only an empty one.
  const hasFill = fill !== undefined;
  const isShining = lit && !hasFill;
  return (
    <div
      className={classNames("launch-mark", isShining && "is-lit", className)}
      style={ART}
      aria-hidden="true"
    >
      {isShining && <span className="launch-mark__glow" />}
      {isShining && (
        <svg className="launch-mark__rings" viewBox="0 0 100 100" aria-hidden="true">
          <ellipse cx="50" cy="50" rx="30" ry="27" />
          <ellipse cx="50" cy="50" rx="38" ry="34" />
          <ellipse cx="50" cy="50" rx="46" ry="41" />
        </svg>
      )}
      <span className="launch-mark__glyph" />
      <span className="launch-mark__rest" />
      {hasFill && (
        <span className="launch-mark__fill">
          <i style={{ transform: `translateX(${missingPercent(fill)}%)` }} />
        </span>
      )}
      {hasFill && <span className="launch-mark__sheen" />}
      {isShining && <span className="launch-mark__wave" />}
      {isShining && <span className="launch-mark__shine" />}
    </div>
  );
}

export interface LaunchMarkProps {
  /**
   * Has no effect when a fill is given.
   */
  lit?: boolean;
  fill?: number;
  className?: string;
}

/** How far the light still stands to the left, as in -66. */
function missingPercent(fill: number): number {
  const missing = 1 - clamp(fill, 0, 1);
  // Rounded to a tenth of a percent, which also hides floating-point remainders: 0.34 leaves about
  // 0.66, so 660 / 10 gives -66.
  return missing === 0 ? 0 : -Math.round(missing * 1000) / 10;
}

/*
 * Draws the machine from its props alone: it holds no state and reports only a press on the lever.
 * Widths become grid columns, the pose picks both a class and the mascot's picture, and `fit`
 * reaches the styles as a data attribute.
 */
import type { CSSProperties, ReactNode } from "react";
import { resolveArtFallback } from "../../../../ui/art-fallback";
import "../../../../ui/patterns/Reels.css";
import { LEVER_MASCOT_ART } from "../../art";
import type { Fit } from "./use-entry-fit";

export type MascotPose = keyof typeof LEVER_MASCOT_ART;

/**
 * Indexed by `fit`. For 0 the name is undefined, and React then leaves the attribute out.
 */
const FIT_NAMES = [undefined, "snug", "compact"] as const;

interface MachineProps {
  pose: MascotPose;
  fit: Fit;
  /** What the level asks for, or the setting that stands in its place. */
  plate: ReactNode;
  /** Relative widths of the windows. */
  widths: readonly number[];
  labels: readonly string[];
  isSpinning: boolean;
  children: ReactNode;
  /**
   * `disabled` stops presses altogether, while `ariaDisabled` only announces the state, so
   * `onPull` still fires and has to check for itself.
   */
  lever: { isDown: boolean; disabled: boolean; ariaDisabled: boolean; onPull: () => void };
}

/** The slot machine with the bird on top of it. */
export function Machine({
  pose,
  fit,
  plate,
  widths,
  labels,
  isSpinning,
  children,
  lever,
}: MachineProps) {
  // Widths 1 and 2 give `minmax(0, 1fr) minmax(0, 2fr)`. The zero minimum keeps wide content from
  // stretching its column and upsetting the proportions.
  const columns = widths.map((share) => `minmax(0, ${share}fr)`).join(" ");
  return (
    <div
      className={`sv-reels is-${pose}`}
      data-fit={FIT_NAMES[fit]}
      style={{ "--cols": columns } as CSSProperties}
    >
      <img
        className="sv-reels-mascot"
        src={resolveArtFallback(LEVER_MASCOT_ART[pose])}
        alt=""
        draggable={false}
      />
      {plate}
      <div className="sv-reels-body">
        {fit === 0 && labels.some(Boolean) && (
          <div className="sv-reels-labels" aria-hidden="true">
            {labels.map((label, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: windows stay in their places
              <span key={index}>{label}</span>
            ))}
          </div>
        )}
        <div className="sv-reels-windows" aria-hidden={isSpinning || undefined}>
          {children}
        </div>
      </div>
      <button
        type="button"
        className="sv-lever"
        aria-label="Крутить"
        data-down={lever.isDown ? "" : undefined}
        disabled={lever.disabled}
        aria-disabled={lever.ariaDisabled || undefined}
        onClick={lever.onPull}
      >
        <i />
      </button>
    </div>
  );
}

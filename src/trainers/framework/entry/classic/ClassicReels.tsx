/*
 * Draws the reel columns from the state it is given: each column is a button around a moving
 * strip, and one line lies across them all. It holds no state of its own; spinning, targets and
 * durations come from `reels`, and a press reports just the column's index. While the reels spin,
 * the columns are disabled and hidden from screen readers.
 */
import type { CSSProperties } from "react";
import { classNames } from "../../../../ui/class-names";
import { BoundText } from "../../../../ui/kit/BoundText";
import { MovingStrip } from "../parts/MovingStrip";
import type { ReelColumn } from "../props";
import { type ReelsState, STRIP_START } from "../reel-engine";
import { ENTRY_REEL_ROW } from "../reels";
import "../../../../ui/patterns/Reels.css";
import "./ClassicReels.css";

/** The app's spring. */
const EASING = "cubic-bezier(0.12, 0.9, 0.2, 1)";
/**
 * In characters: a value of 22 keeps the normal look, one of 23 gets the "is-long" class.
 */
const LONG_CELL = 22;

interface ClassicReelsProps {
  columns: readonly ReelColumn[];
  reels: ReelsState;
  onPick: (index: number) => void;
}

/** Columns that turn, three rows in sight. A press on one picks from it by hand. */
export function ClassicReels({ columns, reels, onPick }: ClassicReelsProps) {
  // A strip's target is the index of the cell that must end in the middle of the three rows. Row 1
  // needs no shift, since row 0 is then above it; row 5 moves the strip up by four cell heights. A
  // strip with a duration of 0 during a spin is held in place.
  const { strips, spinning, spinToken } = reels;
  // One equal share for each column. The minimum of 0 lets a column become narrower than its
  // longest word; a bare `1fr` would let long values push the columns to uneven widths.
  const widths = columns.map(() => "minmax(0, 1fr)").join(" ");
  // A token of 0 means that no spin has happened, so the line isn't lit on first sight. The token
  // is also the line's key, which gives each spin a fresh element.
  const hasLanded = !spinning && spinToken > 0;
  return (
    <div
      className="sv-reels-body sv-classic-reels"
      style={{ "--cols": widths, "--cell": `${ENTRY_REEL_ROW}px` } as CSSProperties}
      aria-hidden={spinning || undefined}
    >
      <div className="sv-reels-labels" aria-hidden="true">
        {columns.map(({ label }) => (
          <span key={label}>{label}</span>
        ))}
      </div>
      <div className="sv-reels-windows">
        {strips.map((strip, index) => (
          <button
            // biome-ignore lint/suspicious/noArrayIndexKey: columns stay in their places
            key={index}
            type="button"
            className="sv-reel"
            aria-label={`Выбрать самому: ${columns[index]?.label.toLowerCase()}`}
            disabled={spinning}
            onClick={() => onPick(index)}
          >
            <MovingStrip
              className="sv-reel-strip"
              placeOf={(row) => `translateY(${(1 - row) * ENTRY_REEL_ROW}px)`}
              from={STRIP_START}
              target={strip.target}
              isHeld={spinning && strip.durationMs === 0}
              durationMs={strip.durationMs}
              easing={EASING}
              token={spinToken}
            >
              {strip.cells.map((value, row) => (
                <span
                  // biome-ignore lint/suspicious/noArrayIndexKey: a value may pass by several times
                  key={row}
                  className={classNames(
                    "sv-classic-reels__cell",
                    row === strip.target && "is-target",
                    value.length > LONG_CELL && "is-long",
                  )}
                >
                  <b>
                    <BoundText text={value} />
                  </b>
                </span>
              ))}
            </MovingStrip>
          </button>
        ))}
        <span
          key={spinToken}
          className={classNames("sv-classic-reels__line", hasLanded && "is-lit")}
          data-reel-line
        />
      </div>
    </div>
  );
}

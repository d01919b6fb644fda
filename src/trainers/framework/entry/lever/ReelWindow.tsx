import { hapticImpact } from "../../../../core/bridge/haptics";
import { resolveArtFallback } from "../../../../ui/art-fallback";
import { BoundText } from "../../../../ui/kit/BoundText";
import { MovingStrip } from "../parts/MovingStrip";
import type { EntryReelKind } from "../props";
import { STRIP_START } from "../reel-engine";
import type { ReelStrip } from "../reels";
import { cellClass, type ENTRY3_CELL, entry3StripOffset, WINDOW_EASING } from "./cell";

interface ReelWindowProps {
  kind: EntryReelKind;
  /** For screen readers: the window's name and what it shows. */
  name: string;
  describedBy: string;
  strip: ReelStrip;
  token: number;
  isSpinning: boolean;
  cell: typeof ENTRY3_CELL;
  labelOf: (value: string) => string;
  artOf: (value: string) => string | null | undefined;
  onSpin: () => void;
}

/** One window of the machine. A press spins it alone. */
export function ReelWindow({
  kind,
  name,
  describedBy,
  strip,
  token,
  isSpinning,
  cell,
  labelOf,
  artOf,
  onSpin,
}: ReelWindowProps) {
  function press() {
    hapticImpact("light");
    onSpin();
  }
  return (
    <button
      type="button"
      className={`sv-reel sv-reel--${kind}`}
      aria-label={name}
      aria-describedby={describedBy}
      disabled={isSpinning}
      onClick={press}
    >
      <MovingStrip
        className="sv-reel-strip"
        placeOf={(index) => `translateY(${entry3StripOffset(index, cell)}px)`}
        from={STRIP_START}
        target={strip.target}
        isHeld={isSpinning && strip.durationMs === 0 && strip.target > STRIP_START}
        durationMs={strip.durationMs}
        easing={WINDOW_EASING}
        token={token}
      >
        {strip.cells.map((value, index) => {
          const art = kind === "tile" ? null : artOf(value);
          return (
            <span
              // biome-ignore lint/suspicious/noArrayIndexKey: a value may pass by several times
              key={index}
              className={cellClass(index, strip.target, STRIP_START)}
            >
              {art && <img src={resolveArtFallback(art)} alt="" draggable={false} />}
              <span>
                <BoundText text={labelOf(value)} />
              </span>
            </span>
          );
        })}
      </MovingStrip>
    </button>
  );
}

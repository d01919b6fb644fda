/*
 * Draws one window as a button around a strip of cells, and passes a press on through `onSpin`.
 * The caller supplies the strip, the token and the ways to turn a value into a label and a
 * picture; a `tile` goes without the picture. The button is disabled during a spin, so a press
 * can't begin another.
 */
import { hapticImpact } from "../../../../core/bridge/haptics";
import type { EntryReelKind } from "../props";
import { STRIP_START } from "../reel-engine";
import type { ReelStrip } from "../reels";
import type { ENTRY3_CELL } from "./cell";
import { WindowStrip } from "./WindowStrip";

interface ReelWindowProps {
  kind: EntryReelKind;
  /** For screen readers: the window's name and what it shows. */
  name: string;
  describedBy: string;
  /**
   * During a spin, a zero `durationMs` together with a `target` beyond twice `STRIP_START` makes
   * the window held.
   */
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
  strip: { cells, target, durationMs },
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
      <WindowStrip
        cells={cells}
        read={(value) => ({ label: labelOf(value), art: kind === "tile" ? null : artOf(value) })}
        from={STRIP_START}
        target={target}
        isHeld={isSpinning && durationMs === 0 && target > 2 * STRIP_START}
        durationMs={durationMs}
        token={token}
        size={cell}
      />
    </button>
  );
}

import type { ReactNode } from "react";
import { hapticImpact } from "../../../../core/bridge/haptics";
import { resolveArtFallback } from "../../../../ui/art-fallback";
import { BoundText } from "../../../../ui/kit/BoundText";
import { MovingStrip } from "../parts/MovingStrip";
import type { EntryWindow } from "../props";
import { cellClass, type ENTRY3_CELL, entry3StripOffset, WINDOW_EASING } from "./cell";

interface TrainerWindowProps {
  window: EntryWindow;
  cell: typeof ENTRY3_CELL;
  isSpinning: boolean;
  /** Spins that have played already, also before this window was drawn anew. */
  played: Set<number>;
}

/** A window that the trainer runs itself. */
export function TrainerWindow({ window, cell, isSpinning, played }: TrainerWindowProps) {
  const { label, node, strip, onSpin, spinDisabled } = window;
  const content: ReactNode = strip ? (
    <MovingStrip
      className="sv-reel-strip"
      placeOf={(index) => `translateY(${entry3StripOffset(index, cell)}px)`}
      from={0}
      target={strip.target}
      durationMs={played.has(strip.token) ? 0 : strip.durationMs}
      easing={WINDOW_EASING}
      token={strip.token}
      onPlay={() => played.add(strip.token)}
    >
      {strip.cells.map(({ label: text, art }, index) => (
        <span
          // biome-ignore lint/suspicious/noArrayIndexKey: a cell may pass by several times
          key={index}
          className={cellClass(index, strip.target)}
        >
          {art && <img src={resolveArtFallback(art)} alt="" draggable={false} />}
          <span>
            <BoundText text={text} />
          </span>
        </span>
      ))}
    </MovingStrip>
  ) : (
    <span className="sv-reel-node">{node}</span>
  );
  if (!onSpin) return <div className="sv-reel">{content}</div>;

  function press() {
    hapticImpact("light");
    onSpin?.();
  }
  return (
    <button
      type="button"
      className="sv-reel"
      aria-label={`Крутить: ${label.toLowerCase()}`}
      disabled={isSpinning || spinDisabled}
      onClick={press}
    >
      {content}
    </button>
  );
}

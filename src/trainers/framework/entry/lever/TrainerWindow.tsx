/*
 * Draws one window whose content and spin come from the trainer: a moving strip if there is one, a
 * still node if not. The set of played tokens is owned by the caller and changed here when a strip
 * plays. A window mounted anew finds its token there and goes to the target in 0 ms.
 */
import { hapticImpact } from "../../../../core/bridge/haptics";
import type { EntryWindow } from "../props";
import type { ENTRY3_CELL } from "./cell";
import { WindowStrip } from "./WindowStrip";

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
  const content = strip ? (
    <WindowStrip
      cells={strip.cells}
      read={(shown) => shown}
      from={0}
      target={strip.target}
      durationMs={played.has(strip.token) ? 0 : strip.durationMs}
      token={strip.token}
      size={cell}
      onPlay={() => played.add(strip.token)}
    />
  ) : (
    <span className="sv-reel-node">{node}</span>
  );
  // Without onSpin the window can't be pressed, so it is no button.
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

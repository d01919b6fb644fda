/*
 * Draws the trainer's windows side by side, each with a strip that runs to its target or with a
 * still node. The trainer starts a spin by passing a strip with a new token; a window only reports
 * presses through onSpin.
 */
import { useState } from "react";
import { hapticImpact } from "../../../../core/bridge/haptics";
import type { EntryWindow } from "../props";
import type { ENTRY3_CELL } from "./cell";
import { WindowStrip } from "./WindowStrip";

interface TrainerWindowsProps {
  /**
   * The label is the React key, so labels must differ within the list, and a changed label mounts
   * the window anew.
   */
  windows: readonly EntryWindow[];
  isSpinning: boolean;
  size: typeof ENTRY3_CELL;
}

/** Windows that the trainer runs itself. */
export const TrainerWindows = ({ windows, ...machine }: TrainerWindowsProps) =>
  windows.map((window) => <TrainerWindow key={window.label} window={window} {...machine} />);

interface TrainerWindowProps extends Omit<TrainerWindowsProps, "windows"> {
  window: EntryWindow;
}

/**
 * State keeps the token of the first render. Mounted with token 3, a window shows it at once in 0
 * ms, and token 4 then runs for its full duration.
 */
function TrainerWindow({ window, isSpinning, size }: TrainerWindowProps) {
  const { label, node, strip, onSpin, spinDisabled } = window;
  // A spin that was over before the window came back isn't played again.
  const [tokenAtMount] = useState(strip?.token);
  const content = strip ? (
    <WindowStrip
      cells={strip.cells}
      read={(cell) => cell}
      from={0}
      target={strip.target}
      durationMs={strip.token === tokenAtMount ? 0 : strip.durationMs}
      token={strip.token}
      size={size}
    />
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

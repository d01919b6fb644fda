/*
 * Gives the level views their shared button for opening a trainer's path, and the row shown when
 * levels fail to load.
 */
import type { ReactNode } from "react";
import { hapticSelection } from "../../../core/bridge/haptics";
import { Button } from "../../../ui/kit/Button";
import { FailureText } from "../../../ui/kit/FailureText";
import { TRAINER_HUE } from "../../../ui/trainer-hue";
import type { TrainerLevelRow } from "../api";
import { LEVELS_COPY, levelRowAriaLabel } from "../texts";
import "./LevelButton.css";

interface LevelButtonProps {
  row: TrainerLevelRow;
  className: string;
  onOpen: () => void;
  children: ReactNode;
}

/** Opens a trainer's path, whatever it shows of the level. */
export function LevelButton({ row, className, onOpen, children }: LevelButtonProps) {
  // The haptic tick is asked for before `onOpen` runs, so callers needn't add their own.
  function open() {
    hapticSelection();
    onOpen();
  }
  // The aria-label replaces the children as the accessible name: whatever is drawn inside, a
  // screen reader hears title, level and tier.
  return (
    <button
      type="button"
      className={className}
      data-trainer={row.trainer}
      data-hue={TRAINER_HUE[row.trainer]}
      aria-label={levelRowAriaLabel(row)}
      aria-haspopup="dialog"
      onClick={open}
    >
      {children}
    </button>
  );
}

/**
 * The alert role has the failure announced when the row appears.
 */
export const LevelErrorRow = ({ text, onRetry }: { text: string; onRetry: () => void }) => (
  <div className="sv-level-error" role="alert">
    <FailureText text={text} />
    <Button variant="secondary" size="sm" onClick={onRetry}>
      {LEVELS_COPY.retry}
    </Button>
  </div>
);

/*
 * Shared pieces for the question screens: the tile grid, a tile that can be picked, and the button
 * that goes on. They keep no selection of their own; the screen passes the mark and the ARIA state
 * down, and a tap comes back through `onPick`.
 */
import type { ComponentProps, ReactNode } from "react";
import { hapticSelection } from "../../../core/bridge/haptics";
import { Icon } from "../../../ui/icons/Icon";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import type { FirstRunPlatform } from "../../shared/run-platform";
import "../../../ui/patterns/Options.css";
import "../../shared/QuizPieces.css";
import "./questions.css";

export interface T10QuestionProps {
  platform: FirstRunPlatform;
  still: boolean;
  onBack: () => void;
  onNext: () => void;
  onSkip: () => void;
}

/**
 * The props are spread last, so a screen can add a role and a label to the group.
 */
export const QuestionTiles = (group: ComponentProps<"div">) => (
  <div className="sv-options sv-run-tiles sv-run-tiles--grid sv-t10-tiles" {...group} />
);

interface QuestionTileProps extends Omit<ComponentProps<"button">, "onClick"> {
  title: string;
  art: string;
  /** Shown on a picked tile; true is a check. */
  mark: ReactNode;
  onPick: () => void;
}

export function QuestionTile({ title, art, mark, onPick, ...button }: QuestionTileProps) {
  // Tiles give their haptic tick here, so the `onPick` handlers need not.
  function pick() {
    hapticSelection();
    onPick();
  }
  // A `className` passed in replaces "sv-option" instead of adding to it, so the caller must
  // repeat that class. A mark of true draws the check, a number draws itself, and false draws
  // nothing; a bare 0 would be printed as text.
  return (
    <button type="button" className="sv-option" onClick={pick} {...button}>
      <span>
        <BoundText text={title} />
      </span>{" "}
      <img src={art} alt="" width={72} height={72} decoding="async" />
      {mark && <i className="sv-mark">{mark === true ? <Icon name="check" /> : mark}</i>}
    </button>
  );
}

export const NextButton = (button: { disabled?: boolean; onClick: () => void }) => (
  <Button full size="lg" {...button}>
    Дальше
  </Button>
);

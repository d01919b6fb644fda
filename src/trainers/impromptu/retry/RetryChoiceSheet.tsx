/*
 * Offers one button for each text that can be kept and hands the choice to its owner. The sheet
 * holds no state: passing `texts` opens it, and the owner has to set them back to null to close
 * it, after a pick as well as after a cancel.
 */
import { Button } from "../../../ui/kit/Button";
import { Sheet } from "../../../ui/sheet/Sheet";
import { IMPROMPTU_COPY } from "../copy";
import type { KeptText, RetryTexts } from "./kept";
import "./Retry.css";

interface RetryChoiceSheetProps {
  /** Null while nothing is asked. */
  texts: RetryTexts | null;
  onPick: (text: KeptText) => void;
  onClose: () => void;
}

/** Asks what somebody wants to see while they speak again. */
export function RetryChoiceSheet({ texts, onPick, onClose }: RetryChoiceSheetProps) {
  // Null `texts` become two nulls, so the closed sheet stays mounted without any choice in it.
  const { said = null, example = null } = texts ?? {};
  return (
    <Sheet
      open={texts !== null}
      title={IMPROMPTU_COPY.choiceTitle}
      onClose={onClose}
      footer={
        <Button variant="ghost" full onClick={onClose}>
          {IMPROMPTU_COPY.choiceCancel}
        </Button>
      }
    >
      <div className="sv-retry-choice">
        {said && (
          <Button size="lg" full onClick={() => onPick(said)}>
            {IMPROMPTU_COPY.choiceSaid}
          </Button>
        )}
        {example && (
          <Button size="lg" variant="secondary" full onClick={() => onPick(example)}>
            {IMPROMPTU_COPY.choiceExample}
          </Button>
        )}
      </div>
    </Sheet>
  );
}

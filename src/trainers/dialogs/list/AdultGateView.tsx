/*
 * Asks for an explicit confirmation before adult content: the loud button calls onConfirm, while
 * the quiet one and the header's inline back share onBack, so both ways of leaving do the same and
 * the caller decides what follows.
 */
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { Button } from "../../../ui/kit/Button";
import { DIALOGS_COPY } from "../dialogs-copy";
import { DialogViewHeader, type DialogViewProps } from "../pieces";

const COPY = DIALOGS_COPY.adult;

interface AdultGateViewProps extends DialogViewProps {
  onConfirm: () => void;
}

export const AdultGateView = ({ onConfirm, onBack, showInlineBack }: AdultGateViewProps) => (
  <DetailFrame
    hue="persuasion"
    action={
      <>
        <Button full size="lg" onClick={onConfirm}>
          {COPY.confirm}
        </Button>
        <Button full variant="ghost" onClick={onBack}>
          {COPY.back}
        </Button>
      </>
    }
  >
    <DialogViewHeader title={COPY.title} showInlineBack={showInlineBack} onBack={onBack} />
    <p>{COPY.text}</p>
  </DetailFrame>
);

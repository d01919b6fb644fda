import { useState } from "react";
import { WaitFrame } from "../../ui/frames/WaitFrame";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { ConfirmDialog } from "../../ui/kit/ConfirmDialog";

interface RetellFailureProps {
  message: string;
  /** Sends the recording that is still there. */
  onResend?: () => void;
  otherLabel: string;
  onOther: () => void;
  onBack: () => void;
}

/** Why a round has no result. A retelling that can still be sent isn't thrown away by one press. */
export function RetellFailure(props: RetellFailureProps) {
  const { message, onResend, otherLabel, onOther, onBack } = props;
  const [isAsking, setAsking] = useState(false);
  return (
    <>
      <WaitFrame
        failed
        title={<BoundText text={message} />}
        action={
          <>
            {onResend && (
              <Button full size="lg" onClick={onResend}>
                Повторить отправку
              </Button>
            )}
            <Button full variant="secondary" onClick={onResend ? () => setAsking(true) : onOther}>
              {otherLabel}
            </Button>
            <Button full variant="ghost" onClick={onBack}>
              Назад
            </Button>
          </>
        }
      />
      <ConfirmDialog
        open={isAsking}
        tone="danger"
        title="Удалить пересказ?"
        confirmLabel="Удалить"
        cancelLabel="Оставить"
        onConfirm={() => {
          setAsking(false);
          onOther();
        }}
        onCancel={() => setAsking(false)}
      >
        Он ещё не отправлен. С новым текстом эта запись пропадёт.
      </ConfirmDialog>
    </>
  );
}

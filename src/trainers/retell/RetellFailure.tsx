/*
 * Fills the waiting frame in its failed state with the error message and up to three ways on: send
 * the kept recording again, take another round, or go back. Without onResend the first button is
 * left out.
 */
import { WaitFrame } from "../../ui/frames/WaitFrame";
import { Button } from "../../ui/kit/Button";

interface RetellFailureProps {
  message: string;
  /** Sends the recording that is still there. */
  onResend?: () => void;
  otherLabel: string;
  onOther: () => void;
  onBack: () => void;
}

/** Why a round has no result. */
export const RetellFailure = (props: RetellFailureProps) => (
  <WaitFrame
    failed
    title={props.message}
    action={
      <>
        {props.onResend && (
          <Button full size="lg" onClick={props.onResend}>
            Повторить отправку
          </Button>
        )}
        <Button full variant="secondary" onClick={props.onOther}>
          {props.otherLabel}
        </Button>
        <Button full variant="ghost" onClick={props.onBack}>
          Назад
        </Button>
      </>
    }
  />
);

import { Button } from "../../../ui/kit/Button";
import "./FinishButton.css";

/** Ends a take. The phone keeps still: the microphone would hear it. */
export const FinishButton = ({
  disabled,
  onClick,
}: {
  disabled?: boolean;
  onClick: () => void;
}) => (
  <Button full size="lg" variant="secondary" haptic={false} disabled={disabled} onClick={onClick}>
    <i className="sv-finish-mark" aria-hidden="true" />
    Готово
  </Button>
);

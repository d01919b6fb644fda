import { Button } from "../../../ui/kit/Button";

interface AnswerButtonProps {
  disabled: boolean;
  /** Without it the button sends its form. */
  onClick?: () => void;
}

export const AnswerButton = ({ disabled, onClick }: AnswerButtonProps) => (
  <Button full size="lg" type={onClick ? "button" : "submit"} disabled={disabled} onClick={onClick}>
    Ответить
  </Button>
);

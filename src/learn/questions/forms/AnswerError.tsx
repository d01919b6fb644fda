import { ErrorLine } from "../../../ui/kit/ErrorLine";

interface AnswerErrorProps {
  id: string;
  text?: string;
}

/** Under a field: why "Ответить" doesn't take the answer yet. */
export const AnswerError = ({ id, text }: AnswerErrorProps) =>
  text && (
    <div id={id} className="sv-field-foot">
      <ErrorLine text={text} />
    </div>
  );

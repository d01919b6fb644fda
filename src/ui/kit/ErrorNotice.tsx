import { FailureText } from "./FailureText";
import "../patterns/Notice.css";

/** What went wrong, in its place; with the way to try again where there is one. */
export const ErrorNotice = ({ text, onRetry }: { text: string; onRetry?: () => void }) => (
  <div className="sv-notice is-error">
    <p role="alert">
      <FailureText bound text={text} />
    </p>
    {onRetry && (
      <button type="button" onClick={() => onRetry()}>
        Повторить
      </button>
    )}
  </div>
);

import { BoundText } from "./BoundText";
import { useFailureText } from "./failure-text";
import "../patterns/Notice.css";

/** What went wrong, in its place; with the way to try again where there is one. */
export const ErrorNotice = ({ text, onRetry }: { text: string; onRetry?: () => void }) => (
  <div className="sv-notice is-error">
    <p role="alert">
      <BoundText text={useFailureText(text)} />
    </p>
    {onRetry && (
      <button type="button" onClick={() => onRetry()}>
        Повторить
      </button>
    )}
  </div>
);

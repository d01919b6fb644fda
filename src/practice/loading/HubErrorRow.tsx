import { FailureText } from "../../ui/kit/FailureText";
import "../../ui/patterns/Notice.css";

/** One block didn't load; the rest of the screen goes on. */
export const HubErrorRow = ({ text, onRetry }: { text: string; onRetry: () => void }) => (
  <div className="sv-notice" role="alert">
    <span>
      <FailureText text={text} />
    </span>
    <button type="button" onClick={onRetry}>
      Повторить
    </button>
  </div>
);

import { Button } from "../../ui/kit/Button";
import { useFailureText } from "../../ui/kit/failure-text";
import { HOME_COPY } from "../copy";
import "../../ui/kit/Row.css";

export const CalendarErrorRow = ({ onRetry }: { onRetry: () => void }) => (
  <div className="sv-row" role="alert">
    <span className="sv-row-text">{useFailureText(HOME_COPY.calendarError)}</span>
    <Button variant="secondary" size="sm" onClick={onRetry}>
      {HOME_COPY.retry}
    </Button>
  </div>
);

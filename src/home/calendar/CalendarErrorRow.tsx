/*
 * Shows the calendar's error as an alert in the shape of a row and leaves the retry wholly to the
 * caller.
 */
import { Button } from "../../ui/kit/Button";
import { FailureText } from "../../ui/kit/FailureText";
import { HOME_COPY } from "../copy";
import "../../ui/kit/Row.css";

export const CalendarErrorRow = ({ onRetry }: { onRetry: () => void }) => (
  <div className="sv-row" role="alert">
    <span className="sv-row-text">
      <FailureText text={HOME_COPY.calendarError} />
    </span>
    <Button variant="secondary" size="sm" onClick={onRetry}>
      {HOME_COPY.retry}
    </Button>
  </div>
);

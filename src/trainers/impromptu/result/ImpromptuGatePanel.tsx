/*
 * Tells that analyses have run out and lets rounds go on without them. The title doubles as the
 * switch: when it equals the `outToday` copy, the card gets the day-done class and art, so
 * changing that text elsewhere than in `QUOTA_COPY` would lose both. Continuing is always offered,
 * analysing only when `onAnalyze` is passed.
 */
import { classNames } from "../../../ui/class-names";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { DayDoneArt } from "../../framework/DayDoneArt";
import { type GateCopy, QUOTA_COPY } from "../../framework/quota";
import "../../../ui/kit/Card.css";
import "../../framework/QuotaGatePanel.css";

interface ImpromptuGatePanelProps {
  copy: GateCopy;
  onContinue: () => void;
  /** Once there are analyses again. */
  onAnalyze?: () => void;
}

/** No more analyses; rounds go on without them. */
export const ImpromptuGatePanel = ({ copy, onContinue, onAnalyze }: ImpromptuGatePanelProps) => (
  <div
    className={classNames("sv-card sv-gate", copy.title === QUOTA_COPY.outToday && "is-day-done")}
    role="status"
  >
    {copy.title === QUOTA_COPY.outToday && <DayDoneArt />}
    <h2>
      <BoundText text={copy.title} />
    </h2>
    <p>
      <BoundText text={copy.body} />
    </p>
    <div className="sv-gate__actions">
      {onAnalyze && (
        <Button full onClick={onAnalyze}>
          Разобрать запись
        </Button>
      )}
      <Button full variant="secondary" onClick={onContinue}>
        Продолжить без разбора
      </Button>
    </div>
  </div>
);

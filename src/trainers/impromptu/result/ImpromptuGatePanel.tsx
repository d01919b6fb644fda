import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { DayDoneArt } from "../../framework/DayDoneArt";
import type { GateCopy } from "../../framework/quota";
import "../../../ui/kit/Card.css";
import "../../framework/QuotaGatePanel.css";

interface ImpromptuGatePanelProps {
  copy: GateCopy;
  onContinue: () => void;
  /** Once there are analyses again. */
  onAnalyze?: () => void;
}

/** No more analyses today; rounds go on without them. */
export const ImpromptuGatePanel = ({ copy, onContinue, onAnalyze }: ImpromptuGatePanelProps) => (
  <div className="sv-card sv-gate is-day-done" role="status">
    <DayDoneArt />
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

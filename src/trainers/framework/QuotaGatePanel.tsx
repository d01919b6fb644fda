import { memo, useEffect } from "react";
import type { CounterKey } from "../../api/trainers/usage";
import { track } from "../../core/telemetry/queue";
import { classNames } from "../../ui/class-names";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { DayDoneArt } from "./DayDoneArt";
import { type GateKind, gateCopy, QUOTA_COPY } from "./quota";
import "../../ui/kit/Card.css";
import "./QuotaGatePanel.css";

interface QuotaGatePanelProps {
  quotaKey: CounterKey;
  kind: GateKind;
  onWait?: () => void;
  onExplore?: () => void;
}

/** Says why nothing more begins here today, and what can be done meanwhile. */
export const QuotaGatePanel = memo(function QuotaGatePanel({
  quotaKey,
  kind,
  onWait,
  onExplore,
}: QuotaGatePanelProps) {
  const { title, body, waitLabel, exploreLabel } = gateCopy(quotaKey, kind);
  const isDayDone = title === QUOTA_COPY.outToday;

  useEffect(() => track("quota_gate_view", { counter: quotaKey }), [quotaKey]);
  useEffect(
    () => track("wall_view", { wall: "quota_gate", key: quotaKey, strength: kind }),
    [quotaKey, kind],
  );

  return (
    <div className={classNames("sv-card sv-gate", isDayDone && "is-day-done")} role="status">
      {isDayDone && <DayDoneArt />}
      <h2>
        <BoundText text={title} />
      </h2>
      <p>
        <BoundText text={body} />
      </p>
      {kind === "blocked" && (
        <div className="sv-gate__actions">
          {waitLabel && onWait && (
            <Button full variant="secondary" onClick={onWait}>
              {waitLabel}
            </Button>
          )}
          {exploreLabel && onExplore && (
            <Button full variant="ghost" onClick={onExplore}>
              {exploreLabel}
            </Button>
          )}
        </div>
      )}
    </div>
  );
});

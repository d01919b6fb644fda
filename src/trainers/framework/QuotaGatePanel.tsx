/*
 * Shows a card in place of an exercise once a quota is used up, and reports that it was seen. The
 * words come from `gateCopy`, and they also decide the layout: an empty body or label leaves its
 * element out, and one particular title brings the picture of a finished day. Pressing a button
 * does nothing here but call the parent's handler.
 */
import { memo, useEffect } from "react";
import type { CounterKey, UsageCounter } from "../../api/trainers/usage";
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
  /** Where it is known: one for a lifetime promises nothing for tomorrow. */
  counter?: UsageCounter | null;
  /**
   * A button needs both its label from the copy and its handler, so leaving this out removes the
   * button.
   */
  onWait?: () => void;
  onExplore?: () => void;
}

/** Says why nothing more begins here, and what can be done meanwhile. */
export const QuotaGatePanel = memo(function QuotaGatePanel({
  quotaKey,
  kind,
  counter,
  onWait,
  onExplore,
}: QuotaGatePanelProps) {
  const { title, body, waitLabel, exploreLabel } = gateCopy(quotaKey, kind, counter);
  const isDayDone = title === QUOTA_COPY.outToday;

  // Depends on the counter alone: going from `day_limit` to `hard_cap` sends another `wall_view`,
  // but no second `quota_gate_view`.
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
      {body && (
        <p>
          <BoundText text={body} />
        </p>
      )}
      {(waitLabel || exploreLabel) && (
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

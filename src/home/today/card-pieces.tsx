import { hapticSelection } from "../../core/bridge/haptics";
import { enqueueBehaviorEvent } from "../../core/telemetry/queue";
import { classNames } from "../../ui/class-names";
import { Button } from "../../ui/kit/Button";
import { HOME_COPY } from "../copy";
import type { TodayExtraLink } from "../home-model";
import type { TodayView } from "./view";
import "./card-pieces.css";

/* What the day's card consists of, whichever layout draws it. */

export const OfflineBanner = ({ onRetry }: { onRetry: () => void }) => (
  <div className="sv-today-offline" role="status">
    {HOME_COPY.offlineBanner}
    <button type="button" className="sv-link" onClick={onRetry}>
      {HOME_COPY.retry}
    </button>
  </div>
);

interface TodayButtonProps {
  view: TodayView;
  /** Another card on the screen is the day's own. */
  isSecond?: boolean;
  onAction: (view: TodayView) => void;
}

export function TodayButton({ view, isSecond = false, onAction }: TodayButtonProps) {
  const { kind, action } = view;
  const target = action.kind === "trainer" ? action.trainer : action.kind;
  function start() {
    hapticSelection();
    enqueueBehaviorEvent("home_cta_click", { id: "today", state: kind, trainer: target });
    onAction(view);
  }
  return (
    // Another target is another button: a press that had begun on the last one is void.
    <Button
      key={target}
      size={isSecond ? "md" : "lg"}
      full
      variant={view.ctaVariant}
      haptic={false}
      onClick={start}
    >
      {view.cta}
    </Button>
  );
}

interface ExtraLinkProps {
  link: TodayExtraLink;
  quiet?: boolean;
}

export const TodayExtraLinkButton = ({
  link: { label, aria, onPress },
  quiet = false,
}: ExtraLinkProps) => (
  <button
    type="button"
    className={classNames("sv-link", quiet && "is-quiet")}
    aria-label={aria}
    onClick={onPress}
  >
    {quiet ? label : `${label} ›`}
  </button>
);

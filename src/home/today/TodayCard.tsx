import type { ReactNode } from "react";
import { hapticSelection } from "../../core/bridge/haptics";
import { enqueueBehaviorEvent } from "../../core/telemetry/queue";
import { hyphenateTileTitle } from "../../practice/trainer-tile-copy";
import { Button } from "../../ui/kit/Button";
import { SkeletonBar, SkeletonBlock } from "../../ui/skeleton/pieces";
import { useSkeletonHold } from "../../ui/skeleton/skeleton-hold";
import { TRAINER_HUE } from "../../ui/trainer-hue";
import { trainerArtUrl } from "../../ui/trainer-names";
import { HOME_COPY } from "../copy";
import type { TodayExtraLink, TodayExtras } from "../home-model";
import { TodayWeekRow } from "./TodayWeekRow";
import type { TodayView } from "./view";
import type { TodayWeek, WeekMinutes, WeekReward } from "./week";
import "../../ui/kit/Card.css";
import "../../ui/patterns/Stage.css";
import "./TodayCard.css";

interface TodayCardProps {
  view: TodayView;
  week: TodayWeek | null;
  offline: boolean;
  onAction: (view: TodayView) => void;
  onRetry: () => void;
  extras: TodayExtras;
  reward: WeekReward | null;
  minutes: WeekMinutes | null;
  /** What there is to say about the week, at the lower edge. */
  children?: ReactNode;
}

/** The one thing to do today, and the week so far. */
export function TodayCard({ view, offline, onRetry, children, ...body }: TodayCardProps) {
  const [showsSkeleton, onSkeletonStart, reveal] = useSkeletonHold(view.kind === "loading");
  return (
    <section
      className="sv-card sv-card-main sv-today"
      aria-label={HOME_COPY.todayLabel}
      aria-busy={showsSkeleton}
    >
      {offline && (
        <div className="sv-today__offline" role="status">
          {HOME_COPY.offlineBanner}
          <button type="button" className="sv-link" onClick={onRetry}>
            {HOME_COPY.retry}
          </button>
        </div>
      )}
      {showsSkeleton ? (
        <div className="sv-skel" onAnimationStart={onSkeletonStart}>
          <TodaySkeleton />
        </div>
      ) : (
        <div key={view.kind} className={reveal} data-today-kind={view.kind}>
          <TodayBody view={view} {...body} />
        </div>
      )}
      {children}
    </section>
  );
}

/** Titles that don't fit beside the figure in the large type. */
const LONG_TITLE = 13;

function TodayBody({
  view,
  week,
  onAction,
  extras,
  reward,
  minutes,
}: Omit<TodayCardProps, "offline" | "onRetry" | "children">) {
  const { kind, action, mascot, title } = view;
  const target = action.kind === "trainer" ? action.trainer : action.kind;

  function start() {
    hapticSelection();
    enqueueBehaviorEvent("home_cta_click", { id: "today", state: kind, trainer: target });
    onAction(view);
  }

  return (
    <>
      <div className="sv-today__stage" data-hue={TRAINER_HUE[mascot]}>
        <span className="sv-stage sv-stage-side">
          <img src={trainerArtUrl(mascot)} alt="" width={104} height={104} draggable={false} />
        </span>
        <div>
          <span className={`sv-eyebrow${view.eyebrowTone === "teal" ? " is-teal" : ""}`}>
            {view.eyebrow}
          </span>
          <h2 className={title.length > LONG_TITLE ? "is-long" : undefined}>
            {hyphenateTileTitle(title)}
          </h2>
        </div>
      </div>
      {(view.why || view.meta) && (
        <div className="sv-today__text">
          {view.why && <p>{view.why}</p>}
          {view.meta && <small>{view.meta}</small>}
        </div>
      )}
      <div className="sv-today__action" data-home-cta="today">
        {/* Another target is another button: a press that had begun on the last one is void. */}
        <Button
          key={target}
          size="lg"
          full
          variant={view.ctaVariant}
          haptic={false}
          onClick={start}
        >
          {view.cta}
        </Button>
      </div>
      {(extras.repeatLast || extras.dismissTip) && (
        <div className="sv-today__links">
          {extras.repeatLast && <ExtraLink {...extras.repeatLast} />}
          {extras.dismissTip && <ExtraLink {...extras.dismissTip} quiet />}
        </div>
      )}
      {week && (
        <div className="sv-today__week">
          <TodayWeekRow week={week} reward={reward} minutes={minutes} />
        </div>
      )}
      {extras.refineGoal && (
        <div className="sv-today__goal">
          <ExtraLink {...extras.refineGoal} />
        </div>
      )}
    </>
  );
}

const ExtraLink = ({ label, aria, onPress, quiet }: TodayExtraLink & { quiet?: boolean }) => (
  <button
    type="button"
    className={`sv-link${quiet ? " is-quiet" : ""}`}
    aria-label={aria}
    onClick={onPress}
  >
    {quiet ? label : `${label} ›`}
  </button>
);

const TodaySkeleton = () => (
  <>
    <span className="sv-sr-only" role="status">
      Загружаем
    </span>
    <span aria-hidden="true">
      <SkeletonBlock height={148} radius={0} />
      <span className="sv-today__skeleton">
        <SkeletonBar width="92%" />
        <SkeletonBar width="60%" />
        <SkeletonBlock height={52} radius={26} />
        <SkeletonBlock height={40} />
      </span>
    </span>
  </>
);

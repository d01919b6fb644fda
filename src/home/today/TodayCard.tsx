/*
 * Draws the day's card from a view that is worked out elsewhere. `TodayCard` keeps the frame, the
 * offline banner and the children, which stay whether a skeleton or the content is shown, and
 * hands the other props to `TodayBody`. That one lays out picture, title, reasons, button, links
 * and week, leaving out the optional parts that are empty. Presses go back out through the
 * callbacks and the links in `extras`.
 */
import type { ReactNode } from "react";
import { hyphenateTileTitle } from "../../practice/tiles/trainer-tile-copy";
import { classNames } from "../../ui/class-names";
import { SkeletonBar, SkeletonBlock } from "../../ui/skeleton/pieces";
import { useSkeletonHold } from "../../ui/skeleton/skeleton-hold";
import { TRAINER_HUE } from "../../ui/trainer-hue";
import { trainerArtUrl } from "../../ui/trainer-names";
import { HOME_COPY } from "../copy";
import type { TodayExtras } from "../home-model";
import { OfflineBanner, TodayButton, TodayExtraLinkButton } from "./card-pieces";
import { TodayWeekRow } from "./TodayWeekRow";
import type { TodayView } from "./view";
import type { TodayWeek, WeekMinutes, WeekReward } from "./week";
import "../../ui/kit/Card.css";
import "../../ui/patterns/Stage.css";
import "./TodayCard.css";

interface TodayCardProps {
  view: TodayView;
  /**
   * Null leaves out the whole row, and with it the reward and the minutes, which are shown nowhere
   * else in the card.
   */
  week: TodayWeek | null;
  offline: boolean;
  /**
   * Gets the very view whose button was pressed.
   */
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
  // The hold, not the view's kind, decides below when the skeleton goes, so `aria-busy` and the
  // content change together. The kind is the content's key: another kind mounts a new body, which
  // starts its state afresh, while a new title within the same kind only updates it.
  const [showsSkeleton, onSkeletonStart, reveal] = useSkeletonHold(view.kind === "loading");
  return (
    <section
      className="sv-card sv-card-main sv-today"
      aria-label={HOME_COPY.todayLabel}
      aria-busy={showsSkeleton}
    >
      {offline && <OfflineBanner onRetry={onRetry} />}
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

/**
 * A title of 13 characters keeps the large type, and one of 14 gets `is-long`. What counts is the
 * raw title's length, not that of the hyphenated text on the screen.
 */
function TodayBody({
  view,
  week,
  onAction,
  extras,
  reward,
  minutes,
}: Omit<TodayCardProps, "offline" | "onRetry" | "children">) {
  // One mascot chooses both the stage's hue and its picture, so the two can't drift apart.
  const { mascot, title } = view;
  return (
    <>
      <div className="sv-today__stage" data-hue={TRAINER_HUE[mascot]}>
        <span className="sv-stage sv-stage-side">
          <img src={trainerArtUrl(mascot)} alt="" width={104} height={104} draggable={false} />
        </span>
        <div>
          <span className={classNames("sv-eyebrow", view.eyebrowTone === "teal" && "is-teal")}>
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
        <TodayButton view={view} onAction={onAction} />
      </div>
      {(extras.repeatLast || extras.dismissTip) && (
        <div className="sv-today__links">
          {extras.repeatLast && <TodayExtraLinkButton link={extras.repeatLast} />}
          {extras.dismissTip && <TodayExtraLinkButton link={extras.dismissTip} quiet />}
        </div>
      )}
      {week && (
        <div className="sv-today__week">
          <TodayWeekRow week={week} reward={reward} minutes={minutes} />
        </div>
      )}
      {extras.refineGoal && (
        <div className="sv-today__goal">
          <TodayExtraLinkButton link={extras.refineGoal} />
        </div>
      )}
    </>
  );
}

/**
 * Screen readers get the one word with the status role; the grey shapes are hidden from them as a
 * whole. The pieces imitate the stage, two lines of text, the button and the week, so a change to
 * the body's layout belongs here too.
 */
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

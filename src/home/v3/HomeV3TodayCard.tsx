/*
 * Draws the day's card from a `TodayView`: the outer component chooses between the skeleton and
 * the body, and `CardBody` lays out picture, title, reason, steps, button and links. The card
 * keeps no data of its own; actions go back through `onAction`, `onRetry` and `onWhy`.
 * `useSkeletonHold` ties both halves together, as it says when the skeleton shows and gives the
 * class with which the body comes in.
 */
import type { ReactNode } from "react";
import { hyphenateTileTitle } from "../../practice/tiles/trainer-tile-copy";
import { classNames } from "../../ui/class-names";
import { Chevron } from "../../ui/icons/Chevron";
import { BoundText } from "../../ui/kit/BoundText";
import { SkeletonBar, SkeletonBlock } from "../../ui/skeleton/pieces";
import { useSkeletonHold } from "../../ui/skeleton/skeleton-hold";
import { TRAINER_HUE } from "../../ui/trainer-hue";
import { trainerArtUrl } from "../../ui/trainer-names";
import { HOME_COPY } from "../copy";
import type { TodayExtras } from "../home-model";
import { StreakCountdown } from "../streak/StreakCountdown";
import { OfflineBanner, TodayButton, TodayExtraLinkButton } from "../today/card-pieces";
import type { TodayView } from "../today/view";
import { QuestStepsList } from "./QuestStepsList";
import type { QuestStep } from "./quest";
import { TODAY_WHY_COPY, trackTodayWhyOpen } from "./why";
import "../../ui/kit/Card.css";
import "../../ui/patterns/Stage.css";
import "./HomeV3TodayCard.css";

interface HomeV3TodayCardProps {
  view: TodayView;
  /** Times go on running. */
  live?: boolean;
  offline: boolean;
  onAction: (view: TodayView) => void;
  onRetry: () => void;
  onWhy: () => void;
  extras?: TodayExtras;
  /** In place of the view's eyebrow; the time left until the end of the app day follows. */
  eyebrowLive?: string | null;
  /**
   * Null and an empty list come to the same: no list of steps is drawn.
   */
  steps?: QuestStep[] | null;
  /** In place of the trainer's figure. */
  art?: string | null;
  /** Another card on the screen is the day's own. */
  isSecond?: boolean;
  /** Until it is known, there may be steps: they get their room. */
  mayHaveSteps?: boolean;
}

/** The one thing to do now. */
export function HomeV3TodayCard({
  view,
  offline,
  onRetry,
  isSecond = false,
  mayHaveSteps = false,
  ...body
}: HomeV3TodayCardProps) {
  // The hold decides what is drawn, not `view.kind` itself, so the branch and `aria-busy` both
  // follow `showsSkeleton`. The second item has to reach the skeleton's `onAnimationStart`, which
  // tells the hook that it has really appeared. Below, `key={view.kind}` remounts the body when
  // the kind changes, so an entry animation can run again.
  const [showsSkeleton, onSkeletonStart, reveal] = useSkeletonHold(view.kind === "loading");
  return (
    <section
      className={classNames("sv-card sv-day-card", `is-${view.kind}`, !isSecond && "sv-card-main")}
      aria-label={HOME_COPY.todayLabel}
      aria-busy={showsSkeleton}
    >
      {offline && <OfflineBanner onRetry={onRetry} />}
      {showsSkeleton ? (
        <HomeV3TodaySkeleton onShown={onSkeletonStart} hasSteps={mayHaveSteps} />
      ) : (
        <div key={view.kind} className={`sv-day-card__body ${reveal}`}>
          <CardBody view={view} isSecond={isSecond} {...body} />
        </div>
      )}
    </section>
  );
}

const STREAK_ART = "/communications/mascot-v2/streak_keep.jpg";

/**
 * Gets the rest of the card's props through `...body`, without those that only the outer section
 * needs. Times run unless `live` is passed as false.
 */
function CardBody({
  view,
  live = true,
  onAction,
  onWhy,
  extras,
  eyebrowLive,
  steps,
  art,
  isSecond,
}: Omit<HomeV3TodayCardProps, "offline" | "onRetry" | "mayHaveSteps">) {
  const { kind, mascot, eyebrowTone } = view;
  // A streak view takes its colour from "impromptu" and not from its mascot.
  const hue = kind === "streak" ? "impromptu" : TRAINER_HUE[mascot];
  // `art` wins over both other pictures. Example: a streak view without `art` gets `STREAK_ART`,
  // whose .jpg ending adds `is-whole` below. With `art` set, the hue is left off.
  const picture = art ?? (kind === "streak" ? STREAK_ART : trainerArtUrl(mascot));

  // Records the opening with the view that is on the card, then lets the parent open the sheet.
  function explain() {
    trackTodayWhyOpen(view);
    onWhy();
  }

  // Two choices follow: `eyebrowLive` replaces the view's eyebrow and brings a short countdown
  // along, and `resetCountdown` hides `meta` when both are set.
  return (
    <>
      <div className="sv-day-card__top" data-hue={art ? undefined : hue}>
        <span className={classNames("sv-figure", picture.endsWith(".jpg") && "is-whole")}>
          <img src={picture} alt="" width={64} height={64} draggable={false} />
        </span>
        <div>
          <span className={classNames("sv-eyebrow", eyebrowTone === "teal" && "is-teal")}>
            {eyebrowLive ? (
              <>
                {eyebrowLive}
                <StreakCountdown live={live} short />
              </>
            ) : (
              view.eyebrow
            )}
          </span>
          <h2>{keepQuoted(hyphenateTileTitle(view.title))}</h2>
        </div>
      </div>
      {view.why && (
        <p>
          <BoundText text={view.why} />
        </p>
      )}
      {(view.resetCountdown || view.meta) && (
        <small>{view.resetCountdown ? <StreakCountdown live={live} /> : view.meta}</small>
      )}
      {steps && steps.length > 0 && <QuestStepsList steps={steps} />}
      <div className="sv-day-card__action" data-home-cta="today">
        <TodayButton view={view} isSecond={isSecond} onAction={onAction} />
      </div>
      <div className="sv-day-card__links">
        {extras?.repeatLast && <TodayExtraLinkButton link={extras.repeatLast} />}
        {extras?.refineGoal && <TodayExtraLinkButton link={extras.refineGoal} />}
        {extras?.dismissTip && <TodayExtraLinkButton link={extras.dismissTip} quiet />}
        <button type="button" className="sv-link is-quiet" aria-haspopup="dialog" onClick={explain}>
          {TODAY_WHY_COPY.link} <Chevron />
        </button>
      </div>
    </>
  );
}

/** A quoted topic moves to the next line whole. */
function keepQuoted(title: string): ReactNode {
  // Example: in "Тема «Кофе»" the match is at 4, so "Тема" stays outside and "«Кофе»" goes into
  // the span, with an ordinary space between them where the line may break. All that follows the
  // first such quote goes into the span. A title that opens with the quote has no space before it
  // and takes the plain path.
  const at = title.indexOf(" «");
  if (at < 0) return <BoundText text={title} />;
  return (
    <>
      {title.slice(0, at)} <span className="sv-keep">{title.slice(at + 1)}</span>
    </>
  );
}

interface HomeV3TodaySkeletonProps {
  /**
   * Taken from the hook's own tuple, so the type follows the hook if its handler changes.
   */
  onShown: ReturnType<typeof useSkeletonHold>[1];
  hasSteps?: boolean;
}

/** As tall as the card with two lines of reason, so that little moves when it comes. */
const HomeV3TodaySkeleton = ({ onShown, hasSteps = false }: HomeV3TodaySkeletonProps) => (
  <div className="sv-skel" onAnimationStart={onShown}>
    <span className="sv-sr-only" role="status">
      Загружаем
    </span>
    <span className="sv-day-card__skeleton" aria-hidden="true">
      <span className="sv-skel-row">
        <SkeletonBlock width={64} height={64} radius={14} />
        <span className="sv-skel-col">
          <SkeletonBar width="36%" height={12} />
          <SkeletonBar width="85%" height={22} />
        </span>
      </span>
      <SkeletonBar width="92%" />
      <SkeletonBar width="64%" />
      {hasSteps ? <SkeletonBlock height={67} /> : <SkeletonBar width="40%" />}
      <SkeletonBlock height={52} radius={26} />
      <SkeletonBar width="34%" />
    </span>
  </div>
);

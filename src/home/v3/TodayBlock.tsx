/*
 * Renders the block of home that says what to do now. A guest gets the sign-in card alone, anybody
 * else the day's card with the progress notice. `Today` picks that card in a fixed order: the
 * skeleton while the view loads, the recommendation card when there is no first week, else the
 * first-week block with the recommendation as a possible second card. Its hooks stand before the
 * first early return, since React needs them to run in the same order on each render.
 */
import { firstWeekDayNumber } from "../../api/schemas/progress";
import { useSkeletonHold } from "../../ui/skeleton/skeleton-hold";
import { HomeProgressNotice } from "../blocks/HomeProgressNotice";
import { FirstWeekBlock } from "../first-week/FirstWeekBlock";
import { FirstWeekSkeleton } from "../first-week/FirstWeekSkeleton";
import type { useFirstWeek } from "../first-week/use-first-week";
import { useFirstWeekTelegramAsks } from "../first-week/use-first-week-telegram-asks";
import type { HomeModel } from "../home-model";
import type { HomeV11Options } from "../home-props";
import type { VoiceCompareHome } from "../moments/voice-compare";
import { askGuestSignIn } from "./ask-guest-sign-in";
import { HomeV3GuestCard } from "./HomeV3GuestCard";
import { HomeV3TodayCard } from "./HomeV3TodayCard";
import type { useDayQuest } from "./use-day-quest";

interface TodayBlockProps {
  model: HomeModel;
  firstWeek: ReturnType<typeof useFirstWeek>;
  quest: ReturnType<typeof useDayQuest>;
  v11?: HomeV11Options;
  compare: VoiceCompareHome | null;
  onWhy: () => void;
}

/** What to do now: sign in, the day's step of the first week, or what home recommends. */
export function TodayBlock({ model, ...day }: TodayBlockProps) {
  return (
    <div
      ref={model.refs.today}
      className="home-v3-today"
      data-home-block="today"
      data-today-v11={day.v11 ? "" : undefined}
    >
      {model.guestAsk ? (
        <HomeV3GuestCard onSignIn={askGuestSignIn} />
      ) : (
        <>
          <Today model={model} {...day} />
          {/* Below the card: it may come late, and must not move the button. */}
          <HomeProgressNotice model={model} />
        </>
      )}
    </div>
  );
}

function Today({ model, firstWeek, quest, v11, compare, onWhy }: TodayBlockProps) {
  const { props, view, data } = model;
  const { week, tryToday, startWeekStep } = firstWeek;
  const wow = v11?.firstrunWow === true;
  // Called without a week too, as a hook can't be skipped: `active` is then false, and 0 stands in
  // for the day.
  const telegram = useFirstWeekTelegramAsks({
    accessToken: props.accessToken,
    active: props.tabActive && week !== null,
    day: week?.day ?? 0,
    notifyPrivacy: v11?.notifyPrivacy === true,
  });
  const common = {
    live: props.tabActive,
    offline: model.offline,
    onRetry: data.retry,
    onWhy,
    extras: model.extras,
  };

  // Whoever is new, or in the first days, will get the taller card.
  const { progress } = data;
  // While progress is null nobody can tell, so a week counts as possible. Without `v11` it never
  // does, and loading is then left to the cards below.
  const mayHaveWeek =
    v11 !== undefined &&
    (progress === null || firstWeekDayNumber(progress.firstWeek, model.todayKey) !== null);
  const [showsSkeleton, onSkeletonStart] = useSkeletonHold(view.kind === "loading" && mayHaveWeek);
  if (showsSkeleton) return <FirstWeekSkeleton onShown={onSkeletonStart} />;

  if (!week) {
    const { decoration } = quest;
    // `extras` has to follow the spread: the quest's own replace those of the model, which
    // `common` carries.
    return (
      <HomeV3TodayCard
        {...common}
        mayHaveSteps={v11 !== undefined}
        view={quest.view}
        extras={quest.extras}
        onAction={quest.onAction}
        eyebrowLive={decoration?.eyebrowLive}
        steps={decoration?.steps}
        art={decoration?.art}
      />
    );
  }

  // The extra card keeps its own button only once the week's step is done and `wow` is off.
  // Otherwise it turns secondary, so that it doesn't compete with that step.
  const isExtraMain = week.practicedToday && !wow;
  const extra = (view.kind === "continue" || view.kind === "limit") && (
    <HomeV3TodayCard
      {...common}
      view={isExtraMain ? view : { ...view, ctaVariant: "secondary" }}
      onAction={model.onTodayAction}
      isSecond
    />
  );
  // A missing `v11` or an unset option counts as locked, since only `true` passes the comparison.
  // `weekly` depends on no option.
  return (
    <FirstWeekBlock
      week={week}
      unlocks={{
        league: v11?.league === true,
        year: v11?.year === true,
        trials: v11?.levels === true,
        weekly: true,
      }}
      telegram={telegram}
      onStart={startWeekStep}
      onMore={props.handlers.onOpenPracticeHub}
      extra={extra}
      tryToday={tryToday}
      compare={compare}
      wow={wow}
      goal={progress?.week ?? null}
    />
  );
}

/*
 * Puts the home tab together: the hooks at the top work out its state, and the JSX hands that
 * state to the header, the day's card, the lower blocks and the sheets. `useHomeModel` gives the
 * model that the first week, the day quest and the voice comparison build on, so it has to run
 * before them. The newer parts hang on `isNewest`, and one `sheet` value tells which of three
 * sheets is open. Until `useHomeReveal` lets the content show, it is inert and the root is marked
 * as busy.
 */
import { type ReactNode, useLayoutEffect, useRef, useState } from "react";
import { createPortal } from "react-dom";
import type { BaseTrainerKey } from "../../api/trainers/start-now";
import { motionReduced } from "../../core/device/motion";
import { serverNow } from "../../core/server-time";
import { useGuestMode } from "../../core/session/use-guest-mode";
import { classNames } from "../../ui/class-names";
import { onHomeV3InEnd } from "../../ui/kit/play-once";
import { HomeOverlays } from "../blocks/HomeOverlays";
import { useGuestFreeSpace } from "../blocks/use-guest-free-space";
import { homeGreeting } from "../copy";
import { FIRST_WEEK_COPY, FIRST_WEEK_D2_COPY } from "../first-week/copy";
import { FirstWeekStartButton } from "../first-week/FirstWeekStartButton";
import type { FirstWeekModel } from "../first-week/first-week";
import { useFirstWeek } from "../first-week/use-first-week";
import { HomeStreakSheet } from "../HomeStreakSheet";
import { useVoiceCompareMoment } from "../moments/use-voice-compare-moment";
import { eveningThreat } from "../streak/evening";
import { HomeStreakChip } from "../streak/HomeStreakChip";
import { useEveningState } from "../streak/use-evening-state";
import { useHomeModel } from "../use-home-model";
import { useHomeReveal } from "../use-home-reveal";
import { askGuestSignIn } from "./ask-guest-sign-in";
import { HomeLearningBlock, HomeLearningPin } from "./HomeLearningBlock";
import { HomePullIndicator } from "./HomePullIndicator";
import type { HomeV3Props } from "./home-v3-props";
import { LowerBlocks } from "./LowerBlocks";
import { useLearningCourse } from "./learning";
import { pullContentOffset, pullIndicatorState, useRefreshedFlash } from "./pull";
import { explainedView } from "./quest";
import { TodayBlock } from "./TodayBlock";
import { TodayWhySheet } from "./TodayWhySheet";
import { useDayQuest } from "./use-day-quest";
import { useHomeTopSnap } from "./use-home-top-snap";
import { buildTodayWhy } from "./why";
import "./HomeV3.css";

/**
 * Used when the tab is not active or no pull was passed in, so that the pull code below can read
 * `distance` and `refreshing` without a null check.
 */
const NO_PULL = { distance: 0, refreshing: false };

/** Home as most people see it: one thing to do now, and below it all the rest. */
export default function HomeV3(props: HomeV3Props) {
  const { accessToken: token, tabActive, refreshNonce, handlers, v11 } = props;
  const { dayKey: todayKey, evening } = useEveningState(tabActive);
  const isGuest = useGuestMode();
  // Guests count as not newest even when `v11` is set. TypeScript also narrows `v11` through this
  // constant, which is why `v11.voiceCompare` can be read below without `?.`.
  const isNewest = v11 !== undefined && !isGuest;

  // One value for three sheets: opening one replaces another, and null means that all are closed.
  const [sheet, setSheet] = useState<"why" | "streak" | "talsa" | null>(null);
  const closeSheet = () => setSheet(null);
  // The evening check is passed only while it is evening, and it reads the server's time at each
  // call instead of keeping the time of the render. The open sheet goes in as an overlay together
  // with its way to close; "sheet" is just the key while none is open.
  const model = useHomeModel(props, {
    todayKey,
    evening: evening ? (day) => eveningThreat({ ...day, now: new Date(serverNow()) }) : undefined,
    overlays: [{ key: sheet ?? "sheet", open: sheet !== null, close: closeSheet }],
    guestAsk: isGuest ? askGuestSignIn : undefined,
  });
  const { data } = model;
  const { progress } = data;
  const atRisk = model.evening !== null;

  // The hook is called for everyone, since hooks can't be conditional; the flag tells it whether
  // the course is wanted. A result of `undefined` counts as not known yet in `isSettled` below,
  // while null means that there is no course.
  const course = useLearningCourse(token, isNewest && tabActive, refreshNonce);
  const learning = isNewest ? course : null;
  const firstWeek = useFirstWeek(model, isNewest ? v11 : undefined);
  const { week, startWeekStep } = firstWeek;
  const quest = useDayQuest(model, isNewest, week === null);
  const wow = v11?.firstrunWow === true;
  const compare = useVoiceCompareMoment({
    enabled: isNewest && v11.voiceCompare !== undefined,
    active: tabActive,
    token,
    day: week?.day ?? null,
    record: () => model.openTrainer("trainer"),
  });

  // Example: for a newest user whose quest is ready, `course === undefined` still gives false, and
  // a course of null gives true. A guest is settled at once, as neither the quest nor the course
  // is waited for.
  const isSettled =
    isGuest || (quest.view.kind !== "loading" && !(isNewest && course === undefined));
  // Without `v11` there is nothing to wait for, so the reveal gets true from the first render.
  const isRevealed = useHomeReveal(isSettled || !v11);
  // Keeps the value of the first render for good: `is-at-hand` is set only if everything was known
  // at mount, and settling later does not add it.
  const [isAtHand] = useState(isSettled);

  const root = useRef<HTMLDivElement>(null);
  useGuestFreeSpace(root, isGuest);
  useHomeTopSnap(root, tabActive);

  const pull = (tabActive && props.pull) || NO_PULL;
  const isRefreshed = useRefreshedFlash(pull.refreshing);
  const isStill = motionReduced();
  // At 0 the content gets no transform at all. Even `translateY(0px)` would make it the containing
  // block for fixed elements inside it.
  const offset = pullContentOffset(pull, isStill, isRefreshed);
  const isPulled = pullIndicatorState(pull, isRefreshed) !== "idle";

  // Once today's practice is done, or with the `firstrunWow` flag on, the first week has no pinned
  // button.
  const hasWeekPin = week !== null && !week.practicedToday && !wow;
  const hasPin = learning || hasWeekPin;
  // A course goes before the first week: when both could be pinned, only the course is. `hasPin`
  // must agree with what this returns, because it also adds the space at the end of the content
  // that the pin would otherwise cover.
  function pin(): ReactNode {
    if (learning) {
      return (
        <HomeLearningPin course={learning} onOpen={() => handlers.onOpenCourse(learning.id)} />
      );
    }
    return hasWeekPin && <FirstWeekStartButton week={week} onStart={startWeekStep} />;
  }

  // The `|| undefined` matters for the attributes: React would write a false `data-week-pin` out
  // as "false", and a selector that asks only for the attribute would still match.
  return (
    <div
      ref={root}
      className={classNames("home-v3", isStill && isPulled && "is-pull-still")}
      data-home-version={3}
      data-home-guest-layout={isGuest ? "" : undefined}
      data-home-pending={isRevealed ? undefined : ""}
      data-week-pin={hasWeekPin || undefined}
      aria-busy={!isRevealed || undefined}
    >
      <HomePullIndicator pull={pull} done={isRefreshed} />
      <div
        className={classNames(
          "home-v3-content",
          isAtHand && "is-at-hand",
          pull.distance > 0 && !pull.refreshing && "is-pulling",
        )}
        style={offset > 0 ? { transform: `translateY(${offset}px)` } : undefined}
        data-home-state={quest.view.kind}
        inert={!isRevealed}
        onAnimationEnd={onHomeV3InEnd}
      >
        <header className="home-v3-top">
          <Greeting firstName={props.firstName}>
            {week && !wow && (week.d2 ? FIRST_WEEK_D2_COPY : FIRST_WEEK_COPY).sub(week.day)}
          </Greeting>
          {!isGuest && (
            <HomeStreakChip
              progress={progress}
              loading={!data.progressSettled}
              atRisk={atRisk}
              reward={model.reward}
              v11={isNewest}
              onOpen={() => setSheet("streak")}
            />
          )}
          {props.bell}
          {props.help}
        </header>
        {learning && <HomeLearningBlock course={learning} home={props} />}
        <TodayBlock
          model={model}
          firstWeek={firstWeek}
          quest={quest}
          v11={isNewest ? v11 : undefined}
          compare={compare.home}
          onWhy={() => setSheet("why")}
        />
        <LowerBlocks
          home={props}
          model={model}
          week={week}
          recommended={week ? weekTrainer(week) : quest.view.recommended}
          talsaOpen={sheet === "talsa"}
          onTalsaOpenChange={(open) => setSheet(open ? "talsa" : null)}
        />
        {hasPin && <div className="home-v11-pin-space" aria-hidden="true" />}
      </div>
      {hasPin && <Pinned>{pin()}</Pinned>}
      {sheet === "why" && (
        <TodayWhySheet
          open
          why={buildTodayWhy({
            view: quest.decoration
              ? explainedView(model.view, quest.decoration, data.weakest)
              : model.view,
            nameOf: model.nameOf,
            weakest: data.weakest,
            evening: model.evening,
            pending: model.pending,
            goalChosen: props.goalChosen,
            goalKey: props.goalKey,
            streak: progress?.streak.current ?? null,
          })}
          onClose={closeSheet}
        />
      )}
      <HomeStreakSheet
        open={sheet === "streak"}
        progress={progress}
        week={model.week}
        minutes={model.minutes}
        atRisk={atRisk}
        onClose={closeSheet}
      />
      <HomeOverlays model={model} />
      {compare.element}
    </div>
  );
}

/** Whose tile is marked beside the first week's card: the trainer that its button opens. */
function weekTrainer({ practicedToday, today }: FirstWeekModel): BaseTrainerKey | null {
  // Nothing is marked once today's practice is done. Otherwise a "continue" target marks
  // "trainer", a "trainer" target marks the one it names, and other kinds mark none.
  if (practicedToday) return null;
  if (today.target.kind === "continue") return "trainer";
  return today.target.kind === "trainer" ? today.target.trainer : null;
}

/** The name stays whole on the second line. */
function Greeting({ firstName, children }: { firstName: string; children: ReactNode }) {
  // The hour comes from the device's own clock and time zone, unlike the evening check above,
  // which uses the server's time.
  const hello = homeGreeting(null, new Date().getHours());
  // A name of spaces alone trims to nothing, and then the comma is left out too.
  const name = firstName.trim();
  return (
    <div className="home-v3-greeting">
      <h1>
        {hello}
        {name && (
          <>
            , <span>{name}</span>
          </>
        )}
      </h1>
      {children && <p>{children}</p>}
    </div>
  );
}

/** Into the surface that scrolls: there it can stay at the bottom of the tab. */
function Pinned({ children }: { children: ReactNode }) {
  // The hidden span only marks the place in the DOM from which `closest` can look upwards.
  const place = useRef<HTMLSpanElement>(null);
  const [surface, setSurface] = useState<Element | null>(null);
  // The first render puts the children in place, and this effect moves them into the surface
  // before the browser paints, so no jump is seen. The move remounts them, so state they set up in
  // that first render is lost. Without an `.app-surface` above, they stay where they are.
  useLayoutEffect(() => setSurface(place.current?.closest(".app-surface") ?? null), []);
  return (
    <>
      <span ref={place} hidden />
      {surface ? createPortal(children, surface) : children}
    </>
  );
}

/*
 * Loads what the layouts share, holds the state of whatever can lie over home, and draws one of
 * three layouts. Data from `useHomeContent` and the handlers from props meet in `input`, which
 * goes whole to the classic and the V3 layout, while the introduction gets a few props of its own.
 * Stories, the calendar event, the goal sheet, the feedback question and a layer opened by a
 * layout are all listed in `useBack`, so that one back handler serves them.
 */
import { useEffect, useEffectEvent, useState } from "react";
import type { CalendarEvent } from "../api/home/content";
import { homeLayoutHiddenKeys } from "../api/home/home";
import { useNews } from "../core/news";
import { useGuestMode } from "../core/session/use-guest-mode";
import { NotificationsEntry } from "../support/notifications/NotificationsEntry";
import { SectionReadyGate } from "../ui/kit/SectionReadyGate";
import { openOutsideLink } from "../ui/links";
import { markHomeMounted } from "../ui/state/home/home-mounted";
import { homeGreetingCopy } from "./blocks/greeting-copy";
import { CalendarEventSheet } from "./calendar/CalendarEventSheet";
import { HomeClassicLayout } from "./classic/HomeClassicLayout";
import { HomeIntroLayout } from "./HomeIntroLayout";
import type { HomeModelInput } from "./home-model";
import type { HomePremiumProps } from "./home-props";
import { socialBlockOf, wordLabelOf } from "./host/layout-copy";
import { useBack } from "./host/use-back";
import { useHomeContent } from "./host/use-home-content";
import { useNewDay } from "./host/use-new-day";
import { useRailReady } from "./host/use-rail-ready";
import { useStoryViewer } from "./host/use-story-viewer";
import { useWordWidget } from "./model/use-phone-widgets";
import { FeedbackPromptSheet } from "./sheets/FeedbackPromptSheet";
import { GoalRefineSheet } from "./sheets/GoalRefineSheet";
import { useFeedbackPrompt } from "./sheets/use-feedback-prompt";
import { LateHomeV3 } from "./v3/LateHomeV3";

export { preloadHomeV3 } from "./v3/LateHomeV3";

import "./HomePremium.css";

/** The home screen: it loads what all its layouts share, and keeps what lies over them. */
export function HomePremium(props: HomePremiumProps) {
  const { accessToken: token, tabActive, introMode, introLead, supportChat, practice } = props;
  const isGuest = useGuestMode();
  const refresh = useNewDay({
    token,
    isPaused: props.pausePracticeRefresh,
    onRefreshPractice: props.onRefreshPractice,
  });
  // The sum of two counters: when either goes up, the number changes, and the content and the bell
  // both receive the new one.
  const refreshNonce = props.refreshNonce + useNews();
  const content = useHomeContent({
    token,
    refreshNonce,
    isGuest,
    initialQuotas: props.initialQuotas,
  });
  const { layout } = content;
  const copy = homeGreetingCopy(layout);

  // How to close a layer that a layout has opened itself, or null while there is none. The
  // function is wrapped in an object because a state setter calls a bare function as an updater
  // and would keep its result instead.
  const [closeLayer, setCloseLayer] = useState<{ close: () => void } | null>(null);
  const [event, setEvent] = useState<CalendarEvent | null>(null);
  const [isRefining, setRefining] = useState(false);

  // Must come before the feedback hook, which reads `stories.isOpen`. An open layer of the layout
  // counts as covering the stories.
  const stories = useStoryViewer({
    stories: content.stories,
    storiesReady: content.storiesReady,
    includeXp: props.showXp,
    introMode,
    finishLabel: finishLabel(),
    opensByItself: props.autoOpenLeadStories,
    isCovered: closeLayer !== null,
    onLeadFinished: props.onLeadStoriesFinished,
    onContinueHref: props.onContinueHref,
  });
  // The question needs a practice done today and a free screen: home in front, no story and no
  // layer open. While `practice` is null, `completedToday` isn't true, so nobody is asked before
  // it is known.
  const feedback = useFeedbackPrompt({
    accessToken: token,
    mayAsk:
      tabActive &&
      !isGuest &&
      !props.pauseFeedbackPrompt &&
      !stories.isOpen &&
      closeLayer === null &&
      practice?.completedToday === true,
  });

  const bell = (
    <NotificationsEntry
      variant="bell"
      accessToken={token}
      supportChat={supportChat !== null}
      tabActive={tabActive}
      refreshNonce={refreshNonce}
      onOpenHref={props.onContinueHref}
    />
  );

  // Called further up, which works because function declarations are hoisted. `copy` is a
  // constant, though, so the call has to stay below the line that sets it.
  function finishLabel() {
    if (introLead) return copy.introLeadFinishLabel;
    return props.homeV11 ? "К «Дню 1»" : "На главную";
  }

  // Anything new that can cover home needs an entry here, with a way to close it, or the back
  // handler won't know of it.
  useBack({
    tabActive,
    layers: [
      { isOpen: stories.isOpen, close: stories.close },
      { isOpen: event !== null, close: () => setEvent(null) },
      { isOpen: feedback.isOpen, close: feedback.close },
      { isOpen: isRefining, close: () => setRefining(false) },
      { isOpen: closeLayer !== null, close: () => closeLayer?.close() },
    ],
    onRegisterBackHandler: props.onRegisterBackHandler,
    onOverlayActiveChange: props.onOverlayActiveChange,
  });

  // An effect event sees the latest `stories` and `feedback` without being a dependency. As a
  // plain function among the dependencies it would run the effect after each render.
  const closeAll = useEffectEvent(() => {
    stories.drop();
    setEvent(null);
    // Asked first, so that `close` isn't called for a question that was never open.
    if (feedback.isOpen) feedback.close();
    setRefining(false);
  });
  useEffect(() => {
    if (!tabActive) closeAll();
  }, [tabActive]);

  useEffect(markHomeMounted, []);
  useWordWidget(content.word, practice?.progress.streak);
  // Home is held behind the gate until this is true. A tab that isn't active passes the gate
  // anyway, so it never waits for pictures nobody is looking at.
  const isRailReady = useRailReady(
    content.stories,
    content.storiesReady,
    tabActive && !props.loading,
  );

  // One object for two layouts, so a new field reaches both. `goalReached` is true from 100
  // percent on: 99 gives false, 100 and 120 give true. Without `practice`, `practiceDoneToday` is
  // false, the same as for a day without practice.
  const input: HomeModelInput = {
    firstName: props.firstName,
    accessToken: token,
    tabActive,
    refreshNonce,
    flags: {
      firstMinute: props.firstMinuteAi,
      impromptuAi: props.impromptuAiEnabled,
      retell: props.retellEnabled,
      erudition: props.eruditionEnabled,
    },
    handlers: {
      onTongueDeck: props.onTongueDeck,
      onTrainer: props.onTrainer,
      onSpeechDiagnosis: props.onSpeechDiagnosis,
      onSituation: props.onSituation,
      onSpeech: props.onSpeech,
      onOpenPracticeHub: props.onOpenPracticeHub,
      onFirstMinute: props.onFirstMinute,
      onContinueSecondAttempt: props.onContinueSecondAttempt,
      onRepeatLast: props.onRepeatLast,
      onRefineGoal: () => setRefining(true),
      onOpenRetell: props.onOpenRetell,
      onOpenVoiceWarmup: props.onOpenVoiceWarmup,
      onOpenErudition: props.onOpenErudition,
      onOpenCourse: props.onOpenCourse,
      onSupport: openSupport,
      onOpenLink: (url) => openOutsideLink(url, "home"),
      onSelectEvent: setEvent,
      onSelectHighlight: stories.open,
    },
    recentSessions: props.recentSessions,
    recentRounds: props.recentRounds,
    coachSessionsCount: props.coachSessionsCount,
    trainerRoundsCount: props.trainerRoundsCount,
    practiceDoneToday: practice?.completedToday === true,
    goalChosen: props.goalChosen,
    goalKey: props.goalKey,
    goalReached: content.goalPercent >= 100,
    quotas: content.quotas,
    quotasReady: content.quotasReady,
    homeLayout: layout,
    homeLayoutReady: content.layoutReady,
    hiddenWidgets: homeLayoutHiddenKeys(token),
    bell: isGuest ? null : bell,
    railHighlights: stories.rail,
    railLoading: !content.storiesReady,
    wordOfDay: content.word,
    wordOfDayLoading: !content.wordReady,
    wordLabel: wordLabelOf(layout),
    coursePromoWidget: layout.find(({ key }) => key === "course_promo"),
    cohortRanges: content.cohortRanges,
    ...socialBlockOf(layout),
    // A layout passes a function when its layer opens and null when it is gone; null is stored as
    // it is, without a wrapper.
    onOverlayChange: (close) => setCloseLayer(close && { close }),
  };

  // Takes one of three ways: without a chat the caller's `onSupport`, with an unread ticket
  // straight to its thread, and otherwise to the start of the chat.
  function openSupport() {
    if (!supportChat) props.onSupport();
    else if (supportChat.unreadTicketId) {
      props.onOpenSupport({ view: "thread", ticketId: supportChat.unreadTicketId });
    } else props.onOpenSupport({ view: "home" });
  }

  // The introduction comes before everything else, then V3, which guests get even with `homeV3`
  // off; the rest see the classic layout. Stories and sheets stand outside the gate, so they don't
  // depend on its being ready.
  return (
    <div className="sv-home">
      <SectionReadyGate ready={isRailReady || !tabActive} label="Готовим главную…">
        {introMode ? (
          <HomeIntroLayout
            firstName={props.firstName}
            copy={copy}
            hasLead={introLead}
            bell={bell}
            guide={stories.rail}
            guideLoading={input.railLoading}
            onSelect={stories.open}
            refresh={refresh}
          />
        ) : props.homeV3 || isGuest ? (
          <LateHomeV3
            {...input}
            help={props.homeHelp}
            supportChat={supportChat !== null}
            supportAnswer={supportChat?.unreadTicketId ? (supportChat.unreadTitle ?? "") : null}
            pull={props.homePull}
            v11={props.homeV11}
          />
        ) : (
          <HomeClassicLayout {...input} />
        )}
      </SectionReadyGate>
      {stories.element}
      <CalendarEventSheet accessToken={token} event={event} onClose={() => setEvent(null)} />
      <GoalRefineSheet
        accessToken={token}
        open={isRefining}
        onClose={() => setRefining(false)}
        onFocusChange={props.onFocusChange}
        onRequizAnswers={props.onRequizAnswers}
        onRefined={() => void content.beginNewGoal()}
      />
      <FeedbackPromptSheet accessToken={token} open={feedback.isOpen} onClose={feedback.close} />
    </div>
  );
}

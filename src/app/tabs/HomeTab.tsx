/*
 * Builds the home tab: it gathers person, data, recent practice and opening state from the root
 * and hands them to HomePremium as props. Smaller hooks below prepare the parts with their own
 * rules: the ways out and their counting, the options of the newest home, the guide and the unread
 * support answer. What happens in home goes back as root writes, navigation or telemetry. The
 * chunk boundary around it covers loading and a failed load.
 */
import { enqueueBehaviorEvent, trackOnboarding } from "../../core/telemetry/queue";
import type { HomeV11Options } from "../../home/home-props";
import { SectionHelpTrigger } from "../../ui/help/SectionHelpTrigger";
import { ChunkErrorBoundary } from "../../ui/lazy/ChunkErrorBoundary";
import { LoadErrorScreen } from "../../ui/lazy/LoadErrorScreen";
import { overlayOutranksStories } from "../../ui/state/home/home-overlays";
import { latestUnreadTicket, supportTicketTitle } from "../../ui/state/support/support-tickets";
import { PROFILE_NOT_LOADED } from "../boot/arrive";
import { endLeadStories } from "../effects/lead-stories";
import { countQuickRounds } from "../effects/recent-practice";
import { refreshTodayPractice } from "../effects/today";
import { useHomeHelp } from "../frame/header-help";
import {
  continueSecondAttempt,
  openCourse,
  openExtraTrainer,
  openFirstMinute,
  openHref,
  openSituation,
  openSpeech,
  openSpeechDiagnosis,
  openSupportRoute,
  openTongueDeck,
  openTrainer,
  repeatLastPractice,
} from "../navigation/navigation";
import { openScreen } from "../navigation/open-screen";
import { useHomeOverlay } from "../overlays/home-overlay";
import { openSupportSheet } from "../overlays/support-sheets";
import { useField, useFields } from "../root/fields";
import { useRoot } from "../root/root";
import { HomePremium } from "../screens/lazy-screens";
import { ScreenLoadingSection } from "../screens/ScreenLoadingSection";
import { useBackSlot } from "../screens/slot";
import { goalChoiceFromAnswers } from "./goal-choice";
import { TabPane, useIsOpen } from "./TabPane";

export function HomeTab({ token }: { token: string }) {
  const root = useRoot();
  const tabActive = useIsOpen("home");
  // The answers are copied before a new goal or new quiz answers are laid over them, because the
  // write passes a whole answers object and the other answers must survive.
  const { firstName, answers, isOnboarded, profileError, leadStoriesPending } = useFields(
    root.person,
  );
  const { flags, todayPractice, isNextPracticeLoading, quotas, refreshNonce } = useFields(
    root.data,
  );
  // Until isKnown is true, home gets undefined for the recent sessions, which differs from an
  // empty list of someone who has none. The count of sessions is passed in both cases.
  const { coachSessions, rounds, isKnown } = useFields(root.recent);
  // The intro waits for this. Someone not onboarded sees it after boot has finished, and not when
  // the profile failed to load, since a missing profile does not prove that the person is new.
  const hasStarted = useField(root.boot, "isFinished");
  const hasLead = useField(root.opening, "leadContentId") !== null;
  // The root stores null for no pull, while the prop expects undefined.
  const homePull = useField(root.screen, "homePull") ?? undefined;
  // Used in two ways: lead stories open by themselves if they are pending, the tab is open and
  // this overlay does not outrank them, whereas the feedback prompt pauses for any overlay at all.
  const overlay = useHomeOverlay();

  // Several props below are filled by hooks called in place. They are safe from reordering as long
  // as this component has no early return and none of them is put behind a condition.
  return (
    <TabPane tab="home">
      <ChunkErrorBoundary
        pending={<ScreenLoadingSection label="Загружаем главную…" shape="home" />}
        section={(retry) => <LoadErrorScreen title="Главная не открылась" onRetry={retry} />}
        onRetry={HomePremium.retry}
      >
        <HomePremium
          accessToken={token}
          tabActive={tabActive}
          refreshNonce={refreshNonce}
          firstName={firstName}
          {...goalChoiceFromAnswers(answers)}
          practice={todayPractice}
          loading={isNextPracticeLoading}
          introMode={!isOnboarded && hasStarted && profileError !== PROFILE_NOT_LOADED}
          introLead={hasLead}
          initialQuotas={quotas}
          recentSessions={isKnown ? coachSessions : undefined}
          recentRounds={rounds}
          trainerRoundsCount={countQuickRounds(rounds)}
          coachSessionsCount={coachSessions.length}
          homeV3={flags.home_v3}
          homeV11={useNewestHome()}
          homeHelp={useGuide(token)}
          homePull={homePull}
          firstMinuteAi={flags.first_minute_ai}
          showXp={flags.xp}
          retellEnabled={flags.retell_v1}
          eruditionEnabled={flags.erudition_v1}
          impromptuAiEnabled={flags.impromptu_ai}
          autoOpenLeadStories={leadStoriesPending && tabActive && !overlayOutranksStories(overlay)}
          pauseFeedbackPrompt={overlay !== null || flags.app_survey}
          pausePracticeRefresh={!tabActive || !isOnboarded}
          supportChat={useUnreadAnswer()}
          {...useWaysOut()}
          onRegisterBackHandler={useBackSlot("home")}
          onOverlayActiveChange={(homeOverlay) => root.screen.set({ homeOverlay })}
          onRefreshPractice={() => refreshTodayPractice(root)}
          onLeadStoriesFinished={() => {
            // Reported before the stories are ended, with the source as this render knew it:
            // "lead" when a lead content id was present, otherwise "guide_opt_in".
            trackOnboarding("onboarding_intro_finished", {
              source: hasLead ? "lead" : "guide_opt_in",
            });
            endLeadStories(root);
          }}
          onFocusChange={(goal) => root.person.set({ answers: { ...answers, goal } })}
          onRequizAnswers={(next) => root.person.set({ answers: { ...answers, ...next } })}
        />
      </ChunkErrorBoundary>
    </TabPane>
  );
}

/** Where home leads, and what of it is counted. */
function useWaysOut() {
  const root = useRoot();
  /** People begin with some of them, and the team wants to know with which. */
  const counted =
    (id: string, open: () => void, begins = true) =>
    () => {
      // Wraps a way out so that the events are sent before it opens. counted("speech", …) sends
      // home_cta_click with id "speech", then first_attempt_start with mode "speech"; the
      // diagnosis and the practice hub pass false and send just the click.
      trackOnboarding("home_cta_click", { id });
      if (begins) trackOnboarding("first_attempt_start", { mode: id });
      open();
    };
  // Kept apart because onTrainer sends one more behavior event first and then runs this counted
  // handler.
  const trainer = counted("trainer", () => openTrainer(root));

  return {
    onTrainer() {
      enqueueBehaviorEvent("trainer_home_card_click");
      trainer();
    },
    onSituation: counted("situation", () => openSituation(root)),
    onTongueDeck: counted("tongue", () => openTongueDeck(root)),
    onSpeech: counted("speech", () => openSpeech(root)),
    onSpeechDiagnosis: counted("diagnosis", () => openSpeechDiagnosis(root), false),
    onOpenPracticeHub: counted("practice_hub", () => openScreen(root, "practice_hub"), false),
    // From here on the ways out open directly, and no click or first attempt is counted for them
    // in this hook.
    onFirstMinute: () => openFirstMinute(root),
    onOpenRetell: () => openExtraTrainer(root, "retell"),
    onOpenVoiceWarmup: () => openExtraTrainer(root, "voice_warmup"),
    onOpenErudition: () => openExtraTrainer(root, "erudition"),
    onOpenCourse: (courseId: string) => openCourse(root, courseId),
    // The argument types here and below are taken from the navigation functions, so the props
    // follow when a signature changes.
    onContinueSecondAttempt: (attempt: Parameters<typeof continueSecondAttempt>[1]) =>
      continueSecondAttempt(root, attempt),
    onRepeatLast: (last: Parameters<typeof repeatLastPractice>[1]) =>
      repeatLastPractice(root, last),
    onContinueHref: (href: string) => openHref(root, href),
    onSupport: (kind?: Parameters<typeof openSupportSheet>[1]) => openSupportSheet(root, kind),
    onOpenSupport: (route: Parameters<typeof openSupportRoute>[1]) => openSupportRoute(root, route),
  };
}

function useNewestHome(): HomeV11Options | undefined {
  const root = useRoot();
  const { flags } = useFields(root.data);
  const accountCreatedAt = useField(root.person, "createdAt");
  const weekStepLaunch = useField(root.opening, "startsWeekStep");
  // Comes after the hooks, which must run whether the flag is on or not. The undefined result
  // means that home gets no options of this version, whatever the other flags say.
  if (!flags.home_v11) return undefined;
  // voiceCompare is switched by presence: an empty object when its flag is on, undefined when it
  // is off. The other flags pass as they are.
  return {
    levels: flags.trainer_levels_v1,
    league: flags.league_v1,
    year: flags.your_year_v1,
    accountCreatedAt,
    notifyPrivacy: flags.notify_privacy_v1,
    courseSlot: flags.home_course_slot_v1,
    newsInvite: flags.news_channel_invite_v1,
    firstrunWow: flags.firstrun_wow_v1,
    voiceCompare: flags.moment_voice_compare_v1 ? {} : undefined,
    onFirstWeek: (homeFirstWeek) => root.screen.set({ homeFirstWeek }),
    weekStepLaunch,
    // Takes the request back once it has been carried out; otherwise startsWeekStep would still be
    // true when home mounts again.
    onWeekStepLaunched: () => root.opening.set({ startsWeekStep: false }),
  };
}

/** The guide stands in home itself where the header has no place for it. */
function useGuide(token: string) {
  // When the guide has its place elsewhere this is false, and so is the result, which React draws
  // as nothing. While another tab is open the trigger stays mounted but hidden.
  const isHere = useHomeHelp();
  const isOpen = useIsOpen("home");
  const { intro_story_once_v1: introOnce } = useField(useRoot().data, "flags");
  return (
    isHere && (
      <SectionHelpTrigger
        accessToken={token}
        sectionKey="guide"
        isHidden={!isOpen}
        autoOpenOnFirstVisit={false}
        introOnce={introOnce}
      />
    )
  );
}

function useUnreadAnswer() {
  const root = useRoot();
  const { support_chat: hasSupportScreen } = useField(root.data, "flags");
  // Tickets not loaded yet count as an empty list, so the lookup can run before the flag check and
  // the hook order holds.
  const ticket = latestUnreadTicket(useField(root.recent, "supportTickets") ?? []);
  // Null means there is no support chat at all. With the chat on but nothing unread, home gets an
  // object whose id and title are both null, so the two cases stay distinct.
  if (!hasSupportScreen) return null;
  return {
    unreadTicketId: ticket?.id ?? null,
    unreadTitle: ticket ? supportTicketTitle(ticket) : null,
  };
}

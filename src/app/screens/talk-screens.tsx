/*
 * Joins the conversation, support and daily practice screens to the shared root. A slot reads its
 * fields through useField or useFields, picks what to show (a guest screen, a fallback, nothing or
 * the real screen) and turns the screen's callbacks into navigation calls or root writes. Such a
 * write comes back as a changed field: when the history list stores a picked session, the same
 * slot renders the coach in its place. Return targets are read from the root at the moment of the
 * press. Hooks stand before the early returns, so their order holds when a flag or guest mode
 * changes.
 */
import { useEffect, useRef } from "react";
import { buildOnboardingTrajectory } from "../../api/onboarding/onboarding";
import { peekLeadContentIntent } from "../../core/pending-intent";
import { useGuestMode } from "../../core/session/use-guest-mode";
import { noteCoachProgress } from "../effects/coach-progress";
import { refreshSupportTickets } from "../effects/support-tickets";
import { useHeaderHelp } from "../frame/header-help";
import { useShowsInlineBack } from "../navigation/back";
import { advanceDailyPractice, continueLearning } from "../navigation/daily-practice";
import {
  leaveCoachHistory,
  openHref,
  openKnowledge,
  openMentorMaterial,
  openSituation,
  openTrainer,
} from "../navigation/navigation";
import { applyPendingIntent } from "../navigation/onboarding-continue";
import { openScreen } from "../navigation/open-screen";
import { useField, useFields } from "../root/fields";
import { useRoot } from "../root/root";
import type { BackHandler } from "../root/screen-state";
import { GuestScreen } from "./GuestScreen";
import {
  AiMentorScreen,
  CoachTrainingHistory,
  Completion,
  DialogsApp,
  PracticeScreen,
  SupportScreen,
  TextCoachScreen,
} from "./lazy-screens";
import { ScreenLoadingSection } from "./ScreenLoadingSection";
import { type SlotProps, useBackSlot } from "./slot";
import { UnavailableTrainer } from "./UnavailableTrainer";

/**
 * A picked session with this scenario opens the coach with its scenario locked; another scenario
 * id leaves it unlocked.
 */
const SELF_INTRO = "diagnosis-self-intro";

/** The list of past analyses, or the coach who goes on with one of them. */
export function CoachHistorySlot({ session }: SlotProps) {
  const root = useRoot();
  // The target decides whether there is anything to show, the detail which of the two screens it
  // is: no target gives nothing, a target alone gives the list, both together give the coach.
  const { coachHistory: target, coachHistoryDetail: detail } = useFields(root.opening);
  // Shared by the guest screen, the list and the coach. It is built before the first return
  // because it calls hooks, and because the back registration then belongs to this slot and stays
  // the same function when the list gives way to the coach.
  const common = {
    accessToken: session.accessToken,
    showInlineBack: useShowsInlineBack(),
    onRegisterBackHandler: useBackSlot("coach"),
  };
  const showHelp = useHeaderHelp() === null;
  const isGuest = useGuestMode();
  if (!target) return null;

  // Guest mode replaces the list alone. Once a detail is set, this check is passed over and the
  // coach is shown to a guest too.
  if (!detail && isGuest) {
    return (
      <GuestScreen {...common} title="История тренировок" onBack={() => leaveCoachHistory(root)} />
    );
  }
  // The key starts a fresh list when the target session changes, or the trainer where no session
  // is named. Picking a session does not navigate: it writes coachHistoryDetail, and the next
  // render goes past this branch. A repeat carries no childClientSessionId, since that id is used
  // for a resume alone.
  if (!detail) {
    return (
      <CoachTrainingHistory
        key={target.sessionId ?? target.trainer}
        {...common}
        trainer={target.trainer}
        initialSessionId={target.sessionId}
        onClose={() => leaveCoachHistory(root)}
        onResume={(picked, childClientSessionId) =>
          root.opening.set({
            coachHistoryDetail: { kind: "resume", session: picked, childClientSessionId },
          })
        }
        onRepeat={(picked) =>
          root.opening.set({ coachHistoryDetail: { kind: "repeat", session: picked } })
        }
      />
    );
  }
  // The kind is part of the key below, so going from "resume 7" to "repeat 7" mounts a new coach,
  // though the session is the same. Either the resume props or the repeat prop are filled, the
  // others stay undefined. An empty scenarioId is passed as null because of the || operator.
  const { kind, session: picked, childClientSessionId } = detail;
  return (
    <TextCoachScreen
      key={`${kind} ${picked.id}`}
      {...common}
      showHelp={showHelp}
      initialScenarioId={picked.scenarioId || null}
      lockScenario={picked.scenarioId === SELF_INTRO}
      initialResumeSession={kind === "resume" ? picked : undefined}
      initialSecondClientSessionId={kind === "resume" ? childClientSessionId : undefined}
      initialRepeatSession={kind === "repeat" ? picked : undefined}
      onCoachProgress={(take) => void noteCoachProgress(root, take)}
      onBack={() => leaveCoachHistory(root)}
    />
  );
}

export function DialogsSlot({ session }: SlotProps) {
  const root = useRoot();
  const isOn = useField(root.data, "flags").dialogs_v1;
  const showInlineBack = useShowsInlineBack();
  // DialogsApp gets this ref for its own step back, while the root gets one wrapper that looks
  // into the ref when called. The handler can thus change without a new registration, and while
  // the ref is empty the wrapper answers false.
  const ownBack = useRef<BackHandler | null>(null);
  const register = useBackSlot("dialogs");
  useEffect(() => register(() => ownBack.current?.() ?? false), [register]);

  const isGuest = useGuestMode();

  // Read with get() rather than a hook: the latest dialogsReturn counts when the person leaves,
  // and a change of it needs no new render.
  const onBack = () => openScreen(root, root.screen.get().dialogsReturn);
  const wayBack = { showInlineBack, onBack };
  // The flag goes before guest mode, so with dialogs off a guest also sees that the trainer is
  // unavailable instead of being asked in.
  if (!isOn) return <UnavailableTrainer {...wayBack} />;
  if (isGuest) return <GuestScreen {...wayBack} title="Трудные разговоры" />;
  return (
    <DialogsApp
      accessToken={session.accessToken}
      showInlineBack={showInlineBack}
      backHandlerRef={ownBack}
      onBack={onBack}
    />
  );
}

export function AiMentorSlot({ session }: SlotProps) {
  const root = useRoot();
  const { focus } = buildOnboardingTrajectory(useField(root.person, "answers"));
  const isOn = useField(root.data, "flags").practice_ai_mentor;
  const showHelp = useHeaderHelp() === null;
  // A function, not a value, so that the three callbacks using it take the return screen as it is
  // at the press.
  const returnsTo = () => root.screen.get().mentorReturn;

  const showInlineBack = useShowsInlineBack();
  const isGuest = useGuestMode();

  // Leaving is a side effect and may not happen while rendering. The effect also runs when the
  // flag goes off with the mentor already open, and it must stay above the guest return to keep
  // the order of hooks.
  useEffect(() => {
    if (!isOn) openScreen(root, "practice_hub");
  }, [root, isOn]);
  if (isGuest) {
    const onBack = () => openScreen(root, returnsTo());
    return <GuestScreen {...{ showInlineBack, onBack }} title="AI-наставник" />;
  }
  return (
    <AiMentorScreen
      accessToken={session.accessToken}
      userGoal={focus}
      showInlineBack={false}
      showHelp={showHelp}
      onBack={() => openScreen(root, returnsTo())}
      onPractice={() => openScreen(root, "practice_hub")}
      onMaterial={(id) => openMentorMaterial(root, id)}
      onOpenTrainer={() => openTrainer(root, returnsTo())}
      onOpenSituation={() => openSituation(root, "ai_mentor")}
    />
  );
}

export function SupportSlot({ session }: SlotProps) {
  const root = useRoot();
  // The route is kept in the root, not in the screen: onNavigate writes supportRoute and useField
  // hands it back as the route prop. Dropping that write would leave the screen on its old route.
  // The ticket refresh is started without waiting for it.
  return (
    <SupportScreen
      accessToken={session.accessToken}
      route={useField(root.opening, "supportRoute")}
      originScreen={useField(root.screen, "supportOrigin")}
      assistantFlag={useField(root.data, "flags").support_ai_v1}
      onNavigate={(supportRoute) => root.opening.set({ supportRoute })}
      onOpenHref={(href) => openHref(root, href)}
      onTicketsChanged={() => void refreshSupportTickets(root, { force: true })}
    />
  );
}

export function DailyPracticeSlot() {
  const root = useRoot();
  const { todayPractice, dailyPractice, isNextPracticeLoading } = useFields(root.data);
  // With no practice and nothing loading this returns false, which React draws as an empty place.
  // A practice already present stays on screen while the next one loads.
  if (!todayPractice)
    return isNextPracticeLoading && <ScreenLoadingSection label="Загружаем практику дня…" />;
  return (
    <PracticeScreen
      practice={todayPractice}
      state={dailyPractice}
      onNext={(answerId) => void advanceDailyPractice(root, answerId)}
    />
  );
}

export function CompletionSlot() {
  const root = useRoot();
  const { todayPractice, isNextPracticeLoading } = useFields(root.data);
  const firstName = useField(root.person, "firstName");
  // Without a practice there is nothing to complete. Otherwise the knowledge button looks for a
  // lead intent when pressed, and falls back to the materials tab if there is none.
  if (!todayPractice) return null;
  return (
    <Completion
      firstName={firstName}
      practice={todayPractice}
      continueLoading={isNextPracticeLoading}
      onHome={() => {
        // A pending intent takes precedence over home: home opens just when applyPendingIntent
        // reports that it applied nothing.
        if (!applyPendingIntent(root)) openScreen(root, "home");
      }}
      onContinueLearning={() => void continueLearning(root)}
      onCourses={() => openScreen(root, "courses")}
      onKnowledge={() => openKnowledge(root, peekLeadContentIntent() ?? { tab: "materials" })}
    />
  );
}

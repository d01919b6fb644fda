/*
 * Connects the screens of the first run and the program to the root. A slot reads the fields its
 * screen needs, hands them over as plain props, and turns the screen's callbacks into navigation
 * or changes of the root. Answers, quiz position and saving state live in `root.person`, so they
 * outlast the slot that shows them. The steps that finish or advance a run are left to the
 * navigation functions, which get the root.
 */
import { useEffect } from "react";
import { buildOnboardingTrajectory } from "../../api/onboarding/onboarding";
import type { FeatureFlags } from "../../api/start/flags";
import { isAndroidSiteBuild } from "../../core/host/shell-info";
import { androidSitePushAvailable } from "../../core/host/shell-switches";
import { isGuestSession } from "../../core/session/scope";
import { useGuestMode } from "../../core/session/use-guest-mode";
import { trackOnboarding } from "../../core/telemetry/queue";
import { setProgramRepeat } from "../../ui/state/practice/program-requests";
import { useShowsInlineBack } from "../navigation/back";
import { openFirstMinute, openProgramStep, openSpeechDiagnosis } from "../navigation/navigation";
import {
  advanceQuiz,
  continueFromTrajectory,
  finishFirstRunV9,
  finishNativeFirstRun,
} from "../navigation/onboarding-continue";
import { openScreen } from "../navigation/open-screen";
import { useField, useFields } from "../root/fields";
import { useRoot } from "../root/root";
import { GuestScreen } from "./GuestScreen";
import {
  FirstMinuteScreen,
  FirstRunV9Host,
  HomePremium,
  NativeFirstRunHost,
  ProgramScreen,
  QuizScreen,
  Trajectory,
  Welcome,
} from "./lazy-screens";
import { type SlotProps, useBackSlot } from "./slot";

/* What new people see, and where the program leads them. */

export function WelcomeSlot() {
  const root = useRoot();
  const { firstName, questions } = useFields(root.person);
  // The hint depends just on whether some material was opened, not on which.
  const hasLead = Boolean(useField(root.opening, "leadContentId"));
  return (
    <Welcome
      firstName={firstName}
      questionCount={questions.length}
      intentHint={hasLead ? "После квиза вернёмся к материалу, который вы открыли." : undefined}
      onStart={() => {
        trackOnboarding("onboarding_welcome_cta_click");
        openScreen(root, "quiz");
      }}
      onOpenGuide={() => {
        trackOnboarding("onboarding_intro_opened", { source: "welcome_opt_in" });
        // Set before the screen changes, so that home finds it on its first draw.
        root.person.set({ leadStoriesPending: true });
        openScreen(root, "home");
      }}
    />
  );
}

export function QuizSlot() {
  const root = useRoot();
  const { questions, quizIndex, furthestQuizIndex, answers, isQuizSaving } = useFields(root.person);
  const question = questions[quizIndex];
  // An empty list, or an index past its end, gives no question and so draws nothing.
  if (!question) return null;

  // Questions already passed can be looked at but not changed: with the furthest at 3, question 1
  // is locked and question 3 is open.
  const locked = quizIndex < furthestQuizIndex;
  function answer(given: string | string[]) {
    // The question is checked again because TypeScript does not carry the check above into a
    // function declaration.
    if (locked || !question) return;
    // The answer is kept as given, while the name is also copied, trimmed, into the person: " Anna
    // " is stored with its spaces, and `firstName` becomes "Anna". For other questions the spread
    // of false adds nothing.
    root.person.set({
      answers: { ...answers, [question.id]: given },
      ...(question.id === "name" && typeof given === "string" && { firstName: given.trim() }),
    });
  }
  return (
    <QuizScreen
      index={quizIndex}
      total={questions.length}
      question={question}
      selected={answers[question.id]}
      locked={locked}
      saving={isQuizSaving}
      onSelect={answer}
      onNext={() => advanceQuiz(root)}
    />
  );
}

export function TrajectorySlot() {
  const root = useRoot();
  // The trajectory is built from the answers on each draw and not stored, so it cannot fall behind
  // them.
  const { answers, isOnboardingSaving, isOnboarded } = useFields(root.person);
  return (
    <Trajectory
      trajectory={buildOnboardingTrajectory(answers)}
      saving={isOnboardingSaving}
      ready={isOnboarded}
      onContinue={() => continueFromTrajectory(root)}
    />
  );
}

export function NativeFirstRunSlot({ session }: SlotProps) {
  const root = useRoot();
  const { first_minute_ai, prompter_follow_v1 } = useField(root.data, "flags");
  return (
    <NativeFirstRunHost
      accessToken={session.accessToken}
      accountId={session.profile.id}
      firstMinute={first_minute_ai}
      followVoice={prompter_follow_v1}
      onFinish={({ microphone }) => finishNativeFirstRun(root, microphone)}
    />
  );
}

/** Home comes during the first run, once the run's own screens have had the network. */
const HOME_AHEAD_MS = 4000;

export function FirstRunV9Slot({ session }: SlotProps) {
  const root = useRoot();
  const setup = useField(root.person, "firstRunV9");
  // Someone already onboarded sees the run as a repeated offer and may leave it, which finishes it
  // without answers. A new person gets no `onExit`.
  const reoffer = useField(root.person, "isOnboarded");
  const { flags, config, quotas } = useFields(root.data);
  // The empty list of dependencies starts the timer once for each mount. Leaving within the four
  // seconds cancels it, and the early fetch with it.
  useEffect(() => {
    const timer = setTimeout(HomePremium.preload, HOME_AHEAD_MS);
    return () => clearTimeout(timer);
  }, []);
  // Below the hooks, as they must run on each draw, whether or not a setup is there.
  if (!setup) return null;
  return (
    <FirstRunV9Host
      platform={root.nativeReady ? "ios" : "telegram"}
      accessToken={session.accessToken}
      accountId={session.profile.id}
      replay={setup.replay}
      reoffer={reoffer}
      v11={flags.first_run_v11}
      pushAsk={Boolean(root.nativeReady) && mayAskForPush(flags)}
      helloSkipConfig={config.first_run_hello_skip_v1}
      quizConfig={config.firstrun_quiz_v1}
      t10Config={config.firstrun_t10_v1}
      weekSchedule={quotas?.schedule}
      guest={isGuestSession()}
      onNamed={(firstName) => root.person.set({ firstName })}
      onFinish={({ answers }) => finishFirstRunV9(root, answers)}
      onExit={reoffer ? () => finishFirstRunV9(root) : undefined}
    />
  );
}

/**
 * On the Android site build with its parity flag on, the shell's own answer decides and the iOS
 * flags count for nothing. Everywhere else, that build without the flag included, both iOS flags
 * must be on: asking enabled but push disabled gives false.
 */
function mayAskForPush(flags: FeatureFlags["flags"]) {
  return isAndroidSiteBuild() && flags.android_site_parity_v2
    ? androidSitePushAvailable()
    : flags.ios_push_ask_v1 && flags.ios_push_v1;
}

export function FirstMinuteSlot({ session }: SlotProps) {
  const root = useRoot();
  // With a session id the minute is resumed; the entry tells the screen where it was opened from.
  const { firstMinuteEntry, firstMinuteSessionId } = useFields(root.opening);
  return (
    <FirstMinuteScreen
      accessToken={session.accessToken}
      entry={firstMinuteEntry}
      resumeFirstSessionId={firstMinuteSessionId}
      onRegisterBackHandler={useBackSlot("coach")}
      onClose={() => openScreen(root, "home")}
      onFallbackTrainer={() => {
        // The toast explains the change of screen, since the person asked for the minute and gets
        // the diagnosis.
        root.sheets.set({
          actionToast: "Бесплатная минута сейчас недоступна — откроем «Самопрезентацию».",
        });
        openSpeechDiagnosis(root);
      }}
    />
  );
}

export function ProgramSlot({ session }: SlotProps) {
  const root = useRoot();
  const entry = useField(root.opening, "programEntry");
  const showInlineBack = useShowsInlineBack();
  const onClose = () => openScreen(root, "home");
  // Guests get the sign-in screen in place of the program. The hook is the condition itself and
  // stands before any return, so it still runs on each draw.
  if (useGuestMode()) {
    return (
      <GuestScreen showInlineBack={showInlineBack} title="Программа на 14 дней" onBack={onClose} />
    );
  }
  return (
    <ProgramScreen
      accessToken={session.accessToken}
      entry={entry}
      onClose={onClose}
      onOpenFirstMinute={() => openFirstMinute(root, "program")}
      onRecordRepeat={(day) => {
        // The day is noted before the screen opens, so that it is there when the minute starts.
        // Opening the minute without a repeat skips this step.
        setProgramRepeat(day);
        openFirstMinute(root, "program");
      }}
      onOpenStep={(step) => openProgramStep(root, step)}
    />
  );
}

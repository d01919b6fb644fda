/*
 * Takes a newcomer through the quiz, marks onboarding done, and picks the screen that follows.
 * Progress and answers live in `root.person`; saving runs beside the navigation, and a failed sync
 * leaves the answers stored as pending while the person moves on. The next screen is chosen by the
 * first wish found, with a coach history ahead of the others. If there is none, home opens, and
 * the first minute may follow once the server has answered.
 */
import { DEFAULT_ONBOARDING_ANSWERS } from "../../api/onboarding/first-run-vocabulary";
import {
  activateOnboarding,
  keepSendingOnboarding,
  type QuizAnswers,
  savePendingOnboarding,
  saveQuiz,
} from "../../api/onboarding/onboarding";
import { getFirstMinuteEligibility } from "../../api/practice/practice";
import type { PermissionState } from "../../core/host/native-permissions";
import { trackOnboarding } from "../../core/telemetry/queue";
import { ANSWERS_NOT_SYNCED } from "../../core/texts";
import { isQuestionAnswered } from "../../core/util/quiz-answers";
import { resolveFirstMinuteRoute } from "../../ui/first-run-routing";
import { markWelcomeSeen } from "../../ui/state/seen-marks";
import { type Root, tokenOf } from "../root/root";
import { loadOnboardingSync } from "../screens/lazy-screens";
import { applyPendingCoachHistory, openFirstMinute } from "./navigation";
import { openPendingIntent, openPendingScreen } from "./open-pending";
import { openScreen } from "./open-screen";

/*
 * Where somebody new goes when onboarding ends: to what their link had asked for, or home. Nobody waits
 * for the server on the way; it gets the answers when it can.
 */

/* The quiz */

export function advanceQuiz(root: Root): void {
  const { questions, quizIndex, furthestQuizIndex, answers } = root.person.get();
  const question = questions[quizIndex];
  // An index past the end and an unanswered question both stop here, so nothing is saved or
  // tracked for them.
  if (!question || !isQuestionAnswered(question, answers[question.id])) return;
  if (quizIndex === questions.length - 1) return void finishQuiz(root);

  const next = quizIndex + 1;
  // Someone who went back keeps their furthest point: from question 1, after having reached 4,
  // `quizIndex` becomes 2 and `furthestQuizIndex` stays 4.
  root.person.set({ quizIndex: next, furthestQuizIndex: Math.max(next, furthestQuizIndex) });
  trackOnboarding("onboarding_quiz_step", { step: next, question_key: question.id });
  // Not awaited, so the next question shows at once. It must follow the guard above, which lets
  // only answered questions through.
  void saveAnswers(root);
}

async function saveAnswers(root: Root) {
  const token = tokenOf(root);
  if (!token) return;
  root.person.set({ isQuizSaving: true });
  // All answers go each time, so a later step makes up for a failed save. The error is swallowed
  // here; otherwise `isQuizSaving` would stay true.
  await saveQuiz(token, root.person.get().answers).catch(() => {});
  root.person.set({ isQuizSaving: false });
}

async function finishQuiz(root: Root) {
  try {
    // Loading the module is inside the `try` too: if it can't be fetched, the answers are kept
    // just as when the sync fails.
    const { completeQuizOnboarding } = await loadOnboardingSync();
    await completeQuizOnboarding(syncOf(root));
  } catch {
    keepAnswers(root, "Сохраним траекторию, как только появится связь.");
  }
  // Opens after success and failure alike.
  openScreen(root, "trajectory");
}

export async function continueFromTrajectory(root: Root): Promise<void> {
  if (!root.person.get().isOnboarded && tokenOf(root)) {
    try {
      const { syncOnboardingBeforeContinue } = await loadOnboardingSync();
      await syncOnboardingBeforeContinue(syncOf(root));
    } catch {
      // The sync may have failed before it reached `setOnboardingDone`, so the flag is set here as
      // well.
      root.person.set({ isOnboarded: true });
      keepAnswers(root, ANSWERS_NOT_SYNCED);
    }
  }
  // Stops at the first that opens something. A pending screen isn't taken when a coach history was
  // opened.
  if (applyPendingCoachHistory(root) || openPendingScreen(root)) return;
  root.data.set({ todayPractice: null });
  await goHomeWithFirstMinuteOffer(root);
}

/**
 * The token and the answers are read once, when this is called; the setters write to the live
 * root. A later change of answers needs a new call.
 */
const syncOf = (root: Root) => ({
  token: tokenOf(root),
  answers: root.person.get().answers,
  setOnboardingSaving: (isOnboardingSaving: boolean) => root.person.set({ isOnboardingSaving }),
  setOnboardingDone: () => root.person.set({ isOnboarded: true }),
  setProfileError: (profileError: string | null) => root.person.set({ profileError }),
  clearTodayPractice: () => root.data.set({ todayPractice: null }),
});

function keepAnswers(root: Root, profileError: string) {
  const token = tokenOf(root);
  if (token) savePendingOnboarding(root.person.get().answers, token);
  // A sync that broke off may have left `isOnboardingSaving` on, so it is cleared along with
  // showing the message.
  root.person.set({ profileError, isOnboardingSaving: false });
}

/* The end of onboarding */

/**
 * Calls onboarding done, and tells the server as soon as it can be reached. False when there was
 * nothing to finish, or when a first run is still at it.
 */
export function finishOnboardingLocally(root: Root): boolean {
  const { isOnboarded, isInFirstRun, answers } = root.person.get();
  if (isOnboarded || isInFirstRun) return false;
  // Set before anything is sent, which also makes a second call return false.
  root.person.set({ isOnboarded: true });
  markWelcomeSeen("intro", root.boot.get().webApp);

  const token = tokenOf(root);
  if (token) {
    // Given answers win over the defaults: `{ goal: "public" }` replaces the goal and leaves the
    // other defaults. They are stored before sending starts, because the sender is handed only the
    // token.
    savePendingOnboarding({ ...DEFAULT_ONBOARDING_ANSWERS, ...answers }, token);
    keepSendingOnboarding(token, () => root.person.set({ profileError: null }));
  }
  return true;
}

export function continueAfterOnboarding(root: Root): void {
  if (applyPendingCoachHistory(root)) return;
  // A material already set on the opening state goes ahead of a pending screen, which then stays
  // untaken.
  if (root.opening.get().leadContentId) {
    trackOnboarding("first_attempt_start", { mode: "lead" });
    openScreen(root, "knowledge");
    return;
  }
  const screen = openPendingScreen(root);
  if (screen === "trainer" || screen === "situation") {
    trackOnboarding("first_attempt_start", { mode: screen });
  }
  // The pending intent is looked at only if no screen was opened, so one doesn't cover the other.
  if (screen || applyPendingIntent(root)) return;
  trackOnboarding("onboarding_first_practice_start", { next: "home" });
  void goHomeWithFirstMinuteOffer(root);
}

/** False when no link had asked for anything. */
export function applyPendingIntent(root: Root): boolean {
  // This call already opens the screen; what follows only adds the message and the telemetry.
  const { kind } = openPendingIntent(root);
  if (kind === "lead") {
    root.sheets.set({ actionToast: "Вот материал, ради которого вы зашли." });
    trackOnboarding("onboarding_first_practice_start", { next: "lead_material" });
    trackOnboarding("first_attempt_start", { mode: "lead" });
  } else if (kind === "course") {
    root.sheets.set({ actionToast: "Открываем курс из вашей ссылки." });
  }
  return kind !== "none";
}

/** Those who haven't spoken yet are invited to, if the answer comes while they are still at home. */
async function goHomeWithFirstMinuteOffer(root: Root): Promise<void> {
  openScreen(root, "home");
  const token = tokenOf(root);
  if (!token || !root.data.get().flags.first_minute_ai) return;

  const { firstMinute } = root.upkeep;
  // A request made earlier is reused only if it was for the same token. After a change of account
  // the eligibility is asked for anew.
  const isAsked = firstMinute?.token === token;
  const route = await resolveFirstMinuteRoute({
    load: () => (isAsked ? firstMinute.eligibility : getFirstMinuteEligibility(token)),
  });
  // A screen that is on its way counts before the one still showing, so the offer doesn't override
  // a move just begun.
  const screen = root.page.nextScreen ?? root.screen.get().screen;
  if (route === "first_minute" && screen === "home" && !root.page.isGone) {
    openFirstMinute(root, "onboarding");
  }
}

/* First runs */

export function finishNativeFirstRun(root: Root, microphone: PermissionState | null = null): void {
  root.person.set({ isInFirstRun: false, isOnboarded: true });
  // Only a refusal counts as mute. With `null`, when the state isn't known, the offer is still
  // made.
  const isMute = microphone === "denied" || microphone === "restricted";
  trackOnboarding("onboarding_first_practice_start", { next: isMute ? "home" : "first_minute" });
  if (isMute) openScreen(root, "home");
  else void goHomeWithFirstMinuteOffer(root);
}

export function finishFirstRunV9(root: Root, answers?: QuizAnswers): void {
  const { firstRunV9, isOnboarded } = root.person.get();
  const token = tokenOf(root);
  const isRecovered = root.data.get().flags.first_run_recovery_v1 && !firstRunV9?.replay;
  // Sent without waiting, and a failure is ignored: the steps below don't depend on it. A replay
  // sends nothing.
  if (token && isRecovered && !root.nativeReady) activateOnboarding(token).catch(() => {});

  // Somebody already onboarded keeps their answers and name, and is only taken home.
  if (!isOnboarded) {
    root.person.set({ isInFirstRun: false, isOnboarded: true, ...(answers && { answers }) });
    // Home greets by the name just given, and doesn't ask for it again.
    if (typeof answers?.name === "string") root.person.set({ firstName: answers.name });
    markWelcomeSeen("intro", root.boot.get().webApp);
  }
  openScreen(root, "home");
}

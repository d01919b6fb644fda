import {
  completeOnboarding,
  flushPendingOnboarding,
  keepSendingOnboarding,
  type QuizAnswers,
  savePendingOnboarding,
} from "../../api/onboarding/onboarding";
import { settleInSession } from "../../core/session/hold-session";
import { trackOnboarding } from "../../core/telemetry/queue";
import { ANSWERS_NOT_SYNCED } from "../../core/texts";

/** What the root lets the answers' way to the server change. */
export interface OnboardingSync {
  token: string | undefined;
  answers: QuizAnswers;
  setOnboardingSaving: (isSaving: boolean) => void;
  setOnboardingDone: () => void;
  setProfileError: (notice: string | null) => void;
  /** The root loads it anew, now that the answers count. */
  clearTodayPractice: () => void;
}

const NOTICES = {
  notCompleted: "Сохраним траекторию, как только появится связь.",
  nothingSent: "Ответы сохраним, когда появится интернет. Можно начинать практику.",
  notSent: ANSWERS_NOT_SYNCED,
};

/** At the end of the quiz. The root opens the trajectory whatever comes of it. */
export async function completeQuizOnboarding(sync: OnboardingSync): Promise<void> {
  const { token, answers } = sync;
  if (!token) return;
  function arrived() {
    sync.setOnboardingDone();
    sync.setProfileError(null);
    sync.clearTodayPractice();
  }

  sync.setOnboardingSaving(true);
  const end = await settleInSession(token, () => completeOnboarding(token, answers));
  if (end?.stage === "ready") {
    arrived();
    trackOnboarding("onboarding_quiz_complete");
  } else if (end) {
    savePendingOnboarding(answers, token);
    sync.setProfileError(NOTICES.notCompleted);
    keepSendingOnboarding(token, arrived, { waitsFirst: true });
  }
  sync.setOnboardingSaving(false);
}

/** Before the trajectory is left: whatever comes of it, nobody is held up. */
export async function syncOnboardingBeforeContinue(sync: OnboardingSync): Promise<void> {
  const { token, answers } = sync;
  if (!token) return;
  const hasAnswers = Object.keys(answers).length > 0;

  sync.setOnboardingSaving(true);
  const end = await settleInSession(token, async () => {
    if (await flushPendingOnboarding(token)) return true;
    if (hasAnswers) await completeOnboarding(token, answers);
    return hasAnswers;
  });
  sync.setOnboardingSaving(false);
  if (!end) return;

  sync.setOnboardingDone();
  if (end.stage === "ready" && end.data) return sync.setProfileError(null);
  // After a reload there are none in hand, and those on the device are the only ones.
  if (hasAnswers) savePendingOnboarding(answers, token);
  sync.setProfileError(end.stage === "ready" ? NOTICES.nothingSent : NOTICES.notSent);
  keepSendingOnboarding(token, () => sync.setProfileError(null), { waitsFirst: true });
}

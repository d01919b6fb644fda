import {
  completeOnboarding,
  keepSendingOnboarding,
  type QuizAnswers,
  savePendingOnboarding,
} from "../../api/onboarding/onboarding";
import { trackOnboarding } from "../../core/telemetry/queue";

/** What the root lets the answers' way to the server change. */
export interface OnboardingSync {
  token: string | undefined;
  answers: QuizAnswers;
  setOnboardingSaving: (isSaving: boolean) => void;
  setOnboardingDone: () => void;
  setProfileError: (notice: string | null) => void;
}

/** At the end of the quiz. Until onboarding brings its own way. */
export async function completeQuizOnboarding(sync: OnboardingSync): Promise<void> {
  await send(sync, "Сохраним траекторию, как только появится связь.");
  if (sync.token) trackOnboarding("onboarding_quiz_complete");
}

/** Before the trajectory is left: whatever comes of it, nobody is held up. */
export async function syncOnboardingBeforeContinue(sync: OnboardingSync): Promise<void> {
  await send(sync, "Нет связи для синхронизации. Можно начать практику — сохраним ответы позже.");
  sync.setOnboardingDone();
}

async function send(sync: OnboardingSync, notice: string) {
  const { token, answers } = sync;
  if (!token) return;
  sync.setOnboardingSaving(true);
  try {
    await completeOnboarding(token, answers);
    sync.setOnboardingDone();
    sync.setProfileError(null);
  } catch {
    savePendingOnboarding(answers, token);
    sync.setProfileError(notice);
    keepSendingOnboarding(token, () => {
      sync.setOnboardingDone();
      sync.setProfileError(null);
    });
  }
  sync.setOnboardingSaving(false);
}

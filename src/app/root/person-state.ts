import type { QuizAnswers } from "../../api/onboarding/onboarding";
import { DEFAULT_QUIZ_QUESTIONS, type QuizQuestion } from "../../api/onboarding/quiz-questions";

/** Only these ways in may leave onboarding open: everything else ends it. */
export interface FirstRunSetup {
  replay: boolean;
}

export const INITIAL_PERSON_STATE = {
  firstName: "",
  photoUrl: undefined as string | undefined,
  answers: {} as QuizAnswers,
  isOnboarded: false,
  /** A first-run host is at it. Until it ends, nothing else may call onboarding done. */
  isInFirstRun: false,
  firstRunV9: null as FirstRunSetup | null,
  questions: DEFAULT_QUIZ_QUESTIONS as readonly QuizQuestion[],
  quizIndex: 0,
  /** Answers before this question are locked. */
  furthestQuizIndex: 0,
  isQuizSaving: false,
  isOnboardingSaving: false,
  /** A line above the screens: the profile did not load, or the answers wait for a connection. */
  profileError: null as string | null,
  mayAskName: false,
  createdAt: undefined as string | null | undefined,
  /** Home still has to show the stories for newcomers. */
  leadStoriesPending: false,
};

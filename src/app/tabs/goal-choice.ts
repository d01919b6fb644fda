import { type GoalKey, normalizeGoalKey, type QuizAnswers } from "../../api/onboarding/onboarding";

/** Earlier quizzes asked what to improve, not what for. */
const GOALS_OF_IMPROVEMENTS: Partial<Record<string, GoalKey>> = {
  structure: "work",
  persuasion: "work",
  fillers: "work",
  confidence: "public",
  spontaneity: "public",
  diction: "public",
  vocabulary: "personal",
};

/** The answer, or the one that was chosen first where there are several. */
export const firstAnswer = (answers: QuizAnswers, questionId: string): string | undefined =>
  [answers[questionId] ?? []].flat()[0] || undefined;

/** What home speaks to the person about. */
export function goalChoiceFromAnswers(answers: QuizAnswers): {
  goalChosen: boolean;
  goalKey?: GoalKey;
} {
  const improvement = firstAnswer(answers, "improve") ?? "";
  const goalKey =
    normalizeGoalKey(firstAnswer(answers, "goal")) ?? GOALS_OF_IMPROVEMENTS[improvement];
  return goalKey ? { goalChosen: true, goalKey } : { goalChosen: false };
}

/*
 * Pure rules behind the practice screen: which kind a step is, whether the briefing comes first
 * and what the main button says. They read the practice and its state and change nothing.
 */
import type { DailyPracticeState } from "../../api/practice/daily-practice";
import type { PracticeStep, TodayPractice } from "../../api/practice/practice";

export type PracticeStepKind = NonNullable<PracticeStep["kind"]>;

const KIND_LABELS: Record<PracticeStepKind, string> = {
  phrase: "Фраза вслух",
  checklist: "Чеклист",
  prompt: "Рефлексия",
  choice: "Выбор",
};

export const practiceKindLabel = (kind: PracticeStepKind) => KIND_LABELS[kind];

/** Older practices name the kind only in a step's eyebrow. */
export function practiceStepKind({
  kind,
  eyebrow,
}: Pick<PracticeStep, "kind" | "eyebrow">): PracticeStepKind {
  if (kind) return kind;
  if (/фраз/i.test(eyebrow)) return "phrase";
  // The hyphen is optional and case is ignored, so "Чек-лист" and "чеклист" both match. An eyebrow
  // that fits no pattern makes the step a "choice".
  if (/чек-?лист/i.test(eyebrow)) return "checklist";
  return /рефлекс/i.test(eyebrow) ? "prompt" : "choice";
}

/**
 * One kept draft or one passed step is enough to skip the briefing.
 */
export const showsPracticeBriefing = (
  { completedToday, currentStep }: TodayPractice,
  { drafts }: DailyPracticeState,
) => !completedToday && currentStep === 0 && Object.keys(drafts).length === 0;

/**
 * The first match wins. A failed completion may still have feedback, so it is tested first;
 * otherwise the button would say "Завершить практику" and not offer to repeat the saving.
 */
export function practiceActionLabel(state: DailyPracticeState, isLastStep: boolean): string {
  const { completePending, error, feedback } = state;
  if (completePending && error) return "Повторить сохранение";
  if (error && !feedback) return "Повторить";
  if (state.completing) return "Сохраняем…";
  if (feedback) return isLastStep ? "Завершить практику" : "Дальше";
  return state.submitting ? "Проверяем…" : "Проверить ответ";
}

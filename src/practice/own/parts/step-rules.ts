/*
 * Holds the rules for one step of a practice run: whether a value may be sent, whether one more
 * attempt may be written, and how times are put into text. It keeps no state, and the scale check
 * and its message use the same bounds.
 */
import type { MyPracticeRun, MyPracticeStep } from "../../../api/practice/own-practice";
import { dateFormatRu, dateOf } from "../../../core/dates-ru";
import type { StepValue } from "../own-storage";

/**
 * Only a missing bound gets its default. An explicit 0 stays, so { max: 5 } gives 0 to 5.
 */
export const scaleOf = ({ min, max }: MyPracticeStep) => ({ min: min ?? 0, max: max ?? 10 });

/** Why a value can't be sent, or null. */
export function valueProblem(
  step: MyPracticeStep,
  kind: "answer" | "attempt",
  value: StepValue,
): string | null {
  // Numbers pass by this check, so 0 counts as an answer. An attempt must have content; an answer
  // may be empty only if `required` is exactly false, and a missing flag means required.
  if (typeof value !== "number" && value.length === 0) {
    return kind === "attempt" || step.required !== false
      ? "Добавьте ответ, чтобы продолжить."
      : null;
  }
  if (step.answerType !== "scale") return null;
  const { min, max } = scaleOf(step);
  // Both ends belong to the scale. A text such as "5" is refused here, because only a number
  // counts.
  const isOnScale = typeof value === "number" && value >= min && value <= max;
  return isOnScale ? null : `Выберите число от ${min} до ${max}.`;
}

export function attemptsOfStep({ step, attempts: all, answers }: MyPracticeRun) {
  const attempts = all.filter(({ stepId }) => stepId === step.id);
  // The first attempt is open at once; after that only a stored `retry_` answer of true opens the
  // input again. Without `maxAttempts`, two attempts still allow a retry and three don't.
  const canWrite = attempts.length === 0 || answers[`retry_${step.id}`] === true;
  return { attempts, canWrite, canRetry: !canWrite && attempts.length < (step.maxAttempts ?? 3) };
}

/**
 * The format is built once for each kind of text and then reused. A time that gives no date
 * becomes an empty text.
 */
function timeText(options: Intl.DateTimeFormatOptions) {
  const format = dateFormatRu(options);
  return (time: string) => {
    const date = dateOf(time);
    return date ? format(date) : "";
  };
}

export const dateText = timeText({ dateStyle: "short" });
export const dateAndTimeText = timeText({ dateStyle: "short", timeStyle: "short" });

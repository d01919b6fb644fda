/*
 * Builds the Russian texts that go with a speech plan: a step's line and the plan's title.
 */
import { pluralRu } from "../../../core/plural-ru";
import type { RoundStep } from "../../../voice/speaking/round-steps";
import { formatStepSpan, type StepSpan } from "../../../voice/speaking/step-time";

/** "0:15–0:30" and "Пример: случай: где и что было". */
export const stepSpanLine = ({ title, hint }: RoundStep, span: StepSpan) => ({
  span: formatStepSpan(span),
  text: hint === null ? title : `${title}: ${hint}`,
});

/** "План на 2 минуты" */
export function planTitle(seconds: number): string {
  const minutes = seconds / 60;
  // Zero, negative, NaN and infinite values end here, and so do fractions: 90 seconds give 1.5
  // minutes.
  if (!(minutes > 0) || !Number.isInteger(minutes)) return "План речи";
  // Here the numeral is dropped, unlike in 21 minutes.
  if (minutes === 1) return "План на минуту";
  return `План на ${minutes} ${pluralRu(minutes, "минуту", "минуты", "минут")}`;
}

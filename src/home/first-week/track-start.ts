import { enqueueBehaviorEvent } from "../../core/telemetry/queue";
import type { FirstWeekModel, FirstWeekStep } from "./first-week";

/** Opens a step, and notes from which day it was opened. */
export function startFirstWeekStep(
  { day }: FirstWeekModel,
  step: FirstWeekStep,
  onStart: (step: FirstWeekStep) => void,
): void {
  const { target } = step;
  enqueueBehaviorEvent("home_cta_click", {
    id: "first_week",
    state: `day_${day}`,
    trainer: target.kind === "trainer" ? target.trainer : target.kind,
  });
  onStart(step);
}

/*
 * Words the offer to repeat the last practice and decides whether today's view leaves room for it.
 */
import type { BaseTrainerKey } from "../../api/trainers/start-now";
import { inQuotes } from "../../core/quotes";
import type { LastPractice } from "../../ui/state/trainers/last-practice";
import type { TodayView } from "./view";

export const REPEAT_LAST_COPY = {
  label: (name: string) => `Повторить последнее: ${name}`,
  aria: (name: string, topic: string | null) =>
    topic ? `Повторить последнее: ${name}, тема ${inQuotes(topic)}` : REPEAT_LAST_COPY.label(name),
};

/** Not beside something more urgent, and not when the main button does the same. */
export function shouldOfferRepeatLast(
  { kind, action }: TodayView,
  last: LastPractice | null,
  enabled: readonly BaseTrainerKey[],
): last is LastPractice {
  if (!last || !enabled.includes(last.trainer) || (kind !== "next" && kind !== "done"))
    return false;
  // The same trainer is still worth offering when a topic or scenario was kept: last `trainer`
  // with `topicId` null and `scenarioId` null gives false, with a topic it gives true.
  const isSameTrainer = action.kind === "trainer" && action.trainer === last.trainer;
  return !isSameTrainer || last.topicId !== null || last.scenarioId !== null;
}

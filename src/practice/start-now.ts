import type { GoalKey } from "../api/onboarding/onboarding";
import type { BaseTrainerKey } from "../api/trainers/start-now";
import type { CounterKey, UsageCounters } from "../api/trainers/usage";
import { moscowDayKey } from "../core/app-day";

const TRAINER_COUNTER_KEYS: Readonly<Record<BaseTrainerKey, CounterKey>> = {
  tongue: "tongue",
  trainer: "spin",
  diagnosis: "diagnosis",
  situation: "persuasion",
  speech: "speech",
};

/** The counter that a trainer uses up; null for those that joined the first five. */
export const quotaKeyOfTrainer = (trainer: string): CounterKey | null =>
  Object.hasOwn(TRAINER_COUNTER_KEYS, trainer)
    ? TRAINER_COUNTER_KEYS[trainer as BaseTrainerKey]
    : null;

/** Diction tells by its counter. Of the other trainers, the day's progress does. */
export const dictionDoneToday = (trainer: string, counters: UsageCounters | null): boolean =>
  trainer === "tongue" && counters?.today === moscowDayKey() && counters.counters.tongue.used > 0;

interface ChosenGoal {
  goalChosen: boolean;
  goalKey?: GoalKey | null;
}

/** What to begin with, of the trainers that are on. */
export function pickGoalTrainer(
  enabled: readonly BaseTrainerKey[],
  goal: ChosenGoal,
): BaseTrainerKey | undefined {
  const wanted = trainerForGoal(goal);
  return enabled.includes(wanted) ? wanted : enabled[0];
}

function trainerForGoal({ goalChosen, goalKey }: ChosenGoal): BaseTrainerKey {
  if (goalChosen && goalKey === "work") return "situation";
  return goalChosen && goalKey === "public" ? "trainer" : "tongue";
}

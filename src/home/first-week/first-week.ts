import type { PracticeProgress } from "../../api/schemas/progress";
import type { BaseTrainerKey } from "../../api/trainers/start-now";
import { TAKE_MAX_TEXT } from "../../api/trainers/trainer-constants";
import type { TrainerKey } from "../../core/trainer-key";
import { FIRST_WEEK_COPY, FIRST_WEEK_D2_COPY, type FirstWeekStepKey } from "./copy";

/*
 * The first seven days of practice, one step for each. Days are counted by practice, not by the
 * calendar: who skips a day finds the same step the next day.
 */

export interface FirstWeekInput {
  firstWeek: PracticeProgress["firstWeek"];
  todayKey: string;
  /** Those that are on. */
  trainers: readonly BaseTrainerKey[];
  /** The first minute can be recorded. */
  firstMinute: boolean;
  voiceWarmup: boolean;
  /** A second attempt waits in the impromptu trainer. */
  pendingImpromptu: boolean;
  /** The second wording is on. */
  d2: boolean;
  streak: number | null;
}

type FirstWeekStepTarget =
  | { kind: "trainer"; trainer: BaseTrainerKey }
  | { kind: "first_minute" | "voice_warmup" | "continue" };

type FirstWeekState = "done" | "now" | "next";

export interface FirstWeekStep {
  key: FirstWeekStepKey;
  /** Whose picture it shows. */
  mascot: TrainerKey;
  target: FirstWeekStepTarget;
  minutes: number;
  title: string;
  task: string;
  state: FirstWeekState;
}

export interface FirstWeekModel {
  /** 1 to 7. */
  day: number;
  /** How many days were practised. */
  done: number;
  practicedToday: boolean;
  /** By the practised days alone; a step is done only with its own trainer. */
  bars: FirstWeekState[];
  steps: FirstWeekStep[];
  today: FirstWeekStep;
  /** Null until today is practised, and on the last day. */
  tomorrow: FirstWeekStep | null;
  /** "2 минуты" */
  tomorrowEffort: string | null;
  /** The last day ends with a minute to compare with the first. */
  compareOnDay7: boolean;
  d2: boolean;
  streak: number | null;
}

type Slot = "first_minute" | "tongue" | "trainer" | "repeat" | "situation" | "voice" | "summary";
type Plan = Pick<FirstWeekStep, "key" | "mascot" | "target" | "minutes">;

const trainerStep = (key: FirstWeekStepKey, trainer: BaseTrainerKey, minutes = 1): Plan => ({
  key,
  mascot: trainer,
  target: { kind: "trainer", trainer },
  minutes,
});

interface PlanSlot {
  key: Slot;
  /** Null when nothing that suits this day is on. */
  pick: (input: FirstWeekInput) => Plan | null;
}

const offers = ({ trainers }: FirstWeekInput, trainer: BaseTrainerKey) =>
  trainers.includes(trainer);

const slot = (key: Slot, trainer: BaseTrainerKey, minutes?: number): PlanSlot => ({
  key,
  pick: (input) => (offers(input, trainer) ? trainerStep(key, trainer, minutes) : null),
});

const firstMinute = slot("first_minute", "diagnosis");
const repeat = slot("repeat", "trainer");

const FIRST_WEEK_PLAN: readonly PlanSlot[] = [
  {
    key: "first_minute",
    pick: (input) =>
      input.firstMinute
        ? {
            key: "first_minute",
            mascot: "diagnosis",
            target: { kind: "first_minute" },
            minutes: 1,
          }
        : firstMinute.pick(input),
  },
  slot("tongue", "tongue", 2),
  slot("trainer", "trainer"),
  {
    key: "repeat",
    pick(input) {
      const step = repeat.pick(input);
      return step && input.pendingImpromptu ? { ...step, target: { kind: "continue" } } : step;
    },
  },
  slot("situation", "situation", 5),
  {
    key: "voice",
    pick(input) {
      if (input.voiceWarmup) {
        const target = { kind: "voice_warmup" } as const;
        return { key: "voice", mascot: "voice_warmup", target, minutes: 3 };
      }
      return offers(input, "speech") ? trainerStep("speech", "speech", 5) : null;
    },
  },
  slot("summary", "diagnosis"),
];

/** Another trainer under the day's own title. */
function firstWeekFallbackStep(
  input: FirstWeekInput,
  key: FirstWeekStepKey,
  first: BaseTrainerKey,
): Plan {
  const trainer = offers(input, "trainer") ? "trainer" : first;
  return trainerStep(key, trainer, trainer === "tongue" ? 2 : 1);
}

export function firstWeekStepCopy(key: FirstWeekStepKey, d2: boolean) {
  const isReworded = key === "trainer" || key === "voice" || key === "situation";
  return d2 && isReworded ? FIRST_WEEK_D2_COPY.steps[key] : FIRST_WEEK_COPY.steps[key];
}

/** What the server calls the trainers that a day was practised with. */
const PRACTICED_AS: Readonly<Record<BaseTrainerKey, string>> = {
  tongue: "tongue",
  trainer: "impromptu",
  diagnosis: "diagnosis",
  situation: "persuasion",
  speech: "speech",
};

/** What the server lists among the trainers of a day when the step has been done. */
export function firstWeekStepMark({ target }: Pick<FirstWeekStep, "target">): string {
  if (target.kind === "trainer") return PRACTICED_AS[target.trainer];
  return target.kind === "continue" ? PRACTICED_AS.trainer : target.kind;
}

type TrainersByDay = NonNullable<NonNullable<PracticeProgress["firstWeek"]>["trainers"]>;

/** For a step whose day was practised: with another trainer it remains to be done. */
function firstWeekStepState(
  step: Pick<FirstWeekStep, "key" | "target">,
  day: string,
  todayKey: string,
  trainers: TrainersByDay,
): FirstWeekState {
  const hadFirstMinute = Object.values(trainers).some((ids) => ids.includes("first_minute"));
  const isDone =
    (step.key === "first_minute" && hadFirstMinute) ||
    (step.target.kind !== "first_minute" && trainers[day]?.includes(firstWeekStepMark(step)));
  if (isDone) return "done";
  return day === todayKey ? "now" : "next";
}

const EFFORT: Readonly<Partial<Record<FirstWeekStepKey, string>>> = {
  tongue: "2 минуты",
  first_minute: "1 минута",
  summary: "1 минута",
  trainer: "1 минута",
  repeat: "1 минута",
  situation: `до ${TAKE_MAX_TEXT}`,
  speech: "до 5 минут",
  voice: "3 минуты",
};

const tomorrowEffortText = (key: FirstWeekStepKey): string | null => EFFORT[key] ?? null;

/** Null for whoever has no first week, or has it behind them. */
export function buildFirstWeek(input: FirstWeekInput): FirstWeekModel | null {
  const { firstWeek, todayKey, trainers, d2, streak } = input;
  const [anyTrainer] = trainers;
  if (!firstWeek || !anyTrainer) return null;

  const days = [...new Set(firstWeek.days)].sort();
  const done = days.length;
  const practicedToday = days.includes(todayKey);
  const day = practicedToday ? done : done + 1;
  if (day > FIRST_WEEK_PLAN.length) return null;

  const bars = FIRST_WEEK_PLAN.map((_, index): FirstWeekState => {
    if (index < done) return "done";
    return index === done && !practicedToday ? "now" : "next";
  });
  const steps = FIRST_WEEK_PLAN.map(({ key, pick }, index): FirstWeekStep => {
    const plan = pick(input) ?? firstWeekFallbackStep(input, key, anyTrainer);
    const practicedDay = days[index];
    const state =
      practicedDay && firstWeek.trainers
        ? firstWeekStepState(plan, practicedDay, todayKey, firstWeek.trainers)
        : (bars[index] ?? "next");
    return { ...plan, ...firstWeekStepCopy(plan.key, d2), state };
  });

  const today = steps[day - 1];
  if (!today) return null;
  const tomorrow = (practicedToday && steps[day]) || null;
  return {
    day,
    done,
    practicedToday,
    bars,
    steps,
    today,
    tomorrow,
    tomorrowEffort: tomorrow && tomorrowEffortText(tomorrow.key),
    compareOnDay7: steps.at(-1)?.mascot === "diagnosis",
    d2,
    streak,
  };
}

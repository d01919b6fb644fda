/*
 * Turns the model of the first week and a few facts of the day into one card: its words, its
 * figure and what its button does. Control starts in `firstWeekWowState`, which picks a morning, a
 * first-day or a done card; the done card then chooses between a reminder, another try and the way
 * to more. No state is kept here between calls.
 */
import type { QuizTrainerChoice } from "../../ui/state/home/quiz-trainer-choice";
import { FIRST_WEEK_COPY, FIRST_WEEK_D2_COPY, FIRST_WEEK_LINE_COPY as LINE } from "./copy";
import {
  type FirstWeekModel,
  type FirstWeekStep,
  firstWeekStepCopy,
  firstWeekStepMark,
} from "./first-week";

/** How far the question about a reminder has come; null while nobody asks it. */
export type RemindState = "ask" | "busy" | "set" | "denied" | null;

/** What the large card of the first week says and does. */
export interface FirstWeekWowState {
  kind: "morning" | "day7" | "first" | "done";
  /** Whose figure stands on the stage; null: the badge of the week. */
  step: FirstWeekStep | null;
  when: { text: string; counted: boolean; tomorrow: boolean };
  title: string;
  task: string;
  action: "start" | "remind" | "more";
  /**
   * Set exactly when `action` is "start"; the two other actions leave it null.
   */
  start: FirstWeekStep | null;
  cta: string;
  foot: { kind: "tomorrow" | "more"; text: string } | null;
}

interface WowDay {
  remind: RemindState;
  /** The hour that a reminder would come at. */
  remindHour?: number;
  /** Something more can be tried today. */
  tryToday: boolean;
  /** Picked in the first run's quiz. */
  chosen: QuizTrainerChoice | null;
}

/** The step that the quiz' choice belongs to, unless it is done already. */
export function chosenStep(
  { steps }: FirstWeekModel,
  chosen: QuizTrainerChoice | null,
): FirstWeekStep | null {
  // Just the first step with that mark counts: once it is done the answer is null, even if a later
  // step bears the same mark.
  const step = steps.find((one) => firstWeekStepMark(one) === chosen);
  return step && step.state !== "done" ? step : null;
}

/**
 * Finds a step in every case: the unfinished chosen one, else the first that opens the "trainer"
 * trainer, whatever its state, else one put together here with a single minute.
 */
function stepToTry(week: FirstWeekModel, chosen: QuizTrainerChoice | null): FirstWeekStep {
  const opensImpromptu = ({ target }: FirstWeekStep) =>
    target.kind === "trainer" && target.trainer === "trainer";
  return (
    chosenStep(week, chosen) ??
    week.steps.find(opensImpromptu) ?? {
      key: "trainer",
      mascot: "trainer",
      target: { kind: "trainer", trainer: "trainer" },
      minutes: 1,
      state: "next",
      ...firstWeekStepCopy("trainer", week.d2),
    }
  );
}

export function firstWeekWowState(week: FirstWeekModel, wowDay: WowDay): FirstWeekWowState {
  // Practice is asked about first: on day 1 without any, the morning card stands and `tryToday`
  // has no say yet.
  if (!week.practicedToday) return morning(week);
  if (week.day === 1 && wowDay.tryToday) return firstDay(week, wowDay.chosen);
  return dayDone(week, wowDay);
}

const plainWhen = (text: string) => ({ text, counted: false, tomorrow: false });
const tomorrowFoot = (step: FirstWeekStep | null | undefined) =>
  step ? ({ kind: "tomorrow", text: LINE.tomorrow(step.title) } as const) : null;

function morning({ day, today, steps, compareOnDay7 }: FirstWeekModel): FirstWeekWowState {
  const common = {
    step: today,
    when: plainWhen(LINE.today(day)),
    action: "start",
    start: today,
  } as const;
  if (day === steps.length && compareOnDay7) {
    return {
      ...common,
      kind: "day7",
      title: LINE.compareTitle,
      task: LINE.compareSub,
      cta: LINE.compareCta,
      foot: null,
    };
  }
  // `day` counts from 1 and `steps` from 0, so `steps[day]` is the step after today's: on day 3
  // that is index 3, the fourth one. On the last day it is undefined, and there is no foot.
  return {
    ...common,
    kind: "morning",
    title: today.title,
    task: today.task,
    cta: FIRST_WEEK_COPY.cta(day, today.minutes),
    foot: tomorrowFoot(steps[day]),
  };
}

function firstDay(week: FirstWeekModel, chosen: QuizTrainerChoice | null): FirstWeekWowState {
  const step = stepToTry(week, chosen);
  return {
    kind: "first",
    step,
    when: plainWhen(LINE.extra),
    title: step.title,
    task: step.task,
    action: "start",
    start: step,
    cta: LINE.startStep(step.title, step.minutes),
    foot: tomorrowFoot(week.tomorrow),
  };
}

function dayDone(
  week: FirstWeekModel,
  { remind, remindHour, tryToday }: WowDay,
): FirstWeekWowState {
  const { day, today, tomorrow, d2 } = week;
  const common = {
    kind: "done",
    step: tomorrow,
    when: { text: LINE.counted(day), counted: true, tomorrow: tomorrow !== null },
    title: tomorrow?.title ?? LINE.doneTitle,
    task: tomorrow?.task ?? LINE.doneSub,
  } as const;
  // A reminder goes before another try. "busy" gives the same card as "ask", so the card holds
  // still between the two; "set", "denied" and null fall through.
  if (remind === "ask" || remind === "busy") {
    const foot = { kind: "more", text: LINE.more } as const;
    return { ...common, action: "remind", start: null, cta: LINE.remind(remindHour), foot };
  }
  if (d2 && tryToday) {
    const cta = FIRST_WEEK_D2_COPY.ctaTry(today.title);
    return { ...common, action: "start", start: today, cta, foot: null };
  }
  return { ...common, action: "more", start: null, cta: LINE.more, foot: null };
}

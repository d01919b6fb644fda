/*
 * Turns a week schedule and the speaker's answers into the texts and pictures of a seven-day plan.
 * The first two chosen problems become tags, each attached once to a place where its trainer
 * appears; later problems go into a closing line. Days are built in order because handing out a
 * tag changes a shared map. Days without trainers fall back to diction or to the speaker's
 * favourite.
 */
import { T10_SITUATION_TITLES } from "../../../../api/onboarding/first-run-vocabulary";
import {
  type ProgramTrainerKey,
  resolveWeekSchedule,
  trainerTitle,
  type WeekSchedule,
} from "../../../../api/practice/week-program";
import type { QuizTrainerChoice } from "../../../../ui/state/home/quiz-trainer-choice";
import { TRAINER_MASCOTS } from "../../../../ui/trainer-tables";
import { findFirstRunRole, findImproveOption } from "../../../shared/answers";
import type { T10Answers } from "../../run/answers";

/** The trainer serves the problem that was picked first, or second. */
export type T10WeekTag = "main" | "second";

interface T10WeekDay {
  day: number;
  trainers: ProgramTrainerKey[];
  title: string;
  note: string;
  art: string | null;
  today: boolean;
  tag: T10WeekTag | null;
}

export interface T10WeekPlan {
  days: T10WeekDay[];
  dictionTag: T10WeekTag | null;
  /** The problems after the second. */
  more: string | null;
  /** The goal after the week. */
  next: string;
  tomorrow: string | null;
  role: string | null;
  goal: string | null;
  problems: string | null;
}

const TRAINERS: Record<ProgramTrainerKey, { note: string; art: string }> = {
  impromptu: { note: "Ответ без подготовки", art: TRAINER_MASCOTS.impromptu },
  diagnosis: { note: "Минута о себе с полным разбором", art: TRAINER_MASCOTS.speechAnalysis },
  voice_warmup: { note: "Разминка на три минуты", art: TRAINER_MASCOTS.voiceWarmup },
  persuasion: { note: "Отстоять позицию", art: TRAINER_MASCOTS.persuasion },
  retell: { note: "Прочитать, скрыть, пересказать", art: TRAINER_MASCOTS.retell },
  speech: { note: "Речь с суфлёром", art: TRAINER_MASCOTS.speechStructure },
  erudition: { note: "Синонимы", art: TRAINER_MASCOTS.erudition },
};

const T10_WEEK_GOAL_LINES = { 3: "3 дня в неделю", 5: "5 дней в неделю", 7: "каждый день" };

/**
 * Empty, false and undefined pieces disappear together with their separators. When nothing is left
 * the result is "", which lets callers supply a fallback with ||.
 */
const joined = (pieces: (string | false | undefined)[], by: string) =>
  pieces.filter(Boolean).join(by);

export function buildT10WeekPlan(plan: {
  schedule: WeekSchedule;
  answers: T10Answers;
}): T10WeekPlan {
  const { schedule, answers } = plan;
  const week = resolveWeekSchedule(schedule);
  const [main, second, ...further] = (answers.improve ?? []).map(findImproveOption);

  // The main problem is set last on purpose: when both problems map to the same trainer, it
  // overwrites the second and that trainer is tagged "main".
  const unusedTags = new Map<QuizTrainerChoice, T10WeekTag>();
  if (second) unusedTags.set(second.trainer, "second");
  if (main) unusedTags.set(main.trainer, "main");
  // Removes the tag it returns, so a trainer repeated later in the week is not tagged again. A day
  // holding both tagged trainers gets the tag of whichever comes first in its list, and the other
  // waits for a later day.
  function takeTag(trainers: QuizTrainerChoice[]): T10WeekTag | null {
    const trainer = trainers.find((key) => unusedTags.has(key));
    if (!trainer) return null;
    const tag = unusedTags.get(trainer) ?? null;
    unusedTags.delete(trainer);
    return tag;
  }

  // This must run from day 1 upwards, since each call to takeTag uses up a tag and the earliest
  // matching day should receive it.
  const days = ([1, 2, 3, 4, 5, 6, 7] as const).map((day) => {
    const trainers = week[day];
    const [first] = trainers;
    const hasFavorite = schedule[day].includes("favorite");
    // A day with neither trainers nor a favourite is a diction day, with its title, note and
    // picture. A day with just the favourite has no picture, as it is not known here which trainer
    // that is.
    const dictionArt = hasFavorite ? null : TRAINER_MASCOTS.diction;
    const titles = trainers.map((key) => `«${trainerTitle(key)}»`);
    const notes = trainers.map((key) => TRAINERS[key].note).join(" · ");
    // Titles are joined with " + ", so two trainers and a favourite read "«A» + «B» + ваш
    // любимый". Trainer notes are joined with " · " first, and the favourite's note follows after
    // " и ".
    return {
      day,
      trainers,
      title: joined([...titles, hasFavorite && "ваш любимый"], " + ") || "«Дикция»",
      note:
        joined([notes, hasFavorite && "тренажёр, который понравился"], " и ") ||
        "Одна карточка, 2 минуты",
      art: first ? TRAINERS[first].art : dictionArt,
      today: day === 1,
      tag: takeTag(trainers),
    };
  });

  const more = further.map((problem) => problem?.title).join(", ");
  // Day 1 is today, so tomorrow is the first trainer of day 2. If that day holds a favourite and
  // no trainer, tomorrow stays null.
  const [tomorrow] = week[2];
  // Diction is open every day, so nobody is let go without a word about tomorrow.
  const otherwise = schedule[2].includes("favorite") ? null : "Дикция";
  return {
    days,
    dictionTag: takeTag(["tongue"]),
    more: more ? `Ещё вы отметили: ${more} — добавим в следующие недели.` : null,
    next: answers.week_days
      ? `После недели — цель ${T10_WEEK_GOAL_LINES[answers.week_days]}.`
      : "После недели — цель 3 дня в неделю, поменять можно в профиле.",
    tomorrow: tomorrow ? trainerTitle(tomorrow) : otherwise,
    role: findFirstRunRole(answers.role)?.title ?? null,
    goal: answers.situation ? T10_SITUATION_TITLES[answers.situation] : null,
    problems: joined([main?.title, second?.title], " + ") || null,
  };
}

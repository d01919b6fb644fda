/*
 * Holds the three questions' options as tables, and turns the chosen keys into what the server is
 * sent. The tables are the one source for titles, pictures and related trainers; lookups go
 * through the `find…` functions, which give null for an unknown key. A `QuizPlace` keeps the
 * answers as plain keys and numbers, and `buildV9QuizAnswers` reshapes them at the end.
 */
import { SITUATION_TITLES } from "../../api/trainers/situation-titles";
import {
  RETELL_SIZES,
  type SituationKey,
  WEEK_GOAL_OPTIONS,
  type WeekGoal,
} from "../../api/trainers/trainer-constants";
import { daysCountText } from "../../core/plural-ru";
import type { QuizTrainerChoice } from "../../ui/state/home/quiz-trainer-choice";
import { TRAINER_MASCOTS } from "../../ui/trainer-tables";

/* What somebody new is asked, and what each answer stands for. */

export type RoleKey =
  "specialist" | "manager" | "founder" | "sales" | "student" | "speaker" | "other";

/**
 * `situations` is ordered, and `roleSituations` gives the titles in that order.
 */
export interface FirstRunRole {
  key: RoleKey;
  title: string;
  art: string;
  /** Goes to the server as the goal. */
  focus: "work" | "public" | null;
  situations: readonly SituationKey[];
}

/**
 * The picture's path comes from the key, so "sales" needs a file at `/firstrun/roles/sales.webp`.
 * Renaming a key moves the picture and also changes the role that is sent.
 */
const role = (
  key: RoleKey,
  title: string,
  focus: FirstRunRole["focus"],
  ...situations: SituationKey[]
): FirstRunRole => ({ key, title, focus, situations, art: `/firstrun/roles/${key}.webp` });

const RAISE = "salary-negotiation";
const INTERVIEW = "job-interview";
const OPENING = "presentation-opening";
const QUESTION = "difficult-question";
const CONTACT = "new-contact";

/**
 * The order here is the order of the tiles. "other" has a null focus, so no goal is sent for it.
 */
export const FIRST_RUN_ROLES: readonly FirstRunRole[] = [
  role("specialist", "Специалист в компании", "work", QUESTION, RAISE, INTERVIEW),
  role("manager", "Руководитель", "work", OPENING, QUESTION, RAISE),
  role("founder", "Своё дело", "work", CONTACT, OPENING, QUESTION),
  role("sales", "Продажи и клиенты", "work", CONTACT, QUESTION, OPENING),
  role("student", "Учусь", "public", INTERVIEW, OPENING, QUESTION),
  role("speaker", "Выступаю или преподаю", "public", OPENING, QUESTION, CONTACT),
  role("other", "Другое", null, CONTACT, INTERVIEW, RAISE),
];

export type ImproveKey =
  "spontaneity" | "structure" | "confidence" | "diction" | "persuasion" | "fillers" | "vocabulary";

export type TrainerStationKey =
  "minute" | "impromptu" | "retell" | "voice" | "tongue" | "persuasion" | "erudition";

/**
 * `trainer` and `station` are separate sets of keys and don't always agree: "voice_warmup" goes
 * with "voice", and "diagnosis" with "minute".
 */
export interface FirstRunImprove {
  key: ImproveKey;
  title: string;
  trainer: QuizTrainerChoice;
  /** The trainer's. */
  name: string;
  does: string;
  art: string;
  station: TrainerStationKey;
}

/**
 * The retelling time in the text is read from the second entry of `RETELL_SIZES`, so it follows
 * that table.
 */
export const FIRST_RUN_IMPROVE: readonly FirstRunImprove[] = [
  {
    key: "spontaneity",
    title: "Отвечать без подготовки",
    trainer: "impromptu",
    name: "Экспромт",
    does: "минута на случайную тему",
    art: TRAINER_MASCOTS.impromptu,
    station: "impromptu",
  },
  {
    key: "structure",
    title: "Говорить по порядку",
    trainer: "retell",
    name: "Пересказ",
    does: `прочитать, скрыть и пересказать за ${RETELL_SIZES[1].retellSec} секунд`,
    art: TRAINER_MASCOTS.retell,
    station: "retell",
  },
  {
    key: "confidence",
    title: "Уверенный голос",
    trainer: "voice_warmup",
    name: "Голос и дыхание",
    does: "разминка на три минуты",
    art: TRAINER_MASCOTS.voiceWarmup,
    station: "voice",
  },
  {
    key: "diction",
    title: "Чёткая дикция",
    trainer: "tongue",
    name: "Дикция",
    does: "скороговорки от простых к сложным",
    art: TRAINER_MASCOTS.diction,
    station: "tongue",
  },
  {
    key: "persuasion",
    title: "Убеждать",
    trainer: "persuasion",
    name: "Убеждение",
    does: "отстоять позицию в разговоре",
    art: TRAINER_MASCOTS.persuasion,
    station: "persuasion",
  },
  {
    key: "fillers",
    title: "Меньше «э-э» и «ну»",
    trainer: "diagnosis",
    name: "Самопрезентация",
    does: "минута о себе и разбор каждого «ну»",
    art: TRAINER_MASCOTS.speechAnalysis,
    station: "minute",
  },
  {
    key: "vocabulary",
    title: "Точные слова",
    trainer: "erudition",
    name: "Словарный запас",
    does: "синонимы на букву",
    art: TRAINER_MASCOTS.erudition,
    station: "erudition",
  },
];

/** Said of the chosen trainer: none has to be earned first. */
export const CHOSEN_TRAINER_OPENS = "Можно уже сегодня";

export interface WeekDaysOption {
  days: WeekGoal;
  title: string;
  sub: string;
  art: string;
  /** Until `art` has loaded, and where it doesn't. */
  fallback: string;
}

/**
 * Typed by `WeekGoal`, so a new goal without a row fails to compile. The award's number is not the
 * number of days: 5 days borrows "streak_7", and 7 borrows "streak_30".
 */
const WEEK_DAYS: Record<WeekGoal, { title: string; sub: string; award: string }> = {
  3: { title: "3 дня", sub: "спокойный старт", award: "streak_3" },
  5: { title: "5 дней", sub: "почти каждый день", award: "streak_7" },
  7: { title: "Каждый день", sub: "по несколько минут", award: "streak_30" },
};

/**
 * For 5 days, `art` is `/firstrun/quiz/days-5.webp` and `fallback` is
 * `/achievements/mascot-v1/streak_7.webp`.
 */
export const WEEK_DAYS_OPTIONS = WEEK_GOAL_OPTIONS.map((days): WeekDaysOption => {
  const { title, sub, award } = WEEK_DAYS[days];
  return {
    days,
    title,
    sub,
    art: `/firstrun/quiz/days-${days}.webp`,
    fallback: `/achievements/mascot-v1/${award}.webp`,
  };
});

/**
 * These three take an unknown value, so a stored one can be looked up without a cast. The
 * comparison is strict: `findWeekDaysOption("5")` is null, though `week_days` is sent as "5", so
 * that string must become a number first.
 */
export const findFirstRunRole = (key: unknown) =>
  FIRST_RUN_ROLES.find((row) => row.key === key) ?? null;
export const findImproveOption = (key: unknown) =>
  FIRST_RUN_IMPROVE.find((row) => row.key === key) ?? null;
export const findWeekDaysOption = (days: unknown) =>
  WEEK_DAYS_OPTIONS.find((row) => row.days === days) ?? null;

/**
 * An empty list for null, so callers can map over it without a check.
 */
export const roleSituations = (key: RoleKey | null): string[] =>
  findFirstRunRole(key)?.situations.map((situation) => SITUATION_TITLES[situation]) ?? [];

export const weekDaysPhrase = (days: WeekGoal) =>
  days === 7 ? "каждый день" : daysCountText(days);

/**
 * Has to agree with the `QuizStep` union below, which the compiler doesn't tie to it.
 */
export const V9_QUIZ_STEPS = 3;
export const V9_QUIZ_VERSION = "first-run-v9";

export type QuizStep = 1 | 2 | 3;

/**
 * `step` tells the cases apart, so an answer can't be paired with another question's value.
 */
export type QuizAnswer =
  { step: 1; role: RoleKey } | { step: 2; improve: ImproveKey } | { step: 3; weekDays: WeekGoal };

/** The quiz as a screen sees it. */
export interface QuizPlace {
  step: QuizStep;
  role: RoleKey | null;
  improve: ImproveKey | null;
  weekDays: WeekGoal | null;
}

/** The answer to the current question, as the key of its tile. */
export function currentAnswer({ step, role, improve, weekDays }: QuizPlace): string | null {
  // A goal of 3 becomes "3", the form of the tile keys; an unanswered question stays null.
  return { 1: role, 2: improve, 3: weekDays }[step]?.toString() ?? null;
}

/**
 * The server's shape differs from the quiz's: `improve` is a list even for one choice, and the
 * days are text.
 */
export type FirstRunQuizAnswers = {
  role?: RoleKey;
  goal?: "work" | "public";
  improve?: ImproveKey[];
  week_days?: string;
};

export function buildV9QuizAnswers(
  roleKey: RoleKey | null,
  { improve, weekDays }: { improve?: ImproveKey; weekDays?: WeekGoal } = {},
): FirstRunQuizAnswers {
  const row = findFirstRunRole(roleKey);
  // Spreading null or undefined adds nothing, so unanswered questions leave no key behind.
  // "student" with "diction" and 5 days gives role "student", goal "public", improve ["diction"]
  // and week_days "5"; a null role alone gives an empty object.
  return {
    ...(row && { role: row.key }),
    ...(row?.focus && { goal: row.focus }),
    ...(improve && { improve: [improve] }),
    ...(weekDays && { week_days: String(weekDays) }),
  };
}

import type { TrainerKey } from "../../core/trainer-key";
import { clamp } from "../../core/util/clamp";

/** The last level of the regular path. */
export const MASTER_LEVEL = 5;
/** Stands above the master. */
export const TOP_LEVEL = 6;

const LEVEL_NAMES = {
  1: "Старт",
  2: "Уверенно",
  3: "Свободно",
  4: "Сильно",
  5: "Мастер",
} as const;

const TOP_LEVEL_NAME = "Гуру";

/** On the usual scale nobody stands above the master: pass `TOP_LEVEL` to name the level above. */
export function levelName(level: number, scaleTop: number = MASTER_LEVEL): string {
  const cap = scaleTop >= TOP_LEVEL ? TOP_LEVEL : MASTER_LEVEL;
  const shown = clamp(Math.floor(level), 1, cap);
  if (shown === TOP_LEVEL) return TOP_LEVEL_NAME;
  return LEVEL_NAMES[shown as keyof typeof LEVEL_NAMES] ?? LEVEL_NAMES[1];
}

/**
 * Between a level and the next one stands a trial: its requirements come first, it can be taken, it
 * was passed, or the app doesn't have it yet and the level opens without it.
 */
export const LEVEL_TRIAL_STATES = ["locked", "open", "done", "soon"] as const;
export type LevelTrialState = (typeof LEVEL_TRIAL_STATES)[number];

/** Why a take did not count towards the level. */
export const LEVEL_TAKE_REASONS = [
  "short",
  "retake_below_good",
  "daily_cap",
  "nothing_new",
  "text_answer",
  "max_level",
] as const;
export type LevelTakeReason = (typeof LEVEL_TAKE_REASONS)[number];

/**
 * Where a trainer's next challenge stands: not in the app yet, behind the level's tasks, ready,
 * started with takes missing, or used up for today.
 */
export const CHALLENGE_STATUSES = ["soon", "locked", "open", "pending", "tomorrow"] as const;
export type ChallengeStatus = (typeof CHALLENGE_STATUSES)[number];

/** The levels that a challenge can lead to. */
export const CHALLENGE_TARGET_LEVELS = [2, 3, 4, 5, 6] as const;
export const FIRST_CHALLENGE_LEVEL = CHALLENGE_TARGET_LEVELS[0];

/** Stands beside what people judge themselves. */
export const SELF_REPORTED_MARK = "по вашей оценке";

export const LEVEL_RULES_COPY: readonly string[] = [
  "Уровень растёт от регулярной практики.",
  "День в Sanvel начинается в 05:00 по Москве.",
  "Качество — по первому ответу на тему; повтор с советом тоже идёт в зачёт, если он на «Хорошо».",
  "Уровень не снижается. Испытание, которое не получилось, можно пройти снова на следующий день.",
  "Пока испытания нет в приложении, уровень открывается без него.",
  `Где оценку ставите вы сами, рядом написано «${SELF_REPORTED_MARK}».`,
];

/** What some trainers add to the rules. */
export const TRAINER_RULES_COPY: Readonly<Partial<Record<TrainerKey, readonly string[]>>> = {
  speech: [
    "Выступление засчитываем от 10 секунд чтения: если дочитали до конца или прошла половина времени таймера.",
  ],
};

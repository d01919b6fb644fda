/*
 * Holds the Russian wording of the challenges and turns levels, counts and statuses into lines to
 * show. A status is worded in three ways: a chip that depends on the status alone, a line for the
 * sheet and a line for the card. The last two also take the trainer's level row, because the
 * locked wording names its next missing requirement. The card words "open" and "locked" itself and
 * leaves the other statuses to the sheet's line.
 */
import { type ChallengeStatus, levelName, TOP_LEVEL } from "../../api/trainers/level-keys";
import type { TrainerLevelRow } from "../levels/api";
import {
  challengeLockedLine,
  challengeRequirementLine,
  LEVEL_WITHOUT_TRIAL,
  LOCK_SOON,
  LOCK_TASKS_FIRST,
} from "../levels/locks";
import { nextMissingRequirement } from "../levels/remaining";
import type { ChallengeProgress } from "./challenges-api";

export const CHALLENGE_COPY = {
  pass: "Пройти",
  begin: "Начать испытание",
  spin: "Крутить барабан",
  starting: "Начинаем…",
  next: "Дальше",
  toPass: "Чтобы пройти",
  oncePerDay: "Раз в день",
  soon: LOCK_SOON,
  soonLine: LEVEL_WITHOUT_TRIAL,
  locked: LOCK_TASKS_FIRST,
  tomorrow: "Завтра",
  tomorrowLine: "На сегодня всё. Снова можно завтра",
  pending: "Начато",
  pendingLine: "Запишите ответ, мы проверим",
  record: "Записать",
  giveBack: "Не получилось записать",
  giveBackDone: "Ничего не списано",
  loadError: "Испытание не загрузилось",
  retry: "Повторить",
  startError: "Не получилось начать. Попробуйте ещё раз",
  noContent: "Сейчас нечего выдать для испытания. Попробуйте позже",
  passed: "Пройдено",
  counted: "Засчитано",
  notYet: "Пока не получилось",
  helps: "Что поможет",
  keep: "Уровень и задания остаются",
  voided: "Ничего не списано",
  voidedLine: "Запись не дошла до проверки. Можно ещё раз сегодня",
  expired: "Попытка не засчитана",
  expiredLine: "День закончился раньше записи",
  newLevel: "Новый уровень",
  trainerDone: "Тренажёр пройден",
  allDone: "Все тренажёры пройдены",
  streakLine: "Идёт сам, пока вы делаете разминку",
} as const;

export const challengeLevelName = (level: number) => levelName(level, TOP_LEVEL);
export const challengeTitle = (level: number) => `Испытание на «${challengeLevelName(level)}»`;
export const trainerPassedTitle = (title: string) => `«${title}» пройден`;
export const challengeEyebrow = (name: string) => `Испытание: ${name}`;

/**
 * The count is capped at the goal: have 9 and need 6 read as "6 из 6".
 */
export const progressText = ({ have, need }: ChallengeProgress) =>
  `${Math.min(have, need)} из ${need}`;

export function takesLine(takes: number): string {
  // Zero and negative counts are worded as one take as well.
  if (takes <= 1) return "Одна запись";
  // The noun changes its form from five on: 3 gives "3 записи подряд", 5 gives "5 записей подряд".
  return `${takes} ${takes <= 4 ? "записи" : "записей"} подряд`;
}

/**
 * Typed by status, so a new status doesn't compile until it gets an entry here; null means no
 * chip.
 */
const CHIPS: Record<ChallengeStatus, string | null> = {
  open: null,
  soon: CHALLENGE_COPY.soon,
  locked: CHALLENGE_COPY.locked,
  pending: CHALLENGE_COPY.pending,
  tomorrow: CHALLENGE_COPY.tomorrow,
};
export const challengeStatusChip = (status: ChallengeStatus) => CHIPS[status];

interface Place {
  status: ChallengeStatus;
  targetLevel: number;
}

/** What the status means, in the sheet. */
export function challengeStatusLine({ status, targetLevel }: Place, row: TrainerLevelRow) {
  // Built anew on each call, since the locked line depends on the row. The requirement is
  // therefore looked up for any status, not just for "locked".
  const lines: Record<ChallengeStatus, string | null> = {
    open: null,
    soon: CHALLENGE_COPY.soonLine,
    locked: challengeLockedLine(nextMissingRequirement(row), targetLevel),
    pending: CHALLENGE_COPY.pendingLine,
    tomorrow: CHALLENGE_COPY.tomorrowLine,
  };
  return lines[status];
}

/** The one line that the card has room for. */
export function challengeCardLine(
  place: Place,
  row: TrainerLevelRow,
  conditions: readonly string[],
): string | null {
  // An open challenge shows its first condition, and no line at all when it has none.
  if (place.status === "open") return conditions[0] ?? null;
  return place.status === "locked"
    ? challengeRequirementLine(nextMissingRequirement(row), place.targetLevel)
    : challengeStatusLine(place, row);
}

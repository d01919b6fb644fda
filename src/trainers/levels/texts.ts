/*
 * Turns level rows into the Russian phrases that lists, sheets and ceremonies show. Headlines
 * depend on whether the row is still below MASTER_LEVEL: there they give the share of the way to
 * the next level, from there on a title. Notes after a take compare the row with the one before it
 * and fall back to the short headline. The functions keep no state and work from picked fields, so
 * a caller needs no whole row.
 */
import {
  LEVEL_RULES_COPY,
  type LevelTakeReason,
  type LevelTrialState,
  levelName,
  MASTER_LEVEL,
  SELF_REPORTED_MARK,
  TOP_LEVEL,
  TRAINER_RULES_COPY,
} from "../../api/trainers/level-keys";
import { countWithPluralRu } from "../../core/plural-ru";
import type { TrainerKey } from "../../core/trainer-key";
import { clamp } from "../../core/util/clamp";
import { LEVELS_COPY as ENTRY_COPY } from "../../ui/state/levels/levels";
import type { LevelRequirement, LevelTrial, TrainerLevelRow } from "./api";
import { LOCK_SOON, LOCK_TASKS_FIRST } from "./locks";

/* How levels are spoken of, wherever they are shown. */

export const LEVELS_COPY = {
  ...ENTRY_COPY,
  task: "Задание уровня",
  toMaster: "До «Мастера»",
  ladder: "Все уровни",
  how: "Как считаем",
  top: "Высший уровень",
  loadError: "Уровень не загрузился",
  listError: "Уровни не загрузились",
  retry: "Повторить",
  soon: LOCK_SOON,
  ceremonyEyebrow: "Новый уровень",
  ceremonyEyebrowMany: "Новые уровни",
  ceremonyNext: "Дальше",
  selfReported: SELF_REPORTED_MARK,
} as const;

/**
 * Keyed by the state type, so a state added there does not compile until it has a label here.
 */
const TRIAL_STATE_LABELS: Readonly<Record<LevelTrialState, string>> = {
  locked: LOCK_TASKS_FIRST,
  open: "Открыто",
  done: "Пройдено",
  soon: LOCK_SOON,
};

/** 0 to 100, for a share of 0 to 1. */
export const percentOf = (share: number) => Math.round(clamp(share || 0, 0, 1) * 100);

type Named = Pick<TrainerLevelRow, "level" | "tier">;
type Stand = Pick<TrainerLevelRow, "level" | "next" | "progress" | "masterTitle">;

export const levelTitleLine = ({ level, tier }: Named) => `Уровень ${level} · ${tier}`;

/** The next level, as long as it belongs to the regular path. */
const nextOnPath = ({ level, next }: Stand) => (level < MASTER_LEVEL ? next : null);

/**
 * Rows without a title of their own for the master get the general words for the highest level.
 */
const topTitle = ({ masterTitle }: Stand) => masterTitle ?? LEVELS_COPY.top;

/**
 * At level 2 with progress 0.456 and next tier "Свободно" this gives "До «Свободно» — 46%". From
 * MASTER_LEVEL on, `next` is ignored even when it is set.
 */
export function levelHeadline(row: Stand): string {
  const next = nextOnPath(row);
  return next ? `До «${next.tier}» — ${percentOf(row.progress)}%` : topTitle(row);
}

export function levelShortHeadline(row: Stand): string {
  const next = nextOnPath(row);
  return next ? `До уровня ${next.level} — ${percentOf(row.progress)}%` : topTitle(row);
}

/**
 * Takes the level to be reached, not the one somebody is at.
 */
export const nextLevelLine = ({ level, tier }: Named) => `До уровня ${level} · ${tier}`;

/**
 * An empty estimate gives null rather than a sentence with a gap.
 */
export const weeksEstimateLine = (weeks: string): string | null =>
  weeks ? `Примерно ${weeks}, если заниматься 4 дня в неделю` : null;

const countText = ({ have, need }: { have: number; need: number }) => `${have} из ${need}`;

/**
 * Progress beats the promise: a requirement that is soon but already has 1 of 3 shows the count.
 */
export const requirementCountText = (
  requirement: Pick<LevelRequirement, "soon" | "have" | "need">,
) => (requirement.soon && requirement.have === 0 ? LEVELS_COPY.soon : countText(requirement));

/**
 * Counts appear for open trials alone, and `usedToday` is asked first, so an open trial at 1 of 3
 * that was used today says so instead of "1 из 3".
 */
export function trialStateText(trial: Pick<LevelTrial, "state" | "usedToday" | "have" | "need">) {
  const isOpen = trial.state === "open";
  if (isOpen && trial.usedToday) return "Сегодня уже было";
  return isOpen && trial.need > 1 ? countText(trial) : TRIAL_STATE_LABELS[trial.state];
}

/**
 * The upper bound passed on is never below the level itself, so it grows for a level above the
 * master.
 */
export const ladderLevelName = (level: number) => levelName(level, Math.max(MASTER_LEVEL, level));

/** The level above the master shows once it is reached or next. */
export function ladderLevels({ level, next }: Pick<TrainerLevelRow, "level" | "next">): number[] {
  // Checking `level` as well keeps the last step on the ladder once it is reached and `next` is
  // null.
  const isTopInSight = level === TOP_LEVEL || next?.level === TOP_LEVEL;
  const length = isTopInSight ? TOP_LEVEL : MASTER_LEVEL;
  return Array.from({ length }, (_, index) => index + 1);
}

/**
 * Common rules come first; a trainer without rules of its own gets just those.
 */
export const levelRulesFor = (trainer: TrainerKey): string[] => [
  ...LEVEL_RULES_COPY,
  ...(TRAINER_RULES_COPY[trainer] ?? []),
];

/**
 * The three forms go with counts such as 1, 3 and 11, in that order.
 */
export const newLevelsPhrase = (count: number) =>
  countWithPluralRu(count, "новый уровень", "новых уровня", "новых уровней");

export const levelRowAriaLabel = ({ title, level, tier }: Named & { title: string }) =>
  `${title}: уровень ${level}, ${tier}. ${LEVELS_COPY.pathTitle}`;

export const levelsTotalText = (total: number, maxTotal: number) => `${total} из ${maxTotal}`;

/**
 * "nothing_new" is left out because its text depends on the row's requirements. For the other
 * reasons the type demands a note.
 */
const TAKE_NOTES: Readonly<Record<Exclude<LevelTakeReason, "nothing_new">, string>> = {
  short:
    "Засчитываем от 10 секунд чтения: если дочитали до конца или прошла половина времени таймера.",
  daily_cap: "На сегодня засчитано — приходите завтра",
  text_answer: "В уровень идёт ответ голосом",
  retake_below_good: "Повтор засчитываем с оценкой «Хорошо»",
  max_level: "Вы достигли высшего уровня",
};

/** After a take that didn't move the level: why, or else what is left. `previous` is from before it. */
export function levelLastTakeNote(
  row: Stand & Pick<TrainerLevelRow, "last" | "reqs">,
  previous: Pick<TrainerLevelRow, "last">,
): string {
  const { last } = row;
  // A take that has the same id as the previous row's last one was known before, so its reason is
  // not told again. With no previous take, one that was not counted passes as new.
  const reason = last && !last.counted && last.id !== previous.last?.id ? last.reason : null;
  if (!reason) return levelShortHeadline(row);
  if (reason !== "nothing_new") return TAKE_NOTES[reason];
  // Goes by the done and soon flags alone; have and need are not compared, unlike in
  // nextMissingRequirement.
  const missing = row.reqs.find(({ done, soon }) => !done && !soon);
  return missing?.note ? `${missing.label} — ${missing.note}` : levelShortHeadline(row);
}

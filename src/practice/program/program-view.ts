/*
 * Turns the data of a program into what its plan shows: titles, labels, the day to start on and
 * the words for a comparison. The functions keep nothing and depend only on the program, day or
 * step passed in. The end of a program is judged by `PROGRAM_DAYS`, both for being finished and
 * for the day to fall back to.
 */
import { PROGRAM_COPY } from "../../api/practice/program-copy";
import { DICTION_ROUND_TEXT } from "../../api/schemas/diction";
import {
  buildProgramComparison,
  PROGRAM_DAYS,
  type Program,
  type ProgramComparison,
  type ProgramDay,
  type ProgramStep,
  type ProgramStepKind,
  type ProgramStepTarget,
} from "../../api/schemas/program";
import { pluralRu } from "../../core/plural-ru";
import type { TrainerKey } from "../../core/trainer-key";

/**
 * Typed over all kinds, so a new kind without a title fails the type check. The text for
 * `diction_cards` is used only when the step's target isn't a tongue deck.
 */
const STEP_TITLES: Record<ProgramStepKind, string> = {
  diction_warmup: `Дикция: ${DICTION_ROUND_TEXT}`,
  diction_cards: `Дикция: ${DICTION_ROUND_TEXT}`,
  impromptu_research: "Экспромт с подготовкой",
  persuasion: "Убеждение: одна ситуация",
  word_of_day: "Слово дня: запомнить и сказать в ответе",
  materials: "Материал на 5 минут",
  repeat_minute: "Минута о себе ещё раз",
  voice_warmup: "Голосовая разминка",
};

const cardsWord = (count: number) => pluralRu(count, "карточка", "карточки", "карточек");

export const programStepTitle = ({ kind, target }: ProgramStep): string =>
  kind === "diction_cards" && target.screen === "tongue_deck"
    ? `Дикция: ${target.cards} ${cardsWord(target.cards)}`
    : STEP_TITLES[kind];

const programStepMinutes = ({ minutes }: ProgramStep) => `${minutes} мин`;

/** How long it takes, or that it is done. */
export function programStepLine(step: ProgramStep): string {
  // An open step shows its minutes. A done one says so, with words of its own if it was the
  // repeated minute.
  if (!step.done) return programStepMinutes(step);
  return step.target.screen === "first_minute" ? PROGRAM_COPY.repeatDone : PROGRAM_COPY.stepDone;
}

export const isProgramStepOpenable = ({ screen }: ProgramStepTarget) => screen !== "voice_warmup";

type ProgramDayTileState = ProgramDay["state"] | "today";

/**
 * Only an open day can become "today"; one that is already done keeps its "done" tile on the same
 * date.
 */
export const programDayTileState = ({ state, today }: ProgramDay): ProgramDayTileState =>
  state === "open" && today ? "today" : state;

/**
 * Parts that don't apply are false and are filtered out, so no stray commas are left in the label.
 */
export const programDayAriaLabel = ({ day, kind, state }: ProgramDay) =>
  [
    PROGRAM_COPY.dayLabel(day),
    kind === "repeat" && PROGRAM_COPY.repeatBadge.toLowerCase(),
    state === "done" && "сделан",
  ]
    .filter(Boolean)
    .join(", ");

export function initialProgramDay({ days, todayIndex }: Program): number {
  // The day marked as today comes first, then the first open one. With neither, an index past the
  // end gives the last day and any other index gives day 1.
  const current = days.find(({ today }) => today) ?? days.find(({ state }) => state === "open");
  return current?.day ?? (todayIndex > PROGRAM_DAYS ? PROGRAM_DAYS : 1);
}

/**
 * Either sign is enough: a program that is still "active" is finished once its index passes the
 * last day, while on the last day itself it is running.
 */
export const isProgramFinished = ({ status, todayIndex }: Program) =>
  status !== "active" || todayIndex > PROGRAM_DAYS;

/** Null until the day's minute has been said again. */
export const comparisonOf = (
  { baselineScores }: Program,
  { day, repeat }: ProgramDay,
): ProgramComparison | null =>
  repeat &&
  buildProgramComparison({
    day: day === 14 ? 14 : 7,
    baseline: baselineScores,
    repeat: repeat.scores,
  });

export function programCompareText({ delta, rows }: ProgramComparison): string {
  // A better total needs no look at the rows.
  if (delta > 0) return PROGRAM_COPY.compareUp(delta);
  const { compareDown, compareDownOnly, compareFlat, compareFlatOnly } = PROGRAM_COPY;
  // A total can fall while one row rises: a delta of -6 with rows of -12 and 2 still has a gain to
  // point to, with -12 and -2 it has none.
  const hasGain = rows.some((row) => row.delta > 0);
  if (delta < 0) return hasGain ? compareDown : compareDownOnly;
  return hasGain ? compareFlat : compareFlatOnly;
}

/**
 * A screen left out here is passed over, so a day of a diction warm-up and then a situation
 * belongs to "situation". If no step's screen is listed, the day gets "tongue".
 */
const MAIN_TRAINERS: Partial<Record<ProgramStepTarget["screen"], TrainerKey>> = {
  trainer: "trainer",
  situation: "situation",
  first_minute: "diagnosis",
};

/** Whose colour and figure the day has. Nearly every day warms up with diction, so that comes last. */
export const trainerOfDay = ({ steps }: ProgramDay): TrainerKey =>
  steps.map(({ target }) => MAIN_TRAINERS[target.screen]).find(Boolean) ?? "tongue";

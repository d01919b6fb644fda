import {
  DEFAULT_WEEK_SCHEDULE,
  PROGRAM_TRAINER_KEYS,
  type ProgramTrainerKey,
  trainerTitle,
} from "../../api/practice/week-program";
import { listOf, oneOf } from "../../api/readers";
import { firstWeekDayNumber, type PracticeProgress } from "../../api/schemas/progress";
import { RETELL_SIZES } from "../../api/trainers/trainer-constants";
import type { TrainerHue } from "../../ui/trainer-hue";
import { FIRST_WEEK_COPY } from "../first-week/copy";

/** What home itself offers on each day: whoever is promised it in the evening finds it there. */
export const HOME_WEEK = {
  2: ["tongue"],
  3: ["impromptu"],
  4: ["impromptu"],
  5: ["persuasion"],
  6: ["voice_warmup"],
  7: ["diagnosis"],
};

export interface FirstWeekMomentInput {
  firstWeek: PracticeProgress["firstWeek"];
  /** The app day that counts now. */
  todayKey: string;
  /** The trainers of each day; those of the program without it. */
  schedule?: Schedule | null;
}

type Schedule = Readonly<Record<number, readonly string[] | undefined>>;

export interface FirstWeekMoment {
  /** 1 to 7. */
  day: number;
  tomorrow: TomorrowTrainer | null;
}

export interface TomorrowTrainer {
  key: ProgramTrainerKey | "tongue";
  title: string;
  /** What there is to do, in one line. */
  sub: string;
  hue: TrainerHue;
}

const TOMORROW: Record<ProgramTrainerKey, Pick<TomorrowTrainer, "sub" | "hue">> = {
  impromptu: { sub: "Минута на случайную тему", hue: "impromptu" },
  diagnosis: { sub: "Минута о себе, с разбором", hue: "speech-analysis" },
  voice_warmup: { sub: "Разминка 3 минуты", hue: "voice-warmup" },
  persuasion: { sub: "Один короткий разговор", hue: "persuasion" },
  retell: { sub: `Прочитать и пересказать за ${RETELL_SIZES[1].retellSec} секунд`, hue: "retell" },
  speech: { sub: "Тезис, пример и вывод", hue: "speech-structure" },
  erudition: { sub: "Синонимы на букву", hue: "erudition" },
};

/** It is open every day, and promised when no other trainer is. */
const DICTION: TomorrowTrainer = {
  key: "tongue",
  title: "Дикция",
  sub: FIRST_WEEK_COPY.steps.tongue.task,
  hue: "diction",
};

/** Null for a day that isn't one of the first week. */
export function firstWeekMoment({
  firstWeek,
  todayKey,
  schedule,
}: FirstWeekMomentInput): FirstWeekMoment | null {
  if (!firstWeek?.days.includes(todayKey)) return null;
  const day = firstWeekDayNumber(firstWeek, todayKey);
  if (!day) return null;
  const week: Schedule = schedule ?? DEFAULT_WEEK_SCHEDULE;
  return { day, tomorrow: day < 7 ? trainerOf(week[day + 1]) : null };
}

/** The first that is a trainer of the program: a favourite is nobody's yet. */
function trainerOf(slots: readonly string[] = []): TomorrowTrainer | null {
  const [key] = listOf(slots, (slot) =>
    oneOf(slot === "spin" ? "impromptu" : slot, PROGRAM_TRAINER_KEYS),
  );
  if (key) return { key, title: trainerTitle(key), ...TOMORROW[key] };
  return slots.includes("favorite") ? null : DICTION;
}

/*
 * Builds the stations that the path screens list. The constant tables hold the words,
 * trainerStations adds a picture to them, and buildV9Path puts in the optional station, the phrase
 * in front and the month at the end, then marks rewards and the person's choice by station key.
 * baseV9Stations is the shorter way, with no month, rewards or choice. Nothing here keeps state,
 * so the same plan gives the same path.
 */
import type { WeekGoal } from "../../api/trainers/trainer-constants";
import { ACHIEVEMENT_MASCOTS, TRAINER_MASCOTS } from "../../ui/trainer-tables";
import {
  findImproveOption,
  type ImproveKey,
  type RoleKey,
  type TrainerStationKey,
  weekDaysPhrase,
} from "./answers";

export interface PathStation {
  key: "phrase" | TrainerStationKey | "month";
  title: string;
  text: string;
  art: string;
  /** What the station earns. */
  reward?: string;
  /**
   * Set on the phrase station alone, which joins the path only when the phrase is done.
   */
  done?: true;
  /** The person's own choice in the quiz. */
  chosen?: true;
}

/** What the path screens are given. */
export interface PathScreenProps {
  roleKey: RoleKey | null;
  phraseDone: boolean;
  /** Whether trainers have levels. */
  levels: boolean;
  /** Null where only the role was asked. */
  quiz: { improve: ImproveKey | null; weekDays: WeekGoal | null; onEdit: () => void } | null;
  onBack: () => void;
  onContinue: () => void;
}

/**
 * The order here is the order on the path, and buildV9Path relies on the minute being first,
 * because it inserts at index 1. `mode` and `mascot` only serve to pick the picture, and are left
 * out of the finished station.
 */
const BASE_STATIONS = [
  {
    key: "minute",
    title: "Минута о себе",
    text: "Полный разбор: по делу, ясность, структура, примеры",
    mode: "self_presentation",
    mascot: TRAINER_MASCOTS.speechAnalysis,
  },
  {
    key: "impromptu",
    title: "Ответ без подготовки",
    text: "«Экспромт»: вопрос, минута на ответ, разбор",
    mode: "impromptu",
    mascot: TRAINER_MASCOTS.impromptu,
  },
  {
    key: "retell",
    title: "Мысль по порядку",
    text: "«Пересказ»: ответ с началом, серединой и концом",
    mode: "retell",
    mascot: TRAINER_MASCOTS.retell,
  },
  {
    key: "voice",
    title: "Голос, который слышно",
    text: "«Голос и дыхание»: разминка перед речью",
    mode: "voice_warmup",
    mascot: TRAINER_MASCOTS.voiceWarmup,
  },
] as const;

/** On the path only for those who chose them. */
const EXTRA_PATH_STATIONS: readonly PathStation[] = [
  {
    key: "tongue",
    title: "Чёткие звуки",
    text: "«Дикция»: скороговорки от простых к сложным",
    art: TRAINER_MASCOTS.diction,
  },
  {
    key: "persuasion",
    title: "Довод, с которым соглашаются",
    text: "«Убеждение»: отстоять позицию в разговоре",
    art: TRAINER_MASCOTS.persuasion,
  },
  {
    key: "erudition",
    title: "Точное слово",
    text: "«Словарный запас»: синонимы на букву",
    art: TRAINER_MASCOTS.erudition,
  },
];

const modeArt = (mode: string) => `/trainers/modes/${mode}.webp`;

/**
 * Returns a new array at each call, so buildV9Path can splice and unshift it without changing the
 * constants.
 */
const trainerStations = (polish: boolean): PathStation[] =>
  BASE_STATIONS.map(({ mode, mascot, ...station }) => ({
    ...station,
    art: polish ? mascot : modeArt(mode),
  }));

const phraseStation = (text: string, polish: boolean): PathStation => ({
  key: "phrase",
  title: "Фраза о себе",
  text,
  art: polish ? ACHIEVEMENT_MASCOTS.firstPractice : "/trainers/mascot-v1/speech-analysis.webp",
  done: true,
});

/**
 * Three or five days a week are worded as weeks, so 3 gives «4 недели по 3 дня». Anything else,
 * null included, gets the thirty days in a row, and the reward belongs to that version only.
 */
function monthStation(weekDays: WeekGoal | null, polish: boolean): PathStation {
  const art = polish ? ACHIEVEMENT_MASCOTS.month : modeArt("practice_day");
  const month = { key: "month", title: "Месяц 1", art } as const;
  return weekDays === 3 || weekDays === 5
    ? { ...month, text: `4 недели по ${weekDaysPhrase(weekDays)}` }
    : { ...month, text: "30 дней подряд, по несколько минут", reward: "Награда «Месяц практики»" };
}

/** The path of the plain look. */
export const baseV9Stations = (phraseDone: boolean, polish: boolean): PathStation[] => [
  ...(phraseDone ? [phraseStation("Первый разбор уже есть", polish)] : []),
  ...trainerStations(polish),
];

export function buildV9Path(plan: {
  phraseDone: boolean;
  polish: boolean;
  levels: boolean;
  improve: ImproveKey | null;
  weekDays: WeekGoal | null;
}): PathStation[] {
  const { phraseDone, polish, levels, improve, weekDays } = plan;
  // Extra stations and the month have no entry here. An undefined reward adds no property in the
  // spread below, so the month keeps the one it came with.
  const rewards: Partial<Record<PathStation["key"], string>> = {
    phrase: "Серия началась",
    minute: "Награда «Первая минута»",
    impromptu: levels ? "Уровень 2 — за неделю практики" : undefined,
    retell: "Награда «Пересказ, уровень 3»",
    voice: "Награда «Дыхание и резонанс»",
  };
  // Undefined without a pick or a matching station; then no key equals it, and nothing is inserted
  // or marked.
  const chosenKey = findImproveOption(improve)?.station;
  const stations = trainerStations(polish);
  // At most one extra matches and lands right after the minute. A choice that is a base station
  // already matches none, and is only marked below. This has to precede the unshift, after which
  // index 1 would lie before the minute.
  stations.splice(1, 0, ...EXTRA_PATH_STATIONS.filter(({ key }) => key === chosenKey));
  if (phraseDone) stations.unshift(phraseStation("Сегодня · первый разбор есть", polish));

  return [...stations, monthStation(weekDays, polish)].map((station) => ({
    ...station,
    ...(rewards[station.key] && { reward: rewards[station.key] }),
    ...(station.key === chosenKey && { chosen: true }),
  }));
}

export const v9PathLead = (phraseDone: boolean) =>
  phraseDone
    ? "Первая фраза есть. Дальше — минута о себе с полным разбором, по ней подберём упражнения."
    : "Начнём с минуты о себе — по ней подберём упражнения.";

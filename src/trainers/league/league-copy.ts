/*
 * Holds the league's Russian texts and the functions that build them from numbers, dates and
 * season keys. The functions keep no state of their own. An unusable date, an unknown week or a
 * count of 0 missing members gives no text, while a season key that can't be read is shown as it
 * came. The report ids are those that league-api.ts sends.
 */
import { LEAGUE_REQUIRED_DAYS } from "../../api/trainers/league-rules";
import { DAY_MS, MOSCOW_AHEAD_MS } from "../../core/app-day";
import { dateFormatRu, dateOf } from "../../core/dates-ru";
import { countWithPluralRu } from "../../core/plural-ru";
import { lookupTable } from "../../core/util/lookup-table";
import type { LeagueReportReason } from "./league-api";

export const formatPoints = (points: number) =>
  countWithPluralRu(points, "балл", "балла", "баллов");

/**
 * Formats in UTC because formatLeagueDate has already moved the moment to Moscow time; the
 * viewer's own zone would shift it a second time.
 */
const dayMonthUtc = dateFormatRu({ day: "numeric", month: "long", timeZone: "UTC" });

/** A day, or a moment by Moscow's calendar: "9 марта". Empty for anything else. */
function formatLeagueDate(value: string): string {
  // A moment late in the UTC day falls on the next day in Moscow: 21:30 UTC on 8 March plus three
  // hours is 00:30 on 9 March, so it gives "9 марта".
  const date = dateOf(value);
  return date ? dayMonthUtc(new Date(date.getTime() + MOSCOW_AHEAD_MS)) : "";
}

/** The days until a week closes, with the one that has begun. */
export const daysUntilClose = (closesAt: string, now: number): number =>
  Math.ceil((Date.parse(closesAt) - now) / DAY_MS);

/**
 * In the order of the quarters, as formatSeasonKey picks by quarter - 1.
 */
const SEASON_MONTHS = ["январь — март", "апрель — июнь", "июль — сентябрь", "октябрь — декабрь"];

/** The year and the quarter of a key like "2026-Q1"; null for any other. */
export function readSeasonKey(key: string): { year: string; quarter: number } | null {
  // Without a match the empty list leaves year and quarter undefined, which leads to null.
  // "2026-Q5" ends that way, as the pattern stops at 4.
  const [, year, quarter] = key.match(/^(\d{4})-Q([1-4])$/) ?? [];
  return year && quarter ? { year, quarter: Number(quarter) } : null;
}

/** "апрель — июнь 2026" */
export function formatSeasonKey(key: string): string {
  const season = readSeasonKey(key);
  return season ? `${SEASON_MONTHS[season.quarter - 1]} ${season.year}` : key;
}

/** "неделя 3 из 13"; empty where the server didn't say. */
export const seasonWeekText = (week: number, weeks: number): string =>
  week > 0 && weeks > 0 ? `неделя ${week} из ${weeks}` : "";

/** "Баллы считаем с понедельника, 9 марта" */
export const pointsCountText = (from: string): string =>
  ["Баллы считаем с понедельника", formatLeagueDate(from)].filter(Boolean).join(", ");

export function waitingMoreText(needed: number): string {
  if (needed <= 0) return "";
  const members = countWithPluralRu(needed, "участник", "участника", "участников");
  // For 1 this gives "Нужен ещё 1 участник", for 3 "Нужно ещё 3 участника".
  return `${needed === 1 ? "Нужен" : "Нужно"} ещё ${members}`;
}

export const LEAGUE_BLOCK_COPY = lookupTable({
  practice_days: `Лига откроется после ${LEAGUE_REQUIRED_DAYS} дней практики.`,
  rules: "Отметьте, что принимаете правила.",
  adult: "Лига — только для тех, кому есть 18 лет.",
  member: "Вы уже в лиге.",
  excluded: "Вы исключены из лиги по правилам.",
});

/**
 * The type rejects an id outside LeagueReportReason, but it doesn't notice when a reason is
 * missing from the list.
 */
export const LEAGUE_REPORT_REASONS: readonly { id: LeagueReportReason; label: string }[] = [
  { id: "nickname", label: "Неподходящее имя" },
  { id: "cheating", label: "Нечестная игра" },
  { id: "other", label: "Другое" },
];

export const LEAGUE_SAFETY_COPY = {
  hide: "Скрыть",
  hideNote: "Вы больше не увидите этого участника ни в лиге, ни в дуэлях.",
  hidden: "Скрыли.",
  report: "Пожаловаться",
  reportTitle: "Пожаловаться",
  reportComment: "Что случилось (необязательно)",
  reportSend: "Отправить",
  reported: "Спасибо. Мы проверим.",
  done: "Готово",
  reportSupport: "Если нужно срочно — напишите в поддержку в профиле.",
} as const;

/*
 * Sums up an account's current year from the days in `progress` and the rounds in `trainerRounds`,
 * and stores nothing itself. yearOf works out the bounds of month, quarter and year from today's
 * date and has practiceIn count each of them. An account with too little practice gets only a
 * status.
 */
import { DAY_MS } from "../../src/core/app-day";
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { dayAfter, progress } from "./progress";
import { trainerRounds } from "./trainer-rounds";

/**
 * Practised days that fill a month: 5 give a progress of 0.25, and from 20 on it stays at 1.
 */
const GOAL_DAYS = 20;
/** So many days of practice open it. */
const OPENS_AFTER_DAYS = 7;
const SEASONS = ["янв–март", "апр–июнь", "июль–сент", "окт–дек"];

/** A year of practice at a glance: worked out from what the other families keep. */
export const yourYear = defineFamily({
  name: "your-year",
  routes(app, service) {
    app.get("/v1/me/your-year", (c) => c.json(yearOf(service, service.account(c))));
  },
});

/** A month from its first day on; "2026-13" is the next year's first. */
function monthOf(year: number, month: number) {
  // Date.UTC counts months from 0 and carries over what lies outside the year: month 0 of 2026
  // starts on 2025-12-01. The last month of a January relies on this.
  const start = new Date(Date.UTC(year, month - 1, 1)).toISOString().slice(0, 10);
  const next = new Date(Date.UTC(year, month, 1)).toISOString().slice(0, 10);
  // The day before the next month's first, so the length of a month needs no table, not even for
  // February.
  return { start, end: dayAfter(next, -1) };
}

function yearOf(service: Service, account: Account) {
  const today = service.today();
  const year = Number(today.slice(0, 4));
  const month = Number(today.slice(5, 7));
  const season = Math.ceil(month / 3);
  const between = (start: string, end: string) => practiceIn(service, account, start, end);

  const { start: yearStart } = monthOf(year, 1);
  const { end: yearEnd } = monthOf(year, 12);
  const previous = between(monthOf(year - 1, 1).start, monthOf(year - 1, 12).end);
  const own = between(yearStart, yearEnd);
  // Counts the days of all years, not just this one: who has reached seven once still sees the
  // page in January, with a year of zeros.
  const practised = Object.keys(progress.of(account).days).length;
  if (practised === 0) return { status: "empty" };
  if (practised < OPENS_AFTER_DAYS) return { status: "locked" };

  const current = monthOf(year, month);
  const ofMonth = between(current.start, current.end);
  const last = monthOf(year, month - 1);
  const ofLast = between(last.start, last.end);
  // May is month 5, so season 2, which runs from month 4 to month 6.
  const quarter = {
    start: monthOf(year, season * 3 - 2).start,
    end: monthOf(year, season * 3).end,
  };
  // Counts both ends: January 1 is day 1, and December 31 gives 365, or 366 in a leap year, which
  // is the length of the year.
  const daysUntil = (day: string) => 1 + (Date.parse(day) - Date.parse(yearStart)) / DAY_MS;
  return {
    status: "active",
    dayOfYear: daysUntil(today),
    yearDays: daysUntil(yearEnd),
    periodLabel: `${year} год`,
    year: own,
    month: {
      index: month,
      start: current.start,
      goalDays: GOAL_DAYS,
      progress: Math.min(1, ofMonth.practicedDays / GOAL_DAYS),
      ...ofMonth,
    },
    ...(ofLast.practicedDays > 0 && { lastMonth: { ...last, goalDays: GOAL_DAYS, ...ofLast } }),
    season: {
      index: season,
      title: SEASONS[season - 1],
      ...quarter,
      ...between(quarter.start, quarter.end),
    },
    seasons: SEASONS.map((title, index) => ({
      index: index + 1,
      title,
      state: index + 1 < season ? "past" : index + 1 === season ? "current" : "ahead",
    })),
    ...(previous.practicedDays > 0 && { previousYear: { label: `${year - 1} год`, ...previous } }),
  };
}

function practiceIn(service: Service, account: Account, start: string, end: string) {
  // Days are "YYYY-MM-DD", so comparing them as text orders them by date. Both bounds belong to
  // the period.
  const isIn = (day: string) => start <= day && day <= end;
  const days = Object.entries(progress.of(account).days).filter(([day]) => isIn(day));
  // Added up before rounding: three days of 30 seconds make 90 seconds and so 2 minutes, where
  // rounding each day would make 3.
  const seconds = days.reduce((sum, [, day]) => sum + day.seconds, 0);
  // A round carries a moment and not a day, so service.today turns it into one before it is
  // compared with the bounds.
  return {
    practicedDays: days.length,
    minutes: Math.ceil(seconds / 60),
    attempts: trainerRounds
      .of(account)
      .rounds.filter(({ completedAt }) => isIn(service.today(Date.parse(completedAt)))).length,
  };
}

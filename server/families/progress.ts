/*
 * Keeps the days an account practised and the scores of its takes, and works out streaks, weekly
 * goals and the weekly report from them on each read. notePractice and noteAnalysis write the
 * record; progressOf, practiceCount and lastWeek read it through streakOf, summaryOf and
 * meanScores. Days are "YYYY-MM-DD" strings throughout, so comparing or sorting them as text gives
 * the order of the calendar. The same record decides whether the first minute may be taken, or
 * taken again.
 */
import type { PracticeProgress } from "../../src/api/schemas/progress";
import type { WeeklyReport } from "../../src/api/schemas/weekly-report";
import {
  CRITERION_LABELS,
  CRITERION_TRAINERS,
  WEEK_GOAL_OPTIONS,
  type WeekGoal,
} from "../../src/api/trainers/trainer-constants";
import { DAY_MS } from "../../src/core/app-day";
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { reward } from "./rewards";

type Scores = Record<keyof typeof CRITERION_LABELS, number>;

/**
 * That an entry exists is what makes a day count as practised, even with 0 seconds in it.
 */
interface PracticeDay {
  seconds: number;
  trainers: string[];
}

/** Practice days in a row: each is an award, "streak_7". `awards.json`, `streak-copy.ts` and `stories.json` name them. */
const STREAK_AWARDS = [3, 7, 30, 90, 180];

export const progress = defineFamily({
  name: "progress",
  account: () => ({
    /** By app day. */
    days: {} as Record<string, PracticeDay>,
    goalDays: 5 as WeekGoal,
    /** Noted when the take comes in; `readyAt` is when the person can read it. */
    analyses: [] as { day: string; scores: Scores; quote?: string; readyAt?: number }[],
    firstMinuteUsed: false,
    /** Days of the program on which it is said again, and when they open. */
    repeatMinutes: [] as { day: 7 | 14; from: string }[],
  }),
  routes(app, service) {
    app.get("/v1/me/progress", (c) => c.json(progressOf(service, service.account(c))));

    app.put("/v1/me/progress/goal", async (c) => {
      const account = service.account(c);
      const { goalDays } = await readBody(c);
      // The match is strict, so "5" as a string is refused, and a refusal leaves the old goal in
      // place.
      progress.of(account).goalDays =
        WEEK_GOAL_OPTIONS.find((days) => days === goalDays) ?? refuse(400, "GOAL_INVALID");
      return c.json(progressOf(service, account));
    });

    app.get("/v1/me/weekly-report", (c) => {
      // lastWeek gives a report for an empty week too; the 404 depends on days of practice, not on
      // analyses.
      const report = lastWeek(service, service.account(c));
      return report.practicedDays > 0 ? c.json(report) : refuse(404, "REPORT_EMPTY");
    });

    app.get("/v1/me/first-minute", (c) => {
      const account = service.account(c);
      const reason = firstMinuteReason(service, account);
      const programRepeatDay = openRepeat(service, account)?.day ?? null;
      return c.json({ eligible: reason === "ok", reason, programRepeatDay });
    });
  },
});

/** The practice of one account counts for another too. */
export function takeOverDays(from: Account, to: Account): void {
  // Adds to what the second account has and leaves the first as it was, so a second call for the
  // same pair would count the seconds twice. The goal and the first-minute fields stay the
  // receiver's own.
  const [given, own] = [progress.of(from), progress.of(to)];
  for (const [day, { seconds, trainers }] of Object.entries(given.days)) {
    // A day that both practised is merged: 90 and 60 seconds become 150, and a trainer used in
    // both is listed once.
    const before = own.days[day] ?? { seconds: 0, trainers: [] };
    own.days[day] = {
      seconds: before.seconds + seconds,
      trainers: [...new Set([...before.trainers, ...trainers])],
    };
  }
  own.analyses.push(...given.analyses);
}

/**
 * Counts a practice for today and gives the "ritual" of what it earned. The steps of the first week
 * are closed by "first_minute", "tongue", "impromptu", "diagnosis", "persuasion", "speech" and
 * "voice_warmup"; other trainers go by names of their own.
 */
export function notePractice(
  service: Service,
  account: Account,
  { trainer, seconds, xp }: { trainer: string; seconds: number; xp?: number },
) {
  const own = progress.of(account);
  const today = service.today();
  const day = own.days[today] ?? { seconds: 0, trainers: [] };
  // Stored before it is filled, so that the changes below land in the state for a new day too.
  own.days[today] = day;
  // A negative length adds nothing, yet the day still counts as practised.
  day.seconds += Math.max(0, seconds);
  if (!day.trainers.includes(trainer)) day.trainers.push(trainer);

  // Has to come after today's entry is stored, or the streak would be one day short.
  const { current } = streakOf(own.days, today);
  // Each award gets the length of the streak, not its own target: on a third day both streak_3 and
  // streak_7 are given 3, and telling which is reached is left to reward.
  const streaks = STREAK_AWARDS.map((target) => [`streak_${target}`, current]);
  return reward(service, account, {
    xp,
    reached: { practice_first: 1, ...Object.fromEntries(streaks) },
  });
}

/** Keeps what the coach found, for the weekly report. */
export function noteAnalysis(
  service: Service,
  account: Account,
  {
    isFirstMinute = false,
    ...analysis
  }: { scores: Scores; quote?: string; readyAt?: number; isFirstMinute?: boolean },
): void {
  const own = progress.of(account);
  // isFirstMinute was taken out above, so it is not kept with the scores; it goes into the flag of
  // the account instead.
  own.analyses.push({ day: service.today(), ...analysis });
  if (isFirstMinute) own.firstMinuteUsed = true;
}

/**
 * An analysis without readyAt counts at once; one with a later time counts when the clock gets
 * there.
 */
export const hasAnalysis = (service: Service, account: Account) =>
  progress.of(account).analyses.some(({ readyAt = 0 }) => readyAt <= service.now());

/**
 * The order decides. An open repeat comes before "already_used", so someone who has had their
 * first minute may say it again. A repeat from "2026-03-09" is open through the 15th and closed on
 * the 16th.
 */
export function firstMinuteReason(service: Service, account: Account) {
  if (!service.isOn(account, "first_minute_ai")) return "flag_off";
  if (openRepeat(service, account)) return "ok";
  if (progress.of(account).firstMinuteUsed) return "already_used";
  return hasAnalysis(service, account) ? "has_ai_results" : "ok";
}

/** A week is time enough to say it again. */
const openRepeat = (service: Service, account: Account) =>
  progress
    .of(account)
    .repeatMinutes.find(
      ({ from }) => from <= service.today() && service.today() < dayAfter(from, 7),
    );

/**
 * A bare date is read as midnight UTC, so no change to summer time can shift the result. A
 * negative count goes back; a string that is no date throws a RangeError.
 */
export const dayAfter = (day: string, count = 1) =>
  new Date(Date.parse(day) + count * DAY_MS).toISOString().slice(0, 10);

/** The seven days of a day's week, from Monday on. */
export function weekOf(day: string): string[] {
  // getUTCDay gives 0 for Sunday, which becomes 6 here, while Monday becomes 0. For Sunday
  // 2026-03-15 the week therefore runs from the 9th to the 15th.
  const daysSinceMonday = (new Date(day).getUTCDay() + 6) % 7;
  return Array.from({ length: 7 }, (_, index) => dayAfter(day, index - daysSinceMonday));
}

/** Days of practice in a row. One missed day in between is forgiven, and today may still come. */
function streakOf(days: Record<string, PracticeDay>, today: string) {
  let current = 0;
  let longest = 0;
  let freeMissRemaining = 1;
  // Sorts before any date, so the first day takes the branch that starts a streak.
  let dayBefore = "";
  // Today is added at the end even if it has an entry, so that a streak which has lapsed shows as
  // 0. This expects no stored day to be later than today.
  for (const day of [...Object.keys(days).sort(), today]) {
    // Exactly one day lies between. With practice on the 2nd, 3rd and 5th, the 4th is forgiven and
    // the count is 3. Today can use up the free miss as well, before there is practice on it.
    const isForgiven = freeMissRemaining > 0 && dayBefore === dayAfter(day, -2);
    if (isForgiven) freeMissRemaining -= 1;
    else if (dayBefore < dayAfter(day, -1)) {
      // Two days missed, or one with no free miss left: the count starts over and gets a free miss
      // of its own.
      current = 0;
      freeMissRemaining = 1;
    }
    // Today may come twice in the list, or have no practice yet; neither adds to the count.
    if (day !== dayBefore && days[day]) current += 1;
    longest = Math.max(longest, current);
    dayBefore = day;
  }
  return { current, longest, freeMissRemaining };
}

/**
 * Rounds up for each day before the days are summed, so two days of 90 seconds make 4 minutes, not
 * 3.
 */
const minutesOf = (day?: PracticeDay) => Math.ceil((day?.seconds ?? 0) / 60);

function summaryOf(account: Account, week: string[]) {
  // The goal set now is used for past weeks too, so changing it can change how many weeks in a row
  // have reached it.
  const { days, goalDays } = progress.of(account);
  const practicedDays = week.filter((day) => days[day]).length;
  const minutes = week.reduce((sum, day) => sum + minutesOf(days[day]), 0);
  return { minutes, practicedDays, goalDays, goalMet: practicedDays >= goalDays };
}

/** The short form that comes with the daily practice. */
export function practiceCount(service: Service, account: Account) {
  const today = service.today();
  const { practicedDays, goalDays } = summaryOf(account, weekOf(today));
  const { current, freeMissRemaining } = streakOf(progress.of(account).days, today);
  return { completed: practicedDays, total: goalDays, streak: current, freeMissRemaining };
}

export function progressOf(service: Service, account: Account): PracticeProgress {
  const own = progress.of(account);
  const today = service.today();
  const week = weekOf(today);
  const { minutes, ...summary } = summaryOf(account, week);

  // A current week still short of the goal adds nothing but does not break the run of weeks before
  // it.
  let weeksGoalStreak = summary.goalMet ? 1 : 0;
  let monday = dayAfter(week[0] as string, -7);
  // Stops at the first week short of the goal. A week without practice has 0 days, so the walk
  // ends as long as the goal is above 0.
  while (summaryOf(account, weekOf(monday)).goalMet) {
    weeksGoalStreak += 1;
    monday = dayAfter(monday, -7);
  }
  // The first seven days with practice, however far apart. They are sorted because days taken over
  // from another account may have been added out of order.
  const firstDays = Object.keys(own.days).sort().slice(0, 7);
  return {
    week: {
      ...summary,
      days: week.map((dayKey) => ({
        dayKey,
        practiced: dayKey in own.days,
        minutes: minutesOf(own.days[dayKey]),
      })),
    },
    streak: { ...streakOf(own.days, today), carriedFrom: null },
    minutesThisWeek: minutes,
    weeksGoalStreak,
    firstWeek: {
      days: firstDays,
      trainers: Object.fromEntries(
        firstDays.map((day) => [day, own.days[day]?.trainers.slice(0, 12) ?? []]),
      ),
    },
  };
}

/**
 * Going back six days picks the week: Sunday the 15th and Monday the 16th both give the week of
 * the 9th, while Saturday the 14th still gives that of the 2nd.
 */
export function lastWeek(service: Service, account: Account): WeeklyReport {
  // A week is told about from its Sunday on.
  const week = weekOf(dayAfter(service.today(), -6));
  const [weekStart = ""] = week;
  const { goalMet: _, ...summary } = summaryOf(account, week);

  const { analyses } = progress.of(account);
  const between = (first: string, last: string) =>
    analyses.filter(({ day }) => day >= first && day <= last);
  const heard = between(weekStart, dayAfter(weekStart, 6));
  const means = meanScores(heard);
  // The 28 days before the week: for one from 2026-03-09, February 9 to March 8.
  const earlier = meanScores(between(dayAfter(weekStart, -28), dayAfter(weekStart, -1)));

  const criteria = Object.keys(CRITERION_LABELS) as (keyof Scores)[];
  const rises = criteria.map((key) => ({ key, delta: Math.round(means[key] - earlier[key]) }));
  // With no analyses on either side the deltas are NaN, which fails this test and leaves no best
  // criterion. Rounding came first, so a rise of 0.4 does not count. Equal rises keep the order of
  // the labels.
  const [best] = rises.filter(({ delta }) => delta > 0).sort((a, b) => b.delta - a.delta);
  // The lowest mean of the week comes first. Without analyses there are only NaN means, which
  // cannot be ordered, hence the check. Sorting in place is fine here, as the rises are already
  // worked out.
  const [criterion] = heard.length > 0 ? criteria.sort((a, b) => means[a] - means[b]) : [];
  // The quote comes from the last analysis in the list that has one, cut to 140 characters.
  return {
    weekStart,
    ...summary,
    bestCriterion: best ?? null,
    bestQuote: heard.findLast(({ quote }) => quote)?.quote?.slice(0, 140) ?? null,
    nextFocus: criterion ? { criterion, trainerId: CRITERION_TRAINERS[criterion] } : null,
  };
}

/** Not a number where there is nothing to compare with. */
function meanScores(analyses: { scores: Scores }[]): Scores {
  const mean = (key: keyof Scores) =>
    analyses.reduce((sum, { scores }) => sum + scores[key], 0) / analyses.length;
  const criteria = Object.keys(CRITERION_LABELS) as (keyof Scores)[];
  return Object.fromEntries(criteria.map((key) => [key, mean(key)])) as Scores;
}

/*
 * Checks the week's bars and lines, the daily mark on a trainer's card, the choice of a weekly
 * goal and the deadline of a slow block. Days and times are passed in or run on fake timers, so
 * the results don't hang on the real clock.
 */
import { expect, test, vi } from "vitest";
import type { PracticeProgress } from "../api/schemas/progress";
import { normalizeUsageCounters } from "../api/trainers/usage";
import { slowAnswer } from "../core/util/testing";
import { trainersDoneToday } from "./history/trainers-done";
import { withBlockDeadline } from "./loading/slow-blocks";
import { goalDaysChooser, hubWeekBars, weekDayLine, withGoalDays } from "./practice-week";
import { trainerTileStatus } from "./tiles/tile-states";

/**
 * `index + 2` gives the keys 2026-03-02 to 2026-03-08, Monday to Sunday, with practice on Monday
 * alone.
 */
const PROGRESS: PracticeProgress = {
  week: {
    days: [5, 0, 0, 0, 0, 0, 0].map((minutes, index) => ({
      dayKey: `2026-03-0${index + 2}`,
      practiced: minutes > 0,
      minutes,
    })),
    practicedDays: 1,
    goalDays: 3,
    goalMet: false,
  },
  streak: { current: 0, longest: 1, freeMissRemaining: 1, carriedFrom: null },
  minutesThisWeek: 5,
  weeksGoalStreak: 0,
};

test("each day of the week has its bar and its line", () => {
  const bars = hubWeekBars(PROGRESS.week, "2026-03-04");
  const days = PROGRESS.week.days
    .slice(0, 4)
    .map((day, index) => [bars[index]?.state, bars[index]?.level, weekDayLine(day, "2026-03-04")]);
  // Monday's 5 minutes are measured against the least full bar of 10: 0.45 + 0.55 × 0.5 = 0.725,
  // rounded to 0.73.
  expect(days).toEqual([
    ["done", 0.73, "Понедельник, 2 марта — 5 мин речи"],
    ["missed", 0.16, "Вторник, 3 марта — занятий не было"],
    ["today", 0.42, "Среда, 4 марта — занятий пока нет"],
    ["future", 0.16, null],
  ]);
});

// The counters belong to 7 March. These times on 8 March are 01:59 and 02:01 UTC, so yesterday's
// mark must go somewhere between the two.
test.each([
  ["04:59", "Сделано сегодня"],
  ["05:01", undefined],
])("at %s in Moscow, yesterday's diction card says %s", (time, text) => {
  const tongue = { allowed: true, used: 1, limit: 5, remaining: 4 };
  const quotas = normalizeUsageCounters({ today: "2026-03-07", counters: { tongue } });
  const now = new Date(`2026-03-08T${time}:00+03:00`);
  const doneToday = trainersDoneToday({ sessions: [], rounds: [], quotas }, now).has("tongue");
  const day = { quotas, loadState: "ready", offline: false, doneToday } as const;
  expect(trainerTileStatus("tongue", day)?.text).toBe(text);
});

test("of two goals chosen in a row, only the later one's answer counts", async () => {
  // The saves of 5 and 7 stay open until the test settles them, which lets it choose the order of
  // the answers.
  const saves = { 3: null, 5: slowAnswer<PracticeProgress>(), 7: slowAnswer<PracticeProgress>() };
  let shown = PROGRESS;
  const onError = vi.fn();
  const { choose } = goalDaysChooser({
    read: () => shown,
    write(progress) {
      shown = progress;
    },
    save: async (days) => saves[days]?.answer ?? PROGRESS,
    onError,
  });
  // Each call writes its goal before its first await, so the second one already reads 5 as the
  // goal before it.
  const [first, second] = [choose(5), choose(7)];
  saves[5].give(withGoalDays(PROGRESS, 5));
  await first;
  // The answer for 5 comes after 7 was chosen and must not replace it.
  expect(shown.week.goalDays).toBe(7);

  saves[7].fail(new Error("refused"));
  await second;
  // The refusal of 7 goes back to 5, which was shown when 7 was chosen, and not to the first 3.
  expect(shown.week.goalDays).toBe(5);
  expect(onError).toHaveBeenCalledOnce();
});

test("a block fails after 5 s, and an answer that comes later is still handed over", async () => {
  vi.useFakeTimers();
  const heard: unknown[] = [];
  const work = new Promise((resolve) => setTimeout(resolve, 6000, "rows"));
  // The rejection and the late answer go into one list, so the checks see their order as well.
  withBlockDeadline(work, undefined, (late) => heard.push(late)).catch(({ code }) =>
    heard.push(code),
  );
  await vi.advanceTimersByTimeAsync(4999);
  expect(heard).toEqual([]);
  // The step from 4999 to 5000 ms pins the deadline itself; the work ends only at 6000.
  await vi.advanceTimersByTimeAsync(1);
  expect(heard).toEqual(["BLOCK_DEADLINE"]);
  await vi.advanceTimersByTimeAsync(1000);
  expect(heard).toEqual(["BLOCK_DEADLINE", "rows"]);
  vi.useRealTimers();
});

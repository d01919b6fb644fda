/*
 * Checks what the evening screen promises for tomorrow in the first week. The table feeds
 * firstWeekMoment various weeks and schedules; the longer test signs in to the test server and
 * compares three sources day by day: the reminder, home's own plan and the evening promise.
 */
import { expect, test } from "vitest";
import { signInToTestServer } from "../../api/testing";
import { getQuotas } from "../../api/trainers/usage";
import { buildFirstWeek, firstWeekStepMark } from "../first-week/first-week";
import { loadTomorrowReminder } from "../tomorrow-reminder";
import { addDaysToDayKey } from "../weekly/model";
import { firstWeekMoment, HOME_WEEK } from "./first-week-moment";

const TODAY = "2026-03-12";
/** So many days of practice, the last of them today. */
const weekOf = (days: number) => ({
  days: Array.from({ length: days }, (_, index) => addDaysToDayKey(TODAY, index - days + 1)),
});

// A schedule is read at the coming day, so one practised day looks up entry 2. There tongue is
// passed over and spin counts as impromptu, hence Экспромт; tongue alone falls back to Дикция. A
// favourite with no trainer of the program promises nothing, and neither does day 7.
test.each([
  ["the third day", weekOf(3), null, { day: 3, title: "Убеждение", sub: "Один короткий разговор" }],
  ["the server's own week", weekOf(1), { 2: ["tongue", "spin"] }, { day: 1, title: "Экспромт" }],
  ["a day of diction alone", weekOf(1), { 2: ["tongue"] }, { day: 1, title: "Дикция" }],
  ["a day of favourites alone", weekOf(1), { 2: ["favorite", "tongue"] }, { day: 1 }],
  ["the last day", weekOf(7), null, { day: 7 }],
  ["a day that isn't one of them", { days: ["2026-03-01"] }, null, null],
  ["a week that isn't known", null, null, null],
])("tomorrow after %s", (_, firstWeek, schedule, expected) => {
  const moment = firstWeekMoment({ firstWeek, todayKey: TODAY, schedule });
  if (!expected) {
    expect(moment).toBeNull();
    return;
  }
  const { day, ...tomorrow } = expected;
  expect(moment?.day).toBe(day);
  // The row without a title expects no promise at all, so tomorrow must then be null and not
  // merely different.
  if ("title" in tomorrow) expect(moment?.tomorrow).toMatchObject(tomorrow);
  else expect(moment?.tomorrow).toBeNull();
});

test("home offers the trainer that was promised the day before", async () => {
  const { token } = await signInToTestServer({ onboarded: true });
  // The server's schedule is used only by the last check, where its slots over all days must hold
  // seven different names. The loop passes HOME_WEEK instead.
  const { schedule } = await getQuotas(token);
  const reminder = await loadTomorrowReminder(token);
  // It ends at day 6, because after the seventh day there is no tomorrow within the week.
  for (let days = 1; days < 7; days++) {
    const day = { firstWeek: weekOf(days), todayKey: TODAY };
    const week = buildFirstWeek({
      ...day,
      trainers: ["tongue", "trainer", "diagnosis", "situation", "speech"],
      firstMinute: true,
      voiceWarmup: true,
      pendingImpromptu: false,
      d2: true,
      streak: null,
    });
    // The reminder's day2 title can only be compared after the first day, when tomorrow is day 2.
    if (days === 1) expect(reminder?.day2).toBe(week?.tomorrow?.title);
    const planned = week?.tomorrow && firstWeekStepMark(week.tomorrow);
    const promised = firstWeekMoment({ ...day, schedule: HOME_WEEK })?.tomorrow?.key;
    expect(promised, `after day ${days}`).toBe(planned);
  }
  // What opens in these days is another trainer each time.
  expect(new Set(Object.values(schedule ?? {}).flat()).size).toBe(7);
});

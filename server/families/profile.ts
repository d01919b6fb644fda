/*
 * Keeps how somebody wants to be called, their theme and their focus, and adds up the numbers of
 * their statistics. The routes check what comes in against fixed lists or isName before they store
 * it. chooseFocus is shared with the onboarding and dates each choice, which statsOf needs for the
 * progress towards the goal. The statistics are not stored: they are worked out at each call from
 * progress, rounds, daily practice, courses, materials and support.
 */
import { THEME_PREFERENCES, type ThemePreference } from "../../src/api/start/member";
import { NAME_MAX_LENGTH } from "../../src/api/text-limits";
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { countCourses } from "./courses";
import { dailyPractice } from "./daily-practice";
import { countMaterials } from "./materials";
import { practiceCount, progress, progressOf } from "./progress";
import { reward } from "./rewards";
import { openTickets } from "./support";
import { trainerRounds } from "./trainer-rounds";

/**
 * Both the type and the check of incoming calls come from this list, so a new focus is added here
 * once.
 */
const FOCUS_KEYS = ["work", "public", "personal"] as const;
export type FocusKey = (typeof FOCUS_KEYS)[number];

/**
 * Asks for at least one letter of any script, so digits or emoji alone are no name. It doesn't
 * trim: that is up to the caller.
 */
export const isName = (text: string) => /\p{L}/u.test(text) && text.length <= NAME_MAX_LENGTH;

/** Days of practice on the way from one stretch to the next. */
const PHASES = [7, 30, 90, 180];
/** Days of practice that reach the goal. */
const GOAL_DAYS = 30;

export const profile = defineFamily({
  name: "profile",
  account: () => ({
    /** What they want to be called here; empty for the messenger's name. */
    displayName: "",
    theme: null as ThemePreference | null,
    focusKey: "work" as FocusKey,
    /** The day on which the goal was chosen. */
    focusDay: "",
    sharedOn: "",
  }),
  routes(app, service) {
    app.get("/v1/me/stats", (c) => c.json(statsOf(service, service.account(c))));

    app.get("/v1/me/theme", (c) =>
      c.json({ themePreference: profile.of(service.account(c)).theme }),
    );

    app.put("/v1/me/theme", async (c) => {
      const own = profile.of(service.account(c));
      const { themePreference } = await readBody(c);
      const theme = THEME_PREFERENCES.find((one) => one === themePreference);
      own.theme = theme ?? refuse(400, "THEME_UNKNOWN");
      return c.json({ themePreference: theme });
    });

    app.patch("/v1/me/display-name", async (c) => {
      const own = profile.of(service.account(c));
      // A missing name becomes a text without letters, which isName refuses; a name can be changed
      // here but not taken back.
      const displayName = String((await readBody(c)).displayName ?? "").trim();
      if (!isName(displayName)) refuse(400, "NAME_INVALID");
      own.displayName = displayName;
      return c.json({ displayName });
    });

    app.patch("/v1/me/trajectory", async (c) => {
      const account = service.account(c);
      const body = await readBody(c);
      const focusKey = FOCUS_KEYS.find((one) => one === body.focusKey);
      chooseFocus(service, account, focusKey ?? refuse(400, "FOCUS_UNKNOWN"));
      return c.json({ focusKey });
    });

    app.post("/v1/me/xp/share", (c) => {
      const account = service.account(c);
      const own = profile.of(account);
      // Anybody can press "share" all day long.
      const isFirstToday = own.sharedOn !== service.today();
      own.sharedOn = service.today();
      const ritual =
        isFirstToday && reward(service, account, { xp: 5, reached: { share_item: 1 } });
      return c.json(ritual ? { ritual } : {});
    });
  },
});

export function chooseFocus(service: Service, account: Account, focusKey: FocusKey): void {
  // The date is set even when the focus is the same as before, so choosing it again starts the way
  // to the goal from today.
  Object.assign(profile.of(account), { focusKey, focusDay: service.today() });
}

function statsOf(service: Service, account: Account) {
  const { focusKey, focusDay } = profile.of(account);
  const { week } = progressOf(service, account);
  const { streak, freeMissRemaining } = practiceCount(service, account);
  const days = Object.keys(progress.of(account).days);

  const { rounds, total } = trainerRounds.of(account);
  const finished = dailyPractice
    .of(account)
    .sessions.flatMap(({ completedAt }) => completedAt ?? []);
  const monday = week.days[0]?.dayKey ?? "";
  // Days are compared as text, which works because their keys sort in the order of time. The time
  // is first turned into the service's day, so that a practice falls into the same week as in
  // progress.
  const isThisWeek = (time: string) => service.today(Date.parse(time)) >= monday;
  const times = [...finished, ...rounds.map(({ completedAt }) => completedAt)];

  // The first stretch that is longer than the days so far: 6 days give 7, exactly 7 already give
  // 30, and from 180 on it stays at 180.
  const phase = PHASES.find((length) => days.length < length) ?? 180;
  const courses = countCourses(service, account);
  // A percentage from 0 to 100. 12 days in the stretch of 30 give 40; 45 days towards a goal of 30
  // stop at 100; and where there are no lessons, dividing by 1 instead of 0 gives 0.
  const share = (part: number, whole: number) =>
    Math.min(100, Math.round((100 * part) / Math.max(1, whole)));
  return {
    streak,
    freeMissRemaining,
    practiceDays: days.length,
    practiceDaysThisWeek: week.practicedDays,
    practicesCompleted: total + finished.length,
    practicesThisWeek: times.filter(isThisWeek).length,
    ...countMaterials(service, account),
    ...courses,
    ticketsOpen: openTickets(account).length,
    phase,
    phaseProgress: share(days.length, phase),
    courseProgress: share(courses.lessonsCompleted, courses.lessonsTotal),
    goalPercent: share(days.filter((day) => day >= focusDay).length, GOAL_DAYS),
    focusKey,
    goalEpoch: focusKey,
  };
}

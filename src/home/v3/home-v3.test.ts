/*
 * Checks the plain functions behind the course row, the pull to refresh and the invitation to the
 * news channel. Nothing is rendered: objects go in, and the results are compared, mostly in tables
 * of cases.
 */
import { expect, test } from "vitest";
import { normalizeCourseSummary } from "../../api/learn/courses";
import { learningCourseOf, learningStatus } from "./learning";
import { newsInviteEligible } from "./news-invite";
import { pullContentOffset, pullIndicatorState } from "./pull";

/**
 * Fixed, so that the cases don't depend on the day they run: of the cohorts below, that of 26
 * February has begun, and those of March haven't.
 */
const now = new Date("2026-02-27T12:00:00Z");
const cohort = (startsAt: string) => ({
  number: 7,
  startsAt,
  endsAt: null,
  prelearnModuleId: null,
});
/**
 * `percent` stays 0 even for 12 of 12, as `learningStatus` goes by the counts.
 */
const lessons = (completedCount: number, totalCount: number) => ({
  completedCount,
  totalCount,
  completedLessonIds: [],
  resumeLessonId: null,
  percent: 0,
});

// The finished course also has a group to come, which shows that completion is asked first. 21:30
// UTC on 2 March is 00:30 on 3 March in Moscow. With 0 of 0 lessons, 0 >= 0 holds, so only the
// check for a positive total keeps that course from being finished.
test.each([
  [
    "a finished course, whenever the next group starts",
    { progress: lessons(12, 12), cohort: cohort("2026-03-06T09:00:00Z") },
    "Курс пройден",
  ],
  [
    "a group that starts in March, by the clock of Moscow",
    { cohort: cohort("2026-03-02T21:30:00Z") },
    "Поток начнётся 3 марта",
  ],
  [
    "the next lesson",
    { cohort: cohort("2026-02-26T09:00:00Z"), resumeLessonTitle: "Паузы" },
    "Паузы",
  ],
  ["a course without lessons yet", { progress: lessons(0, 0), cohort: null }, "Ваше обучение"],
])("the course row names %s", (_name, course, title) => {
  expect(learningStatus(course, now).title).toBe(title);
});

test("only a course that the person has is shown, and of two the first", () => {
  const slugs = ["golos", "golos-potok"];
  const courses = [
    { id: "1", title: "Закрыт", slug: "golos", hasAccess: false },
    { id: "2", title: "Другой", slug: "yasnaya-rech" },
    { id: "3", title: "Поток", slug: "golos-potok" },
    { id: "4", title: "Курс", slug: "golos" },
  ].flatMap((course) => normalizeCourseSummary(course) ?? []);
  // The order of the courses decides, not that of the slugs: "golos-potok" is the second slug, yet
  // its course comes first among those with access.
  expect(learningCourseOf(courses, slugs)?.id).toBe("3");
  expect(learningCourseOf(courses.slice(0, 2), slugs)).toBeNull();
});

// 56 is the threshold for letting go, and 60.4 is rounded to 60. After a refresh the page rests at
// 56 while "done" shows, but a new pull of 12 takes over at once.
test.each([
  [{ distance: 30, refreshing: false }, false, "pull", 30],
  [{ distance: 60.4, refreshing: false }, false, "release", 60],
  [{ distance: 56, refreshing: true }, false, "refreshing", 56],
  [{ distance: 0, refreshing: false }, true, "done", 56],
  [{ distance: 12, refreshing: false }, true, "pull", 12],
  [{ distance: 0, refreshing: false }, false, "idle", 0],
])("pulled like %o, refreshed: %s, home says %s", (pull, isRefreshed, state, offset) => {
  expect(pullIndicatorState(pull, isRefreshed)).toBe(state);
  expect(pullContentOffset(pull, false, isRefreshed)).toBe(offset);
  expect(pullContentOffset(pull, true, isRefreshed)).toBe(0);
});

test("the news channel invites those who have begun to make it a habit", () => {
  const home = { flag: true, progressKnown: true, weekSettled: true, week: null };
  const due = [
    { ...home, longestStreak: 3 },
    { ...home, week: { day: 7, practicedToday: true } },
  ];
  // A week outweighs the streak while there is one: 9 days don't help on day 6, nor on day 7
  // before practice. `home` by itself has no `longestStreak`, which counts as 0.
  const notYet = [
    { ...home, longestStreak: 2 },
    home,
    { ...home, week: { day: 7, practicedToday: false }, longestStreak: 9 },
    { ...home, week: { day: 6, practicedToday: true }, longestStreak: 9 },
    { ...home, longestStreak: 3, flag: false },
    { ...home, longestStreak: 3, weekSettled: false },
  ];
  expect(due.map(newsInviteEligible)).toEqual(due.map(() => true));
  expect(notYet.map(newsInviteEligible)).toEqual(notYet.map(() => false));
});

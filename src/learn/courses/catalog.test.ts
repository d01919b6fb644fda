/*
 * Checks the catalogue's texts and order on courses that pass through the same normalizing as
 * server data.
 */
import { expect, test } from "vitest";
import { type CourseSummary, normalizeCourseSummary } from "../../api/learn/courses";
import { continueLearningEntries, courseCardModel } from "./catalog";
import { visibleCourseFilters } from "./presentation";

const courseOf = (id: string, fields: object) =>
  normalizeCourseSummary({ id, title: `Курс ${id}`, ...fields }) as CourseSummary;

/**
 * One course untouched, one begun and one done. The untouched one stands first on purpose, so that
 * the expected order can't come about by itself.
 */
const COURSES = [
  courseOf("new", { courseType: "cohort", progress: { completedCount: 0, totalCount: 5 } }),
  courseOf("begun", {
    progress: { completedCount: 3, totalCount: 21, percent: 14.3 },
    remainingSec: 5700,
    resumeLessonTitle: "Пауза",
  }),
  courseOf("done", { progress: { completedCount: 2, totalCount: 2, percent: 100 } }),
];

test("what has been begun comes first, with what is left of it", () => {
  // 14.3 percent is rounded to 14, and 5700 seconds, which are 95 minutes, read as 1 ч 40 мин. The
  // finished course is left out.
  expect(continueLearningEntries(COURSES)).toEqual([
    {
      courseId: "begun",
      courseTitle: "Курс begun",
      lessonTitle: "Пауза",
      line: "3 из 21 урока · осталось около 1 ч 40 мин",
      percent: 14,
    },
    {
      courseId: "new",
      courseTitle: "Курс new",
      lessonTitle: null,
      line: "0 из 5 уроков",
      percent: 0,
    },
  ]);
  expect(visibleCourseFilters(COURSES).map(({ label }) => label)).toEqual([
    "Все",
    "Потоки с Тальсой",
  ]);
  // Without the cohort course there is nothing to choose between, so no filters are offered.
  expect(visibleCourseFilters(COURSES.slice(1))).toEqual([]);
});

test("a card says how much there is, and what it brings", () => {
  const course = courseOf("a", { outcomes: ["Говорить проще"], lessonCount: 4, durationSec: 3600 });
  expect(courseCardModel(course)).toEqual({
    meta: ["4 урока", "около 1 ч"],
    line: "Говорить проще",
    progress: null,
    cohortTag: false,
  });
  // Pending lessons hide the count and the duration, although both are known.
  expect(courseCardModel({ ...course, lessonsPending: true }).meta).toEqual([
    "Уроки скоро появятся",
  ]);
});

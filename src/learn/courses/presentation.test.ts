/*
 * Pins down the texts and measurements that the course presentation helpers give, mostly at their
 * edges: missing durations, Russian plural forms, overlong lines, and indexes and percentages out
 * of range. The cases call plain functions and compare results. The last one differs, because
 * picture loading remembers addresses between calls within the module, so its two calls must run
 * in this order.
 */
import { expect, test } from "vitest";
import type { CourseSummary } from "../../api/learn/courses";
import {
  courseCoverArt,
  courseTint,
  descriptionFirstLine,
  durationEstimateText,
  lessonCountText,
  lessonProgressText,
  moduleSummaries,
  preloadImages,
  progressRingGeometry,
  visibleCourseFilters,
} from "./presentation";

// The rows sit on the rounding borders. 20 seconds round to 0 minutes and are lifted to 1, 54
// minutes go to 55 by fives, and 55 minutes already go by tens, which makes a full hour.
test.each([
  [undefined, null],
  [0, null],
  [20, "около 1 мин"],
  [200, "около 3 мин"],
  [25 * 60, "около 25 мин"],
  [54 * 60, "около 55 мин"],
  [55 * 60, "около 1 ч"],
  [5700, "около 1 ч 40 мин"],
])("%s seconds are told as %s", (seconds, text) => {
  expect(durationEstimateText(seconds)).toBe(text);
});

test("lessons are counted in Russian", () => {
  const counts = [-3, 1, 2.9, 5, 11, 21].map(lessonCountText);
  expect(counts).toEqual(["0 уроков", "1 урок", "2 урока", "5 уроков", "11 уроков", "21 урок"]);
  expect(lessonProgressText(3, 21)).toBe("3 из 21 урока");
  expect(lessonProgressText(3, 12)).toBe("3 из 12 уроков");
});

test("a description gives its first line, cut between two words", () => {
  expect(descriptionFirstLine("\n **Речь** за неделю \nДальше")).toBe("Речь за неделю");
  expect(descriptionFirstLine(" \n ")).toBeNull();
  // The cut at 120 falls among the second letters, so the text goes back to the blank at 100 and
  // drops the comma before it. With no blank at all, the next case keeps all 120 letters.
  expect(descriptionFirstLine(`${"а".repeat(99)}, ${"б".repeat(99)}`)).toBe(`${"а".repeat(99)}…`);
  expect(descriptionFirstLine("а".repeat(200))).toBe(`${"а".repeat(120)}…`);
});

test("filters show only where they are a choice", () => {
  const [cohort, evergreen] = ["cohort", "evergreen"].map((courseType) => ({
    courseType,
  })) as [CourseSummary, CourseSummary];
  const labels = visibleCourseFilters([evergreen, cohort]).map(({ label }) => label);
  expect(labels).toEqual(["Все", "Потоки с Тальсой"]);
  expect(visibleCourseFilters([cohort, cohort])).toEqual([]);
  expect(visibleCourseFilters([evergreen])).toEqual([]);
});

test("a module tells how long it takes when all its lessons do", () => {
  const lessons = (...durations: (number | undefined)[]) =>
    durations.map((durationSec) => ({ durationSec }));
  // One unknown duration silences the estimate for its module, and a module without lessons gives
  // no entry.
  const modules = [
    { id: "a", title: "А", lessons: lessons(600, 900) },
    { id: "b", title: "Б", lessons: lessons(600, undefined) },
    { id: "c", title: "В", lessons: [] },
  ] as never[];
  expect(moduleSummaries(modules).map(({ meta }) => meta)).toEqual([
    "2 урока · около 25 мин",
    "2 урока",
  ]);
});

test("cards have their colour, ring and picture at any place and percentage", () => {
  expect([courseTint(-1), courseTint(7)]).toEqual(["#135a63", "#8a4b08"]);
  expect(courseCoverArt({ coverUrl: null }, 6)).toBe("/course-art-ornament.svg");
  expect(progressRingGeometry(150).offset).toBe(0);
  const { circumference, offset } = progressRingGeometry(-5);
  expect(offset).toBe(circumference);
});

test("a picture is decoded once", () => {
  const images: Partial<HTMLImageElement>[] = [];
  const makeImage = () => {
    // Decoding fails here on purpose: the rejection must stay handled, and the address still
    // counts as started.
    const image: Partial<HTMLImageElement> = { decode: () => Promise.reject(new Error("broken")) };
    images.push(image);
    return image as HTMLImageElement;
  };
  expect(preloadImages(["/a.jpg", "", "/a.jpg"], makeImage)).toBe(1);
  expect(preloadImages(["/a.jpg"], makeImage)).toBe(0);
  expect(images).toMatchObject([{ src: "/a.jpg", decoding: "async" }]);
});

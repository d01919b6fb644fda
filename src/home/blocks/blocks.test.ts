/*
 * Checks the greeting's fallback texts and the line about a course's group, both as plain
 * functions without rendering.
 */
import { expect, test } from "vitest";
import type { HomeLayoutBlock } from "../../api/home/home";
import { courseCohortLine } from "./course-cohort-line";
import { homeGreetingCopy } from "./greeting-copy";

test("the server words the greeting, but never leaves it empty", () => {
  const greeting = (config: HomeLayoutBlock["config"]) =>
    homeGreetingCopy([{ key: "greeting", title: "", position: 1, config }]);
  // Blank text and a number both give way to the defaults, while usable text is trimmed.
  const copy = greeting({ subtitle: "   ", introBody: 7, supportLabel: " Помощь " });
  expect(copy).toEqual({ ...homeGreetingCopy([]), supportLabel: "Помощь" });
  expect(copy.subtitle).toBe("Короткие упражнения для речи каждый день");
});

// Moscow is three hours ahead of UTC: 21:30 on 19 December is already 00:30 on the 20th there, and
// 21:00 on 31 December is midnight of 1 January. The year is written out when it differs from that
// of now.
test.each([
  ["2027-01-10T09:00:00Z", "Поток №3 · старт 10 января 2027"],
  ["2026-12-20T09:00:00Z", "Поток №3 · старт 20 декабря"],
  ["2026-12-19T21:30:00Z", "Поток №3 · старт 20 декабря"],
  ["2026-12-31T21:00:00Z", "Поток №3 · старт 1 января 2027"],
  ["2026-09-01T09:00:00Z", "Поток №3 · идёт с 1 сентября"],
  [null, "Поток №3"],
])("a group that starts at %s: %s", (startsAt, line) => {
  const cohort = { number: 3, startsAt, endsAt: "2027-03-01T09:00:00Z", prelearnModuleId: null };
  // Fixed between the September start and the later ones, so both wordings are reached on whatever
  // day the test runs.
  const now = new Date("2026-12-09T12:00:00Z");
  expect(courseCohortLine({ courseType: "cohort", cohort }, now)).toBe(line);
  expect(courseCohortLine({ courseType: "evergreen", cohort }, now)).toBeNull();
  // Rolling enrollment names the group's end, even in the row without a start.
  expect(
    courseCohortLine({ courseType: "cohort", cohort, rollingEnrollment: true }, now),
  ).toContain("до 1 марта");
});

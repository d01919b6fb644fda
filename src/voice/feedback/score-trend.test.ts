import * as v from "valibot";
import { expect, test } from "vitest";
import { coachScoreTrendResponseSchema } from "../../api/schemas/score-trend";
import { scoreTrendStats } from "./score-trend";

const trendOf = (...scores: (number | null)[]) =>
  scores.map((score, index) => ({
    day: `2026-03-0${index + 1}`,
    score,
    sessions: score === null ? 0 : 2,
  }));

test.each([
  [[], null, null],
  [[null, 64], 64, null],
  [[61, null, 62], 62, 1],
  [[40, 50, 60, null, 70, 80], 60, 30],
  [[10, 20, 30, 40, 50, 60, 70], 40, 40],
])("the days %j average %s and moved by %s", (scores, average, delta) => {
  const analyzedDays = scores.filter((score) => score !== null).length;
  expect(scoreTrendStats(trendOf(...scores))).toEqual({ average, delta, analyzedDays });
});

test("a trend has every day once, and a score only where something was analysed", () => {
  const faultOf = (points: object[]) =>
    v.safeParse(coachScoreTrendResponseSchema, { days: 7, scope: "all", points }).issues?.[0]
      .message;
  const week = trendOf(50, null, 60, null, null, null, 70);
  const withLast = (point: object) => [...week.slice(1), { day: "2026-03-08", ...point }];

  expect(faultOf(week)).toBeUndefined();
  expect(faultOf(week.slice(1))).toBe("One point per day");
  expect(faultOf(withLast({ score: 70, sessions: 0 }))).toBe("A score needs analyzed sessions");
  expect(faultOf(withLast({ score: null, sessions: 2 }))).toBe("A score needs analyzed sessions");
});

/*
 * Checks which takes the radar counts and what it draws from them, against a fixed clock so that
 * ages are exact. One test follows a take through averaging, geometry and caption; the table then
 * sends single takes through the filter, where null means that nothing was counted.
 */
import { expect, test } from "vitest";
import type { CoachHistoryItem } from "../../../api/schemas/coach-analysis";
import { buildSkillRadarGeometry, computeSkillRadar, skillRadarCaption } from "./skill-radar";

const NOW = Date.parse("2026-03-09T12:00:00Z");
const SCORES = { goalFit: 80, clarity: 60, structure: 70, specificity: 40, vocabulary: 90 };
const ZEROS = { goalFit: 0, clarity: 0, structure: 0, specificity: 0, vocabulary: 0 };

/**
 * Changes are spread last, so a case can also blank a field by passing undefined.
 */
const take = (hoursAgo: number, changes: Partial<CoachHistoryItem> = {}) =>
  ({
    id: "a",
    scenarioId: "self-intro",
    scenarioTitle: "О себе",
    score: 68,
    scores: SCORES,
    createdAt: new Date(NOW - hoursAgo * 3_600_000).toISOString(),
    ...changes,
  }) as CoachHistoryItem;

test("today's take is drawn, and one of 31 days ago doesn't pull it down", () => {
  const radar = computeSkillRadar([take(0), take(31 * 24, { scores: ZEROS })], new Set(), NOW);
  const { shape, goal, labels } = buildSkillRadarGeometry(radar?.scores ?? ZEROS);

  // The first corner lies at y = 110 − 66 × 0.8 = 57.2. Were the old zeros counted, 80 would
  // average to 40 and the corner would sink to 83.6.
  expect(shape).toBe("110,57.2 147.7,97.8 137.2,147.4 94.5,131.4 53.5,91.6");
  expect(goal).toBe("110,63.8 153.9,95.7 137.2,147.4 82.8,147.4 66.1,95.7");
  expect(labels.map(({ side }) => side)).toEqual(["t", "r", "r", "l", "l"]);
  expect(skillRadarCaption(radar?.analyses ?? 0)).toBe(
    "По 1 разбору за 30 дней. Пунктир — «В цели», от 70.",
  );
});

test.each([
  ["29 days and 23 hours old", take(30 * 24 - 1), true],
  ["12 hours ahead", take(-12), true],
  ["two days ahead", take(-48), false],
  ["without a time", take(0, { createdAt: "вчера" }), false],
  ["with an overall score only", take(0, { scores: undefined }), false],
  ["of an impromptu", take(0, { scenarioId: "impromptu" }), false],
  [
    "that this device knows as an impromptu",
    take(0, { id: "known", scenarioId: undefined }),
    false,
  ],
])("a take %s", (_, session, counts) => {
  expect(computeSkillRadar([session], new Set(["known"]), NOW) !== null).toBe(counts);
});

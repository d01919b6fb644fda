/*
 * Runs one pair of checks over many answer schemas: a fitting sample must come out as it went in,
 * and the same sample with one field changed must be refused. Samples are shared between rows, and
 * changes are spread into new objects, so no test alters what another reads. A new schema needs
 * only another row in shapes.
 */
import * as v from "valibot";
import { describe, expect, test } from "vitest";
import { courseRatingEligibilitySchema, courseRatingSavedSchema } from "./course-rating";
import { lessonViewContextSchema } from "./course-views";
import { dictionSummarySchema } from "./diction";
import { firstMinuteEligibilitySchema } from "./first-minute";
import { invitesSummarySchema } from "./invites";
import { manipulationTacticSchema } from "./manipulation-tactic";
import { practiceProgressSchema } from "./progress";
import { weeklyReportSchema } from "./weekly-report";

const ID = "0f8b9c3e-1d2a-4b5c-8d6e-7f8091a2b3c4";

/**
 * Fits both rating answers below. One time carries an offset and the other ends in Z, so both
 * forms have to be taken.
 */
const rating = {
  score: 5,
  comment: null,
  source: "course_page",
  editCount: 0,
  createdAt: "2026-03-09T10:00:00+03:00",
  updatedAt: "2026-03-09T07:00:00.000Z",
};
const tactic = {
  code: "rush",
  title: "Спешка",
  whyItWorks: "Нет времени подумать.",
  howToAnswer: "Попросите час.",
  exampleLine: null,
  trainers: ["influence", "relations"],
};
/**
 * Builds the full set of modes as well as the broken ones: three modes, or one mode four times,
 * must not pass for all four.
 */
const dictionMode = (mode: string) => ({ mode, clean: 1, recorded: 2, fastUnlocked: false });
const dictionModes = ["tongue_twisters", "simple_sounds", "complex_sounds", "complex_texts"];
const weekDay = { dayKey: "2026-03-09", practiced: true, minutes: 4 };
/**
 * Seven references to one day, so the sample has the right number of days but not different ones.
 * Dropping the first leaves six, which is refused.
 */
const week = { days: Array(7).fill(weekDay), practicedDays: 7, goalDays: 5, goalMet: true };

/** What fits, and the changes with which it no longer does. */
const shapes: [string, v.GenericSchema, object, object[]][] = [
  [
    "a lesson's visit",
    lessonViewContextSchema,
    { courseVersionId: ID, mediaKey: `course-video-v1:${"0a".repeat(32)}` },
    [
      { mediaKey: `course-video-v1:${"0A".repeat(32)}` },
      { mediaKey: `course-video-v1:${"a".repeat(63)}` },
      { visitId: ID },
    ],
  ],
  [
    "whether a course can be rated",
    courseRatingEligibilitySchema,
    { canRate: true, reason: "ok", rating },
    [
      { more: 1 },
      { rating: { ...rating, score: 0 } },
      { rating: { ...rating, createdAt: "9.3." } },
    ],
  ],
  [
    "a saved rating",
    courseRatingSavedSchema,
    { rating, created: true, summary: { average: 4.5, count: 5 } },
    [{ summary: { average: 4.5, count: 4 } }, { summary: undefined }],
  ],
  [
    "the first minute",
    firstMinuteEligibilitySchema,
    { eligible: false, reason: "already_used", programRepeatDay: 7 },
    [{ eligible: true }, { reason: "ok" }, { programRepeatDay: 8 }],
  ],
  [
    "a tactic",
    manipulationTacticSchema,
    tactic,
    [{ trainers: ["influence", "influence"] }, { trainers: [] }, { code: "r" }, { title: "  " }],
  ],
  [
    "invites",
    invitesSummarySchema,
    {
      counted: 3,
      friends: [{ state: "came" }],
      cycle: 1,
      reward: { kind: "badge", grantedAt: "2026-03-09" },
    },
    [{ counted: 4 }, { friends: Array(4).fill({ state: "came" }) }, { reward: { kind: "badge" } }],
  ],
  [
    "the diction summary",
    dictionSummarySchema,
    { days: 14, modes: dictionModes.map(dictionMode), recommendation: null },
    [
      { modes: dictionModes.slice(1).map(dictionMode) },
      { modes: Array(4).fill(dictionMode("simple_sounds")) },
      { modes: dictionModes.map((mode) => ({ ...dictionMode(mode), fastStreak: 3 })) },
    ],
  ],
  [
    "practice progress",
    practiceProgressSchema,
    {
      week,
      streak: { current: 3, longest: 9, freeMissRemaining: 1, carriedFrom: "visit" },
      minutesThisWeek: 28,
      weeksGoalStreak: 2,
      firstWeek: { days: ["2026-03-09"], trainers: { "2026-03-09": ["impromptu"] } },
    },
    [
      { week: { ...week, days: week.days.slice(1) } },
      { week: { ...week, goalDays: 4 } },
      { firstWeek: { days: ["9.3.2026"] } },
    ],
  ],
  [
    "the weekly report",
    weeklyReportSchema,
    {
      weekStart: "2026-03-09",
      minutes: 28,
      practicedDays: 7,
      goalDays: 5,
      bestCriterion: { key: "clarity", delta: 4 },
      bestQuote: null,
      nextFocus: { criterion: "structure", trainerId: "tongue" },
    },
    [{ bestCriterion: { key: "clarity", delta: 0 } }, { bestQuote: "" }, { nextFocus: undefined }],
  ],
];

// Each row is spread into the four parameters, and its name becomes the title of the group.
describe.each(shapes)("%s", (_, schema, fitting, changes) => {
  test("is taken as it was sent", () => {
    // Without this the refusals would prove little, since a sample that is wrong from the start
    // would be refused with any harmless change too.
    expect(v.parse(schema, fitting)).toEqual(fitting);
  });
  test.each(changes)("is refused with %j", (change) => {
    // The spread is shallow: a change to a nested field has to bring the whole object, as {
    // ...rating, score: 0 } does, or the answer could be refused for the fields it lost. A field
    // set to undefined stays as a key without a value.
    expect(v.safeParse(schema, { ...fitting, ...change }).success).toBe(false);
  });
});

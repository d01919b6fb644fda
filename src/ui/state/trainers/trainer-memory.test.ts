/*
 * Pins down what the trainers' two stores give back: preferences that are mended field by field,
 * and a last practice that belongs to one account and expires. The normalizers get odd input
 * directly, while reading, saving and updating go through a stubbed `localStorage`. The moment is
 * passed in as an argument, so the limits can be checked to the millisecond without a fake clock.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { memoryStorage } from "../../../core/util/testing";
import { normalizeLastPractice, readLastPractice, saveLastPractice } from "./last-practice";
import {
  normalizeTrainerPrefs,
  readTrainerPrefs,
  TRAINER_PREFS_DEFAULTS,
  updateTrainerPrefs,
} from "./trainer-prefs";

const MINUTE_MS = 60_000;
const MONTH_MS = 30 * 24 * 60 * MINUTE_MS;
const NOW = Date.parse("2026-03-09T12:00:00Z");

/**
 * Shaped like a JWT: only the middle part carries data, and two tokens differ by nothing but their
 * `sub`.
 */
const tokenOf = (sub: string) => `head.${btoa(JSON.stringify({ sub }))}.signature`;
const ANNA = tokenOf("anna");

beforeEach(() => {
  // A new store before each test, so that what one test saves can't reach the next.
  vi.stubGlobal("localStorage", memoryStorage());
});

test.each([
  ["nothing", null, {}],
  ["too short a time", { prepSeconds: 5 }, { prepSeconds: 15 }],
  ["too long a time", { speakSeconds: 1000 }, { speakSeconds: 600 }],
  ["a time that is a text", { researchSeconds: "90" }, { researchSeconds: 600 }],
  ["a topic of an earlier version", { categoryId: " society " }, { categoryId: "history" }],
  ["no topic", { categoryId: " ", mode: "x" }, { categoryId: "general", mode: "cuff" }],
  [
    "no topic for a prepared speech",
    { mode: "research" },
    { mode: "research", categoryId: "cognition" },
  ],
])("preferences can be used whatever was stored: %s", (_, stored, expected) => {
  // A row names only the fields that differ from the defaults. The whole object is compared, so a
  // change in any other field fails too.
  expect(normalizeTrainerPrefs(stored)).toEqual({ ...TRAINER_PREFS_DEFAULTS, ...expected });
});

test("a change of one preference keeps the others", () => {
  updateTrainerPrefs({ soundEnabled: false, prepSeconds: 45 });
  updateTrainerPrefs({ prepEnabled: true });
  const changed = { soundEnabled: false, prepSeconds: 45, prepEnabled: true };
  expect(readTrainerPrefs()).toEqual({ ...TRAINER_PREFS_DEFAULTS, ...changed });
});

test("opening a trainer again keeps the topic that was chosen in it", () => {
  const topic = { topicId: "7", topicTitle: "Первый снег" };
  saveLastPractice(ANNA, { trainer: "trainer", ...topic }, NOW);
  // An undefined topic doesn't wipe the stored one while the trainer is the same; only `savedAt`
  // moves on.
  saveLastPractice(ANNA, { trainer: "trainer", topicId: undefined }, NOW + 1);
  const again = { trainer: "trainer", ...topic, scenarioId: null, savedAt: NOW + 1 };
  expect(readLastPractice(ANNA, NOW + 1)).toEqual(again);
  expect(readLastPractice(tokenOf("boris"), NOW + 1)).toBeNull();

  // Another trainer doesn't inherit the topic.
  saveLastPractice(ANNA, { trainer: "speech" }, NOW + 2);
  expect(readLastPractice(ANNA, NOW + 2)).toMatchObject({ trainer: "speech", topicId: null });
});

test("the last practice is forgotten after a month, and a clock may be a minute off", () => {
  const ageOf = (ageMs: number) =>
    normalizeLastPractice({ trainer: "tongue", savedAt: NOW - ageMs }, NOW);
  // Both limits still count: exactly 30 days old, and exactly 60 seconds ahead of `NOW`. One
  // millisecond beyond either gives null.
  expect([ageOf(MONTH_MS), ageOf(-MINUTE_MS)]).not.toContain(null);
  expect([ageOf(MONTH_MS + 1), ageOf(-MINUTE_MS - 1), ageOf(Number.NaN)]).toEqual([
    null,
    null,
    null,
  ]);
  // The time is fresh here, so it is the trainer's name that is turned down.
  expect(normalizeLastPractice({ trainer: "retell", savedAt: NOW }, NOW)).toBeNull();
});

test("titles lose their quotation marks and are cut", () => {
  const titleOf = (topicTitle: unknown) =>
    normalizeLastPractice({ trainer: "trainer", savedAt: NOW, topicTitle }, NOW)?.topicTitle;
  expect(titleOf("«Первый снег»")).toBe("Первый снег");
  // Nothing is left once the marks and spaces are gone, and that becomes null and not an empty
  // title.
  expect(titleOf(" «» ")).toBeNull();
  expect(titleOf("ы".repeat(121))).toBe("ы".repeat(120));
});

/*
 * Checks that a kept invitation comes back only to its own account and only for a limited time,
 * that broken fields are mended or dropped on reading, and that clearing spares an invitation it
 * doesn't belong to. Each test starts with an empty storage in memory, and ages are counted from a
 * fixed moment instead of the real clock.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { memoryStorage, signIn } from "../../core/util/testing";
import {
  clearPendingSecondAttempt,
  type PendingSecondAttempt,
  readPendingSecondAttempt,
  writePendingSecondAttempt,
} from "./pending-second";

const NOW = Date.UTC(2026, 2, 7, 12);
const ATTEMPT: PendingSecondAttempt = {
  trainer: "trainer",
  topic: "Город или деревня",
  freeAnalysis: true,
  savedAt: NOW,
  firstSessionId: "session-1",
  topicId: "city",
  first: { scores: { clarity: 60 } },
};

const anna = signIn("anna");
beforeEach(() => vi.stubGlobal("localStorage", memoryStorage()));

/** What comes back of a record with these changes. */
const kept = (changes: object) => {
  writePendingSecondAttempt(anna, { ...ATTEMPT, ...changes });
  return readPendingSecondAttempt(anna, NOW);
};

test("the invitation waits for its own account, for a day", () => {
  const dayMs = 24 * 60 * 60 * 1000;
  expect(kept({})).toEqual(ATTEMPT);
  expect(readPendingSecondAttempt(signIn("boris"), NOW)).toBeNull();
  // Exactly a day old still counts, a millisecond more does not. A time 59 seconds ahead is within
  // the slack for clocks, 61 seconds is not.
  expect(
    [-dayMs, -dayMs - 1, 59_000, 61_000].map((ms) => kept({ savedAt: NOW + ms }) !== null),
  ).toEqual([true, false, true, false]);
});

test("an invitation loses its broken fields, and without a trainer it is dropped", () => {
  const broken = {
    topic: ` «${"я".repeat(130)}» `,
    freeAnalysis: 1,
    firstSessionId: "1".repeat(81),
    topicId: "",
    source: "home",
    first: [],
  };
  // The topic loses its quotation marks and is cut from 130 letters to 120; an id of 81 characters
  // is one too long, and an array is no digest.
  expect(kept(broken)).toEqual({
    trainer: "trainer",
    topic: "я".repeat(120),
    freeAnalysis: false,
    savedAt: NOW,
  });
  expect(kept({ source: "first_minute", topic: "«»" })).toMatchObject({
    source: "first_minute",
    topic: null,
  });
  expect(kept({ trainer: "retell" })).toBeNull();
  expect(readPendingSecondAttempt(null, NOW)).toBeNull();
});

test("a second attempt clears only the invitation that it belongs to", () => {
  kept({});
  // Each of these two calls differs from the invitation in one field, and one is enough to spare
  // it.
  clearPendingSecondAttempt(anna, { trainer: "diagnosis" }, NOW);
  clearPendingSecondAttempt(anna, { trainer: "trainer", firstSessionId: "session-2" }, NOW);
  expect(readPendingSecondAttempt(anna, NOW)).not.toBeNull();

  clearPendingSecondAttempt(anna, { trainer: "trainer", firstSessionId: "session-1" }, NOW);
  expect(localStorage).toHaveLength(0);

  // A record with an unknown trainer reads as null, so there is no other invitation to protect and
  // it is removed.
  kept({ trainer: "retell" });
  clearPendingSecondAttempt(anna, { trainer: "diagnosis" }, NOW);
  expect(localStorage).toHaveLength(0);
});

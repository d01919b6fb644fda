/*
 * Checks the order in which a past round's title is chosen, and that a text without a date gives
 * an empty one.
 */
import { expect, test } from "vitest";
import { formatRoundDate, roundTopicTitle } from "./round-history";

// A blank title counts as none, and "t1" names no situation, so the mode decides.
test.each([
  ["Первый день", { topicId: "t1", mode: "cuff", topicTitle: " Первый день " }],
  ["Просьба о сроках", { topicId: "deadline-request", mode: "voice", topicTitle: " " }],
  ["Командир: Шторм", { topicId: "Командир: Шторм", mode: "speech" }],
  ["Экспромт", { topicId: "t1", mode: "cuff", topicTitle: "" }],
  ["Практика", { topicId: "t1", mode: "voice" }],
])("a past round is called %s", (title, round) => {
  expect(roundTopicTitle(round)).toBe(title);
});

test("a date is short, and nothing where there is none", () => {
  expect(formatRoundDate("2026-03-09T12:00:00Z")).toMatch(/^9 мар/);
  expect(formatRoundDate("вчера")).toBe("");
});

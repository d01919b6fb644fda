/*
 * Checks the decisions about where somebody lands at the start: by link, by answers already given,
 * by invitation to the first minute, or by a friend's challenge. Most are plain functions called
 * with small tables of input. The invitation is a race between a load and a time limit, so that
 * test runs on fake timers, which the hook takes away again.
 */
import { afterEach, expect, test, vi } from "vitest";
import { ApiRequestError } from "../core/api/errors";
import {
  acceptedChallengeStartParam,
  answersDifferFromDefaults,
  firstMinuteRoute,
  firstUnansweredQuestion,
  isFirstMinuteUnavailable,
  resolveFirstMinuteRoute,
  startParamScreen,
  startParamSources,
} from "./first-run-routing";

afterEach(() => {
  vi.useRealTimers();
});

// Anything with the prefix "lead_" goes to knowledge before the table is asked. "constructor"
// finds nothing because the table is a Map; a plain object would answer with an inherited member.
test.each([
  ["trainer__night", "trainer"],
  ["teleprompter", "speech"],
  ["lead_guide", "knowledge"],
  ["lead__guide", "knowledge"],
  ["guide", "welcome"],
  ["support", undefined],
  ["constructor", undefined],
  ["", undefined],
  [undefined, undefined],
])("a link with %j leads to %s", (startParam, screen) => {
  expect(startParamScreen(startParam)).toBe(screen);
});

test("the questions go on where the answers stop", () => {
  expect(firstUnansweredQuestion({ goal: "work" }, ["goal", "friction"])).toBe(1);
  expect(firstUnansweredQuestion({ goal: "" }, ["goal", "friction"])).toBe(0);
  // An empty list is truthy and counts as an answer. Nothing is left open, so findIndex gives -1
  // and the result is the last index, 2 - 1 = 1.
  expect(firstUnansweredQuestion({ goal: "work", friction: [] }, ["goal", "friction"])).toBe(1);
  expect(firstUnansweredQuestion({}, [])).toBe(0);
});

test("only a whole set of answers can differ from the prepared one", () => {
  // The list in pace is on purpose: answers are compared as strings, and `["5"]` becomes "5".
  const prepared = { goal: "work", friction: "structure", format: "voice", pace: ["5"] };
  expect(answersDifferFromDefaults(prepared)).toBe(false);
  expect(answersDifferFromDefaults({ ...prepared, pace: "7" })).toBe(true);
  // The goal differs, but without a pace the set is not whole, and that is checked first.
  expect(answersDifferFromDefaults({ ...prepared, goal: "public", pace: undefined })).toBe(false);
  expect(answersDifferFromDefaults({})).toBe(false);
});

test("the first minute opens for those invited in time, everyone else lands at home", async () => {
  vi.useFakeTimers();
  const invitation = { eligible: true, reason: "ok" };
  const after = (ms: number) => () =>
    new Promise<typeof invitation>((resolve) => setTimeout(() => resolve(invitation), ms));

  const inTime = resolveFirstMinuteRoute({ load: after(2400) });
  const late = resolveFirstMinuteRoute({ load: after(2600) });
  // At 2400 ms the first load lands and clears its limit. At 2500 ms the limit of the second lands
  // it at home, before its load at 2600 ms. The async form lets promise callbacks run between
  // timers.
  await vi.advanceTimersByTimeAsync(2500);
  expect(await inTime).toBe("first_minute");
  expect(await late).toBe("home");
  expect(await resolveFirstMinuteRoute({ load: () => Promise.reject(new Error()) })).toBe("home");

  expect(firstMinuteRoute({ flagOn: false, eligibility: invitation })).toBe("home");
  const used = { eligible: true, reason: "already_used" };
  expect(firstMinuteRoute({ flagOn: true, eligibility: used })).toBe("home");
});

test("a first minute that is gone is told from a failure", () => {
  const isGone = (status: number, code: string) =>
    isFirstMinuteUnavailable(new ApiRequestError(status, "", code));
  expect(isGone(403, "FIRST_MINUTE_DISABLED")).toBe(true);
  expect(isGone(409, "FIRST_MINUTE_NOT_ELIGIBLE")).toBe(true);
  expect(isGone(409, "FIRST_MINUTE_DISABLED")).toBe(false);
  // Status and code are right, but a plain object is no ApiRequestError.
  expect(isFirstMinuteUnavailable({ status: 403, code: "FIRST_MINUTE_DISABLED" })).toBe(false);
});

test("a friend's challenge opens its topic while challenges are on", () => {
  // Only the boolean true switches a source on, so the string "true" leaves topic links off.
  const sources = startParamSources({ challenge_friend_v1: true, news_theme_day_v1: "true" });
  expect(acceptedChallengeStartParam("challenge_night", sources)).toEqual({
    source: "challenge",
    topicId: "night",
  });
  expect(acceptedChallengeStartParam("topic_night", sources)).toBeNull();
});

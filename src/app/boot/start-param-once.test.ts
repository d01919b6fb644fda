/*
 * Plays a reload by asking about a parameter, marking it as handled and asking again, with session
 * storage kept in memory. A last test covers how the run's id is read from a link.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { memoryStorage } from "../../core/util/testing";
import {
  markStartParamHandled,
  markSupportStartParamHandled,
  myPracticeRunFromStartParam,
  shouldHandleStartParam,
  shouldHandleSupportStartParam,
} from "./start-param-once";

/**
 * Has capital letters on purpose, to show that the id comes out in lower case.
 */
const ID = "3F1F4A52-8F5E-4C39-9D4E-000000000001";

// A fresh storage for each test, or one test's marks would answer for the next.
beforeEach(() => void vi.stubGlobal("sessionStorage", memoryStorage()));

test.each([
  ["practice_hub", false],
  ["trainer", false],
  ["week_step", false],
  ["trainer__rhetoric", true],
  ["lead_7", true],
  ["welcome", true],
  ["ref__anna", true],
])("%s leads somewhere after a reload: %s", (param, isRepeated) => {
  expect(shouldHandleStartParam(param)).toBe(true);
  markStartParamHandled(param);
  expect(shouldHandleStartParam(param)).toBe(isRepeated);
});

test("support opens once, a ticket of it always", () => {
  // All three share one stored key, so each mark replaces the one before.
  for (const param of ["support", "support__gone", `support__${ID}`]) {
    expect(shouldHandleSupportStartParam(param)).toBe(true);
    markSupportStartParamHandled(param);
  }
  expect(shouldHandleSupportStartParam(`support__${ID}`)).toBe(true);
  // Marked again, because the loop left the ticket's parameter in the key.
  markSupportStartParamHandled("support");
  expect(shouldHandleSupportStartParam("support")).toBe(false);
});

test("an own practice is found by the id of its run", () => {
  expect(myPracticeRunFromStartParam(`my_practice__${ID}`)).toBe(ID.toLowerCase());
  expect(myPracticeRunFromStartParam("my_practice__7")).toBeNull();
});

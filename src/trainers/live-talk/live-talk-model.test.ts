/*
 * Checks the pure rules of live speech: which lengths are offered, how times and refusals are
 * worded, and which errors are tried again.
 */
import { expect, test } from "vitest";
import { ApiRequestError } from "../../core/api/errors";
import {
  defaultLivePlan,
  formatRecordingTime,
  isRetryableLiveError,
  liveTalkMicErrorText,
  liveTalkPlanOptions,
  liveTalkStartErrorText,
  liveTalkUnavailableText,
} from "./live-talk-model";

// With 7 minutes left the usual 10 isn't offered, so the longest option, 5, is chosen. With 3 no
// standard length fits, and the rest itself becomes the only option.
test.each([
  [60, [5, 10, 15, 30, 60], 10],
  [12, [5, 10], 10],
  [7, [5], 5],
  [3, [3], 3],
  [0, [], 0],
])("of %s minutes, %j are offered", (maxPlan, options, usual) => {
  expect(liveTalkPlanOptions(maxPlan)).toEqual(options);
  expect(defaultLivePlan(maxPlan)).toBe(usual);
});

test("times are the phone's own", () => {
  // Built from local parts and read back in local time, so the result holds in any time zone.
  expect(formatRecordingTime(new Date(2026, 2, 7, 9, 5).toISOString())).toBe("7 мар, 9:05");
  expect(formatRecordingTime("yesterday")).toBe("");
});

test("a limit is told with its figure, and what can't be recorded with its reason", () => {
  const today = { recordings: 5, recordingsLimit: 5, minutes: 30, minutesLimit: 120 };
  const state = {
    modes: ["my_speech" as const],
    consent: { accepted: true, version: "1", title: "", body: null },
    minutes: { maxPlan: 0 },
    today,
  };
  // The status is the same for each refusal: only the code picks the text.
  const refusal = (code: string) => new ApiRequestError(429, "refused", code);
  expect(liveTalkStartErrorText(refusal("DAILY_RECORDINGS"), state)).toBe(
    "На сегодня всё: 5 записей за сутки.",
  );
  // Without a state the text falls back on its default of 120 minutes.
  expect(liveTalkStartErrorText(refusal("DAILY_MINUTES"))).toBe(
    "За сутки можно записать до 120 минут.",
  );
  expect(liveTalkStartErrorText(new TypeError("offline"))).toMatch(/^Не получилось начать/);
  expect(liveTalkUnavailableText(state)).toBe(
    "На сегодня всё: 5 записей за сутки. Завтра можно снова.",
  );
  expect(liveTalkMicErrorText(new DOMException("", "NotAllowedError"))).toMatch(/^Нет доступа/);
  expect(liveTalkMicErrorText(new Error("UNSUPPORTED"))).toMatch(/^Здесь не получится/);
});

test("only what may pass by itself is tried again", () => {
  const statuses = [400, 403, 404, 408, 409, 426, 429, 500, 503];
  const retried = statuses.filter((status) =>
    isRetryableLiveError(new ApiRequestError(status, "", "CODE")),
  );
  // 426 is neither 408, 429 nor a server error; it is in the list because isHeldUp accepts it.
  expect(retried).toEqual([408, 426, 429, 500, 503]);
  expect(isRetryableLiveError(new TypeError("Failed to fetch"))).toBe(true);
});

/*
 * Checks what is written on the word and progress widgets and when it is sent. The input builders
 * are called directly with values past their limits, and the publisher runs against a mocked
 * native call.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { PracticeProgress } from "../../api/schemas/progress";
import { progressWidgetInput, publishWordWidget, wordWidgetInput } from "./home-widgets";

/**
 * Vitest lifts vi.mock above the imports, so the mock it uses has to be created in a hoisted block
 * as well.
 */
const { callNative } = vi.hoisted(() => ({ callNative: vi.fn() }));
vi.mock("../../core/host/shell-plugin", () => ({ callNative, hasNativeCall: () => true }));
beforeEach(() => void callNative.mockReset());

test("a word fits its widget, or stays away", () => {
  const word = { word: " поодаль ", meaning: "Немного в стороне", streak: 2.7 };
  expect(wordWidgetInput(word)).toEqual({ ...word, word: "поодаль", streak: 2 });
  expect(wordWidgetInput({ ...word, streak: 5000 })?.streak).toBe(3650);
  expect(wordWidgetInput({ ...word, word: "я".repeat(41) })).toBeNull();
  expect(wordWidgetInput({ ...word, meaning: " " })).toBeNull();
  // 40 words of six characters and the "!" make 241, one over the limit. The cut at 239 ends
  // exactly after the 40th word, yet that word is still dropped, leaving 39 and the ellipsis.
  const long = `${"слово ".repeat(40)}!`;
  expect(wordWidgetInput({ ...word, meaning: long })?.meaning).toBe(
    `${"слово ".repeat(39).trim()}…`,
  );
});

test("the week's widget knows which day is today, and shows no week that is over", () => {
  // The week runs from the 9th to the 15th, so the 10th has index 1 and the 16th is in no
  // position, which gives null. The 2000 minutes are capped at the 1440 of one day.
  const days = [9, 10, 11, 12, 13, 14, 15].map((day) => ({
    dayKey: `2026-03-${String(day).padStart(2, "0")}`,
    practiced: day === 9,
    minutes: day === 9 ? 2000 : 0,
  }));
  const progress = {
    week: { days, goalDays: 5 },
    streak: { current: 1 },
    minutesThisWeek: 2000,
    weeksGoalStreak: 0,
  } as unknown as PracticeProgress;
  expect(progressWidgetInput(progress, "2026-03-10")).toMatchObject({
    todayIndex: 1,
    minutes: [1440, 0, 0, 0, 0, 0, 0],
    goalDays: 5,
  });
  expect(progressWidgetInput(progress, "2026-03-16")).toBeNull();
});

test("a widget is published once for each change, and again after a failure", async () => {
  const word = { word: "поодаль", meaning: "Немного в стороне", streak: 2 };
  // The first attempt fails and isn't remembered, the second sends the same word and is accepted,
  // and the third is skipped as unchanged: two calls from three attempts.
  callNative.mockRejectedValueOnce(new Error("UNIMPLEMENTED"));
  for (let count = 0; count < 3; count += 1) await publishWordWidget(word);
  expect(callNative.mock.calls).toEqual([
    ["SanvelNativeShell", "publishWidget", word],
    ["SanvelNativeShell", "publishWidget", word],
  ]);
});

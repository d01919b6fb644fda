/*
 * Checks how elapsed time, the main advice, the next step and the progress line are worded and
 * chosen. The cases sit on the edges: rounding to a full minute, the longest short example, and
 * texts that differ only in case or outer spaces.
 */
import { expect, test } from "vitest";
import { formatElapsed } from "../../core/numbers-ru";
import { analysisWith, scoresOf } from "../../voice/testing";
import { mentorFixOf, mentorNextActionHere, progressInsightLine } from "./mentor-result";

// Rounding comes before the split into minutes: 59.6 becomes 60 and reads as one minute without
// seconds.
test.each([
  [undefined, "0 с"],
  [-4, "0 с"],
  [59.6, "1 мин"],
  [74.6, "1 мин 15 с"],
])("%s seconds read «%s»", (seconds, text) => {
  expect(formatElapsed(seconds)).toBe(text);
});

test("nothing is advised twice, and a long example waits for «Ещё советы»", () => {
  const [first, second] = ["Начните с вопроса.", "Назовите срок."];
  // The third point equals the first once trimmed and lowercased, so only the second is left as
  // further advice.
  const growthPoints = [first, second, " начните с ВОПРОСА. "];
  const fix = mentorFixOf(
    analysisWith({ growthPoints, improvedAnswer: "НАЧНИТЕ С ВОПРОСА.", nextDrill: first }),
  );
  expect(fix).toEqual({
    main: first,
    moreRecommendations: [second],
    example: null,
    longExample: null,
    nextDrill: null,
  });

  // 280 letters is the last length shown at once; one more moves the text to longExample.
  const [short, long] = ["а".repeat(280), "а".repeat(281)];
  expect(mentorFixOf(analysisWith({ improvedAnswer: short })).example).toBe(short);
  expect(mentorFixOf(analysisWith({ improvedAnswer: long }))).toMatchObject({
    example: null,
    longExample: long,
  });
  expect(mentorFixOf(analysisWith({ improvedAnswer: short, confidence: 0 })).example).toBeNull();
});

test("any other next step becomes the practice; progress is told from the milestone on", () => {
  const expert = { kind: "talsa", label: "Разбор", why: "Поможет" } as const;
  expect(mentorNextActionHere(expert, " Скажите вслух. ")).toEqual({
    kind: "practice",
    label: "Сделать практику дня",
    why: "Скажите вслух.",
  });
  // One point up overall gives no line, while clarity going from 60 to 70 gives "+10".
  expect(progressInsightLine(scoresOf(60), scoresOf(59))).toBeNull();
  expect(progressInsightLine(scoresOf(60, { clarity: 70 }), scoresOf(60))).toMatch(
    /^Ясность: \+10\. /,
  );
});

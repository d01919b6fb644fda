/*
 * Checks the wording of step lines and plan titles.
 */
import { expect, test } from "vitest";
import { IMPROMPTU_STEPS } from "../../../voice/speaking/round-steps";
import { planTitle, stepSpanLine } from "./step-lines";

// The minutes cover the Russian plural forms: 2, 11 and 21 each take another ending. 90 seconds
// are 1.5 minutes, so the general title stands in.
test.each([
  [0, "План речи"],
  [90, "План речи"],
  [60, "План на минуту"],
  [120, "План на 2 минуты"],
  [660, "План на 11 минут"],
  [1260, "План на 21 минуту"],
])("%i seconds: %s", (seconds, title) => {
  expect(planTitle(seconds)).toBe(title);
});

test("a step says when and how; without a hint its title is enough", () => {
  const [step] = IMPROMPTU_STEPS;
  const span = { fromSec: 15, toSec: 30 };
  expect(step && stepSpanLine(step, span)).toEqual({
    span: "0:15–0:30",
    text: "Мысль: главное — в первой фразе",
  });
  expect(stepSpanLine({ title: "Довод", hint: null }, span).text).toBe("Довод");
});

/*
 * Runs the draft checks on short Russian texts and pins their limits from both sides, such as 24
 * against 25 words in a sentence. The last test leaves the checks and guards the scenario data
 * that the trainer relies on. Everything is called directly, without rendering or mocks.
 */
import { expect, test } from "vitest";
import { analyzeDraftText, rewriteReadiness, tokenizeWords } from "./draft-checks";
import { findTextCoachScenario, scenarioTargetOutcome, textCoachScenarios } from "./scenarios";

/**
 * words(3) gives "с0 с1 с2": all different and under four letters for these counts, so they add
 * length but no repeats.
 */
const words = (count: number) => Array.from({ length: count }, (_, n) => `с${n}`).join(" ");

// A lone hyphen counts as a word because the pattern allows hyphens; a dash does not.
test.each([
  ["да - нет", 3],
  ["да — нет", 2],
  ["Кто-то из B2B-продуктов, ЁЖ", 4],
])("counts the words of %j", (text, count) => {
  expect(tokenizeWords(text)).toHaveLength(count);
});

// In the last row "семь" occurs four times and leads, the others tie at three, and "пять" falls to
// the limit of four.
test.each([
  ["Простой ответ", { fillerHits: ["просто"] }],
  ["Я ПРЕДЛАГАЮ", { structureSignals: 2 }],
  [`${words(24)}. ${words(25)}!`, { longSentenceCount: 1 }],
  ["он очень который ".repeat(3), { repeatedWords: [] }],
  [
    `${"один двое трое пять семь ".repeat(3)}семь`,
    { repeatedWords: ["семь", "один", "двое", "трое"] },
  ],
])("finds what stands out in %j", (text, found) => {
  expect(analyzeDraftText(text)).toMatchObject(found);
});

test("gives at most three pieces of advice, and one even to a good answer", () => {
  // Four pieces apply here; the one on structure comes last and is cut.
  expect(analyzeDraftText("просто как бы срок срок срок").recommendations).toEqual([
    "Добавьте один конкретный пример или измеримый результат.",
    "Уберите смягчители: как бы, просто.",
    "Замените повторы: срок.",
  ]);
  // 44 words, no long sentence, and three signals, since "предлагаю" also counts for the next
  // step.
  const good = `Я предлагаю, потому что. ${words(20)}. ${words(20)}.`;
  expect(analyzeDraftText(good).recommendations).toEqual([
    "Сделайте финальную фразу действием: что собеседник должен решить или сделать дальше.",
  ]);
});

// Rows follow the order of the checks, each passing the ones before it.
test.each([
  [19, true, 1, 1, "too-short"],
  [20, false, 1, 1, "unchanged"],
  [20, true, 0, 0, "no-vocabulary"],
  [20, true, 2, 1, "vocabulary-missing"],
  [20, true, 2, 2, "ready"],
])(
  "a new version of %i words, changed: %s, %i words chosen, %i used: %s",
  (wordCount, rewriteChanged, selectedWordCount, selectedWordsUsed, state) => {
    expect(
      rewriteReadiness({ wordCount, rewriteChanged, selectedWordCount, selectedWordsUsed }),
    ).toMatchObject({ state, disabled: state !== "ready" });
  },
);

test("every scenario's examples use their words, and only base scenarios are found by id", () => {
  for (const { word, example } of textCoachScenarios(true).flatMap((one) => one.vocabulary)) {
    expect(example.toLowerCase()).toContain(word);
  }
  expect(findTextCoachScenario("deadline-request")).toBeNull();
  expect(textCoachScenarios(true)[7]?.id).toBe("deadline-request");
  const long = { title: "", prompt: "а".repeat(700), outcome: " " };
  expect(scenarioTargetOutcome(long)).toBe("а".repeat(500));
});

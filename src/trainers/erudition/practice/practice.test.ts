/*
 * Checks how a practice selection is completed and advanced, and how measured seconds become a
 * result title. The selection cases run against the real word bank and story lists, so changing
 * those lists can break the expected words.
 */
import { expect, test } from "vitest";
import { nextPracticeTask, normalizePracticeSelection } from "./selection";
import { voiceMinuteResult } from "./voice-minute";

test("what was kept of a task is completed, and what no longer exists gives way", () => {
  // «Ы» isn't a letter of the bank and gives way to «Б», which doesn't list «большой», so the word
  // falls back as well.
  expect(normalizePracticeSelection({ task: "story", letter: "Ы", word: "большой" })).toEqual({
    task: "story",
    letter: "Б",
    word: "умный",
    storyLetter: "В",
    fragment: "старый чемодан",
  });
  expect(normalizePracticeSelection({ letter: "Г", word: "большой" })).toMatchObject({
    task: "synonyms",
    letter: "Г",
    word: "большой",
  });
});

test("the next task is another word on the letter, and the first follows the last", () => {
  const start = normalizePracticeSelection({ letter: "У" });
  const words = [start.word];
  let next = nextPracticeTask(start);
  // The loop ends when the words wrap round to the start.
  for (; next.word !== start.word; next = nextPracticeTask(next)) words.push(next.word);
  expect(words).toEqual(["смешной", "грустный"]);

  const tale = normalizePracticeSelection({ task: "story", fragment: "свет на чердаке" });
  expect(nextPracticeTask(tale)).toMatchObject({ fragment: "старый чемодан", storyLetter: "В" });
});

// 2.9 would round to 3 but is compared unrounded, so it stays below the three-second minimum.
test.each([
  [57, 60, "Вы говорили 57 секунд из 60"],
  [20, 20, "Вы говорили 20 секунд без пауз"],
  [8, 20, "Вы говорили 8 секунд за 20 секунд"],
  [2.9, 60, "Почти ничего не слышно"],
])("%d seconds of speech in %d read «%s»", (spoken, counted, title) => {
  expect(voiceMinuteResult(spoken, counted).title).toBe(title);
});

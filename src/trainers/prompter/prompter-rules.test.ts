/*
 * Checks the plain functions behind the trainer with worked numbers: the length note, the finish
 * line, the shortened views, the scroll writer and the voice matcher. None of them needs a
 * rendered screen; the scroller is a small object with a `scrollTop` of its own.
 */
import { expect, test } from "vitest";
import { advanceFollow, FOLLOW_START } from "./follow/matcher";
import { readingFinishLine } from "./session/round";
import { newScrollTracker, pixelsPerSecond, writeScroll } from "./stage/scroll-writer";
import { ownTextNote } from "./texts/length-lines";
import { makeReadingText } from "./texts/reading-text";
import { hasEnoughText } from "./texts/source";
import { buildTextView } from "./texts/text-views";

const words = (count: number) => "слово ".repeat(count);

test("an own text says how long it is, and one that is too long can't be read", () => {
  expect(ownTextNote(words(140)).line).toBe("≈ 1 мин чтения · из 10 возможных минут");
  // 1450 words in 621 seconds is about 140 a minute, so ten minutes hold 1400 words and 50 are too
  // many.
  expect(ownTextNote(words(1450)).line).toBe(
    "Дольше 10 минут чтения (≈ 10 мин 21 с). Сократите примерно на 50 слов.",
  );
  // The limit itself still passes: 1400 words can be read, 1450 can't.
  expect([1400, 1450].map((count) => hasEnoughText(words(count)))).toEqual([true, false]);
});

test("the pace is told only for a text that was read to its end", () => {
  const outcome = { seconds: 65, readToEnd: true, furthestParagraph: 2 };
  // 130 words in 65 seconds: 130 / 65 * 60 = 120 a minute.
  expect(readingFinishLine(outcome, makeReadingText(words(130)))).toBe(
    "Время 1:05 · 130 слов · темп 120 слов в минуту",
  );
  // `furthestParagraph` counts from zero, so 2 is told as the third of eight paragraphs.
  expect(
    readingFinishLine({ ...outcome, readToEnd: false }, makeReadingText("Да. ".repeat(8))),
  ).toBe("Прочитано 3 из 8 абзацев · Время 1:05");
});

test.each([
  ["keywords", "Сегодня мы запускаем новый продукт.", "Сегодня запускаем"],
  ["plan", "Главная задача: снизить расходы на доставку.", "Главная задача:"],
  ["plan", "Мы быстро растём каждый месяц без рекламы.", "Мы быстро растём"],
  ["plan", "Итак, главное: мы растём.", "Итак, главное: мы растём."],
] as const)("as %s, «%s» shows «%s»", (view, text, shown) => {
  const pieces = buildTextView([text], view).flat();
  expect(
    pieces
      .map((piece) => (piece.shown ? piece.text : ""))
      .join("")
      .trim(),
  ).toBe(shown);
  // A view hides pieces but drops none: joined together, they give back the text to the letter.
  expect(pieces.map((piece) => piece.text).join("")).toBe(text);
});

test.each([
  [1, 28, Math.floor, false],
  [6, 168, Math.floor, false],
  [6, 168, () => 0, true],
])(
  "at speed %d the text moves %d px a second, whatever the scroller keeps",
  (speed, px, keep, transform) => {
    // `keep` plays the part of the browser: `Math.floor` loses the fraction of each write, and `()
    // => 0` is a scroller that won't move, for which the writer has to turn to the transform.
    let top = 0;
    const scroller = {
      get scrollTop() {
        return top;
      },
      set scrollTop(value) {
        top = keep(value);
      },
    };
    const tracker = newScrollTracker();
    let mode = { transform: false, offset: 0, position: 0 };
    // 64 frames make one second. A frame at speed 1 adds 28 / 64 = 0.4375 px, which a floored
    // `scrollTop` would lose each time, so the position has to be summed apart from it.
    // Sixty-fourths are exact in binary, which lets the test ask for exactly 28.
    for (let frame = 0; frame < 64; frame += 1) {
      mode = writeScroll(
        mode,
        tracker,
        { scroller, text: { style: { transform: "" } } },
        pixelsPerSecond(speed, false) / 64,
        5000,
      );
    }
    expect(mode).toMatchObject({ position: px, transform });
  },
);

test.each([
  ["fillers", "ветер ну крепчает э волны", { index: 0, matched: 3 }],
  [
    "a paragraph that is left early",
    "ветер крепчает волны команда держит",
    { index: 1, consumed: 3 },
  ],
  ["one word of the next paragraph", "ветер крепчает волны команда", { index: 0 }],
])("the voice is followed through %s", (_, heard, step) => {
  const paragraphs = [
    "Ветер крепчает, волны растут, небо темнеет, берег далеко, ночь близко.",
    "Команда держит курс.",
  ];
  // The fillers «ну» and «э» are passed over, which leaves three matches. Two words of the next
  // paragraph move the reader on, with the three words before them consumed; one word isn't enough
  // to leave the first.
  expect(advanceFollow(FOLLOW_START, paragraphs, heard, 0)).toMatchObject(step);
});

test("a long transcript whose early words are revised is read anew", () => {
  const paragraphs = ["Ветер крепчает, волны растут, небо темнеет.", "Команда держит курс."];
  // The forty words at the end stay the same and only the start changes between calls. A match
  // remembered by the tail alone would repeat the first 0 where «ветер крепчает» has to give 2.
  const matchedBy = (start: string) =>
    advanceFollow(FOLLOW_START, paragraphs, `${start} ${words(40)}`, 0).matched;
  expect(["вечер", "ветер крепчает", "ветер крепчает", "ветер"].map(matchedBy)).toEqual([
    0, 2, 2, 1,
  ]);
});

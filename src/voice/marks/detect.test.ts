import { describe, expect, test } from "vitest";
import { detectSpeechMarks } from "./detect";

/** "filler: ну", "strong/number: три клиента" */
const marksOf = (text: string) =>
  detectSpeechMarks(text).map(({ kind, subtype, start, end }) => {
    const name = subtype ? `${kind}/${subtype}` : kind;
    return `${name}: ${text.slice(start, end)}`;
  });

const SPEECHES: Record<string, Record<string, string[]>> = {
  "words that fill pauses": {
    "Значит, я пришёл.": [],
    "Значит, я пришёл. Значит, ушёл.": ["filler: Значит", "filler: Значит"],
    "Ну вот значит, пришёл. Получается, ушёл. И получается, зря.": [
      "filler: Ну",
      "filler: Получается",
      "filler: получается",
    ],
    "Если получается, значит, всё хорошо. Значит, пора. Раз пора, значит, идём.": [],
    "Вот. И вот.": ["filler: Вот", "filler: вот"],
    "Вот почему. Вот этот дом.": [],
    "Я жду такого типа. Вот схема: типа данных. Того же типа": [],
    "Типа, я пришёл": ["filler: Типа"],
    "Как бы я хотел! Как бы не опоздать. Как бы там ни было": [],
    "Это как бы важно": ["filler: как бы"],
    "В общем, мы, так сказать, дома. Мы в общем зале": ["filler: В общем", "filler: так сказать"],
    "Он, это самое, ушёл. Это самое важное": ["filler: это самое"],
    "Короче, идём. Короче чем вчера. Слушай, да. Слушай меня": ["filler: Короче", "filler: Слушай"],
  },
  "sounds, slips and swearing": {
    "Э—э, это эм важно, ааа": ["hesitation: Э—э", "hesitation: эм", "hesitation: ааа"],
    "толщина 5 мм, 3мм и ммм": ["hesitation: ммм"],
    "я, я, я там": ["repeat: я, я, я"],
    "я-я пришёл, да да, очень-очень, чуть-чуть": ["repeat: я-я"],
    "сука сука": ["profanity: сука", "profanity: сука"],
    "хорошая погода, ах хорошей погоды, о хорошую погоду, хорошая погода": [
      "repeat: хорошей погоды",
      "repeat: хорошую погоду",
      "repeat: хорошая погода",
    ],
    "хорошая погода, ах хорошая погода": [],
  },
  "strong places": {
    "Я думаю, что да. Я думаю так. Я думаю о работе": [
      "strong/position: Я думаю",
      "strong/position: Я думаю",
    ],
    "Итак, начнём. Итак, закончим": ["strong/conclusion: Итак"],
    "Дело в том, что пора": ["strong/reason: Дело в том, что"],
    "Сначала дом, затем сад. Затем чтобы жить": ["strong/order: Сначала", "strong/order: затем"],
    "У нас три новых клиента, 2,5 тысячи рублей, три и семь": [
      "strong/number: три новых клиента",
      "strong/number: 2,5 тысячи рублей",
    ],
    "Давайте в пятницу созвонимся. Давайте решим! Давайте, это": [
      "strong/conclusion: Давайте в пятницу",
      "strong/conclusion: Давайте решим",
    ],
  },
  "what weakens": {
    "Пойду, наверное.": [],
    "Предлагаю, наверное, пойти.": ["strong/position: Предлагаю", "hedge: наверное"],
    "Пойду, наверное. Возможно, завтра. Как-то раз. Что-то вроде дома": [
      "hedge: наверное",
      "hedge: Возможно",
    ],
    "Кстати, пора.": ["intro: Кстати"],
    "Пора. Кстати, уже. Вообще не знаю": [],
    "Простите, я волнуюсь, жесть": [
      "apology: Простите",
      "apology: я волнуюсь",
      "colloquial: жесть",
    ],
  },
};

describe.each(Object.entries(SPEECHES))("%s", (_, speeches) => {
  test.each(Object.entries(speeches))("%s", (text, marks) => expect(marksOf(text)).toEqual(marks));
});

test("what nobody understood has no marks and moves none", () => {
  expect(marksOf("[неразборчиво: ну, сука]")).toEqual([]);
  expect(marksOf("[неразборчиво: ну] и э-э, [неразборчиво: да")).toEqual(["hesitation: э-э"]);
});

test("words are known in any spelling, and their places are those of the text", () => {
  expect(marksOf("İ ТИ\u0301ПА, я убеждён\u0301, что э\u2011э")).toEqual([
    "filler: ТИ\u0301ПА",
    "strong/position: я убеждён\u0301",
    "hesitation: э\u2011э",
  ]);
});

test("a speech too long for all its marks keeps those that matter most", () => {
  const speech = `${"Простите. ".repeat(200)}${"Э-э. ".repeat(299)}Сука. ${"Да. ".repeat(5000)}Э-э.`;
  const marks = detectSpeechMarks(speech);
  const count = (kind: string) => marks.filter((mark) => mark.kind === kind).length;

  expect(speech.length).toBeGreaterThan(20_000);
  expect([count("profanity"), count("hesitation"), count("apology")]).toEqual([1, 299, 0]);
  expect(marks.map(({ start }) => start)).toEqual(
    marks.map(({ start }) => start).sort((a, b) => a - b),
  );
});

test.each([
  ["plain", "Мы долго шли по тихой улице, и город просыпался вместе с нами. "],
  ["full of marks", "Ну, э-э, я думаю, что у нас три новых клиента, наверное. "],
  ["never closing a bracket", "[неразборчиво: "],
])("20 000 characters, %s, are marked in a blink", (_, sentence) => {
  const speech = sentence.repeat(Math.ceil(20_000 / sentence.length)).slice(0, 20_000);
  // The machine may be busy: one quick run shows that the work itself is small.
  const isQuick = () => {
    const start = performance.now();
    detectSpeechMarks(speech);
    return performance.now() - start < 12;
  };
  expect(Array.from({ length: 100 }).some(isQuick)).toBe(true);
});

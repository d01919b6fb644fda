/*
 * Pins the lines of the first result to exact Russian texts: speaking length, stats, first words,
 * tip, time to the analysis and the quote. The takes come from `measuredTake`, which has 15 spoken
 * seconds out of 20, so only the pauses and the reliability vary.
 */
import { expect, test } from "vitest";
import type { AudioFeatures } from "../../api/schemas/speech-metrics";
import { analysisWith } from "../../voice/testing";
import { wowQuote } from "../wow/wow-quote";
import { analysisTimeLine, firstTakeResult, speakLengthLine } from "./result-lines";
import { measuredTake } from "./testing";

test.each<[AudioFeatures, string | null]>([
  [measuredTake([]), "Говорили 15 с из 20 — без долгих пауз"],
  [measuredTake([1, 2.34]), "Говорили 15 с из 20, самая долгая пауза — 2,3 с"],
  [measuredTake([2]), "Говорили 15 с из 20, самая долгая пауза — 2 с"],
  [{ ...measuredTake([2]), reliability: "partial" }, null],
])("what the device measured: %#", (features, line) => {
  expect(speakLengthLine(features)).toBe(line);
});

// The only growth point is a bare dash, which is cleaned away, so the tip comes from the drill.
// The 3 second pause is not counted because the measurement is partial. The transcript has 13
// words: the twelfth loses its comma and gets the ellipsis.
test("without a pace and with half a measurement, only the fillers are counted", () => {
  const view = firstTakeResult({
    analysis: analysisWith({ growthPoints: ["—"] }),
    transcript: "раз два три четыре пять шесть семь восемь девять десять сто двести, триста",
    localFeatures: { ...measuredTake([3]), reliability: "partial" },
  });
  // `toMatchObject` compares the length of arrays, so an extra pace or pause entry in `stats`
  // would fail here.
  expect(view).toMatchObject({
    stats: [{ key: "fillers", value: 0, label: "слов-паразитов" }],
    firstWords: "раз два три четыре пять шесть семь восемь девять десять сто двести…",
    tip: "Назовите один случай из практики.",
  });
});

test("a minute is on target, a millisecond more is not", () => {
  expect(analysisTimeLine(60_000, false)).toEqual({
    text: "1:00 от запуска до разбора · цель — меньше минуты",
    onTarget: true,
  });
  expect(analysisTimeLine(60_001, false).onTarget).toBe(false);
});

const SPEECH =
  "Меня зовут Анна, и я дизайнер. Я, как бы, веду курсы для тех, кто хочет рисовать и при этом боится.";

// Without a tip the first sentence is quoted; a tip that quotes words of the speech picks the
// sentence with those words, broken off where it is long. A blank transcript has no quote.
test.each([
  [SPEECH, null, "Меня зовут Анна, и я дизайнер."],
  [SPEECH, "Уберите «как бы».", "Я, как бы, веду курсы для тех, кто хочет рисовать…"],
  [" ", null, null],
])("the quote of %s with the tip %s", (transcript, tip, quote) => {
  expect(wowQuote(transcript, tip)).toBe(quote);
});

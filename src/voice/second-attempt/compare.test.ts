/*
 * Pins how two attempts are compared: the headline, the signed change, the rows of the card and
 * the figures taken from a transcript. Most tests build sides directly from scores, while those on
 * figures start from an analysis with marks. The last one turns a comparison into rows and back
 * again.
 */
import { describe, expect, test } from "vitest";
import type { SpeechMark, SpeechMetrics } from "../../api/schemas/speech-metrics";
import { analysisWith, scoresOf } from "../testing";
import {
  attemptSideMetrics,
  bestImprovedCriterion,
  type CompareSide,
  compareAttemptRows,
  compareFocusRows,
  compareHeadline,
  compareSidesFromRows,
  formatSignedDelta,
  overallDelta,
  toCompareSide,
} from "./compare";

/**
 * Fillers and example start as unknown, so a test that sets neither depends on scores alone.
 */
const sideOf = (score: number, changes: Partial<CompareSide> = {}): CompareSide => ({
  scores: scoresOf(score),
  fillersPer100: null,
  hasExample: null,
  ...changes,
});

describe("the headline of a second attempt", () => {
  const ALMOST_SAME = "Балл почти не изменился — сравните две попытки";
  const LOWER = "В этот раз балл ниже — посмотрите, что изменилось";
  // A loss of 4 still counts as almost the same, and a loss of 5 as lower. In the last row every
  // criterion gains 8, and the goal is the one named. The changes use the true minus sign, not a
  // hyphen.
  test.each([
    [62, 62, ALMOST_SAME, "0"],
    [62, 58, ALMOST_SAME, "\u22124"],
    [62, 57, LOWER, "\u22125"],
    [62, 40, LOWER, "\u221222"],
    [62, 70, "Совет сработал: цель +8", "+8"],
  ])("from %i to %i is «%s», with the change %s", (before, after, headline, change) => {
    const [first, second] = [sideOf(before), sideOf(after)];
    expect(compareHeadline(first, second)).toBe(headline);
    expect(formatSignedDelta(overallDelta(first, second))).toBe(change);
  });

  test("promises something better only where there is something", () => {
    // Against 62 everywhere, clarity gains 2 while the other criteria lose 2, which is enough for
    // the headline to point at something better.
    const oneBetter = { ...sideOf(60), scores: scoresOf(60, { clarity: 64 }) };
    expect(compareHeadline(sideOf(62), oneBetter)).toBe(
      "Балл почти не изменился — посмотрите, что уже лучше",
    );
  });

  test("praises the advice only if what it was about is better", () => {
    // Clarity is the weakest score here, so it is what the advice was about.
    const first = { ...sideOf(62), scores: scoresOf(62, { clarity: 50 }) };
    const later = (clarity: number) => ({
      ...sideOf(62),
      scores: scoresOf(62, { clarity, vocabulary: 90 }),
    });
    // Clarity rises by 4, so the advice gets the praise, but the headline names the largest gain,
    // vocabulary from 62 to 90.
    expect(compareHeadline(first, later(54))).toBe("Совет сработал: словарь +28");
    // Clarity falls by 4, so the same vocabulary gain earns only general praise.
    expect(compareHeadline(first, later(46))).toBe("Вторая попытка лучше первой");
  });

  test("names a new example before any score", () => {
    const withExample = sideOf(70, { hasExample: true });
    expect(compareHeadline(sideOf(62, { hasExample: false }), withExample)).toBe(
      "Пример появился — речь стала убедительнее",
    );
    // Here it is unknown whether the first attempt had an example, so none can be called new and
    // the score gain is named.
    expect(compareHeadline(sideOf(62), withExample)).toBe("Совет сработал: цель +8");
  });
});

test("a change carries its sign, and none below a tenth", () => {
  // Values are rounded to a tenth before the sign is chosen, so 0.04 and -0.04 both lose it. A
  // half rounds away from zero, -3.25 to 3,3, and a number that isn't one reads as 0.
  expect([-3.25, 0.04, -0.04, 12, Number.NaN].map(formatSignedDelta)).toEqual([
    "\u22123,3",
    "0",
    "0",
    "+12",
    "0",
  ]);
});

test("the card shows the criterion that rose most, and what both attempts know", () => {
  const first = sideOf(60, { fillersPer100: 4.25, hasExample: false });
  // Clarity and structure both gain 8, and the tie goes to clarity.
  const second = { ...first, scores: scoresOf(60, { clarity: 68, structure: 68 }) };
  expect(bestImprovedCriterion(first, second)).toEqual({
    key: "clarity",
    label: "Ясность",
    delta: 8,
  });
  expect(compareFocusRows(first, { ...second, fillersPer100: 1, hasExample: true })).toEqual([
    { key: "clarity", label: "Ясность", before: "60", after: "68", delta: "+8" },
    { key: "fillers", label: "Слова-паразиты на 100 слов", before: "4,3", after: "1", delta: null },
    { key: "example", label: "Пример или факт", before: "нет", after: "есть", delta: null },
  ]);

  // With no gain anywhere the weakest criterion is shown without a change, and the unknown fillers
  // and example get no row.
  const weak = sideOf(60, { scores: scoresOf(60, { vocabulary: 50 }) });
  expect(compareFocusRows(weak, weak)).toEqual([
    { key: "vocabulary", label: "Словарь", before: "50", after: "50", delta: null },
  ]);
});

describe("the figures of an attempt", () => {
  const transcript = "ну э-э наверное я";
  // The end of a mark is exclusive: 0 to 2 covers the two letters of the first word.
  const marks: SpeechMark[] = [
    { kind: "filler", start: 0, end: 2, source: "lexicon" },
    { kind: "hesitation", start: 3, end: 6, source: "lexicon" },
    { kind: "hedge", start: 7, end: 15, source: "lexicon" },
    { kind: "intro", start: 16, end: 17, source: "lexicon" },
  ];
  const metrics: SpeechMetrics = {
    wordCount: 4,
    durationSec: 4,
    wordsPerMinute: 60,
    paceSource: "transcript_recording_duration",
  };

  test("count only the marks that are switched on", () => {
    const analysis = analysisWith({ speechMetrics: { ...metrics, marks } });
    const figures = (enabled: object) => {
      const { fillersPer100, hedges } = attemptSideMetrics(analysis, transcript, enabled);
      return [fillersPer100, hedges];
    };
    // A kind that isn't mentioned counts as switched on. Filler and hesitation make 2 marks in 4
    // words, hence 50 per 100; the intro mark adds nothing.
    expect(figures({})).toEqual([50, 1]);
    expect(figures({ hesitation: false, hedge: false })).toEqual([25, null]);
    // With both kinds off the rate is unknown, not 0.
    expect(figures({ hesitation: false, filler: false })).toEqual([null, 1]);
  });

  test("are unknown without marks and reasons", () => {
    // Missing marks mean that nobody counted, so the rate must not read as zero.
    const side = toCompareSide(analysisWith({ speechMetrics: metrics }), transcript, {});
    expect([side.fillersPer100, side.hasExample]).toEqual([null, null]);
  });
});

test("a comparison that was kept gives both attempts back", () => {
  const first = { scores: scoresOf(60), fillersPer100: 4.2, hedges: 1 };
  const second = { scores: scoresOf(60, { clarity: 72 }), fillersPer100: 4.1, hedges: 1 };
  const rows = compareAttemptRows(first, second);

  // Fewer fillers are better, so a negative delta is marked as a gain; it is also rounded, since
  // 4.1 - 4.2 isn't exactly -0.1 in floating point.
  expect(rows.map(({ key, delta, better }) => [key, delta, better])).toEqual([
    ["overall", 2, true],
    ["goalFit", 0, null],
    ["clarity", 12, true],
    ["structure", 0, null],
    ["specificity", 0, null],
    ["vocabulary", 0, null],
    ["fillers", -0.1, true],
    ["hedges", 0, null],
  ]);
  // The rows hold nothing about an example, so it comes back as unknown.
  expect(compareSidesFromRows(rows)).toEqual({
    first: { scores: first.scores, fillersPer100: 4.2, hasExample: null },
    second: { scores: second.scores, fillersPer100: 4.1, hasExample: null },
  });
  // One missing criterion makes the whole comparison unreadable instead of giving back partial
  // scores.
  expect(compareSidesFromRows(rows.filter(({ key }) => key !== "vocabulary"))).toBeNull();
  // A value that one attempt lacks loses its row, leaving 7 of 8.
  expect(compareAttemptRows({ ...first, hedges: null }, second)).toHaveLength(7);
});

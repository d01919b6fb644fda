/*
 * Checks three parts of the result screen as plain functions: the choice and order of growth
 * points, the cutting of fillers, and the count of seen results that picks a variant.
 */
import { expect, test } from "vitest";
import type { CoachAnalysis } from "../../api/schemas/coach-analysis";
import type { SpeechMark } from "../../api/schemas/speech-metrics";
import { memoryStorage } from "../../core/util/testing";
import { analysisWith, scoresOf } from "../../voice/testing";
import { fillerParts } from "./filler-parts";
import { growthPoints } from "./growth-points";
import { countResultV3View, resultV3Variant } from "./seen-results";

/**
 * A criterion with this reason stays in the list only if a tip falls to it.
 */
const NO_REASON = { quote: "", insight: "" };
const reasons = (changes: Partial<NonNullable<CoachAnalysis["scoreReasons"]>>) => ({
  goalFit: NO_REASON,
  clarity: NO_REASON,
  structure: NO_REASON,
  specificity: NO_REASON,
  vocabulary: NO_REASON,
  ...changes,
});

test("the weakest criterion leads, then those below good that have something to say", () => {
  const analysis = analysisWith({
    scores: scoresOf(90, { specificity: 40, structure: 60, clarity: 60, goalFit: 55 }),
    scoreReasons: reasons({
      specificity: { quote: "«было хорошо»", insight: "40–69: Нет случая." },
      clarity: { quote: "как бы так", insight: "Мысль ясна не сразу." },
    }),
    growthPoints: ["Добавьте пример.", "Закончите выводом."],
    nextDrill: "—",
  });
  // goalFit is lower at 55 than clarity and structure at 60, yet it is missing, since it has
  // neither a quote nor a tip. Clarity has no tip, but its quote keeps it in.
  const points = growthPoints(analysis, 3);
  expect(points.map(({ label, value, doIt }) => [label, value, doIt])).toEqual([
    ["Примеры", 40, "Добавьте пример."],
    ["Ясность", 60, null],
    ["Структура", 60, "Закончите выводом."],
  ]);
  expect(points[0]).toMatchObject({ quote: "было хорошо", note: "Нет случая." });
  expect(growthPoints(analysis, 1)).toHaveLength(1);
  expect(growthPoints(analysis, 0)).toEqual([]);
});

test("fillers are cut out of the transcript, whatever the marks say", () => {
  const mark = (start: number, end: number, kind: SpeechMark["kind"] = "filler") =>
    ({ kind, start, end, source: "lexicon" }) as const;
  // Of the fillers, 1–5 overlaps 0–2, and 10–99 runs past the 14 characters of the text. The
  // strong mark is no filler, so two cuts are left.
  const marks = [mark(8, 12), mark(0, 2), mark(1, 5), mark(3, 7, "strong"), mark(10, 99)];
  expect(fillerParts("ну вот, э-э да", marks)).toEqual([
    { text: "ну", filler: true },
    { text: " вот, ", filler: false },
    { text: "э-э ", filler: true },
    { text: "да", filler: false },
  ]);
  expect(fillerParts(" ", marks)).toEqual([]);
});

test("from its fifth result on a trainer gets variant b, and the same session counts once", () => {
  // The stored text can't be parsed, so counting has to start from zero.
  const storage = memoryStorage({ "sanvel.resultV3.seen": "no JSON" });
  const look = (session: string | null, trainer = "impromptu") =>
    resultV3Variant(countResultV3View(storage, trainer, session));
  // A null session counts each time, so these looks give 1, 1, 2, 3 and 4, and the next one
  // reaches 5.
  const looks = ["1", "1", "2", null, null].map((session) => look(session));
  expect(looks).toEqual(["a", "a", "a", "a", "a"]);
  expect(look("5")).toBe("b");
  expect(look("1", "diagnosis")).toBe("a");
  expect(countResultV3View(null, "impromptu", "6")).toBe(1);
});

/*
 * Pins what the wait screen shows for a take: the figures, the note below them, the step states
 * and the time limits. The builders at the top make the device's measurements, a table row wraps
 * them in a take, and the result is compared with the exact Russian text. The functions are pure,
 * so elapsed time goes in as a plain number and no clock is needed.
 */
import { describe, expect, test } from "vitest";
import type { AudioFeatures, LowVolume } from "../../api/schemas/speech-metrics";
import {
  type AnalysisWaitInfo,
  analysisWaitLimitMs,
  analysisWaitNote,
  analysisWaitShowsPace,
  analysisWaitStageStatuses,
  analysisWaitStats,
  analysisWaitStepLabels,
  analysisWaitStepStatuses,
} from "./wait-model";

/**
 * The reliability has to differ from "insufficient_signal", since that value makes the pauses
 * unknown whatever lowVolume holds.
 */
const featuresWith = (lowVolume: LowVolume | null): AudioFeatures => ({
  version: "audio-features-v1",
  source: "local-rms",
  captureDurationSec: 60,
  observedDurationSec: 60,
  audibleDurationSec: 40,
  interrupted: false,
  reliability: "partial",
  thresholdDbfs: -45,
  hysteresisDb: 6,
  minIntervalMs: 500,
  lowVolume,
});

/**
 * The extra 0 keeps the longest duration at 0 for an empty list, where Math.max alone would give
 * -Infinity. The count matches the intervals, so the pauses count as fully kept unless a row
 * overrides it.
 */
const quiet = (...durations: number[]): LowVolume => ({
  count: durations.length,
  totalDurationSec: durations.reduce((sum, duration) => sum + duration, 0),
  longestDurationSec: Math.max(0, ...durations),
  intervals: durations.map((durationSec, index) => ({ startSec: index * 10, durationSec })),
});

describe("what is known of a take", () => {
  // The info is spread last, so a row can replace the voice kind or the 65 seconds, which read as
  // 1:05.
  const take = (trainer: AnalysisWaitInfo["trainer"], info: Partial<AnalysisWaitInfo> = {}) => ({
    trainer,
    kind: "voice" as const,
    durationSec: 65,
    ...info,
  });
  // Two pauses are expected of these three, so one of exactly 2 seconds counts as long.
  const features = featuresWith(quiet(2.5, 1, 2));

  // A figure that isn't certain is left out. A pace of 131.5 fails the integer check, and a count
  // of 3 with two kept intervals gives no pause tile. A question at 45 of 65 seconds splits the
  // take into 0:45 and 0:20, but at 49.5 of 50 the remaining half second is under the one-second
  // minimum, so the whole duration stands.
  test.each<[string, AnalysisWaitInfo, string[]]>([
    [
      "an impromptu",
      take("impromptu", { features, withPace: true, wordsPerMinute: 132 }),
      ["1:05 длительность", "2 паузы дольше 2 секунд", "132 слова в минуту"],
    ],
    [
      "a pace that is no whole number, and no quiet places",
      take("impromptu", { features: featuresWith(quiet()), withPace: true, wordsPerMinute: 131.5 }),
      ["1:05 длительность", "0 пауз дольше 2 секунд"],
    ],
    [
      "places that were not all kept",
      take("impromptu", { features: featuresWith({ ...quiet(2.5, 1), count: 3 }) }),
      ["1:05 длительность"],
    ],
    [
      "a persuasion with its question",
      take("persuasion", { features, questionAtSec: 45 }),
      ["0:45 ваш ответ", "0:20 ответ на вопрос"],
    ],
    [
      "a question at the very end",
      take("persuasion", { durationSec: 50, questionAtSec: 49.5 }),
      ["0:50 длительность"],
    ],
    ["a retelling", take("retell", { features }), ["1:05 пересказ", "3 мысли в тексте"]],
    ["a game", take("erudition", { features }), ["1:05 длительность"]],
    ["a written answer", take("diagnosis", { kind: "text", textWords: 21 }), ["21 слово в ответе"]],
    ["an empty one", take("diagnosis", { kind: "text", textWords: 0 }), []],
  ])("%s", (_, info, tiles) => {
    expect(analysisWaitStats(info).map(({ value, caption }) => `${value} ${caption}`)).toEqual(
      tiles,
    );
  });

  test("leaves room for the pace, unless the answer is shown in two parts", () => {
    // The tiles come from the same info because the split is recognised by the caption of its
    // first tile.
    const showsPace = (info: AnalysisWaitInfo) =>
      analysisWaitShowsPace(info, analysisWaitStats(info));
    expect(showsPace(take("persuasion", { withPace: true }))).toBe(true);
    expect(showsPace(take("persuasion", { withPace: true, questionAtSec: 30 }))).toBe(false);
    expect(showsPace(take("retell", { withPace: true }))).toBe(false);
    expect(showsPace(take("persuasion"))).toBe(false);
  });
});

const LEAVE = "Можно выйти — пришлём уведомление.";
// Permission to leave is decided first, so a queued impromptu gets only that sentence even when it
// is long. Next comes a take still in the queue, then a long wait, then the usual time. Erudition
// that was queued earlier may not be left and is no longer queued, so it falls through to the long
// text.
test.each<[string, Partial<AnalysisWaitInfo>, string]>([
  ["impromptu", {}, `Обычно около полуминуты. ${LEAVE}`],
  ["impromptu", { long: true }, `Разбор идёт дольше обычного. ${LEAVE}`],
  ["impromptu", { wasQueued: true, long: true }, LEAVE],
  ["impromptu", { kind: "text" }, LEAVE],
  ["impromptu", { isUnkept: true }, "обычно около полуминуты"],
  ["diagnosis", {}, "обычно около полуминуты"],
  ["diagnosis", { wasQueued: true }, LEAVE],
  ["retell", {}, "обычно около 10 секунд"],
  ["retell", { queued: true, long: true }, "запись в очереди"],
  ["erudition", {}, "обычно до полуминуты"],
  ["erudition", { wasQueued: true, long: true }, "Разбор идёт дольше обычного."],
])("a wait in %s with %j says «%s»", (trainer, info, note) => {
  expect(
    analysisWaitNote({ kind: "voice", trainer: trainer as AnalysisWaitInfo["trainer"], ...info }),
  ).toBe(note);
});

test("steps go by the server's stage, or else by time", () => {
  // Both limits are inclusive: 3999 is still the first step and 4000 already the second.
  expect([3999, 4000, 13_999, 14_000].map(analysisWaitStepStatuses)).toEqual([
    ["now", "todo", "todo"],
    ["done", "now", "todo"],
    ["done", "now", "todo"],
    ["done", "done", "now"],
  ]);
  // While the server analyses, the last two steps are under way together.
  expect(analysisWaitStageStatuses("analyzing")).toEqual(["done", "now", "now"]);
  expect(analysisWaitStageStatuses("queued")).toEqual(["now", "todo", "todo"]);
});

test("each trainer names its steps and knows how long they take", () => {
  expect(analysisWaitStepLabels("retell", "voice", "uploading")[0]).toBe("Отправляем запись");
  expect(analysisWaitStepLabels("persuasion", "text", "queued")[0]).toBe("Читаем ответ");
  // A text impromptu has no pace or pauses to measure, so it gets the same 25 seconds as a
  // retelling.
  expect([
    analysisWaitLimitMs("erudition"),
    analysisWaitLimitMs("impromptu"),
    analysisWaitLimitMs("impromptu", "text"),
    analysisWaitLimitMs("retell"),
  ]).toEqual([45_000, 60_000, 25_000, 25_000]);
});

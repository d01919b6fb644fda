/*
 * Tests the rules that tie several fields together in audio features, speech marks and whole
 * speech metrics. Most cases spread a small change over a record that is valid by itself, so the
 * expected result follows from that change alone. The features are compared by their messages,
 * which also shows which check refused them, while the metrics are only accepted or refused.
 */
import * as v from "valibot";
import { describe, expect, test } from "vitest";
import {
  type AudioFeatures,
  type LowVolume,
  speechMarkSchema,
  speechMetricsSchema,
  validateAudioFeatures,
} from "./speech-metrics";

/**
 * Passes every check as it stands. Of the 10 observed seconds 6 are audible, which leaves 4 for
 * quiet places; the cases below count on that room.
 */
const HEARD: AudioFeatures = {
  version: "audio-features-v1",
  source: "local-rms",
  captureDurationSec: 10,
  observedDurationSec: 10,
  audibleDurationSec: 6,
  interrupted: false,
  reliability: "measured",
  thresholdDbfs: -45,
  hysteresisDb: 6,
  minIntervalMs: 500,
  lowVolume: { count: 0, totalDurationSec: 0, longestDurationSec: 0 },
};

/**
 * The spread is shallow, so a case that changes `lowVolume` replaces all of it. Messages come in
 * the order of the checks in the schema, and a valid record gives an empty list.
 */
const faults = (changes: Partial<AudioFeatures>) =>
  validateAudioFeatures({ ...HEARD, ...changes }).issues?.map((issue) => issue.message) ?? [];

/**
 * The longest place comes before the total here: `quiet(2, 0.6, 1.1)` is two places, the longer of
 * 0.6 s, with 1.1 s in all.
 */
const quiet = (count: number, longest: number, total: number): LowVolume => ({
  count,
  longestDurationSec: longest,
  totalDurationSec: total,
});

describe("what the device measured", () => {
  // One change can break two rules: 0.79 audible seconds are too few for a "measured" take and
  // also too few for any statement about quiet places, so both messages are expected.
  test.each<[string, Partial<AudioFeatures>, string[]]>([
    ["a plain take", {}, []],
    ["a rounding error of coverage", { observedDurationSec: 10.001 }, []],
    ["more seen than recorded", { observedDurationSec: 10.002 }, ["Invalid capture coverage"]],
    ["nine tenths seen", { observedDurationSec: 9 }, []],
    ["less than that", { observedDurationSec: 8.99 }, ["Insufficient measurement coverage"]],
    ["a partial take may see less", { observedDurationSec: 7, reliability: "partial" }, []],
    [
      "hardly a voice",
      { audibleDurationSec: 0.79 },
      ["Insufficient measurement coverage", "Invalid low-volume intervals"],
    ],
    [
      "heard, and yet no word of quiet places",
      { reliability: "partial", lowVolume: null },
      ["Missing signal cannot report zero intervals"],
    ],
    [
      "not heard, and yet no quiet place",
      { reliability: "insufficient_signal" },
      ["Missing signal cannot report zero intervals"],
    ],
    ["two quiet places", { lowVolume: quiet(2, 0.6, 1.1) }, []],
    ["too short a sum for two", { lowVolume: quiet(2, 0.6, 1) }, ["Invalid low-volume intervals"]],
    ["a sum without a count", { lowVolume: quiet(0, 0.5, 0.5) }, ["Invalid low-volume intervals"]],
    ["quiet longer than the take", { lowVolume: quiet(1, 5, 5) }, ["Invalid low-volume intervals"]],
  ])("%s", (_, changes, expected) => expect(faults(changes)).toEqual(expected));

  // The number is how often the message about positions is expected. It is 0 or 1, because that
  // check stops at the first place that doesn't fit and reports once.
  test.each<[string, LowVolume["intervals"], number]>([
    [
      "in order",
      [
        { startSec: 1, durationSec: 0.5 },
        { startSec: 1.5, durationSec: 0.6 },
      ],
      0,
    ],
    [
      "overlapping",
      [
        { startSec: 1, durationSec: 0.5 },
        { startSec: 1.49, durationSec: 0.6 },
      ],
      1,
    ],
    ["past the end", [{ startSec: 9.9, durationSec: 0.5 }], 1],
    ["longer than the longest", [{ startSec: 1, durationSec: 0.7 }], 1],
    ["more than counted", [1, 3, 5].map((startSec) => ({ startSec, durationSec: 0.5 })), 1],
  ])("quiet places %s", (_, intervals, count) => {
    // All lists are held against the same sums: 2 places, 0.6 s at most, 1.1 s in total. In the
    // overlapping case the first place ends at 1.5 and the next starts at 1.49, which is more than
    // the 0.002 s allowed for rounding.
    const expected = Array(count).fill("Invalid low-volume positions");
    expect(faults({ lowVolume: { ...quiet(2, 0.6, 1.1), intervals } })).toEqual(expected);
  });
});

const MARK = { kind: "hedge", start: 0, end: 5, source: "model" };
const METRICS = {
  wordCount: 20,
  durationSec: 12,
  wordsPerMinute: 100,
  paceSource: "transcript_recording_duration",
};

test("a mark covers something, and only strong places have a subtype", () => {
  // Reads the first message only, and gives undefined for a mark that passes.
  const fault = (changes: object) =>
    v.safeParse(speechMarkSchema, { ...MARK, ...changes }).issues?.[0].message;

  expect(fault({ kind: "strong" })).toBeUndefined();
  expect(fault({ kind: "strong", subtype: "reason" })).toBeUndefined();
  expect(fault({ subtype: "reason" })).toBe("Only strong marks have a subtype");
  // `end` stays 5, so this mark would cover nothing.
  expect(fault({ start: 5 })).toBe("Empty speech mark");
});

// The limits are tried on both sides: 180 s and 300 marks pass, 180.01 s and 301 marks don't. A
// single bad mark or an impossible audio record refuses the metrics as a whole.
test.each([
  ["the longest take", { durationSec: 180 }, true],
  ["a longer one", { durationSec: 180.01 }, false],
  ["no length", { durationSec: 0 }, false],
  ["300 marks", { marks: Array(300).fill(MARK) }, true],
  ["301 marks", { marks: Array(301).fill(MARK) }, false],
  ["one bad mark spoils all", { marks: [MARK, { ...MARK, end: 20_001 }] }, false],
  ["impossible measurements", { audioFeatures: { ...HEARD, lowVolume: null } }, false],
])("metrics with %s", (_, changes, valid) => {
  expect(v.is(speechMetricsSchema, { ...METRICS, ...changes })).toBe(valid);
});

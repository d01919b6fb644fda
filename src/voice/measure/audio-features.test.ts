/*
 * Feeds blocks of known loudness to the accumulator and compares the finished record with sums
 * that can be done by hand. `hear` leaves the accumulator open, so a test can interrupt it or push
 * more before it calls `finish`. The last two tests take the adaptive floor and the loudness
 * readings on their own.
 */
import { expect, test } from "vitest";
import { validateAudioFeatures } from "../../api/schemas/speech-metrics";
import { createFeatureAccumulator } from "./audio-features";
import { createAdaptiveFloor, dbfsToLevel, measureRmsDbfs } from "./loudness";

const VOICE = -20;
const QUIET = -80;

/**
 * The RMS of a constant block is the constant itself, so -20 dBFS becomes samples of 0.1.
 */
const blockOf = (dbfs: number) => new Float32Array(8).fill(10 ** (dbfs / 20));

/** Hears these stretches, given as seconds and loudness, in frames of 10 ms. */
function hear(...stretches: [seconds: number, dbfs: number][]) {
  const features = createFeatureAccumulator();
  for (const [seconds, dbfs] of stretches) {
    const block = blockOf(dbfs);
    for (let frame = 0; frame < Math.round(seconds * 100); frame += 1) features.push(block, 0.01);
  }
  return features;
}

const lengthOf = (stretches: [number, number][]) =>
  stretches.reduce((sum, [seconds]) => sum + seconds, 0);

test("pauses count between two stretches of speech, from half a second up", () => {
  const stretches: [number, number][] = [
    [0.6, QUIET],
    [1, VOICE],
    [0.49, QUIET],
    [1, VOICE],
    [0.5, QUIET],
    [0.1, VOICE], // a click: neither ends the pause nor belongs to it
    [0.3, QUIET],
    [1, VOICE],
    [2, QUIET],
  ];
  // The pause starts at 0.6 + 1 + 0.49 + 1 = 3.09 and lasts 0.5 + 0.3 = 0.8. The click still adds
  // its 0.1 to the audible time. Silence before the first voice and after the last is no pause,
  // because speech has to stand on both sides.
  expect(hear(...stretches).finish(lengthOf(stretches))).toEqual({
    version: "audio-features-v1",
    source: "local-rms",
    captureDurationSec: 6.99,
    observedDurationSec: 6.99,
    audibleDurationSec: 3.1,
    interrupted: false,
    reliability: "measured",
    thresholdDbfs: -50,
    hysteresisDb: 6,
    minIntervalMs: 500,
    lowVolume: {
      count: 1,
      totalDurationSec: 0.8,
      longestDurationSec: 0.8,
      intervals: [{ startSec: 3.09, durationSec: 0.8 }],
    },
  });
});

// The limits are just missed: 0.7 s of voice where 0.8 is needed, a take of 0.95 s instead of 1, a
// range of 9 dB instead of 10, a peak of -39 instead of -38.
test.each<[string, [number, number][]]>([
  [
    "too little speech",
    [
      [0.7, VOICE],
      [9.3, QUIET],
    ],
  ],
  [
    "a take of less than a second",
    [
      [0.1, QUIET],
      [0.85, VOICE],
    ],
  ],
  [
    "an even hum",
    [
      [3, -25],
      [3, -34],
    ],
  ],
  [
    "a whisper",
    [
      [3, -39],
      [3, QUIET],
    ],
  ],
])("%s is no signal to judge by", (_, stretches) => {
  const features = hear(...stretches).finish(lengthOf(stretches));
  expect(features).toMatchObject({ reliability: "insufficient_signal", lowVolume: null });
});

test("an interruption makes the take partial and drops the pause under way", () => {
  const features = hear([2, VOICE], [0.4, QUIET]);
  features.interrupt();
  // The second of quiet would be long enough for a pause, but after an interruption speech has to
  // be heard anew before one can start.
  for (const dbfs of [QUIET, VOICE]) {
    for (let frame = 0; frame < 100; frame += 1) features.push(blockOf(dbfs), 0.01);
  }
  expect(features.finish(4.4)).toMatchObject({
    interrupted: true,
    reliability: "partial",
    lowVolume: { count: 0 },
  });
});

test("a take that was not listened to for a tenth of its time is partial", () => {
  const take = () => hear([3, VOICE], [1.5, QUIET]);
  // 4.5 s were observed, exactly 0.9 of 5 s; of 5.01 s it would take 4.509.
  expect(take().finish(5)).toMatchObject({ reliability: "measured", interrupted: false });
  expect(take().finish(5.01)).toMatchObject({ reliability: "partial", interrupted: false });
});

test("all pauses count, and the first sixty are listed", () => {
  const stretches = Array.from({ length: 124 }, (_, index): [number, number] =>
    index % 2 ? [0.6, QUIET] : [0.8, VOICE],
  );
  // 62 stretches of quiet give 61 pauses, as no voice follows the last: 61 × 0.6 = 36.6. A clock
  // time of 0 gives way to the longer observed time.
  const { lowVolume } = hear(...stretches).finish(0);
  expect(lowVolume).toMatchObject({ count: 61, totalDurationSec: 36.6 });
  expect(lowVolume?.intervals).toHaveLength(60);
});

test("whatever was heard, its record is one that the coach accepts", () => {
  // A fixed seed repeats the same 400 takes on each run.
  let seed = 7;
  const random = () => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed / 2_147_483_647;
  };
  const reliabilities = new Set<string>();
  for (let take = 0; take < 400; take += 1) {
    const features = createFeatureAccumulator();
    // Frames of one odd length add up to many pauses that are just as long and just as odd.
    const frameSec = 0.019 + random() / 500;
    // The fewest frames that reach half a second, plus up to two. Seven frames of voice last at
    // least 0.133 s, enough to end a pause; six could fall short of 0.12.
    const pauseFrames = Math.ceil(0.5 / frameSec) + (take % 3);
    const rounds = 1 + Math.floor(random() * 100);
    let seconds = 0;
    for (let frame = 0; frame < rounds * (pauseFrames + 7); frame += 1) {
      const isVoice = frame % (pauseFrames + 7) < 7;
      features.push(blockOf(isVoice ? VOICE : QUIET), frameSec);
      seconds += frameSec;
    }
    // Puts the observed time within a hair of 0.9 of the clock time, where rounding could make the
    // reliability contradict the durations.
    const record = features.finish(seconds / (0.9 + (random() - 0.5) / 1000));
    reliabilities.add(record.reliability);
    expect(validateAudioFeatures(record).issues).toBeUndefined();
  }
  expect(reliabilities).toContain("measured");
  expect(reliabilities).toContain("partial");
});

test("the floor follows the room, and a voice has to rise above it", () => {
  const isVoice = (...levels: number[]) => {
    const floor = createAdaptiveFloor();
    // `push` works on `floor` rather than `this`, so it can be handed over bare.
    return levels.map(floor.push);
  };
  // The first level is also the minimum, and 10 dB above it is capped at -35. Opening takes 6 dB
  // more, so -29 is just enough.
  expect(isVoice(-29)).toEqual([true]);
  expect(isVoice(-30)).toEqual([false]);
  // In silence the threshold is -50: it opens 6 dB above and closes only there.
  expect(isVoice(-90, -45, -44, -49, -50, -49)).toEqual([false, false, true, true, false, false]);
});

test("levels are read from whole blocks only", () => {
  // Only close, since 32-bit samples can't hold 0.1 exactly.
  expect(measureRmsDbfs(blockOf(-20))).toBeCloseTo(-20);
  expect(measureRmsDbfs(new Float32Array(8))).toBe(-100);
  expect(measureRmsDbfs([])).toBeNull();
  expect(measureRmsDbfs([0.1, Number.NaN])).toBeNull();
  expect([-70, -60, -35, -10, 0].map(dbfsToLevel)).toEqual([0, 0, 0.5, 1, 1]);
});

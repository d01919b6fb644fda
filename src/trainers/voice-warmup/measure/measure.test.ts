/*
 * Checks the voice measures against signals whose answer is known beforehand. Tones, noise and
 * loudness rows are computed here, so no recording is needed and each run sees the same input. The
 * cases go from a frame's pitch through the range and steadiness to the drawn trace and the
 * breathing clock. Many sit just beside a threshold, so a moved limit shows up as a failing row.
 */
import { describe, expect, test } from "vitest";
import { breathingCyclesFor, breathPhaseAt, currentCycleAt } from "./breathing";
import { frameRms } from "./frame-loudness";
import { lagProducts } from "./lag-products";
import { detectPitch, rangeFromPitches } from "./pitch";
import { steadinessFromRms, steadinessPath, tracePoints } from "./steadiness";

/** Strengths of the overtones, from the fundamental up. */
const TIMBRES = {
  tone: [1],
  voice: [1, 0.7, 0.5, 0.45, 0.3, 0.15, 0.1, 0.05],
  "voice whose second overtone is the loudest": [0.5, 1, 0.6, 0.3],
  "voice without its fundamental": [0, 1, 0.8, 0.6, 0.4],
};

/** The same noise on every run, from -1 to 1. */
function noiseSource(seed = 7) {
  // The seed must not be 0, or each next state would be 0 as well.
  let state = seed;
  return () => {
    // The product stays below 2 to the power of 53, so the remainder is exact and the sequence the
    // same everywhere.
    state = (state * 16_807) % 2_147_483_647;
    return state / 1_073_741_823.5 - 1;
  };
}

/**
 * Makes 50 ms of sound, 2400 samples at 48,000 a second. Each overtone is shifted by its own
 * number in radians, so that they don't all start from zero together. An empty overtone list
 * leaves the noise alone.
 */
function frameOf(hertz: number, rate: number, overtones = TIMBRES.tone, noise = 0) {
  const random = noiseSource();
  return Float32Array.from({ length: Math.round(rate * 0.05) }, (_, index) => {
    const angle = (2 * Math.PI * hertz * index) / rate;
    const voice = overtones.reduce((sum, gain, n) => sum + gain * Math.sin((n + 1) * angle + n), 0);
    return 0.1 * voice + noise * random();
  });
}

const repeat = <T>(value: T, count: number): T[] => new Array(count).fill(value);

describe.each([44_100, 48_000])("at %i samples a second", (rate) => {
  describe.each(Object.entries(TIMBRES))("a %s", (_, overtones) => {
    // The noise lies 12 dB under a plain tone. A low one has so flat a peak that noise moves it.
    const offInNoise = overtones.length === 1 ? 1 : 0.5;
    test.each([
      ["in silence", 0, 0.05],
      ["in noise", 0.03, offInNoise],
    ])("has its own pitch %s, low and high", (_, noise, semitones) => {
      const errors = [75, 82.4, 110, 146.8, 220, 329.6, 440, 480].map((hertz) => {
        // A missed pitch counts as 1 Hz, dozens of semitones off, so it lands in the list of
        // errors instead of breaking the logarithm.
        const pitch = detectPitch(frameOf(hertz, rate, overtones, noise), rate) ?? 1;
        return { hertz, off: Math.abs(12 * Math.log2(pitch / hertz)) };
      });
      // Comparing the list with an empty one names each failing frequency at once.
      expect(errors.filter(({ off }) => off > semitones)).toEqual([]);
    });
  });

  test("a glide over two octaves has their range, less its two ends", () => {
    // Each step rises 24 / 100 = 0.24 semitones, from 100 to 400 Hz. The expected 21.6 is 90 such
    // steps, which leaves 5 out at either end.
    const pitches = Array.from({ length: 101 }, (_, step) =>
      detectPitch(frameOf(100 * 4 ** (step / 100), rate, TIMBRES.voice), rate),
    );
    expect(rangeFromPitches(pitches.flatMap((pitch) => pitch ?? []))).toBe(21.6);
  });

  test("a microphone's constant offset changes no pitch", () => {
    const shifted = frameOf(220, rate).map((sample) => sample + 0.4);
    expect(detectPitch(shifted, rate)).toBeCloseTo(220, 0);
  });
});

// The quiet tone has an RMS of 0.0707 · 0.127 ≈ 0.00898, just under the 0.01 where `isVoiced`
// begins. The other rows lack a period, lie too low, or are too short or without a rate to measure
// by.
test.each([
  ["noise", frameOf(0, 48_000, [], 0.3), 48_000],
  ["a tone under the silence", frameOf(220, 48_000).map((sample) => sample * 0.127), 48_000],
  ["a tone under the band", frameOf(65, 48_000), 48_000],
  ["the hum of the mains", frameOf(50, 48_000), 48_000],
  ["an offset alone", repeat(0.25, 2400), 48_000],
  ["63 samples", frameOf(220, 4000).slice(0, 63), 4000],
  ["no sample rate", frameOf(220, 48_000), 0],
])("%s has no pitch", (_, samples, rate) => {
  expect(detectPitch(samples, rate)).toBeNull();
});

// The three cases need workspaces of 4096, 8192 and 1024 values, so the shared one is also
// replaced on the way.
test.each([
  [2400, 686],
  [4096, 1372],
  [512, 115],
])("the spectrum of %i samples gives the sums that multiplying out does", (length, longestLag) => {
  const frame = Float32Array.from({ length }, noiseSource());
  const products = lagProducts(frame, longestLag);
  for (const lag of [1, 96, longestLag]) {
    // A sample past the end counts as 0, which is what the zeros behind the frame do in
    // `lagProducts`.
    const sum = frame.reduce((total, sample, i) => total + sample * (frame[i + lag] ?? 0), 0);
    expect(products[lag]).toBeCloseTo(sum, 8);
  }
});

// Twelve usable pitches are the least that give a range: 69, 501 and NaN don't add to the eleven.
// In the last row 500 and 70 count towards the twelve but are cut as the ends, leaving 110 to 220
// Hz, which is 12 semitones.
test.each([
  [repeat(200, 11), null],
  [[...repeat(200, 11), 69, 501, Number.NaN], null],
  [repeat(200, 12), 0],
  [[500, 220, ...repeat(150, 8), 110, 70], 12],
])("the range of %j is %s", (pitches, range) => {
  expect(rangeFromPitches(pitches)).toBe(range);
});

/**
 * Neighbouring frames lie on opposite sides of 0.1, the given decibels above and below it.
 */
const wavering = (decibels: number) =>
  Array.from({ length: 400 }, (_, index) => 0.1 * 10 ** ((index % 2 ? decibels : -decibels) / 20));

// The nulls differ in cause: 15 frames are too few, five sounds of 4 frames make 20 but no long
// stretch, and 0.009 lies under the silence limit. The 0.002 between breaths is silence too, so
// those gaps don't lower the score.
test.each([
  ["an even hum", repeat(frameRms(frameOf(220, 48_000)), 17), 100],
  ["a hum that slowly swells", Array.from({ length: 200 }, (_, i) => 0.02 * 1.01 ** i), 100],
  ["even hums between breaths", repeat([...repeat(0.1, 20), ...repeat(0.002, 9)], 3).flat(), 100],
  // The moving mean of 13 frames takes up a thirteenth of the swing.
  ["a hum that wavers by 2.5 dB", wavering(2.5), 54],
  ["a hum that wavers by 6 dB", wavering(6), 0],
  ["a hum of 15 frames", repeat(0.1, 15), null],
  ["five short sounds", repeat([...repeat(0.1, 4), 0], 5).flat(), null],
  ["silence", repeat(0.009, 100), null],
])("the steadiness of %s", (_, loudness, percent) => {
  expect(steadinessFromRms(loudness)).toBe(percent);
});

test("the trace keeps to the middle for an even hum, and lies at the bottom in silence", () => {
  // Nineteen frames give three points: two for the hum and one for the silence. The last four
  // frames add none.
  const points = tracePoints([...repeat(0.1, 10), ...repeat(0, 5), ...repeat(0.1, 4)]);
  expect(steadinessPath(points, 30)).toBe("M0.0 40.0 L75.0 40.0 L150.0 78.0");
  // One unit moves the line by 5 from the middle at 40, so 2 gives 30 and -2 gives 50, while 50 is
  // held at the top edge, 2. Across, 30 ends at 150 but 90 ends at 300, not 450.
  expect(steadinessPath([2, -2, 50], 90)).toBe("M0.0 30.0 L150.0 50.0 L300.0 2.0");
  expect(steadinessPath([0], 30)).toBe("M0.0 40.0");
  expect(steadinessPath([], 30)).toBe("");
});

// The columns after the phase are the seconds left, the whole cycles and the current cycle. At 60
// the fifth cycle has begun, yet the current one stays at 4.
test.each([
  [0, "inhale", 4, 0, 1],
  [4, "hold", 4, 0, 1],
  [13.5, "exhale", 0.5, 0, 1],
  [27, "exhale", 1, 1, 2],
  [60, "hold", 4, 4, 4],
])("after %s s the breath is at %s", (seconds, phase, secondsLeft, cycles, current) => {
  expect(breathPhaseAt(seconds)).toEqual({ phase, secondsLeft });
  expect([breathingCyclesFor(seconds), currentCycleAt(seconds)]).toEqual([cycles, current]);
});

import type { AudioFeatures, LowVolume } from "../../api/schemas/speech-metrics";
import { TAKE_MAX_SEC } from "../../api/trainers/trainer-constants";
import {
  createAdaptiveFloor,
  HYSTERESIS_DB,
  measureRmsDbfs,
  SPEECH_PEAK_DBFS,
  SPEECH_RANGE_DB,
} from "./loudness";

const MAX_FRAME_SEC = 0.08;
/** Shorter sounds in a pause, such as a click, don't end it. */
const MIN_VOICE_SEC = 0.12;
const MIN_GAP_MS = 500;
const MAX_LISTED_GAPS = 60;
/** Sums of frames miss a limit by less than this. */
const TOLERANCE = 1e-6;

interface Gap {
  start: number;
  length: number;
}

/** Adds up, frame by frame, how long somebody spoke and where they fell silent in between. */
export function createFeatureAccumulator() {
  const floor = createAdaptiveFloor();
  let observed = 0;
  let audible = 0;
  let isInterrupted = false;

  let hasSpoken = false;
  let voiceLength = 0;
  const gap: Gap = { start: 0, length: 0 };

  let gapCount = 0;
  let gapTotal = 0;
  let longestGap = 0;
  const listedGaps: Gap[] = [];

  function addVoice(seconds: number) {
    audible += seconds;
    voiceLength += seconds;
    if (voiceLength < MIN_VOICE_SEC - TOLERANCE) return;
    if (hasSpoken && gap.length >= MIN_GAP_MS / 1000 - TOLERANCE) countGap();
    hasSpoken = true;
    gap.length = 0;
  }

  function countGap() {
    gapCount += 1;
    gapTotal += gap.length;
    longestGap = Math.max(longestGap, gap.length);
    if (listedGaps.length < MAX_LISTED_GAPS) listedGaps.push({ ...gap });
  }

  function addQuiet(start: number, seconds: number) {
    voiceLength = 0;
    if (!hasSpoken) return;
    if (gap.length === 0) gap.start = start;
    gap.length += seconds;
  }

  function lowVolume(): LowVolume {
    const longest = rounded(longestGap);
    return {
      count: gapCount,
      // With many equal gaps, the rounded sum may exceed what the longest one allows.
      totalDurationSec: Math.min(rounded(gapTotal), rounded(longest * gapCount)),
      longestDurationSec: longest,
      // Rounded inwards, so that no voice is taken for a part of the gap.
      intervals: listedGaps.map(({ start, length }) => ({
        startSec: Math.ceil(start * 1000 - 0.01) / 1000,
        durationSec: Math.floor(length * 1000 + 0.01) / 1000,
      })),
    };
  }

  return {
    push(samples: ArrayLike<number>, seconds: number) {
      const isFrame = seconds > 0 && seconds <= MAX_FRAME_SEC;
      if (!isFrame || observed >= TAKE_MAX_SEC) return;
      const level = measureRmsDbfs(samples);
      if (level === null) return;

      const start = observed;
      const length = Math.min(seconds, TAKE_MAX_SEC - observed);
      observed += length;
      if (floor.push(level)) addVoice(length);
      else addQuiet(start, length);
    },

    /** Nobody knows what was said meanwhile, so a gap under way is not counted. */
    interrupt() {
      isInterrupted = true;
      hasSpoken = false;
      floor.release();
      voiceLength = 0;
      gap.length = 0;
    },

    /** `wallSeconds` is how long it listened by the clock, with or without hearing anything. */
    finish(wallSeconds: number): AudioFeatures {
      const wall = Number.isFinite(wallSeconds) ? wallSeconds : observed;
      // Judged as they are sent: a borderline record has to agree with itself.
      const durations = {
        captureDurationSec: rounded(Math.min(TAKE_MAX_SEC, Math.max(observed, wall))),
        observedDurationSec: rounded(observed),
        audibleDurationSec: rounded(audible),
      };
      const isHeard =
        durations.captureDurationSec >= 1 &&
        durations.audibleDurationSec >= 0.8 &&
        floor.maxDb - floor.minDb >= SPEECH_RANGE_DB &&
        floor.maxDb >= SPEECH_PEAK_DBFS;
      const isPartial =
        isInterrupted || durations.observedDurationSec < 0.9 * durations.captureDurationSec;

      return {
        version: "audio-features-v1",
        source: "local-rms",
        ...durations,
        interrupted: isInterrupted,
        reliability: !isHeard ? "insufficient_signal" : isPartial ? "partial" : "measured",
        thresholdDbfs: floor.threshold,
        hysteresisDb: HYSTERESIS_DB,
        minIntervalMs: MIN_GAP_MS,
        lowVolume: isHeard ? lowVolume() : null,
      };
    },
  };
}

const rounded = (seconds: number) => Math.round(seconds * 1000) / 1000;

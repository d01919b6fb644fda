/*
 * Describes what is known about how a take was spoken: its pace, the marked places of its
 * transcript and the device's own volume measurements. Shapes and ranges are checked field by
 * field; the functions in between then compare the figures of one audio record with each other,
 * because each can be in range while together they are impossible. Those functions are pure and
 * share only `exceeds`, which absorbs rounding. The metrics schema nests the audio and mark
 * schemas, so a fault in either refuses the metrics.
 */
import * as v from "valibot";
import { TAKE_MAX_SEC } from "../trainers/trainer-constants";
import { whole } from "./atoms";

/**
 * The highest offset for both ends of a mark. As `end` must lie after `start`, a mark can start at
 * 19999 at the latest.
 */
const MAX_OFFSET = 20_000;

const takeSeconds = v.pipe(v.number(), v.minValue(0), v.maxValue(TAKE_MAX_SEC));

/**
 * The least duration of 0.5 s is the same limit as the 500 of `minIntervalMs`, and the checks of
 * the sums use it again. Change them together.
 */
const lowVolumeIntervalSchema = v.object({
  startSec: takeSeconds,
  durationSec: v.pipe(v.number(), v.minValue(0.5), v.maxValue(TAKE_MAX_SEC)),
});

/**
 * 360 places of at least 0.5 s would fill 180 s, so the count can't run out within a take of that
 * length.
 */
const lowVolumeSchema = v.object({
  count: whole(0, 360),
  totalDurationSec: takeSeconds,
  longestDurationSec: takeSeconds,
  /** The first 60 only, while `count` and the sums cover them all. */
  intervals: v.optional(v.pipe(v.array(lowVolumeIntervalSchema), v.maxLength(60))),
});

const audioFeaturesShape = v.object({
  version: v.literal("audio-features-v1"),
  source: v.literal("local-rms"),
  captureDurationSec: takeSeconds,
  observedDurationSec: takeSeconds,
  audibleDurationSec: takeSeconds,
  interrupted: v.boolean(),
  reliability: v.picklist(["measured", "partial", "insufficient_signal"]),
  thresholdDbfs: v.pipe(v.number(), v.minValue(-50), v.maxValue(-35)),
  hysteresisDb: v.literal(6),
  minIntervalMs: v.literal(500),
  /** Null when too little was heard to speak of quiet places. */
  lowVolume: v.nullable(lowVolumeSchema),
});

export type LowVolumeInterval = v.InferOutput<typeof lowVolumeIntervalSchema>;
export type LowVolume = v.InferOutput<typeof lowVolumeSchema>;
/** What the device itself measured while a take was recorded. All durations in seconds. */
export type AudioFeatures = v.InferOutput<typeof audioFeaturesShape>;

// The figures are rounded to thousandths, which binary fractions don't hit exactly.
const exceeds = (value: number, limit: number, tolerance = 0) => value - limit > tolerance + 1e-9;

/**
 * Audible time must fit into observed time, and observed time into the capture, each with 0.001 s
 * to spare. For a capture of 10 s, 10.001 observed passes and 10.002 doesn't.
 */
function coversCapture(features: AudioFeatures): boolean {
  const { captureDurationSec: capture, observedDurationSec: observed } = features;
  return (
    !exceeds(observed, capture, 0.001) && !exceeds(features.audibleDurationSec, observed, 0.001)
  );
}

/**
 * Only a record that calls itself "measured" has to prove it: no interruption, at least 1 s
 * captured, nine tenths of it observed and 0.8 s audible. Of 10 s, 9 observed are enough and 8.99
 * are not.
 */
function isMeasuredEnough(features: AudioFeatures): boolean {
  if (features.reliability !== "measured") return true;
  const { captureDurationSec: capture, observedDurationSec: observed } = features;
  return (
    !features.interrupted &&
    capture >= 1 &&
    !exceeds(0.9 * capture, observed) &&
    features.audibleDurationSec >= 0.8
  );
}

/**
 * `lowVolume` is null exactly when the signal was insufficient. So a count of 0 means that the
 * take was heard and had no quiet place.
 */
const saysWhetherHeard = (features: AudioFeatures) =>
  (features.lowVolume === null) === (features.reliability === "insufficient_signal");

/**
 * Asks whether a count, a longest place and a total can belong together. With 2 places, the
 * longest of 0.6 s, the total can't be above 1.2 s, and not below 1.1 s, because the other place
 * lasts at least 0.5 s. With 1 place, total and longest must agree but for rounding.
 */
function hasPossibleSums({ lowVolume, ...features }: AudioFeatures): boolean {
  if (!lowVolume) return true;
  const { count, totalDurationSec: total, longestDurationSec: longest } = lowVolume;
  const { audibleDurationSec: audible, observedDurationSec: observed } = features;
  // Quiet and audible time exclude each other, so their sum must fit into what was observed: 5 s
  // quiet and 6 s audible are too much for 10 s.
  if (audible < 0.8 || exceeds(total + audible, observed, 0.002)) return false;
  // Has to come before the rules below, which would refuse a longest place of 0 s.
  if (count === 0) return total === 0 && longest === 0;
  return (
    longest >= 0.5 &&
    longest <= total &&
    !exceeds(total, longest * count, 0.002) &&
    !exceeds(count * 0.5, total, 0.001) &&
    !exceeds(longest + (count - 1) * 0.5, total, 0.002)
  );
}

/**
 * Walks through the listed places once, in time order, and carries the end of the last one along.
 * A record without a list passes.
 */
function hasPossiblePositions({ lowVolume, captureDurationSec }: AudioFeatures): boolean {
  if (!lowVolume?.intervals) return true;
  let previousEnd = 0;
  let sum = 0;
  for (const { startSec, durationSec } of lowVolume.intervals) {
    const end = startSec + durationSec;
    // Refuses overlaps and unsorted lists alike. A place may start right where the last one ended,
    // and 0.002 s earlier at most.
    if (exceeds(previousEnd, startSec, 0.002)) return false;
    if (exceeds(end, captureDurationSec, 0.002)) return false;
    if (exceeds(durationSec, lowVolume.longestDurationSec, 0.002)) return false;
    previousEnd = end;
    sum += durationSec;
  }
  // The list may be shorter than `count`, as it is cut off at 60. So its length and its sum only
  // have an upper limit here and need not reach the totals.
  return (
    lowVolume.intervals.length <= lowVolume.count &&
    !exceeds(sum, lowVolume.totalDurationSec, 0.002)
  );
}

/**
 * The checks run only if all fields have the right types, which is why they can read them without
 * guards. A failed check doesn't stop the next, so one record can collect several messages.
 */
export const audioFeaturesSchema = v.pipe(
  audioFeaturesShape,
  v.check(coversCapture, "Invalid capture coverage"),
  v.check(isMeasuredEnough, "Insufficient measurement coverage"),
  v.check(saysWhetherHeard, "Missing signal cannot report zero intervals"),
  v.check(hasPossibleSums, "Invalid low-volume intervals"),
  v.check(hasPossiblePositions, "Invalid low-volume positions"),
);

/** `output` holds the record when `success` is true, `issues` everything wrong with it otherwise. */
export const validateAudioFeatures = (record: unknown) => v.safeParse(audioFeaturesSchema, record);

/**
 * Both the type and the picklist of `speechMarkSchema` come from this list, so a new kind is added
 * here alone.
 */
export const SPEECH_MARK_KINDS = [
  "strong",
  "hesitation",
  "filler",
  "repeat",
  "profanity",
  "hedge",
  "intro",
  "apology",
  "colloquial",
] as const;
export type SpeechMarkKind = (typeof SPEECH_MARK_KINDS)[number];

/** What makes a place strong: the speaker's view, a reason for it, a figure with what it counts … */
const STRONG_SUBTYPES = ["position", "reason", "example", "number", "order", "conclusion"] as const;
export type StrongSubtype = (typeof STRONG_SUBTYPES)[number];

/**
 * The checks need both ends and the kind, so they sit on the object rather than on its fields. A
 * strong mark may do without a subtype; a mark of another kind must not have one.
 */
export const speechMarkSchema = v.pipe(
  v.object({
    kind: v.picklist(SPEECH_MARK_KINDS),
    subtype: v.optional(v.picklist(STRONG_SUBTYPES)),
    start: whole(0, MAX_OFFSET),
    end: whole(1, MAX_OFFSET),
    source: v.picklist(["lexicon", "model"]),
  }),
  v.check((mark) => mark.end > mark.start, "Empty speech mark"),
  v.check(
    (mark) => mark.subtype === undefined || mark.kind === "strong",
    "Only strong marks have a subtype",
  ),
);

/** A marked stretch of the transcript from `start` to just before `end`; it may lie beyond its end. */
export type SpeechMark = v.InferOutput<typeof speechMarkSchema>;

/**
 * A duration of 0 is refused, while 0 words and a pace of 0 are fine. The optional fields may be
 * missing, but once there they must be valid, or the metrics fail as a whole.
 */
export const speechMetricsSchema = v.object({
  wordCount: v.pipe(v.number(), v.integer(), v.minValue(0)),
  durationSec: v.pipe(v.number(), v.gtValue(0), v.maxValue(TAKE_MAX_SEC)),
  wordsPerMinute: v.pipe(v.number(), v.finite(), v.minValue(0)),
  paceSource: v.literal("transcript_recording_duration"),
  audioFeatures: v.optional(audioFeaturesSchema),
  marksVersion: v.optional(v.literal("speech-marks-v1")),
  marks: v.optional(v.pipe(v.array(speechMarkSchema), v.maxLength(300))),
});

export type SpeechMetrics = v.InferOutput<typeof speechMetricsSchema>;

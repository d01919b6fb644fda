import * as v from "valibot";

/** In words, it is «по минуте» and «3 минуты» in many places. As many breaths as fit in are taken. */
export const VOICE_STEP_SECONDS = 60;
/** Seconds of each phase, in the order of a breath. */
export const BREATH_PATTERN = { inhale: 4, hold: 4, exhale: 6 } as const;
/** "4-4-6" */
export const BREATH_RHYTHM = Object.values(BREATH_PATTERN).join("-");
export const BREATH_CYCLE_SECONDS =
  BREATH_PATTERN.inhale + BREATH_PATTERN.hold + BREATH_PATTERN.exhale;
export const VOICE_ELAPSED_MAX_SEC = 3 * VOICE_STEP_SECONDS;
export const VOICE_HISTORY_MAX = 30;
const VOICE_RANGE_MAX = 36;
export const VOICE_WARMUP_START_PARAM = "voice_warmup";
/** Tells a warm-up from the other rounds of a history. */
export const VOICE_WARMUP_TOPIC_ID = "voice_warmup";

const count = v.pipe(v.number(), v.integer(), v.minValue(0));
const textUpTo = (length: number) => v.pipe(v.string(), v.minLength(1), v.maxLength(length));

/** Null is "not measured"; 0 is a measurement. */
const measures = {
  rangeSemitones: v.nullable(v.pipe(v.number(), v.minValue(0), v.maxValue(VOICE_RANGE_MAX))),
  steadinessPercent: v.nullable(v.pipe(count, v.maxValue(100))),
  breathingCycles: count,
};

const day = v.object({
  dayKey: v.pipe(v.string(), v.regex(/^\d{4}-\d{2}-\d{2}$/)),
  ...measures,
  completedAt: v.string(),
});

export const voiceWarmupStateSchema = v.object({
  today: v.nullable(day),
  yesterday: v.nullable(day),
  streakDays: count,
  tip: v.nullable(v.object({ id: textUpTo(40), text: textUpTo(400) })),
  history: v.nullable(v.pipe(v.array(day), v.maxLength(VOICE_HISTORY_MAX))),
  /** Starts of a day. Absent where they have no limit. */
  launch: v.optional(v.object({ daily: count, remaining: count })),
});

export const voiceWarmupSubmissionSchema = v.object({
  ...measures,
  elapsedSec: v.pipe(count, v.maxValue(VOICE_ELAPSED_MAX_SEC)),
  resonanceId: v.optional(textUpTo(40)),
});

export type VoiceWarmupDay = v.InferOutput<typeof day>;
export type VoiceWarmupState = v.InferOutput<typeof voiceWarmupStateSchema>;
export type VoiceWarmupTip = NonNullable<VoiceWarmupState["tip"]>;
export type VoiceWarmupLaunch = NonNullable<VoiceWarmupState["launch"]>;
export type VoiceWarmupSubmission = v.InferOutput<typeof voiceWarmupSubmissionSchema>;

/** A warm-up without a whole breath and without a measure is not saved. */
export const hasWarmupResult = (cycles: number, range: number | null, steadiness: number | null) =>
  cycles > 0 || range !== null || steadiness !== null;

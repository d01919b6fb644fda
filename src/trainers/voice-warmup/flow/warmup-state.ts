/*
 * Reads the personal bests and the day's limit out of the server's state.
 */
import type { VoiceWarmupState } from "../../../api/schemas/voice-warmup";

export interface VoiceRecords {
  steadiness: number | null;
  range: number | null;
}

/** The best of each measure among the days that the server told of. */
export function voiceRecords(state: VoiceWarmupState | null): VoiceRecords {
  // A day listed twice does no harm to a maximum.
  const days = [...(state?.history ?? []), state?.today, state?.yesterday];
  const best = (measure: "steadinessPercent" | "rangeSemitones") => {
    // Missing measures drop out, but a 0 counts. With none left the answer is null, not the
    // -Infinity of an empty `Math.max`.
    const values = days.flatMap((day) => day?.[measure] ?? []);
    return values.length > 0 ? Math.max(...values) : null;
  };
  return { steadiness: best("steadinessPercent"), range: best("rangeSemitones") };
}

/**
 * Unknown isn't reached: a null state or missing launch gives false.
 */
export const isDayLimitReached = (state: VoiceWarmupState | null) => state?.launch?.remaining === 0;

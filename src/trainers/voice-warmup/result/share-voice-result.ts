/*
 * Turns a day into a caption and a link, passes them to the share card and reports the outcome as
 * a state for the button. Telemetry brackets the call: one event before it, one after a share that
 * went through.
 */
import { VOICE_WARMUP_START_PARAM, type VoiceWarmupState } from "../../../api/schemas/voice-warmup";
import { track } from "../../../core/telemetry/queue";
import { shareProgressCard } from "../../../results/share/share-progress-card";
import {
  formatDecimal,
  semitoneWord,
  type VoiceShareState,
} from "../../../results/voice-warmup-words";
import { shareUrlForStartParam } from "../../../ui/share/share-links";

/** Null when nothing came of it that the result should show. */
export async function shareVoiceResult({
  today,
  streakDays,
}: VoiceWarmupState): Promise<VoiceShareState | null> {
  // Stands before the tracking, so a summary without a day counts no opened share.
  if (!today) return null;
  track("share_open", { kind: "progress" });
  // Tested against null, not for falsiness: a range of 0 is a measured one and is named in the
  // caption.
  const caption =
    today.rangeSemitones === null
      ? `Разминка голоса в Sanvel: ${streakDays} дн. подряд.`
      : `Мой голосовой диапазон сегодня: ${formatDecimal(today.rangeSemitones)} ${semitoneWord(today.rangeSemitones)}. Разминка в Sanvel.`;
  const url = shareUrlForStartParam(VOICE_WARMUP_START_PARAM);

  const outcome = await shareProgressCard({ caption, url });
  if (outcome === "cancelled") return null;
  // A failed share is returned for the view to show, but isn't counted as sent.
  if (outcome !== "failed") track("share_sent", { kind: "progress" });
  return outcome;
}

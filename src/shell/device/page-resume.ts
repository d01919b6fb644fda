/*
 * Reports once per page load why a reloaded page started, and returns a notice if a recording was
 * cut shortly before. Later calls return null and touch neither telemetry nor storage. The stored
 * mark is cleared on its first reading, so the next load doesn't repeat the notice.
 */
import { readStoredText, writeStoredText } from "../../core/storage";
import { track } from "../../core/telemetry/queue";
import { RECORDING_CUT_KEY } from "../../ui/resume/recording-cut";
import type { ResumePlatform } from "../../ui/resume/warm-resume";

const RECORDING_CUT_LASTS_MS = 30 * 60 * 1000;
const RECORDING_CUT_NOTICE = "Запись прервалась, пока приложение было свёрнуто. Запишите ещё раз.";

let wasNoted = false;

/** Tells the statistics why the page started anew, and the person what that has cost them. */
export function notePageInteractive(
  wasReloaded: boolean,
  platform: () => ResumePlatform,
): string | null {
  if (wasNoted) return null;
  wasNoted = true;
  const reason = startReason(wasReloaded);
  if (reason) {
    track("app_resume", { reason, ms: Math.round(performance.now()), platform: platform() });
  }
  return takeRecordingCut() ? RECORDING_CUT_NOTICE : null;
}

function startReason(wasReloaded: boolean) {
  if (wasReloaded) return "reload_process_killed";
  const [entry] = performance.getEntriesByType("navigation") as PerformanceNavigationTiming[];
  return entry?.type === "reload" ? "reload_explicit" : null;
}

function takeRecordingCut(): boolean {
  const cutAt = readStoredText(RECORDING_CUT_KEY);
  if (!cutAt) return false;
  // Cleared before its age is judged, so a mark that is too old goes as well.
  writeStoredText(RECORDING_CUT_KEY, null);
  const age = Date.now() - Number(cutAt);
  // A mark from the future gives a negative age and text that is no number gives NaN; both fail.
  return age >= 0 && age <= RECORDING_CUT_LASTS_MS;
}

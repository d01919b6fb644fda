import { isMicBusy } from "../../core/bridge/mic-busy";
import { track } from "../../core/telemetry/queue";
import { clearRecordingCut, markRecordingCut } from "./recording-cut";

/** For the statistics; the browser counts as the messenger. */
export type ResumePlatform = "native" | "telegram";

let stopCurrent = () => {};

/** Notices when the app comes back to the front, and a recording that may not survive the trip. */
export function startWarmResumeWatcher(platform: () => ResumePlatform): () => void {
  stopCurrent();
  let hiddenAt: number | null = null;

  function look() {
    if (document.hidden) {
      hiddenAt ??= performance.now();
      if (isMicBusy()) markRecordingCut();
    } else if (hiddenAt !== null) {
      const awaySeconds = Math.round((performance.now() - hiddenAt) / 1000);
      hiddenAt = null;
      clearRecordingCut();
      reportReturn(awaySeconds, platform);
    }
  }

  function stop() {
    window.removeEventListener("visibilitychange", look, true);
    window.removeEventListener("pagehide", look, true);
    if (stopCurrent === stop) stopCurrent = () => {};
  }

  window.addEventListener("visibilitychange", look, true);
  window.addEventListener("pagehide", look, true);
  stopCurrent = stop;
  return stop;
}

/** The second frame is the first that surely shows the page as it is now. */
function reportReturn(awaySeconds: number, platform: () => ResumePlatform) {
  const returnedAt = performance.now();
  requestAnimationFrame(() =>
    requestAnimationFrame(() =>
      track("app_resume", {
        reason: "warm",
        ms: Math.round(performance.now() - returnedAt),
        platform: platform(),
        away_s: awaySeconds,
      }),
    ),
  );
}

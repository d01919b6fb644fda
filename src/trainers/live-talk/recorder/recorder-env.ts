import { onPageLeft } from "../../../core/util/on-page-left";
import { pickRecorderFormat } from "../../../voice/mic/audio";
import { micCaptureSupported } from "../../../voice/mic/mic-session";

/** What a long recording needs of the page; a test has one of its own. */
export interface LiveRecorderEnv {
  openMicrophone(): Promise<MediaStream>;
  createRecorder(stream: MediaStream): MediaRecorder;
  /** Milliseconds of a clock that never goes back. */
  now(): number;
  setTimer(act: () => void, ms: number): number;
  clearTimer(timer: number): void;
  /** Calls when the page is hidden or left. Returns the way to stop. */
  onLeave(call: () => void): () => void;
}

export const defaultLiveRecorderEnv: LiveRecorderEnv = {
  /** Its own: the stream that the trainers share goes with whatever screen releases it. */
  async openMicrophone() {
    if (!micCaptureSupported()) throw new Error("UNSUPPORTED");
    return navigator.mediaDevices.getUserMedia({ audio: true });
  },
  createRecorder(stream) {
    const { mimeType } = pickRecorderFormat();
    return new MediaRecorder(stream, mimeType ? { mimeType } : undefined);
  },
  now: () => globalThis.performance?.now() ?? Date.now(),
  setTimer: (act, ms) => window.setTimeout(act, ms),
  clearTimer: (timer) => window.clearTimeout(timer),
  onLeave(call) {
    // The page may have gone while the microphone was being asked for.
    if (document.hidden) queueMicrotask(call);
    return onPageLeft(call);
  },
};

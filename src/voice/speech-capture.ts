/*
 * Gives a capture whose calls do nothing; `finish` returns null whatever the stream holds.
 */
import type { AudioFeatures } from "../api/schemas/speech-metrics";

export interface SpeechCapture {
  start(): void;
  pause(): void;
  finish(): AudioFeatures | null;
  cancel(): void;
}

export function createSpeechCapture(_stream: MediaStream): SpeechCapture {
  return { start() {}, pause() {}, finish: () => null, cancel() {} };
}

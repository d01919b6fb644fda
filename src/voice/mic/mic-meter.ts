import { createAudioContextSafe, createLiveLevel, type LiveLevel } from "../measure/live-level";
import { acquireMicStream, hasLiveMicStream } from "./mic-session";

/**
 * Follows the loudness of the open microphone, from 0 to 1. Only listens in: it never opens one, and
 * where nothing can be measured `onReady` is never called. Returns the way to stop.
 */
export function meterMicrophone(onReady: (level: () => number) => void): () => void {
  if (!hasLiveMicStream()) return () => {};
  let hasEnded = false;
  let context: AudioContext | null = null;
  let meter: LiveLevel | null = null;

  acquireMicStream().then(
    (stream) => {
      if (hasEnded) return;
      context = createAudioContextSafe();
      meter = context && createLiveLevel(context, stream);
      if (!meter) return;
      context?.resume().catch(() => {});
      onReady(meter.level);
    },
    () => {
      // Released meanwhile: the take has ended.
    },
  );

  return () => {
    hasEnded = true;
    meter?.dispose();
    context?.close().catch(() => {});
  };
}

import { clamp } from "../../../core/util/clamp";
import { createAudioContextSafe } from "../../../voice/measure/live-level";

const FRAME_MS = 50;
const FRAME_SECONDS = 0.05;
const ANALYSER_SIZE = 4096;
const SHORTEST_FRAME = 512;
const RESUME_RETRY_MS = 1000;
const STALL_MS = 1500;

/**
 * Hands out the stream's latest sound twenty times a second, until the function that it returns is
 * called. The samples are overwritten by the next frame: nothing of the sound is kept.
 */
export function startAudioFrameTap(
  stream: MediaStream,
  onFrame: (samples: Float32Array, sampleRate: number) => void,
  onStall: () => void,
  createContext = createAudioContextSafe,
  frameMs = FRAME_MS,
): () => void {
  const context = createContext();
  if (!context) return () => {};
  const close = () => void context.close().catch(() => {});

  let source: MediaStreamAudioSourceNode;
  try {
    source = context.createMediaStreamSource(stream);
  } catch (error) {
    close();
    throw error;
  }
  const analyser = context.createAnalyser();
  analyser.fftSize = ANALYSER_SIZE;
  source.connect(analyser);

  const samples = new Float32Array(ANALYSER_SIZE);
  const tracks = stream.getAudioTracks();
  let readAt = Date.now();
  let resumedAt = 0;
  let isStalled = false;
  let isStopped = false;

  const resume = () => {
    resumedAt = Date.now();
    context.resume().catch(() => {});
  };
  // Phones suspend a context for a call or a notice, and some let only a press wake it.
  const wake = () => {
    if (context.state !== "running" && context.state !== "closed") resume();
  };
  const stall = () => {
    if (isStalled) return;
    isStalled = true;
    onStall();
  };

  const timer = setInterval(() => {
    if (Date.now() - readAt >= STALL_MS) stall();
    if (isStopped) return;
    if (context.state !== "running") {
      if (Date.now() - resumedAt >= RESUME_RETRY_MS) resume();
      return;
    }
    try {
      analyser.getFloatTimeDomainData(samples);
    } catch {
      return;
    }
    readAt = Date.now();
    if (!tracks.some((track) => track.readyState === "ended" || track.muted)) isStalled = false;
    const { sampleRate } = context;
    const length = clamp(Math.round(sampleRate * FRAME_SECONDS), SHORTEST_FRAME, ANALYSER_SIZE);
    onFrame(samples.subarray(ANALYSER_SIZE - length), sampleRate);
  }, frameMs);

  const listening = new AbortController();
  const { signal } = listening;
  resume();
  context.addEventListener("statechange", wake, { signal });
  document.addEventListener("pointerdown", wake, { capture: true, signal });
  for (const track of tracks) {
    track.addEventListener("ended", stall, { signal });
    track.addEventListener("mute", stall, { signal });
  }
  // Told once the caller has the means to stop this tap.
  queueMicrotask(() => {
    if (!isStopped && tracks.some((track) => track.readyState === "ended")) stall();
  });

  return () => {
    isStopped = true;
    clearInterval(timer);
    listening.abort();
    try {
      source.disconnect();
      analyser.disconnect();
    } catch {
      // A context that the platform has closed has let go of them already.
    }
    close();
  };
}

import { detectPitch } from "../../src/trainers/voice-warmup/measure/pitch";

const SAMPLE_RATE = 48_000;

/** The mean cost of a frame's pitch in milliseconds, the first frames of a page included. */
export function measurePitch(frames: number): number {
  const frame = Float32Array.from({ length: SAMPLE_RATE / 20 }, (_, index) => {
    const angle = (2 * Math.PI * 140 * index) / SAMPLE_RATE;
    return 0.2 * Math.sin(angle) + 0.1 * Math.sin(2 * angle);
  });
  const start = performance.now();
  for (let count = 0; count < frames; count += 1) {
    if (detectPitch(frame, SAMPLE_RATE) === null) throw new Error("A frame had no pitch.");
  }
  return (performance.now() - start) / frames;
}

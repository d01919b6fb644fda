import { waveFile } from "../../voice/play/wave-file";

const RATE_HZ = 8000;

/** A sound file to try a player with: a hum that swells and fades like syllables. */
export function hum(seconds: number): Blob {
  const samples = Float32Array.from({ length: seconds * RATE_HZ }, (_, index) => {
    const time = index / RATE_HZ;
    return 0.3 * Math.sin(time * 1400) * Math.sin(time * 5) * Math.sin(time * 1.3 + 1);
  });
  return waveFile(samples, RATE_HZ);
}

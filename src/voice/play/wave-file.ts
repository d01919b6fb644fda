import { clamp } from "../../core/util/clamp";

/** One channel of samples, each from -1 to 1, as a file that every browser plays and seeks in. */
export function waveFile(sound: Float32Array, sampleRate: number): Blob {
  const samples = Int16Array.from(sound, (one) => clamp(one, -1, 1) * 0x7fff);
  const parts = [
    "RIFF",
    Uint32Array.of(36 + samples.byteLength),
    "WAVEfmt ",
    Uint32Array.of(16), // the size of the next three lines
    Uint16Array.of(1, 1), // plain numbers, one channel
    Uint32Array.of(sampleRate, sampleRate * 2), // samples and bytes in a second
    Uint16Array.of(2, 16), // bytes and bits in a sample
    "data",
    Uint32Array.of(samples.byteLength),
    samples,
  ];
  return new Blob(parts, { type: "audio/wav" });
}

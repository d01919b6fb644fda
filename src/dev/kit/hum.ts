const RATE_HZ = 8000;

/** A sound file to try a player with: a hum that swells and fades like syllables. */
export function hum(seconds: number): Blob {
  const samples = Uint8Array.from({ length: seconds * RATE_HZ }, (_, index) => {
    const time = index / RATE_HZ;
    return 128 + 40 * Math.sin(time * 1400) * Math.sin(time * 5) * Math.sin(time * 1.3 + 1);
  });
  const words = (...values: number[]) => Uint32Array.from(values);
  // One channel of plain 8-bit samples.
  const format = words(16, 0x1_0001, RATE_HZ, RATE_HZ, 0x8_0001);
  const size = samples.length;
  const parts = ["RIFF", words(36 + size), "WAVEfmt ", format, "data", words(size), samples];
  return new Blob(parts, { type: "audio/wav" });
}

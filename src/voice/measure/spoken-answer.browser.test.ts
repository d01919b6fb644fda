/*
 * Builds a short sound in memory and checks in a browser both what its loudness curve says and how
 * its playback ends. The same sound serves both tests, so the expected levels follow from its
 * length and its silent first third. Playback is then followed through its natural end, a call-off
 * at three different moments, and data that is no sound.
 */
import { beforeAll, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { decodeLevelEnvelope, levelAt, playBase64Mp3 } from "./spoken-answer";

/** Players know a sound by its content, so that a plain wav does for an answer. */
function answer(samples: number[], sampleRate = 8000): string {
  // A 44-byte header, then mono samples of two bytes each: the 2,400 samples of ANSWER make 4,844
  // bytes.
  const file = new DataView(new ArrayBuffer(44 + samples.length * 2));
  const write = (at: number, text: string) =>
    [...text].forEach((letter, index) => {
      file.setUint8(at + index, letter.charCodeAt(0));
    });
  write(0, "RIFF");
  // RIFF counts what follows this field, so the first eight bytes are left out.
  file.setUint32(4, file.byteLength - 8, true);
  write(8, "WAVEfmt ");
  file.setUint32(16, 16, true);
  file.setUint16(20, 1, true);
  file.setUint16(22, 1, true);
  file.setUint32(24, sampleRate, true);
  file.setUint32(28, sampleRate * 2, true);
  file.setUint16(32, 2, true);
  file.setUint16(34, 16, true);
  write(36, "data");
  file.setUint32(40, samples.length * 2, true);
  for (const [index, sample] of samples.entries()) {
    // Samples run from -1 to 1; beyond that the 16-bit value would wrap around.
    file.setInt16(44 + index * 2, sample * 32_767, true);
  }
  return btoa(String.fromCharCode(...new Uint8Array(file.buffer)));
}

/** A tenth of a second of silence, then two of a tone at about -23 dBFS. */
const ANSWER = answer(
  Array.from({ length: 2400 }, (_, index) => (index < 800 ? 0 : 0.1 * Math.sin(index))),
);

// Browsers may refuse to play sound before the page has been touched.
beforeAll(() => userEvent.click(document.body));

test("a figure moves with the loudness of the answer", async () => {
  const envelope = await decodeLevelEnvelope(ANSWER);
  if (!envelope) throw new Error("not decoded");
  // Decoding resamples 0.3 seconds to 44,100 Hz: 13,230 samples in windows of 1,470 make nine
  // levels.
  expect(envelope.levels).toHaveLength(9);
  expect(levelAt(envelope, 0.05)).toBe(0);
  expect(levelAt(envelope, 0.2)).toBeCloseTo(0.74, 1);
  // Before the start, after the end and without a time there is no window, and the level falls
  // back to 0.
  expect([-1, 5, Number.NaN].map((seconds) => levelAt(envelope, seconds))).toEqual([0, 0, 0]);
  expect(await decodeLevelEnvelope("not a sound")).toBeNull();
});

test("an answer plays to its end, or until it is called off", async () => {
  const onStart = vi.fn();
  await playBase64Mp3(ANSWER, new AbortController().signal, onStart);
  // The mock keeps the element itself, so this reads its state after the promise has resolved.
  expect(onStart.mock.lastCall?.[0].ended).toBe(true);

  const caller = new AbortController();
  // Called off while it plays: the abort settles the promise, not the end of the sound.
  await playBase64Mp3(ANSWER, caller.signal, () => caller.abort());
  onStart.mockClear();
  await playBase64Mp3(ANSWER, caller.signal, onStart);
  expect(onStart).not.toHaveBeenCalled();
  const early = new AbortController();
  // Called off before play() has settled: the call must still resolve, although the stopped player
  // may reject.
  const call = playBase64Mp3(ANSWER, early.signal, onStart);
  early.abort();
  await call;
  expect(onStart).not.toHaveBeenCalled();

  await expect(playBase64Mp3("AAAA", new AbortController().signal, onStart)).rejects.toThrow();
});

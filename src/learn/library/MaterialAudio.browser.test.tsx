/*
 * Checks in a real browser that MaterialAudio keeps its place through stalls, errors and a change
 * of address. The sound is a WAV file built in memory, so the audio element really loads and plays
 * it. The steps build on each other: the second error counts as a new one only because the sound
 * has become playable again after the first.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import type { KnowledgeItem } from "../../api/learn/knowledge";
import { MaterialAudio } from "./MaterialAudio";

/** So many seconds of silence. */
function silence(seconds: number): string {
  const rate = 8000;
  // One byte per sample, so 30 seconds take 240000 bytes, or 240044 with the header.
  const size = rate * seconds;
  const bytes = new DataView(new ArrayBuffer(44 + size));
  const text = (at: number, letters: string) =>
    new Uint8Array(bytes.buffer).set(new TextEncoder().encode(letters), at);
  text(0, "RIFF");
  // The size field leaves out the first 8 bytes: 44 - 8 = 36, plus the samples.
  bytes.setUint32(4, 36 + size, true);
  text(8, "WAVEfmt ");
  bytes.setUint32(16, 16, true);
  bytes.setUint16(20, 1, true);
  bytes.setUint16(22, 1, true);
  bytes.setUint32(24, rate, true);
  bytes.setUint32(28, rate, true);
  bytes.setUint16(32, 1, true);
  bytes.setUint16(34, 8, true);
  text(36, "data");
  bytes.setUint32(40, size, true);
  // Samples of 8 bits are unsigned in WAV, so silence is the middle value 128, not 0.
  new Uint8Array(bytes.buffer, 44).fill(128);
  return URL.createObjectURL(new Blob([bytes.buffer], { type: "audio/wav" }));
}

const audio = () => document.querySelector("audio") as HTMLAudioElement;
const readySec = async () => {
  await vi.waitFor(() => expect(audio().readyState).toBeGreaterThan(2));
  return audio().currentTime;
};

test("a podcast goes on when its download stalls, and from its place when its address is new", async () => {
  const material = { id: "1", title: "Пауза" } as KnowledgeItem;
  const [first, second] = [silence(30), silence(30)];
  const loadMedia = vi.fn().mockResolvedValue({ mediaUrl: first });
  const draw = (src: string) => (
    <MaterialAudio {...{ material, src, loadMedia }} onPlay={() => {}} onEnded={() => {}} />
  );
  const screen = await render(draw(first));
  await readySec();
  audio().currentTime = 12;
  await readySec();

  // Enough data has arrived to go on playing, so a stall must not ask for a new address.
  audio().dispatchEvent(new Event("stalled"));
  expect(loadMedia).not.toHaveBeenCalled();
  expect(audio().currentTime).toBe(12);

  // The same address comes back here, so the existing element has to be loaded again.
  const load = vi.spyOn(audio(), "load");
  audio().dispatchEvent(new Event("error"));
  await vi.waitFor(() => expect(load).toHaveBeenCalledOnce());
  await vi.waitFor(() => expect(audio().currentTime).toBe(12));

  loadMedia.mockResolvedValue({ mediaUrl: second });
  await screen.getByRole("button", { name: "Слушать" }).click();
  await screen.getByRole("button", { name: "Пауза" }).click();
  const heardSec = await readySec();
  audio().dispatchEvent(new Event("error"));
  await vi.waitFor(() => expect(loadMedia).toHaveBeenCalledTimes(2));
  await screen.rerender(draw(second));
  await vi.waitFor(() => expect(audio().currentTime).toBeCloseTo(heardSec, 1));
});

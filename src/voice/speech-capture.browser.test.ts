/*
 * Runs the speech capture and the microphone check in a real browser, on a stream made from an
 * oscillator instead of a device. The tests work in real time: they start listening, let a moment
 * pass, change the loudness or disturb the page, and then look at the result. The pauses are
 * therefore part of what is tested.
 */
import { beforeAll, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { runMicCheck } from "./mic-check";
import { createSpeechCapture } from "./speech-capture";

/** Before the first touch a page may not listen to itself. */
beforeAll(() => userEvent.click(document.body));

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** A microphone that hears a tone from now on, as loud as it is told. */
function openTone() {
  // The gain starts at 0, so the stream is live but silent until `play` raises it; the oscillator
  // itself runs from the start.
  const context = new AudioContext();
  const tone = new OscillatorNode(context);
  const loudness = new GainNode(context, { gain: 0 });
  const microphone = new MediaStreamAudioDestinationNode(context);
  tone.connect(loudness).connect(microphone);
  tone.start();
  return {
    stream: microphone.stream,
    play: (gain: number) => {
      loudness.gain.value = gain;
    },
  };
}

/** As a page does that draws something large. */
function blockPage(ms: number) {
  const end = performance.now() + ms;
  // Spinning keeps the main thread busy, so timers and messages of the page wait until it ends. An
  // awaited pause would let them through.
  while (performance.now() < end);
}

test("a page that stutters hears the whole take", async () => {
  const { stream, play } = openTone();
  const capture = createSpeechCapture(stream);
  capture.start();
  await pause(300);
  play(0.2);
  // Six rounds of 150 ms blocked and 50 ms free give at least 1.2 seconds of tone, hence the bound
  // of one second below. Counting the free parts alone would give about 0.3.
  for (let round = 0; round < 6; round += 1) {
    blockPage(150);
    await pause(50);
  }
  // The microphone is given back before anybody asks for the figures.
  for (const track of stream.getTracks()) track.stop();
  await pause(100);

  const features = capture.finish();
  expect(features).toMatchObject({ reliability: "measured", interrupted: false });
  expect(features?.audibleDurationSec).toBeGreaterThan(1);
  // Asking twice has to give the very same object, not a second calculation.
  expect(capture.finish()).toBe(features);
});

test.each<[string, (stream: MediaStream) => void]>([
  ["a page that was away", () => blockPage(900)],
  ["a hidden page", () => window.dispatchEvent(new Event("pagehide"))],
  [
    "a microphone that fell out",
    (stream) => stream.getTracks()[0]?.dispatchEvent(new Event("ended")),
  ],
])("%s interrupts the take", async (_, interrupt) => {
  const { stream } = openTone();
  const capture = createSpeechCapture(stream);
  capture.start();
  await pause(300);
  // The interruption comes after 300 ms of listening, so it falls within a take that has begun.
  interrupt(stream);
  await pause(50);
  expect(capture.finish()?.interrupted).toBe(true);
});

test("without a way to listen there are no figures, and the take goes on", () => {
  vi.stubGlobal("AudioContext", undefined);
  const capture = createSpeechCapture(new MediaStream());
  capture.start();
  expect(capture.finish()).toBeNull();
});

test("a microphone check ends with the first words", async () => {
  const { stream, play } = openTone();
  const onLevel = vi.fn();
  const check = runMicCheck({ stream, onLevel });
  await pause(300);
  const spokenAt = performance.now();
  play(0.2);
  expect(await check).toBe("heard");
  expect(performance.now() - spokenAt).toBeLessThan(3000);
  // A sine at gain 0.2 has an RMS of 0.2 / √2 = 0.14, about -17 dB, and (-17 + 60) / 50 = 0.86.
  // One digit of precision allows a difference below 0.05.
  expect(onLevel).toHaveBeenLastCalledWith(expect.closeTo(0.86, 1));
});

test("a microphone check tells silence from not having listened", async () => {
  const { stream } = openTone();
  // The context is real, but its state reads as suspended for as long as the check looks.
  const suspended = () => {
    const context = new AudioContext();
    vi.spyOn(context, "state", "get").mockReturnValue("suspended");
    return context;
  };
  const caller = new AbortController();
  const called = runMicCheck({ stream, signal: caller.signal });
  // The first check with this signal is already under way when it aborts; the last one in the list
  // gets a signal that has aborted beforehand. Both have to end as cancelled.
  caller.abort();
  const results = [
    runMicCheck({ stream, durationMs: 500 }),
    runMicCheck({ stream, durationMs: 500, createContext: suspended }),
    runMicCheck({ stream, createContext: () => null }),
    called,
    runMicCheck({ stream, signal: caller.signal }),
  ];
  expect(await Promise.all(results)).toEqual([
    "silent",
    "unavailable",
    "unavailable",
    "cancelled",
    "cancelled",
  ]);
});

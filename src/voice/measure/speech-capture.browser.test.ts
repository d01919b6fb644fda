import { beforeAll, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { hidePage, openTone, pause } from "../mic/fake-microphone";
import { createSpeechCapture } from "./speech-capture";

/** Before the first touch a page may not listen to itself. */
beforeAll(() => userEvent.click(document.body));

/** As a page does that draws something large. */
function blockPage(ms: number) {
  const end = performance.now() + ms;
  while (performance.now() < end);
}

// A machine that stands still for most of a second does interrupt the take: then it is tried again.
test("a page that stutters hears the whole take", { retry: 5 }, async () => {
  const { stream, play } = openTone();
  const capture = createSpeechCapture(stream);
  capture.start();
  await pause(300);
  play(0.2);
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
  expect(capture.finish()).toBe(features);
});

test.each<[string, (stream: MediaStream) => void]>([
  ["a page that was away", () => blockPage(900)],
  ["a hidden page", hidePage],
  [
    "a microphone that fell out",
    (stream) => stream.getTracks()[0]?.dispatchEvent(new Event("ended")),
  ],
])("%s interrupts the take", async (_, interrupt) => {
  const { stream } = openTone();
  const capture = createSpeechCapture(stream);
  capture.start();
  await pause(300);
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

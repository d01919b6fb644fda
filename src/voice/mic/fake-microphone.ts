import { vi } from "vitest";

/* What tests that listen need. No part of the app imports it. */

/** A microphone that hears a tone, as loud as it is told; at first nothing. */
export function openTone() {
  const context = new AudioContext();
  const tone = new OscillatorNode(context);
  const loudness = new GainNode(context, { gain: 0 });
  const microphone = new MediaStreamAudioDestinationNode(context);
  tone.connect(loudness).connect(microphone);
  tone.start();
  return {
    stream: microphone.stream,
    play(gain: number) {
      loudness.gain.value = gain;
    },
  };
}

export const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** For a moment only: the page is back when this returns. */
export function hidePage() {
  const hidden = vi.spyOn(document, "hidden", "get").mockReturnValue(true);
  document.dispatchEvent(new Event("visibilitychange"));
  hidden.mockRestore();
}

/*
 * Checks the recorder's own state with the take recorder replaced by a mock. The mock keeps the
 * options it was given in `take`, so the test can fire `onBegin` and `onEnd` itself, and `clock`
 * plays the part of the take recorder's state.
 */
import { expect, test, vi } from "vitest";
import { createStore } from "../../core/store";
import type { RecorderOptions } from "../../voice/mic/take-recorder";
import { createPhraseRecorder } from "./phrase-recorder";

const clock = createStore({ starting: false, elapsed: 0 });
let take: RecorderOptions | undefined;

vi.mock("../../voice/mic/mic-session", () => ({ micCaptureSupported: () => true }));
vi.mock("../../voice/mic/take-recorder", () => ({
  createTakeRecorder(options: () => RecorderOptions) {
    take = options();
    const start = async () => take?.onBegin?.({} as MediaStream);
    // `reset` does nothing, so `clock` still says 9 after the take; the zero expected at the end
    // must come from the phrase recorder's own state.
    return { state: clock, start, stop: async () => {}, reset() {} };
  },
}));

test("after a take the clock stands at nothing for the next one", async () => {
  const onPhrase = vi.fn();
  const recorder = createPhraseRecorder(() => ({ onMicRefused: vi.fn() }), onPhrase);
  await recorder.start();
  clock.set({ starting: false, elapsed: 9 });
  expect(recorder.state.get()).toMatchObject({ recording: true, elapsed: 9 });

  const blob = new Blob(["phrase"]);
  take?.onEnd?.({ blob, format: "webm", features: null, seconds: 9, isBrokenOff: false });
  expect(onPhrase).toHaveBeenCalledOnce();
  expect(recorder.state.get()).toMatchObject({ recording: false, elapsed: 0 });
});

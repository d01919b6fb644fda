/*
 * Records story turns one by one and hands them over as a list in turn order. begin and end don't
 * act at once but add steps to the promise chain in work, so they run in the order of the calls,
 * and finish waits for that chain before it reads takes. There is room for a single current
 * recording, so a turn needs its end before the next begin. cancel doesn't wait: it sets a flag
 * that queued steps check and stops what is running.
 */
import { holdMicBusyUntilStopped } from "../../../../core/bridge/mic-busy";
import { audioFormatOf, nativeAudioFormat, pickRecorderFormat } from "../../../../voice/mic/audio";
import { acquireMicStream, micCaptureSupported } from "../../../../voice/mic/mic-session";
import type { RoundTake } from "./clip";

interface Recording {
  index: number;
  recorder: MediaRecorder;
  take: Promise<RoundTake | null>;
  releaseBusy: () => void;
}

const SLICE_MS = 1000;

/**
 * Records each turn of a tall tale by itself. Everything waits for what came before: a turn that ends
 * before its recording has begun is still stopped.
 */
export function createStoryTurnRecorder() {
  const takes = new Map<number, RoundTake | null>();
  let work: Promise<void> = Promise.resolve();
  let current: Recording | null = null;
  let isCancelled = false;

  function queue(step: () => Promise<void>): void {
    // The flag is read when the step's turn comes, not when it is queued. The catch keeps the
    // chain going, as a rejected step would otherwise skip the ones after it.
    work = work.then(() => (isCancelled ? undefined : step())).catch(() => {});
  }

  async function record(index: number) {
    if (!micCaptureSupported()) return;
    const stream = await acquireMicStream();
    // cancel may have come while the mic was opening, when there was no current recording for it
    // to stop.
    if (isCancelled) return;
    const { mimeType, format } = pickRecorderFormat();
    const recorder = new MediaRecorder(stream, mimeType ? { mimeType } : {});
    const take = takeOf(recorder, { mimeType, format });
    recorder.start(SLICE_MS);
    current = { index, recorder, take, releaseBusy: holdMicBusyUntilStopped(recorder) };
  }

  function stop(recording: Recording) {
    current = null;
    if (recording.recorder.state !== "inactive") recording.recorder.stop();
    recording.releaseBusy();
  }

  return {
    /** A turn whose recording can't begin stays empty, and the others go on. */
    begin: (index: number) => queue(() => record(index)),

    end: (index: number) =>
      queue(async () => {
        // If the turn never began recording, nothing is stored and finish fills the gap: with
        // count 3 and takes for 0 and 2 it gives take, null, take.
        if (current?.index !== index) return;
        const { take } = current;
        stop(current);
        // Waiting inside the queue holds back the next begin until this take is complete.
        takes.set(index, await take);
      }),

    async finish(count: number): Promise<(RoundTake | null)[]> {
      await work;
      return Array.from({ length: count }, (_, index) => takes.get(index) ?? null);
    },

    cancel(): void {
      isCancelled = true;
      if (current) stop(current);
    },
  };
}

export type StoryTurnRecorder = ReturnType<typeof createStoryTurnRecorder>;

function takeOf(
  recorder: MediaRecorder,
  picked: ReturnType<typeof pickRecorderFormat>,
): Promise<RoundTake | null> {
  const slices: Blob[] = [];
  recorder.ondataavailable = ({ data }) => {
    if (data.size > 0) slices.push(data);
  };
  // A promise settles once, so after an error the null stands and a later onstop changes nothing.
  return new Promise((resolve) => {
    recorder.onerror = () => resolve(null);
    recorder.onstop = () => {
      const type = recorder.mimeType || picked.mimeType || slices[0]?.type;
      const blob = new Blob(slices, { type });
      const format = audioFormatOf({ blobType: blob.type }) ?? picked.format ?? nativeAudioFormat();
      resolve(blob.size > 0 ? { blob, format } : null);
    };
  });
}

import { createStore } from "../../../core/store";
import { onPageLeft } from "../../../core/util/on-page-left";
import { onReturn } from "../../../core/util/on-return";
import {
  acquireMicStream,
  micCaptureSupported,
  releaseMicSession,
} from "../../../voice/mic/mic-session";
import { readVoiceSilenceHint } from "../../../voice/mic/voice-silence-hint";
import { frameRms, isVoiced } from "../measure/frame-loudness";
import { startAudioFrameTap } from "./frame-tap";
import {
  freshMicStream,
  type MicFailure,
  type MicHintReason,
  micHintReason,
  type RecheckResult,
  reopenMicStream,
  watchTrackMute,
} from "./mic-trouble";
import { createSilenceWatcher, type MicStep } from "./silence-watcher";
import { createStepMeasures } from "./step-measures";

const QUIET_MS = 4000;
const QUIET_POLL_MS = 500;
const MAX_STALL_RETRIES = 2;

export interface MicStatus {
  /** "unknown" while connecting, "granted" while frames are read, "denied" without a stream. */
  mic: "unknown" | "granted" | "denied";
  failure: MicFailure | null;
  isQuiet: boolean;
  isSilent: boolean;
  isTrackMuted: boolean;
}

/** Plain silence has the quiet line; a hint is for what that line can't explain. */
export const hintReasonOf = ({
  failure,
  isQuiet,
  isSilent,
  isTrackMuted,
}: MicStatus): MicHintReason | null =>
  micHintReason(failure, isTrackMuted, isSilent && (!isQuiet || isTrackMuted));

export type MicWatch = ReturnType<typeof createMicWatch>;

/** The microphone of one step: takes it, keeps it alive, and notices when it hears nothing. */
export function createMicWatch(step: MicStep, startTap = startAudioFrameTap) {
  const measures = createStepMeasures(step);
  const status = createStore<MicStatus>({
    mic: "unknown",
    failure: null,
    isQuiet: false,
    isSilent: false,
    isTrackMuted: false,
  });
  const update = (change: Partial<MicStatus>) => status.set({ ...status.get(), ...change });
  const silence = createSilenceWatcher(step, (isSilent) => update({ isSilent }));

  let heardAt = 0;
  let stalls = 0;
  /** Moves with every request and release; a stream that comes for an earlier turn is not used. */
  let turn = 0;
  let awaitsPage = false;
  let tapStops: (() => void)[] = [];
  let watchStops: (() => void)[] = [];

  const hasGivenUp = () => stalls > MAX_STALL_RETRIES;

  function stopTap() {
    for (const stop of tapStops) stop();
    tapStops = [];
  }

  function release() {
    turn += 1;
    stopTap();
    releaseMicSession();
  }

  function onFrame(samples: Float32Array, sampleRate: number) {
    const rms = frameRms(samples);
    if (isVoiced(rms)) heardAt = Date.now();
    if (readVoiceSilenceHint()) silence.feed(rms);
    measures.addFrame(samples, sampleRate, rms);
  }

  function onStall() {
    stalls += 1;
    if (hasGivenUp()) return update({ isQuiet: true });
    release();
    void take();
  }

  function listenTo(stream: MediaStream) {
    stopTap();
    heardAt = Date.now();
    update({ failure: null, isQuiet: false, isTrackMuted: false });
    tapStops.push(startTap(stream, onFrame, onStall));
    if (readVoiceSilenceHint()) {
      tapStops.push(watchTrackMute(stream, (isTrackMuted) => update({ isTrackMuted })));
      silence.reset();
    }
    update({ mic: "granted" });
  }

  function fail(failure: MicFailure) {
    release();
    update({ mic: "denied", failure });
  }

  async function open(request: () => Promise<MediaStream>, onStream: typeof listenTo) {
    turn += 1;
    const own = turn;
    const result = await reopenMicStream(request, () => turn === own, onStream, fail);
    // Still our turn: the session called the request off itself, as it does for a hidden page.
    if (result === "cancelled" && turn === own) void take();
    return result;
  }

  async function take() {
    heardAt = Date.now();
    measures.clearLive();
    if (!micCaptureSupported()) return fail("unsupported");
    update({ failure: null, isQuiet: false, isTrackMuted: false });
    // The step's time runs on behind another app, but nobody is listened to there.
    awaitsPage = document.hidden;
    if (!awaitsPage) await open(() => acquireMicStream({ processing: "raw" }), listenTo);
  }

  function checkQuiet() {
    const { mic, isQuiet } = status.get();
    const next = hasGivenUp() || Date.now() - heardAt >= QUIET_MS;
    if (mic === "granted" && next !== isQuiet) update({ isQuiet: next });
  }

  /** The session ends a hidden page's stream without an event: the tap would go on reading silence. */
  function onLeft() {
    if (tapStops.length === 0) return;
    release();
    awaitsPage = true;
  }

  function onBack() {
    if (awaitsPage) void take();
  }

  return {
    step,
    status,
    measures,

    start() {
      const timer = setInterval(checkQuiet, QUIET_POLL_MS);
      watchStops = [() => clearInterval(timer), onReturn(onBack), onPageLeft(onLeft)];
      void take();
    },

    stop() {
      if (watchStops.length === 0) return;
      for (const stop of watchStops) stop();
      watchStops = [];
      release();
    },

    /** Asks for the microphone anew, and forgives the stalls so far. */
    recheck: (): Promise<RecheckResult> =>
      open(freshMicStream, (stream) => {
        stalls = 0;
        listenTo(stream);
      }),
  };
}

/*
 * Records the microphone in the browser and hands the result out as base64 takes. A capture starts
 * in `begin`, and `end` turns it into a take, whether the user stops it, the time limit runs out
 * or it is cancelled. Takes sit in a map in memory until they are read or discarded, while one
 * take can also wait in kept state, tied to an account, for a day. The `plugin` methods wrap these
 * steps for untyped arguments, finding captures by id and takes by handle.
 */
import { HostFailure, keptState } from "../desk";

type StopReason = "user" | "limit" | "cancelled";

interface Capture {
  captureId: string;
  maxSeconds: number;
  startedAt: number;
  recorder: MediaRecorder;
  chunks: Blob[];
  limit: ReturnType<typeof setTimeout>;
  /**
   * Until `end` replaces it, this promise never settles, so waiting on it earlier would hang.
   */
  finished: Promise<Take>;
  take?: Take;
}

interface Take {
  details: {
    handle: string;
    captureId: string;
    bytes: number;
    durationSec: number;
    codec: "aac";
    mimeType: "audio/mp4";
    channels: 1;
    reason: StopReason;
  };
  base64: string;
}

export interface WaitingTake extends Take {
  recordedAt: number;
  topic: string | null;
  /** Whose phone it was when the button was pressed. */
  accountId: string | null;
}

const DAY_MS = 24 * 60 * 60 * 1000;
export const expiryOf = ({ recordedAt }: WaitingTake) => recordedAt + DAY_MS;

/**
 * Records as the shell does, with the browser's own recorder. Desktop browsers seldom write AAC, so
 * the take calls itself AAC and holds what this browser could record: it plays here, and only here.
 */
export function shellRecorder(accountId: () => string | null) {
  const captures = new Map<string, Capture>();
  const takes = new Map<string, Take>();
  // It outlasts the app: the button records while that is closed.
  const kept = keptState("standin.quickTake", { waiting: null as WaitingTake | null });

  /** Looks only for whoever is signed in: a recording is never offered to somebody else. */
  function waiting(): WaitingTake | null {
    const take = kept.read().waiting;
    // The comparison is strict, so a take is gone at exactly 24 hours. A take of another account
    // is hidden but stays stored, so its owner finds it after signing in again.
    return take && take.accountId === accountId() && expiryOf(take) > Date.now() ? take : null;
  }

  function forgetWaiting(handle: unknown) {
    if (waiting()?.details.handle === handle) kept.write({ waiting: null });
  }

  async function begin(maxSeconds: number): Promise<Capture> {
    // Finished captures stay in the map for `status`, so the recorder's live state decides what
    // counts as busy.
    if ([...captures.values()].some((capture) => capture.recorder.state === "recording")) {
      throw new HostFailure("BUSY");
    }
    const stream = await navigator.mediaDevices
      .getUserMedia({ audio: { channelCount: 1 } })
      .catch(() => {
        throw new HostFailure("MICROPHONE_DENIED");
      });
    // AAC comes first and WebM is the fallback. If none is supported, `find` gives undefined and
    // the browser picks its own format.
    const mimeType = ["audio/mp4;codecs=mp4a.40.2", "audio/mp4", "audio/webm"].find((type) =>
      MediaRecorder.isTypeSupported(type),
    );
    const recorder = new MediaRecorder(stream, { mimeType, audioBitsPerSecond: 32_000 });
    const chunks: Blob[] = [];
    const capture: Capture = {
      captureId: crypto.randomUUID(),
      maxSeconds,
      startedAt: Date.now(),
      recorder,
      chunks,
      limit: setTimeout(() => void end(capture, "limit"), maxSeconds * 1000),
      finished: new Promise(() => {}),
    };
    recorder.ondataavailable = (event) => chunks.push(event.data);
    // Without a time slice the data comes when the recorder stops, before its stop event, so
    // `chunks` is filled by the time `onstop` runs.
    recorder.start();
    captures.set(capture.captureId, capture);
    return capture;
  }

  function end(capture: Capture, reason: StopReason): Promise<Take> {
    // `stop()` makes the recorder inactive at once, so a later call shares the first call's
    // promise. A user's stop after the time limit therefore still reports `limit`.
    if (capture.recorder.state === "inactive") return capture.finished;
    clearTimeout(capture.limit);
    // A late timer can't push the length past the limit: 60.02 seconds with a limit of 60 gives
    // 60.
    const durationSec = Math.min(capture.maxSeconds, (Date.now() - capture.startedAt) / 1000);
    capture.finished = new Promise((done) => {
      capture.recorder.onstop = async () => {
        // Releases the microphone, which would otherwise stay open after the recording.
        for (const track of capture.recorder.stream.getTracks()) track.stop();
        const bytes = new Uint8Array(await new Blob(capture.chunks).arrayBuffer());
        const take: Take = {
          details: {
            handle: crypto.randomUUID(),
            captureId: capture.captureId,
            bytes: bytes.length,
            durationSec: Math.max(0.001, durationSec),
            codec: "aac",
            mimeType: "audio/mp4",
            channels: 1,
            reason,
          },
          base64: base64Of(bytes),
        };
        takes.set(take.details.handle, take);
        // Set before `done`, so whoever awaited `end` gets `stopped` from `status`; until then it
        // still says `recording`.
        capture.take = take;
        done(take);
      };
    });
    capture.recorder.stop();
    return capture.finished;
  }

  function find(args: Record<string, unknown>): Capture {
    const capture = captures.get(String(args.captureId));
    if (!capture) throw new HostFailure("STALE_CAPTURE");
    return capture;
  }

  function status({ captureId, startedAt, take }: Capture) {
    const details = take?.details ?? null;
    return {
      captureId,
      state: details ? "stopped" : "recording",
      elapsed: details?.durationSec ?? (Date.now() - startedAt) / 1000,
      reason: details?.reason ?? null,
      take: details,
    };
  }

  return {
    begin,
    end,
    waiting,
    /** A take from the phone's button waits until the client has read or deleted it. */
    keepWaiting(take: Take, topic: string | null) {
      kept.write({ waiting: { ...take, recordedAt: Date.now(), topic, accountId: accountId() } });
    },
    plugin: {
      start: async (args: Record<string, unknown>) => status(await begin(Number(args.maxSeconds))),
      status: (args: Record<string, unknown>) => status(find(args)),
      async stop(args: Record<string, unknown>) {
        const capture = find(args);
        await end(capture, "user");
        return status(capture);
      },
      async cancel(args: Record<string, unknown>) {
        const capture = find(args);
        // Ending first clears the timer and frees the microphone; only then is there a handle to
        // delete.
        const { details } = await end(capture, "cancelled");
        takes.delete(details.handle);
        captures.delete(capture.captureId);
        return {};
      },
      readOnce({ handle }: Record<string, unknown>) {
        const quickTake = waiting();
        const take = quickTake?.details.handle === handle ? quickTake : takes.get(String(handle));
        if (!take) throw new HostFailure("STALE_CAPTURE");
        // Clearing both the map and the kept state makes a second read fail with STALE_CAPTURE.
        takes.delete(String(handle));
        forgetWaiting(handle);
        return { ...take.details, base64: take.base64 };
      },
      discard({ handle }: Record<string, unknown>) {
        takes.delete(String(handle));
        forgetWaiting(handle);
        return {};
      },
      adoptQuickTake() {
        // Removes nothing and leaves out the audio, which the client fetches with `readOnce` by
        // this handle.
        const take = waiting();
        return {
          take: take && { ...take.details, recordedAt: take.recordedAt, topic: take.topic },
        };
      },
    },
  };
}

/** A recording of that length, made at once: nobody can hear anything in it. */
export function silentTake(durationSec: number): Take {
  const bytes = new Uint8Array(6000);
  return {
    details: {
      handle: crypto.randomUUID(),
      captureId: crypto.randomUUID(),
      bytes: bytes.length,
      durationSec,
      codec: "aac",
      mimeType: "audio/mp4",
      channels: 1,
      reason: "user",
    },
    base64: base64Of(bytes),
  };
}

function base64Of(bytes: Uint8Array): string {
  let text = "";
  // `btoa` takes only character codes up to 255, so each byte becomes one character. Going byte by
  // byte avoids the argument limit that spreading a long recording into one call could hit.
  for (const byte of bytes) text += String.fromCharCode(byte);
  return btoa(text);
}

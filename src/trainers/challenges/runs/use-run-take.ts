import { useState } from "react";
import { ApiRequestError } from "../../../core/api/errors";
import type { AudioFormat } from "../../../core/audio-format";
import { settleInSession } from "../../../core/session/hold-session";
import { useVoiceRecorder } from "../../../voice/mic/use-voice-recorder";

export interface RunTake {
  blob: Blob;
  format: AudioFormat | null;
  seconds: number;
}

export type TakeStage<Answer> =
  /** Ready to record; `isTooShort` says why once more. */
  | { step: "ready"; isTooShort?: boolean }
  | { step: "sending" | "gone" }
  | { step: "done"; answer: Answer }
  /** The recording is kept. While it is busy, the server still listens to it. */
  | { step: "error"; take: RunTake; isBusy: boolean };

interface RunTakeOptions<Answer> {
  token: string;
  maxSec: number;
  bitsPerSecond?: number;
  send: (take: RunTake & { format: AudioFormat }) => Promise<Answer>;
  /** The server has it, whether or not the sheet is still there. */
  onSent?: (answer: Answer) => void;
}

const CLOSED_CODES = ["TAKE_NOT_ISSUED", "CHALLENGE_TAKE_INVALID", "FOLLOW_UP_NOT_READY"];

/** Records one take after another for a challenge, and sends each as soon as it ends. */
export function useRunTake<Answer>(options: RunTakeOptions<Answer>) {
  const { token, maxSec, bitsPerSecond, send, onSent } = options;
  const [stage, setStage] = useState<TakeStage<Answer>>({ step: "ready" });
  const recorder = useVoiceRecorder({
    maxSeconds: maxSec,
    soundEnabled: true,
    releaseOnStop: true,
    aiConsentToken: token,
    bitsPerSecond,
    onEnd({ blob, format, seconds }) {
      if (blob) void submit({ blob, format, seconds });
    },
  });

  async function submit(take: RunTake): Promise<void> {
    const { format } = take;
    if (!format) return setStage({ step: "error", take, isBusy: false });
    setStage({ step: "sending" });
    const end = await settleInSession(token, () => send({ ...take, format }));
    if (!end) return;
    if (end.stage === "ready") {
      setStage({ step: "done", answer: end.data });
      return onSent?.(end.data);
    }
    const { status, code = "" } = end.error instanceof ApiRequestError ? end.error : {};
    if (status === 403 || CLOSED_CODES.includes(code)) return setStage({ step: "gone" });
    if (code === "COACH_AUDIO_TOO_SHORT") {
      recorder.reset();
      return setStage({ step: "ready", isTooShort: true });
    }
    setStage({ step: "error", take, isBusy: code === "TAKE_IN_PROGRESS" });
  }

  return {
    stage,
    recorder,
    leftSec: Math.max(0, maxSec - recorder.elapsed),
    record() {
      setStage({ step: "ready" });
      recorder.reset();
      recorder.start();
    },
    resend() {
      if (stage.step === "error") void submit(stage.take);
    },
    /** On to the next take. */
    clear() {
      recorder.reset();
      setStage({ step: "ready" });
    },
    /** The sheet was closed: what is being recorded goes, what is being sent arrives. */
    leave() {
      if (recorder.recording || recorder.starting) recorder.reset();
    },
  };
}

import { useRef, useState } from "react";
import { ApiRequestError } from "../../../core/api/errors";
import type { AudioFormat } from "../../../core/audio-format";
import { settleInSession } from "../../../core/session/hold-session";
import { useWhenOnline } from "../../../core/util/use-when-online";
import { useVoiceRecorder } from "../../../voice/mic/use-voice-recorder";

export interface RunTake {
  blob: Blob;
  format: AudioFormat | null;
  seconds: number;
}

export type TakeStage<Answer> =
  /** Ready to record; `isTooShort` says why once more. */
  | { step: "ready"; isTooShort?: boolean }
  | { step: "gone" }
  /** `isAgain`: it failed before. */
  | { step: "sending"; isAgain: boolean }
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
  /** What a refusal means; null keeps the recording for another try. */
  readRefusal?: (refusal: ApiRequestError) => "gone" | "too_short" | null;
}

const isClosed = ({ code }: ApiRequestError) => (code === "TAKE_NOT_ISSUED" ? "gone" : null);

/** Records one take after another for a challenge, and sends each as soon as it ends. */
export function useRunTake<Answer>(options: RunTakeOptions<Answer>) {
  const { token, maxSec, bitsPerSecond, send, onSent, readRefusal = isClosed } = options;
  const [stage, setStage] = useState<TakeStage<Answer>>({ step: "ready" });
  const isUnsent = stage.step === "error" || (stage.step === "sending" && stage.isAgain);
  /** On its way once more by then: it may still arrive, but nobody is told when it doesn't. */
  const isThrownAway = useRef(false);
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

  async function submit(take: RunTake, isAgain = false): Promise<void> {
    const { format } = take;
    if (!format) return setStage({ step: "error", take, isBusy: false });
    setStage({ step: "sending", isAgain });
    const end = await settleInSession(token, () => send({ ...take, format }));
    if (!end) return;
    if (end.stage === "ready") {
      setStage({ step: "done", answer: end.data });
      return onSent?.(end.data);
    }
    if (isThrownAway.current) return;
    const refusal = end.error instanceof ApiRequestError ? end.error : null;
    const meaning = refusal && readRefusal(refusal);
    if (meaning === "gone") return setStage({ step: "gone" });
    if (meaning === "too_short") {
      recorder.reset();
      return setStage({ step: "ready", isTooShort: true });
    }
    setStage({ step: "error", take, isBusy: refusal?.code === "TAKE_IN_PROGRESS" });
  }

  function resend() {
    if (stage.step === "error") void submit(stage.take, true);
  }
  useWhenOnline(stage.step === "error", resend);

  return {
    stage,
    recorder,
    /** It would be lost with the sheet or the trainer. */
    isUnsent,
    leftSec: Math.max(0, maxSec - recorder.elapsed),
    record() {
      setStage({ step: "ready" });
      recorder.reset();
      recorder.start();
    },
    resend,
    /** On to the next take. */
    clear() {
      recorder.reset();
      setStage({ step: "ready" });
    },
    /** The sheet was closed: what is being recorded or wasn't sent goes, what is being sent arrives. */
    leave() {
      if (isUnsent) setStage({ step: "ready" });
      isThrownAway.current = isUnsent;
      if (recorder.recording || recorder.starting) recorder.reset();
    },
  };
}

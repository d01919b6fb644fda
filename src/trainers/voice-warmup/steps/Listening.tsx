/*
 * Wraps a step's live display and decides, from the microphone's status, what stands there: the
 * display, a connecting note, advice for working without a microphone, or a hint card. PitchLine
 * is the text line that range displays put inside it.
 */
import type { ReactNode } from "react";
import { useStore } from "../../../core/store";
import { BoundText } from "../../../ui/kit/BoundText";
import { useVoiceSilenceHint } from "../../../voice/mic/voice-silence-hint";
import { hintReasonOf, type MicWatch } from "../mic/mic-watch";
import type { StepMeasures } from "../mic/step-measures";
import { VoiceMicHint } from "../mic/VoiceMicHint";
import { VOICE_WARMUP_COPY } from "../voice-warmup-copy";
import "./Listening.css";

interface ListeningProps {
  watch: MicWatch;
  /** The live display, while the microphone is there. */
  children: (isQuiet: boolean) => ReactNode;
}

/** What a step shows of its microphone. */
export function Listening({ watch, children }: ListeningProps) {
  const status = useStore(watch.status);
  // With the silence hint switched off the reason stays null, and the display itself must tell of
  // the silence. With a reason on show, children get isQuiet as false, so the same thing isn't
  // said twice.
  const reason = useVoiceSilenceHint() ? hintReasonOf(status) : null;
  return (
    <>
      {reason && <VoiceMicHint reason={reason} step={watch.step} onRecheck={watch.recheck} />}
      {status.mic === "granted" && children(status.isQuiet && !reason)}
      {status.mic === "unknown" && <p className="sv-warmup-note">{VOICE_WARMUP_COPY.connecting}</p>}
      {status.mic === "denied" && (
        <p className="sv-warmup-note" role="status">
          <BoundText text={VOICE_WARMUP_COPY.withoutMic[watch.step]} />
        </p>
      )}
    </>
  );
}

export interface LiveProps {
  measures: StepMeasures;
  isQuiet: boolean;
}

/** The hertz stand outside the status: a screen reader would never stop reading them. */
export function PitchLine({ measures, isQuiet }: LiveProps) {
  const hertz = useStore(measures.pitchHz);
  // Becomes false once there is a pitch, which empties the status. Silence outranks both: with
  // isQuiet set, a reading of 210 is held back and the quiet text shows instead.
  const waiting = hertz === null && VOICE_WARMUP_COPY.listening.range;
  return (
    <p className="sv-warmup-live">
      <span role="status">{isQuiet ? VOICE_WARMUP_COPY.quiet : waiting}</span>
      {!isQuiet && hertz !== null && `${hertz} Гц`}
    </p>
  );
}

/*
 * Holds types only, with no code at run time. Narrowing the stage to three phases frees a look
 * from handling the intro, the result and errors.
 */
import type { VoiceRecorder } from "../../../voice/mic/use-voice-recorder";
import type { RetellStage } from "./retell-round";

/** What a round shows, in either look. */
export interface RoundViewProps {
  stage: Extract<RetellStage, { phase: "ready" | "read" | "record" }>;
  reading: { remainingSec: number; totalSec: number };
  speaking: { elapsedSec: number; totalSec: number };
  recorder: Pick<VoiceRecorder, "starting" | "recording" | "error">;
  onRetell: () => void;
  onFinish: () => void;
}

import type { AudioFeatures } from "../../../api/schemas/speech-metrics";
import type { AudioFormat } from "../../../core/audio-format";
import type { AttemptMetrics } from "../../../voice/second-attempt/compare";

/** A recorded speech on its way to its analysis. */
export interface ImpromptuTakePayload {
  /** Also the id of the round's report. */
  clientSessionId: string;
  blob: Blob;
  format: AudioFormat;
  /** As measured. */
  durationSec: number;
  features: AudioFeatures | null;
  topicTitle: string;
  firstSessionId: string | null;
  saveToHistory: boolean;
}

/** The attempt that a second one is compared with. */
export interface SecondTakeFocus {
  /** Null for a plain repeat, which is a first attempt again. */
  firstSessionId: string | null;
  first: AttemptMetrics | null;
}

export type ImpromptuTakeOutcome = "send" | "no_audio" | "too_short";

/** What became of the screen's last take; "recovered" is one of an earlier visit. */
export interface ImpromptuAiTake extends SecondTakeFocus {
  outcome: ImpromptuTakeOutcome | "recovered";
}

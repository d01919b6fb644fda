import type { ReactNode } from "react";
import type { AudioFeatures } from "../../api/schemas/speech-metrics";
import type { AnalysisWaitStage } from "../../voice/poll/coach-attempt";
import type { WaitKind, WaitTrainer } from "../../voice/poll/wait-model";

export interface WaitV11Props {
  trainer: WaitTrainer;
  kind: WaitKind;
  durationSec?: number;
  features?: AudioFeatures;
  /** Only for a text answer. */
  textWords?: number;
  /** When the other side asked its question, in a persuasion. */
  questionAtSec?: number;
  /** Null where nobody knows: then the steps go by time. */
  stage: AnalysisWaitStage | null;
  /** In milliseconds; when the screen appeared, if absent. */
  startedAt?: number | null;
  /** The first words that the server understood. */
  firstHeard?: string | null;
  wordsPerMinute?: number | null;
  /** The take may never arrive, so nobody is told to leave. */
  isUnkept?: boolean;
  connectionLost?: boolean;
  /** Why the wait was given up for now. */
  deferred?: "timeout" | "network" | null;
  /** Somebody looks for the result just now. */
  checking?: boolean;
  onCheck?: () => void;
  /** Links of the trainer's own. */
  children?: ReactNode;
}

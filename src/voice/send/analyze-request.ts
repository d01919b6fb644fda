import type { T10VariantId } from "../../api/onboarding/first-run-vocabulary";
import type { AudioFeatures } from "../../api/schemas/speech-metrics";
import type { AudioFormat } from "../../core/audio-format";

/** The scene that a text coach take is set in. */
export type EntrySetting = { situationId: string; listenerId: string } | { characterId: string };

/** Marks a take of the two-take first run. */
export interface FirstRunFields {
  firstRunPhrase?: true;
  firstRunFlow?: "t10";
  /** Left out for the first take. */
  firstRunAttempt?: 2 | 3;
  /** The session of the first take. */
  previousSessionId?: string;
  firstRunVariant?: T10VariantId;
}

interface TakeRequest extends FirstRunFields {
  scenarioId: string;
  scenarioTitle: string;
  /** The task as the speaker saw it. */
  scenarioPrompt: string;
  /** What a good answer achieves; several steps are joined with " → ". */
  targetOutcome: string;
  saveToHistory: boolean;
  /** A UUID made once per take: sent again, the take keeps it. */
  clientSessionId: string;
  /** At most 500 characters. */
  userGoal?: string;
  /** `firstSessionId` marks a second attempt and is the first one's session. */
  training?: { firstSessionId?: string; firstMinute?: true };
  repeatOfSessionId?: string;
  entrySetting?: EntrySetting;
}

export interface VoiceAnalyzeRequest extends TakeRequest {
  mode: "voice";
  /** At least 16 characters: a shorter recording can't be read and is not sent. */
  audioBase64: string;
  audioFormat: AudioFormat;
  /** At least 1. */
  audioDurationSec: number;
  audioFeatures?: AudioFeatures;
  consentVersion: "voice-ai-v1";
}

export interface TextAnalyzeRequest extends TakeRequest {
  mode: "text";
  text: string;
  /** Only in the phone shell. */
  consentVersion?: "text-ai-v1";
}

/** A take on its way to the coach, sent as it stands. */
export type AnalyzeRequest = VoiceAnalyzeRequest | TextAnalyzeRequest;

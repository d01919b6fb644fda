/*
 * Turns a take and its base64 audio into the request for a voice analysis. The speaker's topic
 * serves as both title and prompt.
 */
import {
  IMPROMPTU_MAX_ANALYSIS_SEC,
  IMPROMPTU_MIN_ANALYSIS_SEC,
  IMPROMPTU_SCENARIO_ID,
} from "../../../api/trainers/trainer-constants";
import { roundToTenth } from "../../../core/numbers-ru";
import { clamp } from "../../../core/util/clamp";
import type { VoiceAnalyzeRequest } from "../../../voice/send/analyze-request";
import { IMPROMPTU_COPY, IMPROMPTU_TARGET_OUTCOME } from "../copy";
import type { ImpromptuTakePayload } from "./take";

const TITLE_MAX = 200;

export function buildImpromptuRequest(
  take: ImpromptuTakePayload,
  audioBase64: string,
): VoiceAnalyzeRequest {
  // Trimmed before it is cut, so outer blanks use up none of the length; `||` also replaces an
  // empty title.
  const title = take.topicTitle.trim().slice(0, TITLE_MAX) || IMPROMPTU_COPY.title;
  // Rounded before the limits are applied, so rounding can't carry the length past them.
  const seconds = roundToTenth(take.durationSec);
  return {
    mode: "voice",
    scenarioId: IMPROMPTU_SCENARIO_ID,
    scenarioTitle: title,
    scenarioPrompt: title,
    targetOutcome: IMPROMPTU_TARGET_OUTCOME,
    audioBase64,
    audioFormat: take.format,
    audioDurationSec: clamp(seconds, IMPROMPTU_MIN_ANALYSIS_SEC, IMPROMPTU_MAX_ANALYSIS_SEC),
    ...(take.features && { audioFeatures: take.features }),
    saveToHistory: take.saveToHistory,
    consentVersion: "voice-ai-v1",
    clientSessionId: take.clientSessionId,
    training: take.firstSessionId ? { firstSessionId: take.firstSessionId } : {},
  };
}

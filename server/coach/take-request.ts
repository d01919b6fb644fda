/*
 * Checks the body of a take request and turns it into a typed one, or refuses it with status 400.
 * The `mode` field picks the voice or the text schema, which share `commonFields` and differ in
 * what they carry and in the consent they ask for. Callers get the parsed output, not the body, so
 * they see ids in lower case and text without outer spaces.
 */
import * as v from "valibot";
import { T10_VARIANT_IDS } from "../../src/api/onboarding/first-run-vocabulary";
import { uuid } from "../../src/api/schemas/atoms";
import { audioFeaturesSchema } from "../../src/api/schemas/speech-metrics";
import type { AnalyzeRequest } from "../../src/voice/send/analyze-request";
import { refuse } from "../answers";

/**
 * `placeOf` compares this id with `===`, so the same one in capitals must not pass for another.
 */
const lowerCaseUuid = v.pipe(uuid, v.toLowerCase());

const commonFields = {
  scenarioId: v.pipe(v.string(), v.minLength(1), v.maxLength(120)),
  scenarioTitle: v.string(),
  scenarioPrompt: v.string(),
  targetOutcome: v.string(),
  saveToHistory: v.boolean(),
  clientSessionId: lowerCaseUuid,
  userGoal: v.optional(v.pipe(v.string(), v.maxLength(500))),
  training: v.optional(
    v.object({ firstSessionId: v.optional(uuid), firstMinute: v.optional(v.literal(true)) }),
  ),
  repeatOfSessionId: v.optional(uuid),
  entrySetting: v.optional(
    v.union([
      v.object({ situationId: v.string(), listenerId: v.string() }),
      v.object({ characterId: v.string() }),
    ]),
  ),
  firstRunPhrase: v.optional(v.literal(true)),
  firstRunFlow: v.optional(v.literal("t10")),
  firstRunAttempt: v.optional(v.picklist([2, 3])),
  previousSessionId: v.optional(uuid),
  firstRunVariant: v.optional(v.picklist(T10_VARIANT_IDS)),
};

/**
 * Text is trimmed before its length is checked, so spaces alone are refused. Unfit audio features
 * become undefined instead, and the request still passes.
 */
const requestSchema = v.variant("mode", [
  v.object({
    mode: v.literal("voice"),
    ...commonFields,
    audioBase64: v.pipe(v.string(), v.minLength(16)),
    audioFormat: v.picklist(["webm", "m4a", "ogg", "mp3", "wav", "flac"]),
    audioDurationSec: v.pipe(v.number(), v.minValue(1)),
    // What a device measured wrongly is no reason to lose what was said.
    audioFeatures: v.fallback(v.optional(audioFeaturesSchema), undefined),
    consentVersion: v.literal("voice-ai-v1"),
  }),
  v.object({
    mode: v.literal("text"),
    ...commonFields,
    text: v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(20_000)),
    consentVersion: v.optional(v.literal("text-ai-v1")),
  }),
]);

export function readTakeRequest(body: unknown): AnalyzeRequest {
  const request = v.safeParse(requestSchema, body);
  if (request.success) return request.output;
  // A failed parse has at least one issue; only the first is reported, with its path as the field.
  const [issue] = request.issues;
  refuse(400, "INVALID_COACH_REQUEST", { field: v.getDotPath(issue), detail: issue.message });
}

import * as v from "valibot";
import { count, finite, listOf, text, trimmedText, uuid } from "./atoms";
import { speechMarkSchema } from "./speech-metrics";

/* What travels between retelling and its server. */

export const retellLevelSchema = v.picklist([1, 2, 3]);
export type RetellLevel = v.InferOutput<typeof retellLevelSchema>;

export const retellTextSchema = v.object({
  id: uuid,
  level: retellLevelSchema,
  title: trimmedText(1, 120),
  body: trimmedText(40, 2000),
  /** The three main ideas, in the text's order. */
  facts: listOf(trimmedText(3, 200), 3, 3),
});
export type RetellText = v.InferOutput<typeof retellTextSchema>;

const levelRowSchema = v.object({
  level: retellLevelSchema,
  /** It can be played. */
  available: v.boolean(),
  reason: v.picklist(["ok", "locked"]),
  /** Excellent retellings at this level. */
  excellent: count,
});
export type RetellLevelRow = v.InferOutput<typeof levelRowSchema>;

const quotaSchema = v.object({
  allowed: v.boolean(),
  remaining: v.nullable(count),
  /** Null for no end. */
  limit: v.nullable(count),
});

const standing = { levels: listOf(levelRowSchema, 3, 3), quota: quotaSchema };

export const retellStateSchema = v.object({ ...standing, todayRounds: count });
export type RetellState = v.InferOutput<typeof retellStateSchema>;

export const retellResultSchema = v.object({
  roundId: uuid,
  textId: uuid,
  level: retellLevelSchema,
  /** Null when the history is off. */
  transcript: v.nullable(text(0, 6000)),
  wordCount: count,
  durationSec: v.pipe(finite, v.minValue(0)),
  factsConveyed: listOf(v.boolean(), 3, 3),
  factsCount: v.pipe(count, v.maxValue(3)),
  /** Details that belong to no main idea. */
  extras: listOf(v.string(), 0, 6),
  /** A model retelling. */
  sample: text(1, 600),
  verdict: v.picklist(["excellent", "good", "long", "incomplete"]),
  marks: listOf(speechMarkSchema, 0, 300),
  excellentAtLevel: count,
  levelJustUnlocked: v.boolean(),
  ...standing,
  /** The round was analysed before, and this is what came of it. */
  duplicate: v.optional(v.boolean(), false),
  /** The vote of before. */
  helpful: v.nullish(v.boolean()),
});
export type RetellRoundResult = v.InferOutput<typeof retellResultSchema>;

export interface RetellAnalyzeRequest {
  textId: string;
  /** One for each round: a take that is sent again is answered with what is there already. */
  clientRoundId: string;
  audioBase64: string;
  audioFormat: string;
  audioDurationSec: number;
  consentVersion: "voice-ai-v1";
  saveToHistory: boolean;
}

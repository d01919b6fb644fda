/*
 * Defines the shape of an unfinished rewrite and creates a kept draft for each coach trainer, with
 * the schema as the gate for what is read back.
 */
import * as v from "valibot";
import { coachAnalysisSchema } from "../../api/schemas/coach-analysis";
import { createKeptDraft } from "../../core/session/kept-draft";
import type { CoachFamily } from "./family";

/* The new version that somebody writes, with the analysis that it answers. */

const keptSchema = v.object({
  scenarioId: v.string(),
  inputMode: v.picklist(["voice", "text"]),
  context: v.string(),
  listener: v.string(),
  purpose: v.string(),
  answer: v.string(),
  rewrite: v.string(),
  untouchedRewrite: v.string(),
  words: v.array(v.string()),
  analysis: v.nullable(coachAnalysisSchema),
  source: v.nullable(v.picklist(["ai", "local"])),
  sessionId: v.nullable(v.string()),
  firstSessionId: v.nullable(v.string()),
  saveToHistory: v.optional(v.boolean(), true),
});

export type RewriteDraft = v.InferOutput<typeof keptSchema>;

/**
 * safeParse reports a mismatch without throwing, so one wrong field discards the whole draft as
 * null. A draft without saveToHistory still passes and gets true.
 */
function readKept(stored: unknown): RewriteDraft | null {
  const read = v.safeParse(keptSchema, stored);
  return read.success ? read.output : null;
}

/**
 * The satisfies check makes a new trainer in CoachFamily a type error until it has a draft here.
 */
export const REWRITE_DRAFTS = {
  diagnosis: createKeptDraft("coach.rewrite.diagnosis", readKept),
  situation: createKeptDraft("coach.rewrite.situation", readKept),
} satisfies Record<CoachFamily["trainer"], unknown>;

import * as v from "valibot";
import { CRITERION_KEYS } from "../../../api/schemas/criteria";
import { readStoredJson, writeStoredJson } from "../../../core/storage";
import { subjectKey } from "../../../core/token-subject";
import type { AttemptMetrics } from "../../../voice/second-attempt/compare";

const finite = v.pipe(v.number(), v.finite());
const idOrNull = v.nullable(v.pipe(v.string(), v.minLength(1)));

const metricsSchema = v.object({
  scores: v.object(v.entriesFromList(CRITERION_KEYS, finite)),
  fillersPer100: v.nullable(finite),
  hedges: v.nullable(finite),
});

const pendingTakeSchema = v.object({
  clientSessionId: v.pipe(v.string(), v.minLength(1)),
  topicId: idOrNull,
  topicTitle: v.string(),
  durationSec: finite,
  firstSessionId: idOrNull,
  first: v.nullable(metricsSchema),
  startedAt: finite,
});

/** What the screen knows of a take on its way, kept for a visit that finds its analysis later. */
export type ImpromptuPendingTake = v.InferOutput<typeof pendingTakeSchema>;

const keyOf = (accessToken: string) => subjectKey("sanvel.impromptu.pending.v1", accessToken);

const readAs = <Shape extends v.GenericSchema>(schema: Shape, value: unknown) => {
  const read = v.safeParse(schema, value);
  return read.success ? read.output : null;
};

export const readImpromptuPending = (accessToken: string): ImpromptuPendingTake | null =>
  readStoredJson(keyOf(accessToken), (stored) => readAs(pendingTakeSchema, stored));

/** Null removes it. */
export const writeImpromptuPending = (
  accessToken: string,
  take: ImpromptuPendingTake | null,
): void => void writeStoredJson(keyOf(accessToken), take);

/** The figures of a first attempt as home has kept them; null when they can't be compared with. */
export const readAttemptMetrics = (value: unknown): AttemptMetrics | null =>
  readAs(metricsSchema, value);

import * as v from "valibot";
import {
  MY_PRACTICE_EVENT_TYPES,
  MY_PRACTICE_VERDICTS,
  type MyPracticeEvent,
  readLocal,
  writeLocal,
} from "../../api/practice/own-practice";
import { accountScopedKey } from "../../core/session/scope";

/* What the device keeps of the own practice, so that a closed app loses nothing. */

const SELECTION_KEY = "sanvel.my-practice.selection";
const pendingKey = (runId: string) => accountScopedKey(`sanvel.my-practice.pending.${runId}`);
const draftKey = (runId: string, stepId: string) =>
  accountScopedKey(`sanvel.my-practice.draft.${runId}.${stepId}`);

const read = <Value>(key: string, schema: v.GenericSchema<Value>) =>
  readLocal<Value | null>(key, null, (stored) => (v.is(schema, stored) ? stored : null));

/** The run that was worked on last. */
export const readSelection = () => read(SELECTION_KEY, v.string());
export const writeSelection = (runId: string | null) => writeLocal(SELECTION_KEY, runId);

const eventSchema = v.object({
  eventId: v.string(),
  revision: v.number(),
  stepId: v.string(),
  type: v.picklist(MY_PRACTICE_EVENT_TYPES),
  value: v.optional(v.unknown()),
  selfReport: v.optional(v.picklist(MY_PRACTICE_VERDICTS)),
});

/** The event that the server hasn't confirmed; a run has one at most. */
export const readPending = (runId: string): MyPracticeEvent | null =>
  read(pendingKey(runId), eventSchema);
export const writePending = (runId: string, event: MyPracticeEvent | null) =>
  writeLocal(pendingKey(runId), event);

const draftSchema = v.union([v.string(), v.number(), v.array(v.string())]);
/** A text, a number, an option or several. */
export type StepValue = v.InferOutput<typeof draftSchema>;

export const readDraft = (runId: string, stepId: string) =>
  read(draftKey(runId, stepId), draftSchema);
export const writeDraft = (runId: string, stepId: string, value: StepValue | null) =>
  writeLocal(draftKey(runId, stepId), value);

/** A draft that differs from what the server took is still somebody's work. */
export function clearAcknowledgedDraft(
  runId: string,
  { type, stepId, value }: MyPracticeEvent,
): void {
  if (type !== "answer" && type !== "attempt") return;
  if (JSON.stringify(readDraft(runId, stepId)) === JSON.stringify(value))
    writeDraft(runId, stepId, null);
}

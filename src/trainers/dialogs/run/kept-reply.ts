import * as v from "valibot";
import type { DialogRun } from "../../../api/schemas/dialogs";
import { createKeptDraft } from "../../../core/session/kept-draft";

const keptSchema = v.object({
  runId: v.string(),
  text: v.string(),
  /** As it was sent last, and how many answers the talk had then. */
  sent: v.nullable(v.object({ turnId: v.string(), turn: v.number() })),
});
type KeptReply = v.InferOutput<typeof keptSchema>;

/** Of the talk that was written in last. */
const draft = createKeptDraft("dialogs.reply", (stored) => {
  const read = v.safeParse(keptSchema, stored);
  return read.success ? read.output : null;
});

/** What was typed in a talk and isn't answered yet: it is there when its author comes back. */
export const keptReply = {
  load({ runId, turn }: DialogRun): KeptReply | null {
    const kept = draft.load();
    if (kept?.runId !== runId) return null;
    // It arrived after the talk was left.
    const isAnswered = kept.sent !== null && kept.sent.turn < turn;
    if (isAnswered) draft.save(null);
    return isAnswered ? null : kept;
  },
  keep(reply: KeptReply): void {
    if (reply.text.trim()) draft.save(reply);
    else keptReply.forget(reply.runId);
  },
  /** With an id, only the answer that was sent under it. */
  forget(runId: string, turnId?: string): void {
    const kept = draft.load();
    const isMeant = !turnId || kept?.sent?.turnId === turnId;
    if (kept?.runId === runId && isMeant) draft.save(null);
  },
};

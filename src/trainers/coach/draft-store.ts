import * as v from "valibot";
import { keptAtNow, readKeptAt } from "../../core/session/kept-time";
import { accountScopedKey } from "../../core/session/scope";
import { readStoredJson, writeStoredJson } from "../../core/storage";

/* An answer that was begun and left waits on the device: one for each trainer and account. */

const KEY = "sanvel.text-coach.draft.v1";

const storedSchema = v.object({
  scenarioId: v.string(),
  inputMode: v.fallback(v.picklist(["voice", "text"]), "voice"),
  context: v.string(),
  listener: v.string(),
  purpose: v.string(),
  draft: v.string(),
  at: v.number(),
});

export type TextCoachDraft = Omit<v.InferOutput<typeof storedSchema>, "at">;
type Slot = "diagnosis" | "situation";

const keyOf = (slot: Slot) => accountScopedKey(`${KEY}:${slot}`);

/** One without a word removes what was there. */
export function saveTextCoachDraft(slot: Slot, draft: TextCoachDraft): void {
  const texts = [draft.context, draft.listener, draft.purpose, draft.draft];
  const hasWords = texts.some((text) => text.trim() !== "");
  writeStoredJson(keyOf(slot), hasWords ? { ...draft, at: keptAtNow() } : null);
}

export function readTextCoachDraft(slot: Slot): TextCoachDraft | null {
  const stored = readStoredJson(keyOf(slot), v.parser(v.nullable(storedSchema)));
  if (!stored) return null;
  const { at, ...draft } = stored;
  const keptAt = readKeptAt(at);
  if (keptAt === null) return null;
  if (keptAt !== at) saveTextCoachDraft(slot, draft);
  return draft;
}

export function clearTextCoachDraft(slot: Slot): void {
  writeStoredJson(keyOf(slot), null);
}

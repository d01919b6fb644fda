import * as v from "valibot";
import { DAY_MS } from "../../core/app-day";
import { accountScopedKey } from "../../core/session/scope";
import { localStorageOrNull, readStoredJson, writeStoredJson } from "../../core/storage";

/* An answer that was begun and left waits on the device for a day: one for each trainer and account. */

const KEY = "sanvel.text-coach.draft.v1";
const TEXT_COACH_DRAFT_MAX_AGE_MS = DAY_MS;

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
export function saveTextCoachDraft(
  slot: Slot,
  draft: TextCoachDraft,
  storage = localStorageOrNull(),
  now = Date.now(),
): void {
  const texts = [draft.context, draft.listener, draft.purpose, draft.draft];
  const hasWords = texts.some((text) => text.trim() !== "");
  writeStoredJson(keyOf(slot), hasWords ? { ...draft, at: now } : null, storage);
}

export function readTextCoachDraft(
  slot: Slot,
  storage = localStorageOrNull(),
  now = Date.now(),
): TextCoachDraft | null {
  const stored = readStoredJson(keyOf(slot), v.parser(v.nullable(storedSchema)), storage);
  if (!stored) return null;
  const { at, ...draft } = stored;
  if (now - at > TEXT_COACH_DRAFT_MAX_AGE_MS) return null;
  // The phone's clock was set back: its day begins anew.
  if (at > now) saveTextCoachDraft(slot, draft, storage, now);
  return draft;
}

export function clearTextCoachDraft(slot: Slot, storage = localStorageOrNull()): void {
  writeStoredJson(keyOf(slot), null, storage);
}

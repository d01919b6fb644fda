import * as v from "valibot";
import { keptAtNow, readKeptAt } from "../../core/session/kept-time";
import { accountScopedKey } from "../../core/session/scope";
import { readStoredJson, readStoredText, writeStoredJson } from "../../core/storage";
import type { CoachFamily } from "./family";

/* An answer that was begun and left waits on the device: one for each trainer and account. */

const TYPED = "sanvel.text-coach.draft.v1";
/** An answer that began as a transcript goes with the history of analyses, too. */
const HEARD = "sanvel.text-coach.heard.v1";

const storedSchema = v.object({
  scenarioId: v.string(),
  inputMode: v.fallback(v.picklist(["voice", "text"]), "voice"),
  context: v.string(),
  listener: v.string(),
  purpose: v.string(),
  draft: v.string(),
  saveToHistory: v.optional(v.boolean(), true),
  at: v.number(),
});

export type TextCoachDraft = Omit<v.InferOutput<typeof storedSchema>, "at"> & {
  isTranscript: boolean;
};
type Slot = CoachFamily["trainer"];

const keyOf = (base: string, slot: Slot) => accountScopedKey(`${base}:${slot}`);

/** One without a word removes what was there. */
export function saveTextCoachDraft(slot: Slot, { isTranscript, ...draft }: TextCoachDraft): void {
  const texts = [draft.context, draft.listener, draft.purpose, draft.draft];
  const hasWords = texts.some((text) => text.trim() !== "");
  const [own, other] = isTranscript ? [HEARD, TYPED] : [TYPED, HEARD];
  const stored = hasWords ? { ...draft, at: keptAtNow() } : null;
  if (writeStoredJson(keyOf(own, slot), stored)) writeStoredJson(keyOf(other, slot), null);
}

export function readTextCoachDraft(slot: Slot): TextCoachDraft | null {
  const isTranscript = hasHeardDraft(slot);
  const key = keyOf(isTranscript ? HEARD : TYPED, slot);
  const stored = readStoredJson(key, v.parser(v.nullable(storedSchema)));
  const at = stored && readKeptAt(stored.at);
  if (!stored || at === null) return null;
  if (at < stored.at) writeStoredJson(key, { ...stored, at });
  const { at: _, ...draft } = stored;
  return { ...draft, isTranscript };
}

/** False once the history was cleared, on another page, too. */
export const hasHeardDraft = (slot: Slot) => readStoredText(keyOf(HEARD, slot)) !== null;

export function clearTextCoachDraft(slot: Slot): void {
  for (const base of [TYPED, HEARD]) writeStoredJson(keyOf(base, slot), null);
}

import { readStoredText, sessionStorageOrNull, writeStoredText } from "./storage";
import { createListeners } from "./util/listeners";

/**
 * The phone shell's entry tells the app that a guest's progress was kept, or that the guest has signed
 * in. The page may reload between the two, so the word is left in the session storage.
 */
export type GuestSavedKind = "saved" | "signedIn";

const KEY = "sanvel.native.guestSaved";
const WORDS: Record<GuestSavedKind, string> = { saved: "1", signedIn: "signed-in" };

const listeners = createListeners();

export const subscribeGuestSaved = listeners.add;

export function markGuestSaved(kind: GuestSavedKind = "saved"): void {
  if (writeStoredText(KEY, WORDS[kind], sessionStorageOrNull())) listeners.tell();
}

/** Gives it once. */
export function takeGuestSavedNotice(): GuestSavedKind | null {
  const storage = sessionStorageOrNull();
  const word = readStoredText(KEY, storage);
  const kind = (["saved", "signedIn"] as const).find((known) => WORDS[known] === word);
  if (kind) writeStoredText(KEY, null, storage);
  return kind ?? null;
}

/*
 * Remembers one practice text id per account, and skips storage when there is no account.
 */
import { readStoredText, writeStoredText } from "../../../core/storage";

const MAX_ID_CHARS = 200;
const keyFor = (account: string | null) => account && `sanvel.retellPracticeText.v1:${account}`;

/** The text that somebody practises with. The account is `tokenSubject`. */
export function readRetellPracticeText(account: string | null): string | null {
  // An empty account stays falsy here, so it never becomes a key.
  const key = keyFor(account);
  const stored = key && readStoredText(key);
  return stored && stored.length <= MAX_ID_CHARS ? stored : null;
}

export function writeRetellPracticeText(account: string | null, textId: string | null): void {
  const key = keyFor(account);
  // An overlong id leaves the earlier choice as it was.
  if (key && (textId === null || textId.length <= MAX_ID_CHARS)) writeStoredText(key, textId);
}

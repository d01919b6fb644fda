import { readStoredText, writeStoredText } from "../../core/storage";

const dismissedKey = (accountId: string) => `sanvel:name-ask-dismissed:${accountId}`;

/** This account is not asked for its name again on this device. */
export function rememberDismissed(accountId: string): void {
  writeStoredText(dismissedKey(accountId), "1");
}

export const isNameAskDismissed = (accountId: string) =>
  readStoredText(dismissedKey(accountId)) === "1";

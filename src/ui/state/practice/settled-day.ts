import { accountScopedKey } from "../../../core/session/scope";
import { readStoredText, writeStoredText } from "../../../core/storage";

const KEY = "sanvel.dayScreen.settledDay";

/** Without storage the day is at least not celebrated twice before the page closes. */
const daysOfPage = new Map<string, string>();

/** The last app day whose celebration the signed-in account is done with. */
export function readSettledDay(): string | null {
  const key = accountScopedKey(KEY);
  return readStoredText(key) ?? daysOfPage.get(key) ?? null;
}

export function writeSettledDay(day: string): void {
  const key = accountScopedKey(KEY);
  daysOfPage.set(key, day);
  writeStoredText(key, day);
}

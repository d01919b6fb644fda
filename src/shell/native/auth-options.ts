import { asRecord } from "../../api/readers";
import { fetchWithTimeout } from "../../core/api/timed-fetch";
import { isAndroidShell } from "../../core/host/kind";
import { readStoredText, writeStoredText } from "../../core/storage";

/** How new phones begin, and what the server offers them. */
export interface NativeAuthOptions {
  guestFirstRun: boolean;
  telegramSignIn: boolean;
  /** False unless the server has answered. */
  known: boolean;
}

const GUEST_FIRST_RUN_KEY = "sanvel.native.guestFirstRun";
/** After this nobody waits for the answer any more. */
export const OPTIONS_SLOW_MS = 1500;

const UNKNOWN: NativeAuthOptions = { guestFirstRun: false, telegramSignIn: false, known: false };

/** The server's last word on it; null before the first. */
export function readGuestFirstRun(): boolean | null {
  const stored = readStoredText(GUEST_FIRST_RUN_KEY);
  return stored === "1" || (stored === "0" ? false : null);
}

/** Never fails: without an answer nothing new is offered. */
export async function loadNativeAuthOptions(
  origin: string,
  timeoutMs = 4 * OPTIONS_SLOW_MS,
): Promise<NativeAuthOptions> {
  const query = isAndroidShell() ? "?platform=android" : "";
  const init: RequestInit = { headers: { accept: "application/json" }, credentials: "omit" };
  try {
    const url = `${origin}/v1/native/auth/options${query}`;
    const answer = await fetchWithTimeout(url, init, timeoutMs);
    if (!answer.ok) return UNKNOWN;
    const sent = asRecord(await answer.json());
    const guestFirstRun = sent.guestFirstRun === true;
    writeStoredText(GUEST_FIRST_RUN_KEY, guestFirstRun ? "1" : "0");
    return { guestFirstRun, telegramSignIn: sent.telegramSignIn === true, known: true };
  } catch {
    return UNKNOWN;
  }
}

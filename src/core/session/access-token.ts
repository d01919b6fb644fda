import { runsInNativeShell } from "../host/kind";
import { hasWebSessionProvider } from "../host/web-session";
import { readStoredText, writeStoredText } from "../storage";
import { createListeners } from "../util/listeners";
import { currentSession, resolveSession, StaleSessionError } from "./scope";

const TOKEN_KEY = "sanvel.accessToken";

const listeners = createListeners<[token: string | null]>();
let token: string | null = null;

export const subscribeAccessToken = listeners.add;

/** In the phone shell the token stays in the shell's own keeping, and a web session in its cookie. */
export function storeAccessToken(next: string | null): void {
  token = next;
  if (hasWebSessionProvider()) writeStoredText(TOKEN_KEY, null);
  else if (!isKeptByShell()) writeStoredText(TOKEN_KEY, next);
  listeners.tell(next);
}

export function getStoredAccessToken(): string | null {
  if (isKeptByShell()) return currentSession()?.accessToken ?? null;
  if (!hasWebSessionProvider()) token = readStoredText(TOKEN_KEY) || token;
  return token;
}

/** What a call for the given token carries: the newest token of the same session. */
export function resolveRequestBearer(given?: string | null): string | null {
  if (runsInNativeShell() && currentSession()?.provider !== "native") {
    throw new StaleSessionError("bearer");
  }
  resolveSession(given);
  return currentSession()?.accessToken ?? getStoredAccessToken() ?? given ?? null;
}

const isKeptByShell = () => runsInNativeShell() || currentSession()?.provider === "native";

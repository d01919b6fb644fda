import * as v from "valibot";
import { readTelegramInitData } from "../host/kind";
import { isOutsideTelegramBrowser } from "../host/plain-browser";
import { readStoredJson, writeStoredJson } from "../storage";
import { currentSession, onSessionChange, setCurrentSession } from "./scope";
import { type TelegramAuthResponse, telegramAuthResponseSchema } from "./sign-in-answer";

/*
 * Whoever was signed in on this device is most likely back. The page goes on as them at once, with what the
 * device has kept of theirs, while the server is still asked. Their session has a name in place of a token:
 * it tells their stored data from others', and calls made with it wait until there is a token to send.
 */

const KEY = "sanvel.session.last";
const NAME = "last.";

/** Without its first and its last part a token opens nothing; what is between says whose it is. */
export function keepForNextPage({ accessToken, ...person }: TelegramAuthResponse): void {
  const [, claims] = accessToken.split(".");
  writeStoredJson(KEY, { ...person, name: `${NAME}${claims}.${person.profile.id}` });
}

export const forgetLastSession = () => writeStoredJson(KEY, null);

/** Null when nobody was here, or somebody else may be by now. */
export function resumeLastSession(): TelegramAuthResponse | null {
  const stored = readStoredJson(KEY, v.parser(v.nullable(v.looseObject({ name: v.string() }))));
  const last = v.safeParse(telegramAuthResponseSchema, { ...stored, accessToken: stored?.name });
  if (!last.success || currentSession() || !isLikelyHere(last.output)) return null;
  const { accessToken, expiresIn, profile } = last.output;
  setCurrentSession({ provider: "telegram", accountId: profile.id, accessToken, expiresIn });
  return last.output;
}

/** The messenger says who has opened the page. In a browser, it is whoever didn't sign out. */
function isLikelyHere({ user }: TelegramAuthResponse): boolean {
  const launchData = readTelegramInitData();
  if (!launchData) return isOutsideTelegramBrowser() && !isSigningIn();
  try {
    return JSON.parse(new URLSearchParams(launchData).get("user") ?? "").id === user.id;
  } catch {
    return false;
  }
}

/** By the link of a letter. */
const isSigningIn = () => window.location.hash.includes("email-sign-in=");

/** True for the name of a resumed session: no server knows it. */
export const isSessionName = (token: string | null | undefined) => token?.startsWith(NAME) === true;

/** Settles when the resumed session has its first token, or is over. */
export function waitForToken(): Promise<void> {
  return new Promise((resolve) => {
    const look = () => {
      if (isSessionName(currentSession()?.accessToken)) return;
      stop();
      resolve();
    };
    const stop = onSessionChange(look);
    look();
  });
}

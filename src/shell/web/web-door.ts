import { asRecord } from "../../api/readers";
import { apiOrigin } from "../../core/api/origins";
import { fetchWithTimeout } from "../../core/api/timed-fetch";
import { waitUntil } from "../../core/api/wall-clock";
import { BRIDGE_PARAMS_KEY, isWebWithoutTelegramPlatform } from "../../core/host/plain-browser";
import type { WebSessionProvider } from "../../core/host/web-session";
import { installWebSession } from "../../core/session/sign-in";
import { readStoredJson, sessionStorageOrNull, writeStoredJson } from "../../core/storage";
import { answerInTime, takeAhead } from "./asked-ahead";
import type { WebSession } from "./auth";
import { followSignOutOfOtherTabs, refreshWebSession } from "./web-session";

/* What the start of the app asks in a plain browser: is the site open, and is somebody signed in here? */

interface WebAppOptions {
  /** Whether the site is open at all. If not, nothing else counts. */
  webApp: boolean;
  telegramSignIn: boolean;
  emailSignIn?: true;
  googleClientId?: string;
}

export interface WebEntrance {
  /** From the link of a sign-in letter. */
  emailLink: string | null;
  session: WebSession | null;
}

const WEB_APP_OPTIONS_TIMEOUT_MS = 4000;
const REFRESH_TRIES = 3;

let options: WebAppOptions | null = null;
let handedOff: WebSession | null = null;
let earlyAnswer: Promise<WebSession | null> | null = null;

export const webTelegramSignInOffered = () => Boolean(options?.webApp && options.telegramSignIn);
export const webEmailSignInOffered = () => Boolean(options?.webApp && options.emailSignIn);
export const webGoogleClientId = () => (options?.webApp && options.googleClientId) || null;

async function getWebAppOptions(): Promise<WebAppOptions> {
  const url = `${apiOrigin()}/v1/web/auth/options`;
  const init: RequestInit = { headers: { accept: "application/json" }, cache: "no-store" };
  try {
    const ahead = takeAhead("options");
    const answer = await (ahead
      ? answerInTime(ahead, WEB_APP_OPTIONS_TIMEOUT_MS)
      : fetchWithTimeout(url, init, WEB_APP_OPTIONS_TIMEOUT_MS));
    if (answer.ok) return readOptions(asRecord(await answer.json()));
  } catch {
    // Without the options no sign-in would work either.
  }
  return { webApp: false, telegramSignIn: false };
}

function readOptions({
  webApp,
  telegramSignIn,
  emailSignIn,
  googleSignIn,
}: Record<string, unknown>): WebAppOptions {
  const { clientId } = asRecord(googleSignIn);
  const hasClientId = typeof clientId === "string" && /^[\w.-]{1,200}$/.test(clientId);
  return {
    webApp: webApp === true,
    telegramSignIn: telegramSignIn === true,
    ...(emailSignIn === true && { emailSignIn }),
    ...(hasClientId && { googleClientId: clientId }),
  };
}

/** Whether people sign in on the site itself here, now that no messenger does it for them. */
export async function webSignInInsteadOfNoInitData(load = getWebAppOptions): Promise<boolean> {
  if (!isWebWithoutTelegramPlatform()) return false;
  try {
    options = await load();
    return options.webApp;
  } catch {
    return false;
  }
}

const EMAIL_LINK = /(?:^#|&)email-sign-in=([\w-]{43})(?=&|$)/;

/** The token of a sign-in letter's link. It leaves the address, where others could read it later. */
export function takeWebEmailLinkToken(): string | null {
  if (typeof window === "undefined") return null;
  const { location, history } = window;
  const token = EMAIL_LINK.exec(location.hash)?.[1];
  if (!token) return null;

  forgetInMessengerBridge();
  try {
    history.replaceState(history.state, "", location.pathname + location.search);
  } catch {
    location.hash = "";
  }
  return token;
}

function forgetInMessengerBridge() {
  const storage = sessionStorageOrNull();
  const params = readStoredJson(BRIDGE_PARAMS_KEY, asRecord, storage);
  if (!("email-sign-in" in params)) return;
  const { "email-sign-in": _token, ...others } = params;
  writeStoredJson(BRIDGE_PARAMS_KEY, others, storage);
}

/** The sign-in screen has a session: the next start takes it without asking the server again. */
export function handOffWebSession(session: WebSession): void {
  handedOff = session;
}

export async function resumeWebSession(
  refresh: WebSessionProvider = refreshWebSession,
  baseDelayMs = 1000,
): Promise<WebSession | null> {
  const brought = handedOff;
  handedOff = null;
  const session = brought ?? (await refreshPatiently(refresh, baseDelayMs));
  if (!session) return null;
  followSignOutOfOtherTabs();
  return installWebSession(session, refresh);
}

/** Asks along with the site's options, since both have a long way to a phone. */
export function askForWebSessionEarly(): void {
  if (handedOff || EMAIL_LINK.test(window.location.hash)) return;
  earlyAnswer = refreshWebSession();
  earlyAnswer.catch(() => {});
}

function takeEarlyAnswer() {
  const answer = earlyAnswer;
  earlyAnswer = null;
  return answer;
}

async function refreshPatiently(refresh: WebSessionProvider, baseDelayMs: number) {
  for (let tries = 1; ; tries += 1) {
    try {
      return await (takeEarlyAnswer() ?? refresh());
    } catch {
      if (tries === REFRESH_TRIES) return null;
      await waitUntil(Date.now() + baseDelayMs * 2 ** (tries - 1));
    }
  }
}

async function openWebSite(): Promise<WebEntrance> {
  const emailLink = takeWebEmailLinkToken();
  return { emailLink, session: emailLink ? null : await resumeWebSession() };
}

/** Null when the site is closed. `isOpen`: what `webSignInInsteadOfNoInitData` has said already. */
export async function openWebDoor(isOpen?: boolean): Promise<WebEntrance | null> {
  const mayEnter = isOpen ?? (await webSignInInsteadOfNoInitData());
  return mayEnter ? openWebSite() : null;
}

import { withDeadline } from "../../core/api/wall-clock";
import { runSignOutTasks } from "../../core/bridge/sign-out";
import { hasWebSessionProvider } from "../../core/host/web-session";
import { getStoredAccessToken } from "../../core/session/access-token";
import { currentSession } from "../../core/session/scope";
import { clearStoredSession, leaveWebSession } from "../../core/session/sign-in";
import { takeAhead } from "./asked-ahead";
import { errorCode, readWebSession, WebAuthError, type WebSession, webAuthPost } from "./auth";
import { forgetWebTelegramAttempt } from "./telegram";

/* A browser stays signed in by a cookie that scripts can't read. All tabs of the site live on that one. */

/** `index.html` names it too. */
const REFRESH = "sanvel-web-refresh";
const SIGN_OUT = "sanvel-web-sign-out";

/** A tab's news may come a moment after the lock that it has let go of. */
const NEWS_MS = 100;

/**
 * A new session for the browser's cookie; null when nobody is signed in. The server renews the cookie too,
 * so only one tab at a time may ask. Those that had to wait take what it got: a token is told, not stored.
 */
export async function refreshWebSession(): Promise<WebSession | null> {
  const locks = globalThis.navigator?.locks;
  if (!locks) return askForSession();

  const tabs = new BroadcastChannel(REFRESH);
  const news = new Promise<WebSession>((resolve) => {
    tabs.onmessage = ({ data }) => resolve(data);
  });
  const askForAll = async (ahead?: Promise<Response>) => {
    const session = await askForSession(ahead);
    if (session) tabs.postMessage(session);
    return { session };
  };
  try {
    const ahead = await takeAhead("refresh");
    if (ahead) return (await askForAll(ahead.answer)).session;
    const first = await locks.request(REFRESH, { ifAvailable: true }, (lock) =>
      lock ? askForAll() : null,
    );
    const { session } =
      first ??
      (await locks.request(REFRESH, async () => {
        const heard = await withDeadline(news, Date.now() + NEWS_MS);
        return heard.timedOut ? askForAll() : { session: heard.value };
      }));
    return session;
  } finally {
    tabs.close();
  }
}

async function askForSession(ahead?: Promise<Response>): Promise<WebSession | null> {
  const answer = await (ahead ?? webAuthPost("/v1/web/auth/refresh"));
  if (answer.ok) return readWebSession(answer);
  if (answer.status === 401 || answer.status === 404) return null;
  const code = await errorCode(answer);
  if (answer.status === 403 && code === "WEB_APP_TEAM_ONLY") return null;
  throw new WebAuthError(answer.status, code);
}

async function signOutWebSession(): Promise<void> {
  forgetWebTelegramAttempt();
  const answer = await webAuthPost("/v1/web/auth/logout", undefined, getStoredAccessToken());
  if (!answer.ok) throw new WebAuthError(answer.status, await errorCode(answer));
}

let otherTabs: BroadcastChannel | undefined;

/** Whoever signs out in one tab has left the site: nothing of theirs stays open in another. */
export function followSignOutOfOtherTabs(): void {
  otherTabs ??= new BroadcastChannel(SIGN_OUT);
  otherTabs.onmessage = ({ data: leaver }) => {
    if (!hasWebSessionProvider()) return;
    // Nobody has asked another account about what only this device has of it.
    if (leaver !== currentSession()?.accountId) clearStoredSession("web.otherTab");
    leaveSite();
  };
}

/** False when the server could not be told, and the person is still signed in. */
async function signOutAndLeaveSite(evenOffline: boolean): Promise<boolean> {
  try {
    await signOutWebSession();
  } catch {
    if (!evenOffline) return false;
  }
  await runSignOutTasks();
  otherTabs?.postMessage(currentSession()?.accountId);
  leaveSite();
  return true;
}

export async function signOutOnSite(
  evenOffline: boolean,
  report: (message: string) => void,
): Promise<void> {
  if (await signOutAndLeaveSite(evenOffline)) return;
  report("Не получилось выйти. Проверьте интернет и попробуйте ещё раз.");
}

function leaveSite() {
  leaveWebSession();
  window.location.replace("/");
}

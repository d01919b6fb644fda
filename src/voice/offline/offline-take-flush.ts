import { HOUR_MS } from "../../core/app-day";
import { createLateModule } from "../../core/late-module";
import { currentSession } from "../../core/session/scope";
import { onSignInBack } from "../../core/session/sign-in-lapse";
import { localStorageOrNull } from "../../core/storage";
import { tokenSubject } from "../../core/token-subject";
import { onReturn } from "../../core/util/on-return";
import { hasListedTakes, onTakeQueued, readQueuedTakeIds } from "./offline-take-list";
import type { OfflineFlushReport } from "./offline-takes";

const queue = createLateModule(() => import("./offline-takes"));

/** Sends the recordings that wait on this device. Cheap to call when there are none. */
export async function flushQueuedTakesIfListed(
  accessToken: string,
  force = false,
): Promise<OfflineFlushReport | null> {
  if (!tokenSubject(accessToken)) return null;
  // Those of other accounts count too: the store removes what is too old of anybody's when it opens.
  if (!force && localStorageOrNull() && !hasListedTakes()) return null;
  const code = await queue.load().catch(() => null);
  return code ? code.flushQueuedTakes(accessToken) : null;
}

/**
 * For whoever signs out by their own press, or has their history or account deleted: nothing that they
 * said stays. `force` also finds what a full storage could not list, and has to load code for it.
 */
export async function dropTakesOfLeaver({ force = false } = {}): Promise<void> {
  const session = currentSession();
  if (session && (force || hasListedTakes()))
    await (await queue.load()).dropAllQueuedTakes(session.accessToken);
}

/**
 * For a guest who signs in to an account that they have already, once the server has made them one;
 * both as their tokens name them, since an earlier page's token may be gone.
 * It may be called again; when it fails, the recordings stay where they are.
 */
export async function carryQueuedTakes(guest: string, account: string): Promise<void> {
  if (!queue.loaded() && localStorageOrNull() && !hasListedTakes()) return;
  await (await queue.load()).carryQueuedTakes(guest, account);
}

/** A server that stays silent is asked ever more rarely: each try uploads a whole recording. */
const RETRY_MS = [60_000, 120_000, 300_000, 900_000];
/** After a no, people are left alone for so long, however often they look at the app. */
const REFUSED_MS = HOUR_MS;

/**
 * Sends what waits as soon as the network, the page or somebody's sign-in is back. Gives the function
 * that ends it.
 */
export function keepSendingQueuedTakes(): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let failures = 0;
  let refusal = { account: "", until: 0 };
  /**
   * The account whose database was seen empty. Until then the list is not believed: with a full
   * storage it lacks takes that the database has.
   */
  let seenEmpty: string | null = null;

  async function flush() {
    clearTimeout(timer);
    const session = currentSession();
    if (!session || !navigator.onLine) return;
    const { accountId: account, accessToken } = session;
    if (refusal.account === account && Date.now() < refusal.until) return;
    const force = seenEmpty !== account;
    // Noted before the wait, so that a take which is parked meanwhile takes it back.
    seenEmpty = account;
    const report = await flushQueuedTakesIfListed(accessToken, force).catch(() => null);
    // A take that was parked while others were sent is in the list, and not in their report.
    const isMoreListed = readQueuedTakeIds(tokenSubject(accessToken) ?? account).length > 0;
    const mayWait = report ? report.kept > 0 || report.isUnread || isMoreListed : force;
    if (mayWait) seenEmpty = null;
    if (report?.isDeclined) refusal = { account, until: Date.now() + REFUSED_MS };
    else if (mayWait) flushLater();
  }

  function flushLater() {
    clearTimeout(timer);
    timer = setTimeout(flush, RETRY_MS[failures] ?? RETRY_MS.at(-1));
    failures += 1;
  }

  function flushAnew() {
    failures = 0;
    void flush();
  }

  flushAnew();
  window.addEventListener("online", flushAnew);
  const forgetPage = onReturn(flushAnew);
  const forgetSignIn = onSignInBack(() => void flush());
  const forgetQueue = onTakeQueued(() => {
    seenEmpty = null;
    flushLater();
  });
  return () => {
    clearTimeout(timer);
    window.removeEventListener("online", flushAnew);
    forgetPage();
    forgetSignIn();
    forgetQueue();
  };
}

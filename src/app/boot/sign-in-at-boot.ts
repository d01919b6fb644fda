import { ApiRequestError, isRefusal } from "../../core/api/errors";
import { waitUntil } from "../../core/api/wall-clock";
import { applyDeviceProfile } from "../../core/device/profile";
import { readTelegramInitData } from "../../core/host/kind";
import {
  isOutsideTelegramBrowser,
  isWebWithoutTelegramPlatform,
} from "../../core/host/plain-browser";
import { messengerWebApp } from "../../core/host/platform";
import { hasWebSessionProvider } from "../../core/host/web-session";
import { getStoredAccessToken } from "../../core/session/access-token";
import { isSessionName } from "../../core/session/last-session";
import { currentSession } from "../../core/session/scope";
import {
  authenticateWithTelegram,
  clearStoredSession,
  restoreSession,
} from "../../core/session/sign-in";
import type { TelegramAuthResponse } from "../../core/session/sign-in-answer";
import { isSignInRefused } from "../../core/session/sign-in-refused";
import { reportClientIssue } from "../../core/telemetry/issues";
import { waitForTelegramWebApp } from "../../core/viewport/wait-for-telegram-web-app";
import {
  askForWebSessionEarly,
  openWebDoor,
  webSignInInsteadOfNoInitData,
} from "../../shell/web/web-door";
import type { Root } from "../root/root";
import { WebSiteSignIn } from "./entrance-screens";
import type { HeldBoot } from "./hold-boot";
import { prepareMessengerFrame } from "./messenger-frame";

const ATTEMPTS = 5;
const PAUSE_INSIDE_MS = 200;
const PAUSE_BETWEEN_MS = 350;

const LONGEST_PAUSE_MS = 5000;

const pause = (ms: number) => waitUntil(Date.now() + Math.min(ms, LONGEST_PAUSE_MS));

/** What ended the root before this one: the messenger's data would only be refused again. */
let refusal: unknown;

/**
 * Signs in with what the messenger or an earlier start left on this page. Null when there is nothing
 * to go on with: then the web's sign-in stands there, or the error page.
 */
export async function signInAtBoot(
  root: Root,
  sameBoot: HeldBoot,
): Promise<TelegramAuthResponse | null> {
  const hasToken = Boolean(getStoredAccessToken());
  const isPlainBrowser = isOutsideTelegramBrowser();
  let isWebOpen: boolean | undefined;
  if (!hasToken && isPlainBrowser) {
    askForWebSessionEarly();
    isWebOpen = sameBoot(await webSignInInsteadOfNoInitData());
  }

  // Where no messenger can be, there is no bridge to wait for.
  const mayHaveBridge = !isPlainBrowser && !hasWebSessionProvider();
  const webApp = mayHaveBridge
    ? (sameBoot(await waitForTelegramWebApp(undefined, { storedSessionFastPath: hasToken })) ??
      messengerWebApp())
    : undefined;
  root.boot.set({ webApp });
  applyDeviceProfile();
  const initData = readTelegramInitData();
  prepareMessengerFrame(webApp, Boolean(initData));

  if (initData || hasToken) return tryToSignIn(root, initData, sameBoot);

  const entrance =
    (isWebOpen ?? isWebWithoutTelegramPlatform()) ? sameBoot(await openWebDoor(isWebOpen)) : null;
  if (!entrance) {
    giveUp(root, "NO_INIT_DATA");
    return null;
  }
  if (!entrance.session) {
    if (currentSession()) {
      // Whoever was here last is signed out. The root that shows their home goes, and a new one opens the door.
      clearStoredSession("web.expired");
      return null;
    }
    // The boot stage stays until the door can take its place.
    sameBoot(await WebSiteSignIn.preload());
    root.boot.set({ phase: "web-sign-in", emailLinkToken: entrance.emailLink });
    return null;
  }
  root.boot.set({ webApp: undefined });
  applyDeviceProfile();
  return entrance.session;
}

async function tryToSignIn(
  root: Root,
  initData: string,
  sameBoot: HeldBoot,
): Promise<TelegramAuthResponse | null> {
  let failure = refusal;
  refusal = undefined;
  if (failure) {
    root.boot.set({ loginExpired: true });
    giveUp(root, messageOf(failure));
    return null;
  }
  // Offline, nobody is taken away from what the device has kept for them, or from a practice there.
  const isInUse = () => root.boot.get().phase === "ready" && !(failure instanceof ApiRequestError);
  for (let attempt = 1; attempt <= ATTEMPTS || isInUse(); attempt += 1) {
    try {
      const currentData = readTelegramInitData() || initData;
      if (currentData) return sameBoot(await signInWithMessenger(currentData, attempt, sameBoot));

      const answer = sameBoot(await restoreSession());
      if (answer) return answer;
      clearStoredSession("boot.refused");
      giveUp(root, "SESSION_EXPIRED");
      return null;
    } catch (error) {
      // Also when an earlier start has just signed in the same person, and this one's answer is void.
      sameBoot();
      failure = error;
      if (isSignInRefused(error) && currentSession()) refusal = error;
      if (isRefusal(error)) clearStoredSession("boot.refused");
      if (isSignInRefused(error)) {
        root.boot.set({ loginExpired: true });
        break;
      }
      sameBoot(await pause(PAUSE_BETWEEN_MS * attempt));
    }
  }
  console.error("Mini App bootstrap failed", failure);
  giveUp(root, messageOf(failure));
  return null;
}

/** Once with what the messenger signed, then with the session of an earlier page, then once more. */
async function signInWithMessenger(
  initData: string,
  attempt: number,
  sameBoot: HeldBoot,
): Promise<TelegramAuthResponse> {
  try {
    return await authenticateWithTelegram(initData);
  } catch (error) {
    sameBoot();
    if (isRefusal(error)) {
      // Whoever was here last keeps their home until the second answer.
      if (!isSessionName(currentSession()?.accessToken)) clearStoredSession("boot.refused");
    } else {
      const restored = sameBoot(await restoreSession().catch(() => null));
      if (restored) return restored;
    }
  }
  sameBoot(await pause(PAUSE_INSIDE_MS * attempt));
  return authenticateWithTelegram(readTelegramInitData() || initData);
}

const messageOf = (failure: unknown) =>
  failure instanceof Error ? failure.message : "BOOTSTRAP_FAILED";

function giveUp(root: Root, error: string) {
  root.boot.set({ phase: "error", error });
  reportClientIssue({ source: "miniapp", code: "boot_retry", message: error, screen: "boot" });
}

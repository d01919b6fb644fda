/*
 * Turns what is found on the page into a signed-in answer, or into a phase on the root that says
 * why there is none. A plain browser without a token asks for a web session first; where a
 * messenger may be, its bridge is waited for. Launch data or a stored token then goes into a loop
 * of up to five attempts, and with neither the web's entrance is tried. Awaited results pass
 * through sameBoot, so that a start which is over goes no further.
 */
import { isTurnedAway } from "../../core/api/errors";
import { waitUntil } from "../../core/api/wall-clock";
import { applyDeviceProfile } from "../../core/device/profile";
import { launchUserId, readTelegramInitData } from "../../core/host/kind";
import {
  isOutsideTelegramBrowser,
  isWebWithoutTelegramPlatform,
} from "../../core/host/plain-browser";
import { messengerWebApp } from "../../core/host/platform";
import { hasWebSessionProvider } from "../../core/host/web-session";
import { getStoredAccessToken } from "../../core/session/access-token";
import {
  authenticateWithTelegram,
  clearStoredSession,
  restoreSession,
} from "../../core/session/sign-in";
import type { TelegramAuthResponse } from "../../core/session/sign-in-answer";
import { isSignInRefused } from "../../core/session/sign-in-refused";
import { reportClientIssue } from "../../core/telemetry/issues";
import { waitForTelegramWebApp } from "../../core/viewport/wait-for-telegram-web-app";
import { leaveStrangersLink } from "../../shell/web/strangers-link";
import {
  askForWebSessionEarly,
  openWebDoor,
  webSignInInsteadOfNoInitData,
} from "../../shell/web/web-door";
import type { Root } from "../root/root";
import { WebSiteSignIn } from "./entrance-screens";
import type { HeldBoot } from "./hold-boot";
import { takeBridgeWhenItComes } from "./late-bridge";
import { prepareMessengerFrame } from "./messenger-frame";

const ATTEMPTS = 5;
const PAUSE_INSIDE_MS = 200;
const PAUSE_BETWEEN_MS = 350;

const pause = (ms: number) => waitUntil(Date.now() + ms);

/**
 * Signs in with what the messenger or an earlier start left on this page. Null when there is nothing
 * to go on with: then the web's sign-in stands there, or the error page, or the page is leaving.
 */
export async function signInAtBoot(
  root: Root,
  sameBoot: HeldBoot,
  startAgain: () => void,
): Promise<TelegramAuthResponse | null> {
  const hasToken = Boolean(getStoredAccessToken());
  const isPlainBrowser = isOutsideTelegramBrowser();
  // Stays undefined unless the question is asked here. Further down, false is an answer and leads
  // to no entrance, while undefined leaves the choice to the platform check.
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
  if (mayHaveBridge && !webApp) takeBridgeWhenItComes(root, sameBoot, startAgain);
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
    // The boot stage stays until the door can take its place.
    sameBoot(await WebSiteSignIn.preload());
    root.boot.set({ phase: "web-sign-in", emailLinkToken: entrance.emailLink });
    return null;
  }
  // The web's session goes on without a messenger app, so that is taken off the root before the
  // device profile is applied a second time.
  root.boot.set({ webApp: undefined });
  applyDeviceProfile();
  return entrance.session;
}

async function tryToSignIn(
  root: Root,
  initData: string,
  sameBoot: HeldBoot,
): Promise<TelegramAuthResponse | null> {
  let failure: unknown;
  // An error other than a refusal uses up one attempt; a null from restoreSession ends the loop at
  // once.
  for (let attempt = 1; attempt <= ATTEMPTS; attempt += 1) {
    try {
      // Read anew in each round, since the data may have come in the meantime; what the caller
      // found stands in while the reading is empty.
      const currentData = readTelegramInitData() || initData;
      if (currentData) {
        // True means the page is on its way elsewhere, so there is no error page and no report.
        if (sameBoot(await leaveStrangersLink(currentData))) return null;
        return sameBoot(await signInWithMessenger(currentData, attempt, sameBoot));
      }

      const answer = sameBoot(await restoreSession());
      if (answer) return answer;
      // A null is an answer, unlike a thrown error: asking again would not help, so the stored
      // session goes.
      clearStoredSession("boot.refused");
      giveUp(root, "SESSION_EXPIRED");
      return null;
    } catch (error) {
      // Also when an earlier start has just signed in the same person, and this one's answer is void.
      sameBoot();
      failure = error;
      if (isTurnedAway(error)) clearStoredSession("boot.refused");
      if (isSignInRefused(error)) {
        // giveUp writes only the phase and the error, so this flag still stands when the error
        // page is drawn.
        root.boot.set({ loginExpired: true });
        break;
      }
      // Grows with each round: 350, 700, 1050, 1400 and 1750 ms, the last of them before giving
      // up.
      sameBoot(await pause(PAUSE_BETWEEN_MS * attempt));
    }
  }
  console.error("Mini App bootstrap failed", failure);
  giveUp(root, messageOf(failure));
  return null;
}

/** Once with what the messenger signed, then with the same person's earlier session, then once more. */
async function signInWithMessenger(
  initData: string,
  attempt: number,
  sameBoot: HeldBoot,
): Promise<TelegramAuthResponse> {
  try {
    // The await keeps a rejection inside this try; a bare promise would leave the function and
    // skip the fallback below.
    return await authenticateWithTelegram(initData);
  } catch (error) {
    // Comes before the stored session is touched, which may by now belong to a newer start.
    sameBoot();
    if (isTurnedAway(error)) {
      clearStoredSession("boot.refused");
    } else {
      const userId = launchUserId(initData);
      // A failed restore counts as no session, so that the second try with the messenger's data
      // still takes place.
      const restored = userId && sameBoot(await restoreSession(userId).catch(() => null));
      if (restored) return restored;
    }
  }
  sameBoot(await pause(PAUSE_INSIDE_MS * attempt));
  // A second failure is not caught here but in the loop of tryToSignIn, so five attempts can make
  // ten calls.
  return authenticateWithTelegram(readTelegramInitData() || initData);
}

const messageOf = (failure: unknown) =>
  failure instanceof Error ? failure.message : "BOOTSTRAP_FAILED";

function giveUp(root: Root, error: string) {
  root.boot.set({ phase: "error", error });
  reportClientIssue({ source: "miniapp", code: "boot_retry", message: error, screen: "boot" });
}

import { readStoredText, sessionStorageOrNull } from "../storage";
import { getHostKind } from "./kind";
import { messengerWebApp } from "./platform";

/** In the session storage: the bridge keeps all that it finds in the address, in case of a reload. */
export const BRIDGE_PARAMS_KEY = "__telegram__initParams";

/** No messenger to sign in with, as far as its bridge can tell. */
export function isWebWithoutTelegramPlatform(): boolean {
  if (typeof window === "undefined" || getHostKind() !== "web") return false;
  const { platform } = messengerWebApp() ?? {};
  return !platform || platform === "unknown";
}

/** The messenger shows the page in a frame or a web view of its own. No link can feign either. */
export const isEmbedded = () => window.parent !== window || "TelegramWebviewProxy" in window;

/**
 * Sure enough to offer the web's own sign-in at once: the messenger's web client shows the app in a
 * frame and may hand over its data late, but it leaves traces from the start.
 */
export function isOutsideTelegramBrowser(): boolean {
  try {
    const { location } = window;
    const isTraced = [
      location.search,
      location.hash,
      readStoredText(BRIDGE_PARAMS_KEY, sessionStorageOrNull()),
    ].some((text) => text?.includes("tgWebApp"));
    return isWebWithoutTelegramPlatform() && !isTraced && !isEmbedded();
  } catch {
    return false;
  }
}

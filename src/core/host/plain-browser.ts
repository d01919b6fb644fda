import { readStoredText, sessionStorageOrNull } from "../storage";
import { getHostKind } from "./kind";
import { messengerWebApp } from "./platform";

/** No messenger to sign in with, as far as its bridge can tell. */
export function isWebWithoutTelegramPlatform(): boolean {
  if (typeof window === "undefined" || getHostKind() !== "web") return false;
  const { platform } = messengerWebApp() ?? {};
  return !platform || platform === "unknown";
}

/**
 * Sure enough to offer the web's own sign-in at once: the messenger's web client shows the app in a
 * frame and may hand over its data late, but it leaves traces from the start.
 */
export function isOutsideTelegramBrowser(): boolean {
  try {
    const { location, parent } = window;
    const isTraced = [
      location.search,
      location.hash,
      readStoredText("__telegram__initParams", sessionStorageOrNull()),
    ].some((text) => text?.includes("tgWebApp"));
    const isEmbedded = parent !== window || "TelegramWebviewProxy" in window;
    return isWebWithoutTelegramPlatform() && !isTraced && !isEmbedded;
  } catch {
    return false;
  }
}

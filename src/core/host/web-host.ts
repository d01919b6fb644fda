import { readStoredText, writeStoredText } from "../storage";
import type { HostAdapter, HostStorage, ShareOutcome } from "./host-adapter";
import { browserHomeScreen } from "./install-prompt";
import { readDeviceHint } from "./kind";

/** Serves the browser and the messenger, whose own facilities are reached through its bridge. */
export function createWebHost(): HostAdapter {
  return {
    kind: "web",
    isActive: true,
    subscribeActivity: () => () => {},
    isPhoneDevice: false,
    deviceHint: readDeviceHint(),
    homeScreen: browserHomeScreen,
    setOrientation() {},
    hapticImpact() {},
    hapticNotify() {},
    hapticSelection() {},
    openExternal: openInNewWindow,
    share: shareFromPage,
    close: closeWindow,
    backButton: { show() {}, hide() {} },
    storage: pageStorage,
  };
}

function openInNewWindow(url: string) {
  // Addresses come from content too. Without "noopener" a script address would run as this page.
  window.open(url, "_blank", "noopener,noreferrer");
}

async function shareFromPage(url: string, text: string): Promise<ShareOutcome> {
  try {
    if (typeof navigator.share === "function") {
      await navigator.share({ title: "Sanvel", text, url });
      return "shared";
    }
    await navigator.clipboard.writeText(`${text}\n${url}`);
    return "copied";
  } catch (error) {
    // Who closes the share sheet wants the address nowhere.
    const isClosed = error instanceof Error && error.name === "AbortError";
    return isClosed ? "cancelled" : copyAddress(url);
  }
}

async function copyAddress(url: string): Promise<ShareOutcome> {
  try {
    await navigator.clipboard.writeText(url);
    return "copied";
  } catch {
    return "failed";
  }
}

function closeWindow() {
  try {
    window.close();
  } catch {
    // Some web views forbid it; the page stays.
  }
}

const pageStorage: HostStorage = {
  get: async (key) => readStoredText(key),
  set: async (key, value) => void writeStoredText(key, value),
  remove: async (key) => void writeStoredText(key, null),
};

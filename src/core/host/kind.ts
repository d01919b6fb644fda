import { messengerWebApp, phoneShell } from "./platform";

/** Where the page runs: the phone shell, the messenger, or a plain browser. */
export type HostKind = "native" | "telegram" | "web";

export type DeviceHint = "ios" | "android" | "desktop" | "unknown";

/** Not remembered: the messenger's bridge may arrive after the first question. */
export function getHostKind(): HostKind {
  if (isNativePage()) return "native";
  return hasMessengerData() ? "telegram" : "web";
}

export const runsInNativeShell = () => getHostKind() === "native";

/** The messenger's signed launch data, or "" when there is none. */
export function readTelegramInitData(): string {
  return messengerWebApp()?.initData?.trim() || addressParameter("tgWebAppData");
}

/** Whom launch data names. Only the server can tell whether it is genuine. */
export function launchUserId(initData: string): number | null {
  try {
    const { id } = JSON.parse(new URLSearchParams(initData).get("user") ?? "");
    return Number.isInteger(id) ? id : null;
  } catch {
    return null;
  }
}

/** The shell's own name for its platform, usually "ios" or "android". */
export function shellPlatform(): string | null {
  try {
    return phoneShell()?.getPlatform?.() ?? null;
  } catch {
    return null;
  }
}

export function isAndroidShell(): boolean {
  return runsInNativeShell() && (shellPlatform() === "android" || readDeviceHint() === "android");
}

export function isIosShell(): boolean {
  if (!runsInNativeShell() || isAndroidShell()) return false;
  return shellPlatform() === "ios" || readDeviceHint() === "ios";
}

export function readDeviceHint(): DeviceHint {
  if (typeof navigator === "undefined") return "unknown";
  const { userAgent = "", maxTouchPoints } = navigator;
  // An iPad asks for desktop pages as a Macintosh; its touch screen gives it away.
  const isTouchMac = userAgent.includes("Macintosh") && maxTouchPoints > 1;
  if (/iPhone|iPad|iPod/i.test(userAgent) || isTouchMac) return "ios";
  if (userAgent.includes("Android")) return "android";
  return /Windows|Macintosh|Linux|CrOS/.test(userAgent) ? "desktop" : "unknown";
}

/** "на телефоне", or what this device is called instead. */
export const onThisDeviceRu = () => (isComputer() ? "на компьютере" : "на телефоне");

export const isComputer = () => !runsInNativeShell() && readDeviceHint() === "desktop";

function isNativePage(): boolean {
  try {
    return phoneShell()?.isNativePlatform?.() === true;
  } catch {
    return false;
  }
}

function hasMessengerData(): boolean {
  const webApp = messengerWebApp();
  if (webApp?.initData?.trim() || webApp?.initDataUnsafe?.user) return true;
  return addressParameter("tgWebAppData") !== "" || addressParameter("tgWebAppStartParam") !== "";
}

/** The messenger puts its launch parameters into the query or the fragment, depending on its client. */
function addressParameter(name: string): string {
  if (typeof window === "undefined" || !window.location) return "";
  const { search, hash } = window.location;
  const read = (text: string) => new URLSearchParams(text).get(name)?.trim() ?? "";
  return read(search) || read(hash.replace(/^#?\??/, ""));
}

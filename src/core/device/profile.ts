import { getHostKind, readDeviceHint, runsInNativeShell, shellPlatform } from "../host/kind";
import { messengerWebApp } from "../host/platform";
import { hasWebSessionProvider } from "../host/web-session";

export type FormFactor = "phone" | "tablet" | "desktop";

export interface DeviceProfile {
  telegramWebApp: boolean;
  iosWebView: boolean;
  formFactor: FormFactor;
  /** "lite" is the plain look for style engines that can't mix colours. */
  tier: "full" | "lite";
}

/** Shorter sides in CSS pixels. */
const TABLET_FROM = 600;
const DESKTOP_FROM = 1024;

const DESKTOP_MESSENGERS = ["tdesktop", "macos", "web", "weba", "unigram"];

/** Turning a phone sends a burst of resizes. */
const SETTLE_MS = 80;

function computeDeviceProfile(): DeviceProfile {
  const { userAgent, maxTouchPoints } = navigator;
  const messengerPlatform = messengerWebApp()?.platform;
  const platform = messengerPlatform || (runsInNativeShell() && shellPlatform()) || "";
  return {
    telegramWebApp: !hasWebSessionProvider() && hasMessengerBridge(),
    iosWebView:
      messengerPlatform?.toLowerCase() === "ios" ||
      isTouchMac(userAgent, maxTouchPoints) ||
      /iPhone|iPad|iPod|CPU OS \d.*like Mac OS X/.test(userAgent),
    formFactor: formFactorOf(
      userAgent,
      platform,
      window.innerWidth,
      window.innerHeight,
      maxTouchPoints,
    ),
    tier: mixesColours() ? "full" : "lite",
  };
}

export function formFactorOf(
  userAgent: string,
  platform: string,
  width: number,
  height: number,
  touchPoints: number,
): FormFactor {
  // A page that is still being laid out may have one side without a size.
  const shorterSide = Math.min(width, height) || Math.max(width, height);
  const hasTabletSize = shorterSide >= TABLET_FROM;
  const host = platform.toLowerCase();
  const isIosTablet =
    userAgent.includes("iPad") ||
    isTouchMac(userAgent, touchPoints) ||
    (host === "ios" && hasTabletSize);

  if (isIosTablet) return "tablet";
  if (DESKTOP_MESSENGERS.includes(host)) return "desktop";
  if (userAgent.includes("Android") && hasTabletSize) return "tablet";
  if (shorterSide >= DESKTOP_FROM && touchPoints === 0) return "desktop";
  return hasTabletSize ? "tablet" : "phone";
}

/** Puts the profile on the body, where the style sheets read it. */
export function applyDeviceProfile(profile = computeDeviceProfile()): DeviceProfile {
  const isNative = getHostKind() === "native";
  const classes = {
    "telegram-webapp": profile.telegramWebApp,
    "native-shell": isNative,
    "native-android": isNative && readDeviceHint() === "android",
    "ios-webview": profile.iosWebView,
    "ui-lite": profile.tier === "lite",
    "ui-full": profile.tier === "full",
    "ui-phone": profile.formFactor === "phone",
    "ui-tablet": profile.formFactor === "tablet",
    "ui-desktop": profile.formFactor === "desktop",
  };
  for (const [name, applies] of Object.entries(classes)) {
    document.body.classList.toggle(name, applies);
  }
  return profile;
}

/** Keeps the body's classes right until the returned function is called. */
export function watchDeviceProfile(): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const applySoon = () => {
    clearTimeout(timer);
    timer = setTimeout(applyDeviceProfile, SETTLE_MS);
  };
  const motionQuery = window.matchMedia?.("(prefers-reduced-motion: reduce)");

  applyDeviceProfile();
  window.addEventListener("resize", applySoon);
  motionQuery?.addEventListener?.("change", applySoon);
  return () => {
    clearTimeout(timer);
    window.removeEventListener("resize", applySoon);
    motionQuery?.removeEventListener?.("change", applySoon);
  };
}

/** An iPad asks for desktop pages under a Mac's name; no Mac has a touch screen. */
const isTouchMac = (userAgent: string, touchPoints: number) =>
  userAgent.includes("Macintosh") && touchPoints > 1;

/** The bridge's script may still be on its way. */
const hasMessengerBridge = () =>
  messengerWebApp() !== undefined ||
  [...document.scripts].some((script) => /telegram-web-app/i.test(script.src));

function mixesColours(): boolean {
  try {
    return CSS.supports("background", "color-mix(in srgb, red 50%, white)");
  } catch {
    return false;
  }
}

import { DAYLIGHT_FRAME_COLOR, isFrameColorHeld } from "../../core/bridge/frame-color";
import { requestTelegramFullscreen } from "../../core/bridge/fullscreen";
import type { MessengerWebApp } from "../../core/host/platform";
import { runDeferred } from "../../core/run-deferred";

/* What the messenger draws around the page, and how it lets the page be moved. */

/** The ground of the boot stage, and of the screens after it. */
const BOOT_COLORS = { header: "#1f0f18", background: "#160b12" };
const SCREEN_COLORS = { header: DAYLIGHT_FRAME_COLOR, background: DAYLIGHT_FRAME_COLOR };

/** Old messengers lack some of these, and others refuse them. */
function attempt(act: () => void): boolean {
  try {
    act();
    return true;
  } catch {
    return false;
  }
}

function colorFrame(
  webApp: MessengerWebApp | undefined,
  { header, background }: typeof BOOT_COLORS,
): void {
  attempt(() => webApp?.setHeaderColor?.(header));
  attempt(() => webApp?.setBackgroundColor?.(background));
}

export function colorFrameForScreens(webApp: MessengerWebApp | undefined): void {
  if (!isFrameColorHeld()) colorFrame(webApp, SCREEN_COLORS);
}

function enableClosingConfirmation(webApp: MessengerWebApp | undefined): boolean {
  const canConfirm = typeof webApp?.enableClosingConfirmation === "function";
  return canConfirm && attempt(() => webApp.enableClosingConfirmation?.());
}

/** A downward swipe closes mini apps by itself, which would end a recording. */
export function prepareMessengerFrame(
  webApp: MessengerWebApp | undefined,
  hasInitData: boolean,
): void {
  colorFrame(webApp, BOOT_COLORS);
  document.documentElement.dataset.theme = "light";
  if (!hasInitData) return;

  attempt(() => webApp?.expand?.());
  attempt(() => webApp?.disableVerticalSwipes?.());
  enableClosingConfirmation(webApp);
  runDeferred(() => requestTelegramFullscreen(webApp));
  // Opening up can bring the messenger's own colours back.
  colorFrame(webApp, BOOT_COLORS);
  document.documentElement.style.colorScheme = "light";
}

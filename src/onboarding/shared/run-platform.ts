import { useEffect } from "react";
import { holdFrameColor } from "../../core/bridge/frame-color";
import { openOutsideLink } from "../../ui/links";
import { holdLightSystemBars } from "../../ui/state/system-bars";

/** "telegram" is the browser too, and "ios" the phone shell on either system. */
export type FirstRunPlatform = "telegram" | "ios";

export const LATER_LABEL = "Позже";

/** The messenger's frame around the dark screens. */
export const FIRST_RUN_CHROME_COLOR = "#22101a";

export const openRunUrl = (url: string) => openOutsideLink(url, "first_run");

function useTelegramChromeColor(color: string | null): void {
  useEffect(() => (color ? holdFrameColor(color) : undefined), [color]);
}

export function useLightBarsOnShell(platform: FirstRunPlatform): void {
  useEffect(() => (platform === "ios" ? holdLightSystemBars() : undefined), [platform]);
}

/** Whatever the host draws around a dark screen goes with it. */
export function useDarkSurroundings(platform: FirstRunPlatform): void {
  useTelegramChromeColor(platform === "telegram" ? FIRST_RUN_CHROME_COLOR : null);
  useLightBarsOnShell(platform);
}

export function scrollRunToTop(): void {
  window.scrollTo(0, 0);
  for (const element of document.querySelectorAll("main, .sv-screen")) element.scrollTop = 0;
}

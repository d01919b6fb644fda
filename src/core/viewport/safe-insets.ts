import { getHostKind } from "../host/kind";
import type { MessengerInsets, MessengerWebApp } from "../host/platform";

/** How far content keeps from the edges, in whole pixels. */
export interface SafeInsets {
  /** Where the messenger's content area begins; the same as `top` unless it names one. */
  contentTop: number;
  /** Below whatever the host itself shows at the top. */
  top: number;
  /** Never less than a thumb's comfort asks for. */
  bottom: number;
  /** What the system and the messenger alone ask for. */
  systemBottom: number;
  left: number;
  right: number;
}

const ZERO_INSETS = { top: 0, bottom: 0, left: 0, right: 0 };

/** Full screen puts the messenger's own buttons over the page, and old versions don't say how high. */
const FULLSCREEN_TOP_MIN = 92;
const HEADER_TOP_MIN = 44;
/** The messenger counts the shadow of its header as header. */
const HEADER_ALLOWANCE = 20;
const BOTTOM_MIN = 12;
const LANDSCAPE_MIN = 8;

interface HostInsets {
  safe: MessengerInsets;
  content: MessengerInsets;
  landscape: boolean;
  fullscreen: boolean;
  hasTelegram: boolean;
}

export function computeSafeInsets(host: HostInsets): SafeInsets {
  const { safe, content, landscape } = host;
  const sum = (side: "bottom" | "left" | "right") =>
    Math.max(0, Math.round((safe[side] ?? 0) + (content[side] ?? 0)));
  const systemBottom = sum("bottom");
  const top = topInset(host);
  const contentTop = Math.round(content.top ?? 0);
  const isUnderFullscreenBand = host.hasTelegram && host.fullscreen;
  return {
    contentTop: contentTop > 0 && !isUnderFullscreenBand ? contentTop : top,
    top,
    bottom: Math.max(systemBottom, landscape ? LANDSCAPE_MIN : BOTTOM_MIN),
    systemBottom,
    left: sum("left"),
    right: sum("right"),
  };
}

function topInset({ safe, content, landscape, fullscreen, hasTelegram }: HostInsets): number {
  const safeTop = Math.round(safe.top ?? 0);
  const contentTop = Math.round(content.top ?? 0);
  const least = (inPortrait: number) => (landscape ? LANDSCAPE_MIN : inPortrait);

  if (hasTelegram && fullscreen) {
    return contentTop > 0 ? safeTop + contentTop : Math.max(safeTop, least(FULLSCREEN_TOP_MIN));
  }
  if (contentTop > 0) {
    return Math.max(contentTop - (hasTelegram ? HEADER_ALLOWANCE : 0), least(0));
  }
  return Math.max(safeTop, least(hasTelegram ? HEADER_TOP_MIN : 0));
}

/** The insets as the system tells them to style sheets, which is the only place that knows them. */
function probeEnvSafeInsets(): typeof ZERO_INSETS | null {
  if (!globalThis.document?.body) return null;
  const probe = document.createElement("div");
  probe.style.cssText =
    "position:fixed;visibility:hidden;pointer-events:none;" +
    "padding:env(safe-area-inset-top,0px) env(safe-area-inset-right,0px) " +
    "env(safe-area-inset-bottom,0px) env(safe-area-inset-left,0px)";
  document.body.append(probe);
  const { paddingTop, paddingRight, paddingBottom, paddingLeft } = getComputedStyle(probe);
  const insets = {
    top: wholePixels(paddingTop),
    right: wholePixels(paddingRight),
    bottom: wholePixels(paddingBottom),
    left: wholePixels(paddingLeft),
  };
  probe.remove();
  return insets;
}

const wholePixels = (length: string) => Math.max(0, Math.round(Number.parseFloat(length) || 0));

export function resolveSafeInsets(webApp?: MessengerWebApp | null): SafeInsets {
  const hasTelegram = getHostKind() === "telegram";
  const insets = computeSafeInsets({
    safe: webApp?.safeAreaInset ?? ZERO_INSETS,
    content: webApp?.contentSafeAreaInset ?? ZERO_INSETS,
    landscape: window.matchMedia?.("(orientation: landscape)").matches ?? false,
    fullscreen: webApp?.isFullscreen === true,
    hasTelegram,
  });
  const system = hasTelegram ? null : probeEnvSafeInsets();
  if (!system) return insets;
  return {
    contentTop: Math.max(insets.contentTop, system.top),
    top: Math.max(insets.top, system.top),
    bottom: Math.max(insets.bottom, system.bottom),
    systemBottom: Math.max(insets.systemBottom, system.bottom),
    left: Math.max(insets.left, system.left),
    right: Math.max(insets.right, system.right),
  };
}

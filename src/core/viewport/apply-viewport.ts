/*
 * Measures host, keyboard and insets afresh on each call and writes them to the root element as
 * CSS variables and attributes. The raw keyboard measure is first settled against whether a field
 * has focus. One flag outlives the calls: whether the measures have yet shown a keyboard for a
 * focused field.
 */
import type { MessengerWebApp } from "../host/platform";
import { measureKeyboard, settleKeyboardState } from "./keyboard";
import {
  BOTTOM_NAV_RESERVE,
  bottomNavInnerHeight,
  brandBandTop,
  elementHeight,
  measureStickyAction,
} from "./layout";
import { resolveSafeInsets } from "./safe-insets";

/** From then on this device's measures are believed: with none, the keyboard was put down. */
let hasMeasuredKeyboard = false;

/**
 * A touch device, or one without a fine pointer, is expected to bring up a keyboard until measures
 * have once shown it.
 */
const isKeyboardForeseen = () =>
  !hasMeasuredKeyboard &&
  (navigator.maxTouchPoints > 0 || !window.matchMedia("(pointer: fine)").matches);

/** Measures the page in its host and tells the style sheets, which lay every screen out by it. */
export function applyViewport(
  webApp: MessengerWebApp | null | undefined,
  fieldFocused: boolean,
): void {
  const root = document.documentElement;
  const { visualViewport, innerHeight } = window;
  // `||` rather than `??`, so that a height of 0 also falls through to the next source.
  const stableHeight =
    webApp?.viewportStableHeight || webApp?.viewportHeight || visualViewport?.height || innerHeight;
  const measured = measureKeyboard({
    stableHeight,
    layoutHeight: innerHeight,
    visualHeight: visualViewport?.height || webApp?.viewportHeight || innerHeight,
    visualOffsetTop: visualViewport?.offsetTop ?? 0,
  });
  // Set before the forecast below: once a keyboard of, say, 300 px was measured for a focused
  // field, a later closed measure stands, even with the field still focused.
  hasMeasuredKeyboard ||= fieldFocused && measured.open;
  const isForeseen = isKeyboardForeseen();
  const keyboard = settleKeyboardState({ measured, fieldFocused, isForeseen });
  const insets = resolveSafeInsets(webApp);
  const fullscreen = webApp?.isFullscreen === true;
  const brandTop = brandBandTop({
    fullscreen,
    safeTop: webApp?.safeAreaInset?.top,
    bandHeight: webApp?.contentSafeAreaInset?.top,
  });

  const lengths: Record<string, number | undefined> = {
    "--sv-viewport-height": keyboard.open ? stableHeight : Math.min(stableHeight, innerHeight),
    "--sv-viewport-live-height": keyboard.liveHeight,
    "--sv-keyboard-inset": keyboard.keyboardInset,
    "--sv-keyboard-overlay": keyboard.overlay,
    "--tg-brand-top": brandTop,
    "--tg-content-top": insets.contentTop,
    "--sv-system-bottom": insets.systemBottom,
    "--sv-bottom-nav-inner": bottomNavInnerHeight(elementHeight(".bottom-nav"), insets),
  };
  for (const side of ["top", "bottom", "left", "right"] as const) {
    lengths[`--tg-safe-${side}`] = insets[side];
    lengths[`--sv-safe-${side}`] = insets[side];
  }
  for (const [name, length] of Object.entries(lengths)) {
    // Removing it lets a style sheet's own value or fallback apply again.
    if (length === undefined) root.style.removeProperty(name);
    else root.style.setProperty(name, `${length}px`);
  }
  const navReserve = `calc(${BOTTOM_NAV_RESERVE}px + var(--sv-system-bottom))`;
  root.style.setProperty("--sv-bottom-nav-reserve", navReserve);

  root.dataset.keyboard = keyboard.open ? "open" : "closed";
  root.dataset.keyboardMode = keyboard.mode;
  root.toggleAttribute("data-tg-fullscreen", fullscreen);
  root.toggleAttribute("data-tg-brand-band", brandTop !== undefined);
  // Comes last, so that the height is taken with the new variables in force.
  measureStickyAction();
}

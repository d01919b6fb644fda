/*
 * Recomputes the page's measures whenever something may have changed them: messenger events,
 * window and visual viewport changes, and focus moving into or out of a field. The paths end in
 * applyViewport, which gets the shared fieldFocused flag, so the flag has to be set before a
 * measure is taken. Timers, DOM listeners and messenger listeners belong to one watch, and its
 * cleanup ends them together.
 */
import { useLayoutEffect } from "react";
import type { MessengerEvent, MessengerWebApp } from "../host/platform";
import { applyViewport } from "./apply-viewport";
import { isEditableField, resetShellScroll, revealFocusedField } from "./focused-field";

const MESSENGER_EVENTS: MessengerEvent[] = [
  "viewportChanged",
  "fullscreenChanged",
  "safeAreaChanged",
  "contentSafeAreaChanged",
  "fullscreenFailed",
];

/** Some messengers report their insets late, and without an event. */
const LATE_MEASURE_MS = 2200;
/** A keyboard that slides in covers the field only after a while. */
const KEYBOARD_MS = [60, 320];
/** Between two fields nothing has the focus for a moment. */
const FOCUS_LEFT_MS = 80;

/** Keeps the measures of the page current, from its first screen on. The root of the app calls it once. */
export function useViewportSync(webApp?: MessengerWebApp | null): void {
  useLayoutEffect(() => watchViewport(webApp), [webApp]);
}

function watchViewport(webApp: MessengerWebApp | null | undefined): () => void {
  // A field may hold the focus before the watch starts, and no focusin would tell of it.
  let fieldFocused = isEditableField(document.activeElement);
  const timers = new Set<ReturnType<typeof setTimeout>>();
  const listening = new AbortController();
  const { signal } = listening;

  const apply = () => applyViewport(webApp, fieldFocused);
  // Frames are not cancelled by the cleanup, so each one checks the signal and measures nothing
  // once the watch has ended.
  const applyNextFrame = () => requestAnimationFrame(() => signal.aborted || apply());
  const later = (ms: number, action: () => void) => timers.add(setTimeout(action, ms));

  function update() {
    resetShellScroll(fieldFocused);
    apply();
    applyNextFrame();
  }

  function reveal() {
    if (fieldFocused && isEditableField(document.activeElement)) {
      revealFocusedField(document.activeElement);
    }
  }

  function followFocus({ target }: FocusEvent) {
    if (!isEditableField(target)) return;
    fieldFocused = true;
    apply();
    applyNextFrame();
    for (const ms of KEYBOARD_MS) {
      later(ms, () => {
        resetShellScroll(fieldFocused);
        apply();
        reveal();
      });
    }
  }

  // Moving between fields fires focusout before focusin. The timer therefore looks at the active
  // element 80 ms later and clears the flag only if no field has taken over.
  function followFocusOut() {
    later(FOCUS_LEFT_MS, () => {
      if (isEditableField(document.activeElement)) return;
      fieldFocused = false;
      apply();
    });
  }

  apply();
  later(LATE_MEASURE_MS, update);
  // The cleanup must hand offEvent this same function, so update can't be wrapped in a new closure
  // here.
  for (const event of MESSENGER_EVENTS) webApp?.onEvent?.(event, update);
  window.addEventListener("orientationchange", update, { signal });
  window.addEventListener("resize", update, { signal });
  window.visualViewport?.addEventListener("resize", update, { signal });
  window.visualViewport?.addEventListener("scroll", update, { signal });
  document.addEventListener("focusin", followFocus, { signal });
  document.addEventListener("focusout", followFocusOut, { signal });
  document.addEventListener("input", () => requestAnimationFrame(reveal), { signal });

  return () => {
    listening.abort();
    for (const timer of timers) clearTimeout(timer);
    for (const event of MESSENGER_EVENTS) webApp?.offEvent?.(event, update);
  };
}

import { useEffect } from "react";
import { onReturn } from "../../core/util/on-return";
import { focusNewScreen } from "../../ui/focus/keep-focus";
import { dragRailsWithMouse } from "../../ui/scroll/drag-rails";
import { resetBodyScrollLocks } from "../../ui/sheet/scroll-lock";
import { unlockUiAudio } from "../../ui/sound/ui-audio";
import { useField } from "../root/fields";
import { type Root, useRoot } from "../root/root";

/** Keeps the page itself in order: its sound, its scrolling, its focus. */
export function usePage(): void {
  const root = useRoot();
  const screen = useField(root.screen, "screen");

  useEffect(() => wakeWithPeople(root), [root]);
  useEffect(dragRailsWithMouse, []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: with every change of the screen
  useEffect(() => {
    resetBodyScrollLocks();
    focusNewScreen();
  }, [screen]);
}

/** A page may make sounds only after it was touched, and loses that right in the background. */
function wakeWithPeople(root: Root): () => void {
  const listeners = new AbortController();
  const { signal } = listeners;
  const touched = { capture: true, passive: true, signal };
  window.addEventListener("pointerdown", unlockUiAudio, touched);
  window.addEventListener("touchend", unlockUiAudio, touched);

  function wake() {
    try {
      root.boot.get().webApp?.ready?.();
    } catch {
      // It knows already.
    }
    unlockUiAudio();
  }
  window.addEventListener("pageshow", wake, { signal });
  const stop = onReturn(wake);
  return () => {
    listeners.abort();
    stop();
  };
}

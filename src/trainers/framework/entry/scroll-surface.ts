/** What scrolls the current screen. */
export const scrollSurfaceOf = (element: Element | null): HTMLElement | null =>
  element?.closest<HTMLElement>(".app-surface") ?? null;

/** Tells of every change that may leave more or less room: of the window, a keyboard, or an element. */
export function watchRoom(elements: (Element | null | undefined)[], listener: () => void) {
  const observer = typeof ResizeObserver === "undefined" ? null : new ResizeObserver(listener);
  for (const element of elements) {
    if (element) observer?.observe(element);
  }
  window.addEventListener("resize", listener);
  window.visualViewport?.addEventListener("resize", listener);
  return () => {
    observer?.disconnect();
    window.removeEventListener("resize", listener);
    window.visualViewport?.removeEventListener("resize", listener);
  };
}

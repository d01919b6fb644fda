/* A conversation is exactly as high as the room on the screen, so that its buttons stay at the end. */

const LEAST_HEIGHT = 320;

export function liveViewHeight(
  surfaceHeight: number,
  offset: number,
  paddings: readonly number[],
): number {
  const height = Math.floor(
    paddings.reduce((rest, padding) => rest - padding, surfaceHeight - offset),
  );
  return Number.isFinite(height) ? Math.max(LEAST_HEIGHT, height) : LEAST_HEIGHT;
}

/** How far an element begins below the top of one around it, whatever is scrolled. */
function offsetWithin(element: HTMLElement, outer: HTMLElement): number {
  let offset = 0;
  let current: Element | null = element;
  while (current instanceof HTMLElement && current !== outer && outer.contains(current)) {
    offset += current.offsetTop;
    current = current.offsetParent;
  }
  // `outer` isn't positioned, so its own offset was added on the way and is taken off again.
  return current === outer ? offset : offset - outer.offsetTop;
}

/** Where the box is scrolled to, so that the reply's beginning is seen. */
export const replyScrollTop = (replyTop: number, scrollHeight: number, clientHeight: number) =>
  Math.max(0, Math.min(replyTop, scrollHeight - clientHeight));

const bottomPadding = (element: Element | null) =>
  element ? Number.parseFloat(getComputedStyle(element).paddingBottom) || 0 : 0;

/** Keeps `--coach-live-h` of the view right. Returns the way to stop. */
export function fitLiveViewHeight(view: HTMLElement): () => void {
  const surface = view.closest<HTMLElement>(".app-surface");
  const screen = view.closest<HTMLElement>(".sv-screen");
  let last = 0;

  function measure() {
    const height = liveViewHeight(
      surface?.clientHeight ?? window.innerHeight,
      offsetWithin(view, surface ?? document.body),
      [bottomPadding(screen), bottomPadding(surface)],
    );
    if (Math.abs(height - last) < 1) return;
    last = height;
    view.style.setProperty("--coach-live-h", `${height}px`);
  }

  measure();
  window.addEventListener("resize", measure);
  const observer = typeof ResizeObserver === "undefined" ? null : new ResizeObserver(measure);
  // What stands above it goes when the conversation begins.
  for (const element of [surface, screen, ...(screen?.children ?? [])]) {
    if (element && element !== view) observer?.observe(element);
  }
  return () => {
    window.removeEventListener("resize", measure);
    observer?.disconnect();
  };
}

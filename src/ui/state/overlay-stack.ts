/**
 * What screens have open inside themselves: a sheet, a picker, a panel. Back closes the newest before
 * it leaves the screen.
 */
interface Overlay {
  close: () => void;
}

let overlays: readonly Overlay[] = [];
let closeFallback: (() => void) | null = null;

/** Call the result when the overlay has closed by itself. */
export function pushOverlayCloser(close: () => void): () => void {
  const overlay = { close };
  overlays = [...overlays, overlay];
  return () => {
    overlays = overlays.filter((other) => other !== overlay);
  };
}

/** For the one panel that lies under all of them; null when it is closed. */
export function setOverlayFallbackCloser(close: (() => void) | null): void {
  closeFallback = close;
}

export const overlayStackOpen = () => overlays.length > 0 || closeFallback !== null;

/** Closes the newest. False when nothing was open. */
export function popOverlay(): boolean {
  const newest = overlays.at(-1);
  const close = newest?.close ?? closeFallback;
  if (newest) overlays = overlays.slice(0, -1);
  else closeFallback = null;
  close?.();
  return close !== null;
}

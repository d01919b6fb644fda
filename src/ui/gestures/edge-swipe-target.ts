/** With the value "layer": this full-screen layer is what a swipe from the edge takes away. */
export const EDGE_SWIPE_LAYER = "data-edge-swipe";

const LAYER = `[${EDGE_SWIPE_LAYER}="layer"]`;
/** Inside a layer: only this part moves. */
const LAYER_PART = "[data-edge-swipe-part]";
const OPEN_MODAL = `:is(.sv-sheet-layer, [aria-modal="true"]):not(${LAYER})`;

/** What lies on top and may go: the last marked layer, or else the screen; nothing under a sheet. */
export function edgeSwipeTarget(page: Document, screen: HTMLElement): HTMLElement | null {
  if (page.querySelector(OPEN_MODAL)) return null;
  const layer = [...page.querySelectorAll<HTMLElement>(LAYER)].at(-1);
  return layer?.querySelector<HTMLElement>(LAYER_PART) ?? layer ?? screen;
}

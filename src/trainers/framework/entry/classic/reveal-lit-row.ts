import { scrollSurfaceOf } from "../scroll-surface";

const MARGIN_PX = 8;

/** Marks the parts that the reveal looks for. */
export const LIT_ROW = {
  line: "data-reel-line",
  action: "data-entry-action",
  scroller: "data-entry-scroller",
} as const;

/**
 * The action sticks to the bottom of the screen and may cover the row that was drawn: moves the page
 * until the row is free. "locked" while a sheet holds the page still.
 */
export function revealLitRow(section: HTMLElement, instant: boolean): "fits" | "moved" | "locked" {
  const line = section.querySelector(`[${LIT_ROW.line}]`)?.getBoundingClientRect();
  const action = section.querySelector(`[${LIT_ROW.action}]`)?.getBoundingClientRect();
  if (!line || !action) return "fits";
  const overlap = line.bottom + MARGIN_PX - action.top;
  if (overlap <= 0) return "fits";
  const amount = Math.min(Math.ceil(overlap), Math.max(0, Math.floor(line.top - MARGIN_PX)));

  const surface = scrollSurfaceOf(section);
  if (surface && isLocked(surface)) return "locked";
  const container =
    section.querySelector(`[${LIT_ROW.scroller}]`) ?? surface ?? scrollableAncestorOf(section);
  if (!container || amount <= 0) return "fits";
  if (isLocked(container)) return "locked";
  container.scrollBy({ top: amount, behavior: instant ? "instant" : "smooth" });
  return "moved";
}

const isLocked = (element: Element) => getComputedStyle(element).overflowY === "hidden";

export function scrollableAncestorOf(element: Element): Element | null {
  for (let parent = element.parentElement; parent; parent = parent.parentElement) {
    const { overflowY } = getComputedStyle(parent);
    const isScroller = overflowY === "auto" || overflowY === "scroll";
    if (isScroller && parent.scrollHeight > parent.clientHeight) return parent;
  }
  return document.scrollingElement;
}

const MARGIN_PX = 8;
const PINNED_HOME = ".sv-home-pin";

/** What has got the focus comes out from under everything that lies over the surface. */
export function scrollFocusedIntoView(container: HTMLElement, element: Element) {
  // The focus only rests there, and a screen that comes back stays where it was left.
  if (element.hasAttribute("data-focus-rest")) return;
  requestAnimationFrame(() => {
    const isStillIt = container.contains(element) && document.activeElement === element;
    if (!container.isConnected || !isStillIt || element.closest(PINNED_HOME)) return;
    // Moved away before the finger lets go, it would miss the press.
    if (element.matches(":active")) return scrollFocusedIntoView(container, element);
    scrollSideways(container, element);

    const box = container.getBoundingClientRect();
    const { top, bottom } = element.getBoundingClientRect();
    const lowest = Math.min(box.bottom, ...topsOfObstacles(container, box)) - MARGIN_PX;
    const highest = box.top + MARGIN_PX;
    if (bottom > lowest) scroll(container, { top: bottom - lowest });
    else if (top < highest) scroll(container, { top: top - highest });
  });
}

/** Rows of chips and cards that scroll by themselves. */
function scrollSideways(container: HTMLElement, element: Element) {
  let row = element.parentElement;
  for (; row && row !== container; row = row.parentElement) {
    const canScroll = /auto|scroll/.test(getComputedStyle(row).overflowX);
    if (!canScroll || row.scrollWidth <= row.clientWidth) continue;
    const box = row.getBoundingClientRect();
    const { left, right } = element.getBoundingClientRect();
    if (right > box.right) scroll(row, { left: right - box.right });
    else if (left < box.left) scroll(row, { left: left - box.left });
  }
}

function topsOfObstacles(container: HTMLElement, box: DOMRect) {
  const obstacles = [
    document.querySelector(".bottom-nav"),
    container.querySelector(PINNED_HOME),
    container.querySelector(".sv-sticky-action"),
  ];
  return obstacles
    .map((obstacle) => obstacle?.getBoundingClientRect())
    .filter((rect) => rect !== undefined)
    .filter(({ height, top }) => height > 0 && top >= box.top && top < box.bottom)
    .map(({ top }) => top);
}

/** At once, also where the style sheet asks for smooth scrolling. */
const scroll = (element: Element, by: ScrollToOptions) =>
  element.scrollBy({ ...by, behavior: "instant" });

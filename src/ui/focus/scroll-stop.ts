import { FOCUSABLE } from "../sheet/modal-focus";

/** A `ref` for what may scroll: while it does and holds no control, Tab stops on it, so that arrows move it. */
export function scrollStop(element: HTMLElement | null): (() => void) | undefined {
  if (!element) return undefined;
  const sizes = new ResizeObserver(() => {
    const scrolls =
      element.scrollHeight > element.clientHeight || element.scrollWidth > element.clientWidth;
    if (scrolls && !element.querySelector(FOCUSABLE)) element.tabIndex = 0;
    else element.removeAttribute("tabindex");
  });
  const measure = () => {
    sizes.disconnect();
    for (const part of [element, ...element.children]) sizes.observe(part);
  };
  const content = new MutationObserver(measure);
  content.observe(element, { childList: true, subtree: true });
  measure();
  return () => {
    sizes.disconnect();
    content.disconnect();
  };
}

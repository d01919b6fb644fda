declare global {
  /** There on every page that `openSlowPage` opens. */
  var whenPressable: typeof waitUntilPressable;
}

/**
 * Runs in the page, and tells when a frame had been drawn in which a person sees what the selector names
 * and a press would reach it.
 */
export function waitUntilPressable(wanted: string): Promise<number> {
  const opacityOf = (element: Element, picture?: string) =>
    Number(getComputedStyle(element, picture).opacity);

  // A button that waits for something is pale, and yet there.
  const isFaint = (opacity: number) => opacity < 0.4;
  function isSeen(element: Element | null): boolean {
    let opacity = element ? 1 : 0;
    for (let part = element; part; part = part.parentElement) opacity *= opacityOf(part);
    return !isFaint(opacity);
  }
  function isReached(element: Element): boolean {
    const root = document.documentElement;
    const { left, top, width, height } = element.getBoundingClientRect();
    const x = left + width / 2;
    const hit = width > 0 && document.elementFromPoint(x, top + height / 2);
    if (!hit) return false;
    if (hit !== root || !root.dataset.svVt) return element.contains(hit) && isSeen(hit);
    // The browser moves pictures of two screens. A press ends that, and reaches what it was meant for.
    const picture = "::view-transition-new(root)";
    const { m41: shift } = new DOMMatrix(getComputedStyle(root, picture).transform);
    return x + shift < innerWidth && !isFaint(opacityOf(root, picture)) && isSeen(element);
  }
  function isThere(): boolean {
    // Styles cost time in every frame that they are asked for.
    const found = [...document.querySelectorAll(wanted)];
    if (found.length === 0) return false;
    // The messenger draws the main button itself.
    const host = window.sanvelStandin;
    if (host?.host === "messenger" && !host.state.mainButton.is_visible) return false;
    // The boot stage lets fingers through while it leaves, but hides what lies below.
    if (isSeen(document.querySelector(".boot-stage"))) return false;
    return found.some(isReached);
  }

  return new Promise((resolve) => {
    function look() {
      if (!isThere()) return requestAnimationFrame(look);
      // A frame's callbacks run before it is drawn, and messages after it.
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = () => resolve(performance.now());
      port2.postMessage(null);
    }
    requestAnimationFrame(look);
  });
}

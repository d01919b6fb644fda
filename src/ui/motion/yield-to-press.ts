/**
 * While the browser moves pictures of a page, nothing on that page can be hit. So a press ends the motion,
 * and reaches what it was meant for.
 */
export function yieldToPress(pictures: ViewTransition, signal: AbortSignal): void {
  const yieldTo = () => {
    pictures.skipTransition();
    window.addEventListener("click", passOn, { once: true });
  };
  window.addEventListener("pointerdown", yieldTo, { capture: true, signal });
}

/** A finger's target is looked for when it lets go. A mouse keeps the one that it had, which was none. */
function passOn(click: MouseEvent) {
  const { documentElement: root } = document;
  if (click.target !== root) return;
  const target = document.elementFromPoint(click.clientX, click.clientY);
  if (target !== root) target?.dispatchEvent(new PointerEvent("click", click));
}

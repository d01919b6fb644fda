/** Less than this is a click with an unsteady hand. */
const DRAG_FROM_PX = 6;

/** A mouse can't swipe: this lets it drag whatever scrolls sideways. Returns the way to stop. */
export function dragRailsWithMouse(): () => void {
  document.addEventListener("pointerdown", grab);
  return () => document.removeEventListener("pointerdown", grab);
}

function grab(down: PointerEvent) {
  // Other pointers are left to the browser's own scrolling, and other buttons to their menus.
  if (down.pointerType !== "mouse" || down.button !== 0) return;
  const rail = railAround(down.target);
  if (!rail) return;

  const start = rail.scrollLeft;
  const held = new AbortController();
  const whileHeld = { capture: true, signal: held.signal };
  let isDragged = false;

  const move = ({ clientX }: PointerEvent) => {
    // Once a drag, it stays one, even if the pointer comes back to where it was pressed.
    isDragged ||= Math.abs(clientX - down.clientX) >= DRAG_FROM_PX;
    if (!isDragged) return;
    rail.dataset.dragged = "";
    // Counted from the press, not from the last move: with start 100, a press at 250 and the
    // pointer at 200, the rail stands at 150.
    rail.scrollLeft = start + down.clientX - clientX;
  };
  const release = () => {
    // Moving ends at once, but dropClick must outlive the release to catch the click, so the
    // shared signal is aborted only in a later task.
    window.removeEventListener("pointermove", move, whileHeld);
    delete rail.dataset.dragged;
    // The click comes right after the release.
    setTimeout(() => held.abort());
  };
  const dropClick = (click: MouseEvent) => {
    if (!isDragged) return;
    click.preventDefault();
    // Captured at the window, the click is stopped before it gets to the card.
    click.stopPropagation();
  };
  window.addEventListener("pointermove", move, whileHeld);
  window.addEventListener("pointerup", release, whileHeld);
  window.addEventListener("pointercancel", release, whileHeld);
  window.addEventListener("click", dropClick, whileHeld);
  // The browser's own dragging of a picture or link would cancel the pointer and end the
  // scrolling.
  window.addEventListener("dragstart", (picture) => picture.preventDefault(), whileHeld);
}

function railAround(target: EventTarget | null): HTMLElement | null {
  // Fields need the mouse themselves, for instance to select text.
  if (!(target instanceof Element) || target.closest("input, textarea, select")) return null;
  for (let box: Element | null = target; box; box = box.parentElement) {
    const isRail =
      box.scrollWidth > box.clientWidth + 1 && getComputedStyle(box).overflowX === "auto";
    if (isRail && box instanceof HTMLElement) return box;
  }
  return null;
}

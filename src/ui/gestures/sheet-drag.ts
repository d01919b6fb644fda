/*
 * Turns touches on a sheet into a pull that closes it or lets it spring back. A touch begins as
 * pending, and its first clear movement makes it either a drag or something to ignore. During a
 * drag the sheet and its backdrop follow through inline styles, and at the end distance and speed
 * decide where settle takes them. The phase is shared by all handlers and keeps the steps apart:
 * while the sheet is closing, new touches are ignored until the owner has had its chance to remove
 * it.
 */
import { FingerSpeed } from "./finger-speed";
import { afterTwoFrames, COMMIT_EASING, type Move, SPRING_EASING, settle } from "./settle";

const SHEET_CLOSE_DISTANCE = 80;
/**
 * A flick must go beyond this: 60 px at 0.8 px/ms closes, 20 px doesn't at whatever speed.
 */
const SHEET_FLICK_DISTANCE = 20;
const SHEET_CLOSE_VELOCITY = 0.5;
/** From the sheet's top edge, where a finger finds it without looking. */
const HEAD_ZONE_PX = 48;

const HAS_OWN_DRAG = "input, textarea, select, [contenteditable], [data-sheet-nodrag]";

/** Distance in px, velocity in px/ms. */
export const sheetShouldClose = (distance: number, velocity: number) =>
  distance >= SHEET_CLOSE_DISTANCE ||
  (distance > SHEET_FLICK_DISTANCE && velocity > SHEET_CLOSE_VELOCITY);

/** Down it follows the finger, up it resists. */
export const sheetOffset = (dy: number) => (dy >= 0 ? dy : dy / 6);

/** Lets a finger pull the sheet down to close it. */
export function attachSheetDrag(sheet: HTMLElement, onClose: () => void): () => void {
  const backdrop = sheet.parentElement?.querySelector<HTMLElement>(":scope > .sv-sheet-backdrop");
  const speed = new FingerSpeed();
  let phase: "idle" | "ignore" | "pending" | "drag" | "closing" = "idle";
  let start = { x: 0, y: 0 };
  let isInHead = false;
  let canPullContent = false;
  let offset = 0;
  let height = 0;

  function onStart(event: TouchEvent) {
    if (phase === "closing") return;
    // A second finger ends the pull; the sheet must not stay where it hangs.
    if (phase === "drag") springBack();
    const [touch] = event.touches;
    const target = event.target as Element;
    if (!touch || event.touches.length > 1 || target.closest(HAS_OWN_DRAG)) {
      phase = "ignore";
      return;
    }
    start = { x: touch.clientX, y: touch.clientY };
    // A sheet without a head can still be grabbed by its top: with the top at 300, a touch at 340
    // is 40 px in and counts.
    isInHead =
      target.closest(".sv-sheet-head") !== null ||
      touch.clientY - sheet.getBoundingClientRect().top < HEAD_ZONE_PX;
    // Decided once, as the finger lands; a list that reaches its top during the same touch doesn't
    // hand over to the sheet.
    canPullContent = !isScrolledWithin(target, sheet);
    speed.restart(event.timeStamp, touch.clientY);
    phase = "pending";
  }

  function onMove(event: TouchEvent) {
    const [touch] = event.touches;
    if (!touch) return;
    const dx = touch.clientX - start.x;
    const dy = touch.clientY - start.y;
    // The move that decides for a drag goes on below and already shifts the sheet.
    if (phase === "pending") phase = whatItBecomes(dx, dy);
    if (phase !== "drag") return;

    // Once the browser has begun to scroll by itself, its touch moves can't be cancelled.
    if (event.cancelable) event.preventDefault();
    speed.add(event.timeStamp, touch.clientY);
    offset = sheetOffset(dy);
    sheet.style.transform = `translateY(${offset}px)`;
    if (backdrop) {
      // At 100 px of a 500 px sheet the backdrop is at 0.8.
      const share = Math.max(0, 1 - offset / height);
      backdrop.style.opacity = offset > 0 ? String(share) : "";
    }
  }

  function whatItBecomes(dx: number, dy: number): typeof phase {
    // Mostly sideways, such as 5 across and 3 down, is left to others for the rest of this touch.
    if (Math.abs(dx) > 3 && Math.abs(dx) > Math.abs(dy)) return "ignore";
    // Up to 2 px either way nothing is decided. Down needs the head or unscrolled content; up
    // needs the head.
    const isPull = dy > 2 ? isInHead || canPullContent : dy < -2 && isInHead;
    if (isPull) {
      // A running animation would win over the inline transform, and the sheet wouldn't follow the
      // finger.
      for (const animation of sheet.getAnimations?.() ?? []) animation.finish();
      // Once: between the moves it would have the page laid out again.
      height = sheet.offsetHeight;
      return "drag";
    }
    return dy < -2 ? "ignore" : "pending";
  }

  function onEnd(event: TouchEvent) {
    if (phase === "closing") return;
    if (phase !== "drag") phase = "idle";
    else if (event.type === "touchend" && sheetShouldClose(offset, speed.value)) close();
    else springBack();
  }

  function close() {
    phase = "closing";
    // The measured top includes the pull, so it is taken off again: in a window of 800 px, a top
    // of 400 with an offset of 100 means a resting top of 300, and the sheet travels 500.
    const below = window.innerHeight - (sheet.getBoundingClientRect().top - offset);
    const moves: Move[] = [[sheet, { transform: `translateY(${below}px)` }]];
    if (backdrop) moves.push([backdrop, { opacity: "0" }]);
    settle(moves, COMMIT_EASING, () => {
      onClose();
      // Still there: its owner wants it open.
      afterTwoFrames(() => {
        phase = "idle";
        if (sheet.isConnected) reset();
      });
    });
  }

  function springBack() {
    // Idle at once, so that a new touch can catch the sheet on its way back.
    phase = "idle";
    const moves: Move[] = [[sheet, { transform: "translateY(0)" }]];
    if (backdrop) moves.push([backdrop, { opacity: "1" }]);
    settle(moves, SPRING_EASING, () => {
      // By now another pull may hold it.
      if (phase !== "drag") reset();
    });
  }

  function reset() {
    sheet.style.transform = "";
    if (backdrop) backdrop.style.opacity = "";
  }

  sheet.addEventListener("touchstart", onStart, { passive: true });
  // Not passive, because onMove has to prevent scrolling.
  sheet.addEventListener("touchmove", onMove, { passive: false });
  sheet.addEventListener("touchend", onEnd);
  sheet.addEventListener("touchcancel", onEnd);
  return () => {
    sheet.removeEventListener("touchstart", onStart);
    sheet.removeEventListener("touchmove", onMove);
    sheet.removeEventListener("touchend", onEnd);
    sheet.removeEventListener("touchcancel", onEnd);
  };
}

function isScrolledWithin(element: Element, sheet: Element) {
  // One scrolled ancestor is enough, so a list inside a list counts too.
  for (let part: Element | null = element; part && part !== sheet; part = part.parentElement) {
    if (part.scrollTop > 0) return true;
  }
  return false;
}

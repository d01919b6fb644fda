import type { DeviceHint, HostKind } from "../../core/host/kind";
import { edgeSwipeTarget } from "./edge-swipe-target";
import { FingerSpeed } from "./finger-speed";
import { afterTwoFrames, COMMIT_EASING, type Move, SPRING_EASING, settle } from "./settle";
import { buildUnderlay, CANVAS } from "./underlay";

const EDGE_ZONE_PX = 20;
const EDGE_COMMIT_SHARE = 0.35;
const EDGE_COMMIT_VELOCITY = 0.5;
const EDGE_FLICK_DISTANCE = 30;
/** How far to the left the screen underneath starts, as a share of the window. */
const PARALLAX = 0.28;

/** Distance and width in px, velocity in px/ms. */
export const edgeShouldCommit = (distance: number, width: number, velocity: number) =>
  distance > width * EDGE_COMMIT_SHARE ||
  (distance > EDGE_FLICK_DISTANCE && velocity > EDGE_COMMIT_VELOCITY);

/** Elsewhere the system or the host has a swipe of its own, or people don't expect one. */
export const edgeSwipeAllowed = (host: HostKind, device: DeviceHint) =>
  host === "native" && device === "ios";

export interface EdgeSwipeOptions {
  /** The tab that lies under the screen, if one does, and how far it is scrolled. */
  underlay: () => { surface: HTMLElement; pane: string; scrollTop?: number } | null;
  /** What must not move with the screen, such as the bottom navigation. */
  still: () => HTMLElement | null;
}

/** Lets a finger push the screen away from the left edge, which means "back". */
export function attachEdgeSwipe(
  screen: HTMLElement,
  onBack: () => void,
  { underlay, still }: EdgeSwipeOptions,
  page: Document = document,
): () => void {
  const speed = new FingerSpeed();
  let phase: "idle" | "pending" | "drag" | "settling" = "idle";
  let start = { x: 0, y: 0 };
  let offset = 0;
  let target = screen;
  let under: ReturnType<typeof buildUnderlay> = null;
  let stillPart: HTMLElement | null = null;

  const width = () => page.defaultView?.innerWidth || 1;

  function onStart(event: TouchEvent) {
    if (phase === "settling") return;
    // A second finger ends the swipe; the screen must not stay where it hangs.
    if (phase === "drag") return springBack();
    phase = "idle";
    const [touch] = event.touches;
    if (!touch || event.touches.length > 1 || touch.clientX > EDGE_ZONE_PX) return;
    const found = edgeSwipeTarget(page, screen);
    if (!found) return;
    target = found;
    start = { x: touch.clientX, y: touch.clientY };
    offset = 0;
    speed.restart(event.timeStamp, touch.clientX);
    phase = "pending";
  }

  function onMove(event: TouchEvent) {
    const [touch] = event.touches;
    if (!touch) return;
    const dx = touch.clientX - start.x;
    const dy = Math.abs(touch.clientY - start.y);
    if (phase === "pending") {
      if (dy > 10 && dy > Math.abs(dx)) phase = "idle";
      else if (dx > 10 && dx >= 1.2 * dy) lift();
    }
    if (phase !== "drag") return;

    event.stopPropagation();
    if (event.cancelable) event.preventDefault();
    offset = Math.max(0, dx);
    speed.add(event.timeStamp, touch.clientX);
    for (const [element, state] of placesAt(offset)) Object.assign(element.style, state);
  }

  function lift() {
    phase = "drag";
    if (target === screen) {
      const tab = underlay();
      under = tab && buildUnderlay(page, tab.surface, tab.pane, tab.scrollTop);
      stillPart = still();
      screen.style.zIndex = "1";
      screen.style.background = CANVAS;
      // Only a positioned element can lie above the underlay, which comes later in the page.
      if (getComputedStyle(screen).position === "static") screen.style.position = "relative";
      // The part that stands still must not be clipped by the moving screen.
      if (stillPart) screen.style.overflow = "visible";
    }
    target.style.boxShadow = "-14px 0 30px -18px rgba(20, 10, 14, 0.45)";
  }

  /** Where everything stands when the screen has moved this far. */
  function placesAt(distance: number): Move[] {
    const share = Math.min(1, distance / width());
    const places: Move[] = [[target, { transform: `translateX(${distance}px)` }]];
    if (stillPart) places.push([stillPart, { transform: `translateX(${-distance}px)` }]);
    if (under) {
      places.push(
        [under.layer, { transform: `translateX(${-100 * PARALLAX * (1 - share)}%)` }],
        [under.shade, { opacity: String(1 - share) }],
      );
    }
    return places;
  }

  function onEnd(event: TouchEvent) {
    if (phase === "settling") return;
    if (phase !== "drag") {
      phase = "idle";
      return;
    }
    event.stopPropagation();
    if (event.type === "touchend" && edgeShouldCommit(offset, width(), speed.value)) goBack();
    else springBack();
  }

  function goBack() {
    phase = "settling";
    settle(placesAt(width()), COMMIT_EASING, () => {
      if (phase !== "settling") return;
      onBack();
      // Until the next screen stands, the underlay shows what it will look like.
      afterTwoFrames(reset);
    });
  }

  function springBack() {
    phase = "settling";
    settle(placesAt(0), SPRING_EASING, reset);
  }

  function reset() {
    for (const element of [target, stillPart]) {
      if (element) element.style.transform = "";
    }
    target.style.boxShadow = "";
    screen.style.zIndex = "";
    screen.style.background = "";
    screen.style.position = "";
    screen.style.overflow = "";
    under?.layer.remove();
    under = null;
    stillPart = null;
    target = screen;
    phase = "idle";
  }

  // Before anything on the page hears the touch.
  page.addEventListener("touchstart", onStart, { capture: true, passive: true });
  page.addEventListener("touchmove", onMove, { capture: true, passive: false });
  page.addEventListener("touchend", onEnd, true);
  page.addEventListener("touchcancel", onEnd, true);
  return () => {
    page.removeEventListener("touchstart", onStart, true);
    page.removeEventListener("touchmove", onMove, true);
    page.removeEventListener("touchend", onEnd, true);
    page.removeEventListener("touchcancel", onEnd, true);
    if (phase === "drag" || phase === "settling") reset();
  };
}

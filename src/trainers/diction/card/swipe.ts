import type { PointerEvent } from "react";

const SWIPE_THRESHOLD_PX = 72;

/** To the right is on to the next card; null for a drag that is too short. */
export function swipeStep(travelPx: number): 1 | -1 | null {
  if (Math.abs(travelPx) < SWIPE_THRESHOLD_PX) return null;
  return travelPx < 0 ? -1 : 1;
}

export function stepOfKey({ key }: { key: string }): 1 | -1 | null {
  if (key === "ArrowLeft") return -1;
  return key === "ArrowRight" ? 1 : null;
}

export const isTextSelected = () => Boolean(getSelection()?.toString());

/** On what was touched, not on the listener: a tap has to stay that element's click. */
export function capturePointer({ target, pointerId }: PointerEvent): void {
  try {
    if (target instanceof Element) target.setPointerCapture(pointerId);
  } catch {
    // The pointer is gone already.
  }
}

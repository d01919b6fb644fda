/** Where the eyes rest, as a share of the reading area's height. */
export const READING_LINE = 0.42;

const SHORTEST_RANGE_PX = 48;
const END_PX = 4;
/** A scroller may round a write by this much. */
export const ROUNDING_PX = 1.5;

export const tooShortToScroll = (range: number) => range < SHORTEST_RANGE_PX;
export const isNearEnd = (range: number, position: number) =>
  !tooShortToScroll(range) && position >= range - END_PX;

export const pixelsPerSecond = (speed: number, isMotionReduced: boolean) =>
  28 * speed * (isMotionReduced ? 0.55 : 1);

/** In transform mode the text is drawn `offset` pixels higher instead of being scrolled. */
export interface ScrollMode {
  transform: boolean;
  offset: number;
}

export interface ScrollTracker {
  written: number | null;
  /** What the scroller made of it. */
  seen: number;
  /** Writes in a row that didn't take. */
  stuck: number;
}

interface ScrollElements {
  scroller: { scrollTop: number };
  text: { style: { transform: string } };
}

export const newScrollTracker = (): ScrollTracker => ({ written: null, seen: 0, stuck: 0 });

export function translateText(text: ScrollElements["text"], offset: number): void {
  text.style.transform = offset === 0 ? "" : `translate3d(0, ${-offset}px, 0)`;
}

/** Moves the text on by `delta`. Some web views ignore writes to a scroller: then it takes the transform. */
export function writeScroll(
  mode: ScrollMode,
  tracker: ScrollTracker,
  { scroller, text }: ScrollElements,
  delta: number,
  range: number,
): ScrollMode & { position: number } {
  function translated(offset: number) {
    translateText(text, offset);
    return { transform: true, offset, position: offset + scroller.scrollTop };
  }
  if (mode.transform) return translated(mode.offset + delta);

  const current = scroller.scrollTop;
  let next = current + delta;
  if (tracker.written !== null) {
    const wasMovedByHand = Math.abs(current - tracker.seen) > 0.05;
    const remainder = tracker.written - tracker.seen;
    const hasTaken = Math.abs(remainder) <= ROUNDING_PX;
    if (hasTaken || !wasMovedByHand) next += remainder;
    if (hasTaken || wasMovedByHand) tracker.stuck = 0;
    else if (current < range - END_PX) tracker.stuck += 1;
  }
  if (tracker.stuck >= 3) {
    scroller.scrollTop = 0;
    return translated(next - scroller.scrollTop);
  }
  scroller.scrollTop = next;
  tracker.written = next;
  tracker.seen = scroller.scrollTop;
  return { transform: false, offset: mode.offset, position: tracker.seen };
}

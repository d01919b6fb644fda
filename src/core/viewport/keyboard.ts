/** What the on-screen keyboard takes of the page, in whole pixels. */
export interface KeyboardState {
  keyboardInset: number;
  /** The part of it that lies over the page, which then doesn't know of it. */
  overlay: number;
  /** What can be seen of the page right now. */
  liveHeight: number;
  open: boolean;
  mode: "closed" | "resize" | "overlay";
}

/** Browser bars that come and go are lower than any keyboard. */
const KEYBOARD_OPEN_THRESHOLD = 80;

export function measureKeyboard(heights: {
  stableHeight: number;
  layoutHeight: number;
  visualHeight: number;
  visualOffsetTop: number;
}): KeyboardState {
  const stable = wholeHeight(heights.stableHeight);
  const layout = wholeHeight(heights.layoutHeight);
  const visual = wholeHeight(heights.visualHeight);
  const offset = Math.max(0, Math.round(heights.visualOffsetTop));

  const overlay = Math.max(layout - visual - offset, offset);
  const keyboardInset = Math.max(overlay, stable - visual);
  const open = keyboardInset >= KEYBOARD_OPEN_THRESHOLD;
  const openMode = overlay >= KEYBOARD_OPEN_THRESHOLD ? "overlay" : "resize";
  return { keyboardInset, overlay, liveHeight: visual, open, mode: open ? openMode : "closed" };
}

/** Measures alone can't tell a keyboard from a page that got smaller; whether someone types can. */
export function settleKeyboardState({
  measured,
  fieldFocused,
  isForeseen,
}: {
  measured: KeyboardState;
  fieldFocused: boolean;
  /** This device brings one up for a field, and may not tell so by its measures. */
  isForeseen: boolean;
}): KeyboardState {
  if (!fieldFocused && measured.mode === "resize") {
    return { ...measured, open: false, mode: "closed", keyboardInset: 0 };
  }
  if (fieldFocused && isForeseen && !measured.open)
    return { ...measured, open: true, mode: "overlay" };
  return measured;
}

const wholeHeight = (height: number) => Math.max(1, Math.round(height));

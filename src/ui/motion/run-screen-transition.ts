import { readMotionPrefs } from "../../core/device/motion";
import type { ScreenMotion } from "./screen-motion";
import { yieldToPress } from "./yield-to-press";
import "./ScreenTransition.css";

/** "view-transition": the browser moves pictures of both screens. "css": the new screen moves alone. */
export type TransitionMode = "css" | "view-transition";

interface TransitionOptions {
  kind: ScreenMotion;
  /** Something lies over the screen that the document doesn't show. */
  overlayOpen?: boolean;
  /** The new screen still has to go to the place where it was left. */
  scrollRestoring?: boolean;
}

/** The page stands still while the browser takes its pictures. For three frames, nobody notices. */
const LONGEST_PAUSE_MS = 50;
/** One long pause may be the screen's fault. This many in a row are the phone's. */
const SLOW_AFTER_PAUSES = 2;

let lastTransition = 0;
let longPauses = 0;

/**
 * Changes the screen through `apply`, once, and says how the change is drawn. A view transition
 * calls `apply` a frame later and takes its second picture as soon as it returns.
 */
export function runScreenTransition(
  apply: (mode: TransitionMode) => void,
  options: TransitionOptions,
): TransitionMode {
  const root = document.documentElement;
  if (!canMovePictures(options)) {
    // The same motion twice in a row would be one long finished animation to the style sheet.
    root.toggleAttribute("data-sv-screen-turn");
    apply("css");
    return "css";
  }

  lastTransition += 1;
  const transition = lastTransition;
  const moving = new AbortController();
  const finish = () => {
    moving.abort();
    if (transition === lastTransition) root.removeAttribute("data-sv-vt");
  };
  let isApplied = false;
  root.setAttribute("data-sv-vt", options.kind);
  try {
    const start = performance.now();
    // Old phones: they never come here.
    const pictures = document.startViewTransition(() => {
      isApplied = true;
      apply("view-transition");
    });
    // A page that is hidden or in a hurry changes without moving. That is no error.
    pictures.ready.then(() => notePause(performance.now() - start), finish);
    pictures.finished.then(finish, finish);
    yieldToPress(pictures, moving.signal);
    return "view-transition";
  } catch {
    finish();
    if (!isApplied) apply("css");
    return "css";
  }
}

function notePause(pauseMs: number) {
  if (longPauses < SLOW_AFTER_PAUSES) longPauses = pauseMs > LONGEST_PAUSE_MS ? longPauses + 1 : 0;
}

/** Tabs are changed all the time, and must answer at once: a slow phone does that without pictures. */
const isTooSlowFor = (kind: ScreenMotion) =>
  kind.startsWith("tab") && longPauses >= SLOW_AFTER_PAUSES;

function canMovePictures({ kind, overlayOpen, scrollRestoring }: TransitionOptions): boolean {
  const { motionOff, uiLite } = readMotionPrefs();
  return (
    kind !== "none" &&
    !isTooSlowFor(kind) &&
    typeof document.startViewTransition === "function" &&
    !motionOff &&
    !uiLite &&
    !overlayOpen &&
    !hasOverlay() &&
    !scrollRestoring
  );
}

export const hasOverlay = () =>
  document.querySelector('[aria-modal="true"], .sv-sheet-layer') !== null;

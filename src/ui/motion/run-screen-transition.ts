import { readMotionPrefs } from "../../core/device/motion";
import type { ScreenMotion } from "./screen-motion";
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

let lastTransition = 0;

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
  const finish = () => {
    if (transition === lastTransition) root.removeAttribute("data-sv-vt");
  };
  let isApplied = false;
  root.setAttribute("data-sv-vt", options.kind);
  try {
    const { ready, finished } = document.startViewTransition(() => {
      isApplied = true;
      apply("view-transition");
    });
    // A page that is hidden or in a hurry changes without moving. That is no error.
    ready.catch(finish);
    finished.then(finish, finish);
    return "view-transition";
  } catch {
    finish();
    if (!isApplied) apply("css");
    return "css";
  }
}

function canMovePictures({ kind, overlayOpen, scrollRestoring }: TransitionOptions): boolean {
  const { motionOff, uiLite } = readMotionPrefs();
  return (
    kind !== "none" &&
    typeof document.startViewTransition === "function" &&
    !motionOff &&
    !uiLite &&
    !overlayOpen &&
    !hasOverlay() &&
    !scrollRestoring
  );
}

const hasOverlay = () =>
  document.querySelector('[aria-modal="true"], .sv-sheet-layer, .home-story-viewer') !== null;

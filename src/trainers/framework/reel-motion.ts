import { bodyHasUiLite } from "../../core/device/motion";
import { clamp } from "../../core/util/clamp";

/*
 * Moves a strip of rows up behind a window that shows three of them. The phone's own animation does
 * it where it can be relied on; elsewhere the strip is moved frame by frame.
 */

export const REEL_ROW_PX = 52;
const VISIBLE_ROWS = 3;
/** Web views hold frames back now and then; the strip takes its next step without them. */
const FRAME_WAIT_MS = 34;
/** The phone's animation begins a few frames after it was asked for. */
const START_WAIT_MS = 150;
const LOOK_MS = 16;

export interface ReelMotionOptions {
  distancePx: number;
  durationMs: number;
  /** For the phone's own animation. */
  easing?: string;
  /** The same curve frame by frame: from the share of the time to the share of the way. */
  progress?: (share: number) => number;
  /** Once the strip is seen moving. */
  onStart?: () => void;
  onComplete?: () => void;
}

/** How far a strip moves until this row stands in the middle of the window. */
export const reelOffset = (index: number, visibleRows = VISIBLE_ROWS, rowPx = REEL_ROW_PX) =>
  rowPx * Math.max(0, index - Math.floor((visibleRows - 1) / 2));

export const bodyHasNativeShellClass = ({ body }: Document = document) =>
  body.classList.contains("native-shell");

const movedUp = (px: number) => `translateY(-${px}px)`;

const easeOut = (share: number) => 1 - (1 - clamp(share, 0, 1)) ** 2;

/** The strip stands at its top when it is called. Gives the function that stops it. */
export function animateReel(element: HTMLElement, options: ReelMotionOptions): () => void {
  const distancePx = Math.max(0, options.distancePx);
  const durationMs = Math.max(0, options.durationMs);
  const motion = { ...options, distancePx, durationMs };
  if (distancePx === 0 || durationMs === 0) {
    element.style.transform = movedUp(distancePx);
    options.onComplete?.();
    return () => {};
  }
  if (!trustsAnimations(element)) return moveByFrames(element, motion);
  return animate(element, motion);
}

function trustsAnimations(element: HTMLElement): boolean {
  const isForeignWebView =
    document.body.classList.contains("ios-webview") && !bodyHasNativeShellClass();
  return !bodyHasUiLite() && !isForeignWebView && typeof element.animate === "function";
}

function animate(element: HTMLElement, motion: ReelMotionOptions): () => void {
  const { distancePx, durationMs, easing, onStart, onComplete } = motion;
  let animation: Animation;
  try {
    animation = element.animate([{ transform: movedUp(0) }, { transform: movedUp(distancePx) }], {
      duration: durationMs,
      easing,
      fill: "forwards",
    });
  } catch {
    return moveByFrames(element, motion);
  }

  let stopFrames: (() => void) | null = null;
  function moveInstead() {
    stop();
    stopFrames = moveByFrames(element, motion);
  }
  function stop() {
    clearInterval(watch);
    animation.onfinish = null;
    animation.cancel();
    stopFrames?.();
  }

  // Some web views take an animation and never play it.
  const giveUpAt = performance.now() + START_WAIT_MS;
  const watch = setInterval(() => {
    if (animation.playState === "running" && Number(animation.currentTime) > 0) {
      clearInterval(watch);
      onStart?.();
    } else if (performance.now() > giveUpAt) moveInstead();
  }, LOOK_MS);
  animation.onfinish = () => {
    element.style.transform = movedUp(distancePx);
    stop();
    onComplete?.();
  };
  return stop;
}

function moveByFrames(
  element: HTMLElement,
  { distancePx, durationMs, progress = easeOut, onStart, onComplete }: ReelMotionOptions,
): () => void {
  let startedAt: number | null = null;
  let frame = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function stop() {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
  }
  function stepSoon() {
    frame = requestAnimationFrame(step);
    timer = setTimeout(() => step(performance.now()), FRAME_WAIT_MS);
  }
  function step(now: number) {
    stop();
    if (startedAt === null) {
      startedAt = now;
      onStart?.();
    }
    const share = Math.min(1, Math.max(0, now - startedAt) / durationMs);
    if (share < 1) {
      element.style.transform = movedUp(distancePx * progress(share));
      stepSoon();
    } else {
      element.style.transform = movedUp(distancePx);
      onComplete?.();
    }
  }
  stepSoon();
  return stop;
}

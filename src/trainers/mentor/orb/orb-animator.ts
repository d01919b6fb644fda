/*
 * Runs the frame loop of the orb on one canvas. A frame callback steps the model by the time
 * passed, draws it, and asks for another callback only while the model still needs one. A new
 * state or a page that is visible again wakes the loop through request, which keeps at most one
 * callback pending. Destroying it cancels that callback and removes the listeners.
 */
import { drawCoachOrb } from "./draw-orb";
import { type CoachOrbState, firstOrbFrame, orbNeedsFrame, stepCoachOrb } from "./orb-model";

export interface CoachOrbAnimator {
  setState(state: CoachOrbState, still: boolean): void;
  destroy(): void;
}

/**
 * At 60 frames a second callbacks come about 16.7 ms apart: one is skipped, and the next, at 33.3
 * ms, is drawn. That gives about 30 drawings a second.
 */
const LITE_FRAME_MS = 31;
const FIRST_STEP_MS = 16;

/** Draws only while something changes, and sleeps with the page. */
export function createCoachOrbAnimator(
  canvas: HTMLCanvasElement,
  state: CoachOrbState,
  still: boolean,
  lite: boolean,
  readLevel: () => number,
): CoachOrbAnimator {
  const context = canvas.getContext("2d");
  if (!context || typeof requestAnimationFrame !== "function") {
    return { setState() {}, destroy() {} };
  }
  const drawing = context;
  let frame = firstOrbFrame(state, still);
  let width = 0;
  let pending: number | null = null;
  let lastDrawnAt: number | null = null;
  let isAlive = true;

  // Setting a canvas size wipes its pixels and its transform, so it is set only when it differs,
  // and the transform comes after. A width of 120 at a device ratio of 3 gives 240 pixels and a
  // scale of 2, or 120 and 1 in lite mode.
  function measure() {
    width = canvas.clientWidth;
    const ratio = Math.min(window.devicePixelRatio || 1, lite ? 1 : 2);
    const pixels = Math.max(1, Math.round(width * ratio));
    if (canvas.width !== pixels || canvas.height !== pixels) {
      canvas.width = pixels;
      canvas.height = pixels;
    }
    drawing.setTransform(ratio, 0, 0, ratio, 0, 0);
  }

  function draw() {
    try {
      drawCoachOrb(drawing, frame, width, still);
    } catch {
      // The orb only decorates: the conversation goes on without it.
    }
  }

  function resize() {
    measure();
    draw();
  }

  function request() {
    if (pending === null && isAlive && !document.hidden) pending = requestAnimationFrame(show);
  }

  function show(now: number) {
    pending = null;
    if (!canvas.isConnected) return destroy();
    // A canvas that had no layout at creation measured 0, and nothing is painted at that size.
    if (width === 0) measure();
    if (lite && lastDrawnAt !== null && now - lastDrawnAt < LITE_FRAME_MS) return request();
    // The time is forgotten whenever the loop rests, so the first step after a rest is a short
    // one.
    const ms = lastDrawnAt === null ? FIRST_STEP_MS : now - lastDrawnAt;
    lastDrawnAt = now;
    frame = stepCoachOrb(frame, { state, rawLevel: readSafely(), ms, still });
    draw();
    if (orbNeedsFrame(frame, state, still)) request();
    else lastDrawnAt = null;
  }

  function readSafely() {
    try {
      return readLevel();
    } catch {
      return 0;
    }
  }

  function sleep() {
    if (pending !== null) cancelAnimationFrame(pending);
    pending = null;
    lastDrawnAt = null;
  }

  const followPage = () => (document.hidden ? sleep() : request());
  const observer = typeof ResizeObserver === "undefined" ? null : new ResizeObserver(resize);
  observer?.observe(canvas);
  if (!observer) window.addEventListener("resize", resize);
  document.addEventListener("visibilitychange", followPage);

  function destroy() {
    // Both a detached canvas and the owner's cleanup lead here, so a second call must do nothing.
    if (!isAlive) return;
    isAlive = false;
    sleep();
    observer?.disconnect();
    window.removeEventListener("resize", resize);
    document.removeEventListener("visibilitychange", followPage);
  }

  // The first picture is drawn at once, even on a hidden page, where request would do nothing.
  resize();
  request();
  return {
    setState(next, isStill) {
      if (!isAlive) return;
      state = next;
      if (isStill && !still) frame = { ...frame, level: firstOrbFrame(next, true).level };
      still = isStill;
      request();
    },
    destroy,
  };
}

import { motionAllowed } from "../../core/device/motion";
import { clamp } from "../../core/util/clamp";

const MAX_DURATION_MS = 600;

/** Draws frame after frame. The frames and `now` keep the same clock. */
export interface FrameScheduler {
  request: (frame: (now: number) => void) => number;
  cancel: (request: number) => void;
  now: () => number;
}

export interface CountUpOptions {
  from: number;
  to: number;
  onUpdate: (value: number) => void;
  onDone?: () => void;
  durationMs?: number;
  /** For the few numbers that are a screen's main event, and may take longer than the others. */
  limitMs?: number;
  scheduler?: FrameScheduler;
  /** Shows the target at once; so does a phone without motion. */
  instant?: boolean;
  /** Off for numbers with a fraction. */
  round?: boolean;
}

/** Lets a number run up to its new value. The returned function stops it where it is. */
export function countUp({
  from,
  to,
  onUpdate,
  onDone,
  durationMs = MAX_DURATION_MS,
  limitMs = MAX_DURATION_MS,
  scheduler = displayFrames(),
  instant = !motionAllowed(),
  round = true,
}: CountUpOptions): () => void {
  const duration = clamp(durationMs, 0, limitMs);
  if (instant || !scheduler || duration === 0 || from === to) {
    onUpdate(to);
    onDone?.();
    return () => {};
  }

  const startedAt = scheduler.now();
  let request = 0;
  const draw = (now: number) => {
    // The first frame may carry a time from before the start.
    const progress = Math.max(0, (now - startedAt) / duration);
    if (progress >= 1) {
      onUpdate(to);
      onDone?.();
      return;
    }
    const value = from + (to - from) * easeOut(progress);
    onUpdate(round ? Math.round(value) : value);
    request = scheduler.request(draw);
  };
  request = scheduler.request(draw);
  return () => scheduler.cancel(request);
}

/** Only from one known number to another. */
export const shouldCountUp = (from: unknown, to: unknown): from is number =>
  Number.isFinite(from) && Number.isFinite(to) && from !== to;

const easeOut = (progress: number) => 1 - (1 - progress) ** 3;

const displayFrames = (): FrameScheduler | undefined =>
  typeof requestAnimationFrame === "undefined"
    ? undefined
    : {
        request: (frame) => requestAnimationFrame(frame),
        cancel: (request) => cancelAnimationFrame(request),
        now: () => performance.now(),
      };

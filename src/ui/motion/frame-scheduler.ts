/** Timers by somebody's clock. The global ones fit, and so do those of a test. */
export interface Scheduler {
  setTimeout(action: () => void, ms: number): unknown;
  clearTimeout(timer: unknown): void;
}

interface FrameTimer {
  stop(): void;
}

/**
 * Timers that end with the first frame after their time. What they steer is drawn, so they wait while
 * the page draws nothing.
 */
export const frameScheduler: Scheduler = {
  setTimeout(action, ms): FrameTimer {
    if (typeof requestAnimationFrame === "undefined") {
      const timer = setTimeout(action, ms);
      return { stop: () => clearTimeout(timer) };
    }
    const dueAt = performance.now() + ms;
    let frame = requestAnimationFrame(function look() {
      if (performance.now() >= dueAt) action();
      else frame = requestAnimationFrame(look);
    });
    return { stop: () => cancelAnimationFrame(frame) };
  },
  clearTimeout(timer?: FrameTimer) {
    timer?.stop();
  },
};

/*
 * Runs the clock of one scene and reports its phases through onPhase, without touching the page.
 * The scene leaves either when sceneMs is over or on a skip, and both go through the same exit,
 * which works once. Whoever creates a timeline should dispose it when the scene goes away.
 */
import { frameScheduler, type Scheduler } from "../../../ui/motion/frame-scheduler";

/** The hero grows in, lands, and the scene fades out. */
export type IntroPhase = "grow" | "accent" | "exit" | "done";

/** In the still form nothing moves: the hero has landed from the start. */
export type IntroMotionMode = "full" | "still";

const INTRO_ACCENT_MS = 440;
const INTRO_EXIT_MS = 320;
const INTRO_FAST_EXIT_MS = 140;

interface IntroTimelineOptions {
  mode: IntroMotionMode;
  sceneMs: number;
  /** `fast` when somebody skipped the rest. */
  onPhase: (phase: IntroPhase, how: { fast: boolean }) => void;
  scheduler?: Scheduler;
}

export function createIntroTimeline({
  mode,
  sceneMs,
  onPhase,
  scheduler = frameScheduler,
}: IntroTimelineOptions) {
  const timers: unknown[] = [];
  let isLeaving = false;
  let isDisposed = false;

  function after(ms: number, act: () => void) {
    timers.push(
      scheduler.setTimeout(() => {
        if (!isDisposed) act();
      }, ms),
    );
  }

  function exit(fast: boolean) {
    if (isLeaving || isDisposed) return;
    // Set before the callback, so a skip made from inside onPhase can't start a second exit.
    isLeaving = true;
    onPhase("exit", { fast });
    const finish = () => onPhase("done", { fast });
    if (mode === "still") finish();
    else after(fast ? INTRO_FAST_EXIT_MS : INTRO_EXIT_MS, finish);
  }

  // Reported before the function returns, so the caller doesn't have the timeline in hand yet.
  onPhase(mode === "still" ? "accent" : "grow", { fast: false });
  if (mode === "full") {
    after(INTRO_ACCENT_MS, () => {
      // A skip doesn't clear this timer, and a late "accent" would bring a fading scene back.
      if (!isLeaving) onPhase("accent", { fast: false });
    });
  }
  after(sceneMs, () => exit(false));

  return {
    skip: () => exit(true),
    dispose() {
      isDisposed = true;
      for (const timer of timers) scheduler.clearTimeout(timer);
    },
  };
}

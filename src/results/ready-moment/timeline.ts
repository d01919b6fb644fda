import { frameScheduler, type Scheduler } from "../../ui/motion/frame-scheduler";
import type { MomentKind, MomentPhase } from "./reveal";

interface MomentTimes {
  revealAt: number;
  endAt: number;
  /** When the score begins to count. */
  countAt: number;
  /** The first block of the result, and the time to each further one. */
  blockDelay: number;
  blockStep: number;
}

/** In milliseconds after the result was mounted. */
export const MOMENT_TIMES: Readonly<Record<MomentKind, MomentTimes>> = {
  full: { revealAt: 760, endAt: 2900, countAt: 800, blockDelay: 760, blockStep: 230 },
  short: { revealAt: 450, endAt: 1000, countAt: 450, blockDelay: 450, blockStep: 40 },
};

interface MomentTimelineOptions {
  /** "still" is over as soon as it begins. */
  mode: MomentKind | "still";
  /** `ms` have passed since the beginning. */
  onPhase: (phase: MomentPhase, about: { skipped: boolean; ms: number }) => void;
  scheduler?: Scheduler;
  now?: () => number;
}

export function runMomentTimeline({
  mode,
  onPhase,
  scheduler = frameScheduler,
  now = () => performance.now(),
}: MomentTimelineOptions) {
  const startedAt = now();
  let phase: MomentPhase = "veil";
  const timers: unknown[] = [];

  function enter(next: MomentPhase, skipped = false) {
    phase = next;
    onPhase(next, { skipped, ms: Math.round(now() - startedAt) });
  }
  function stop() {
    for (const timer of timers) scheduler.clearTimeout(timer);
  }
  function finish(skipped = false) {
    if (phase === "done") return;
    stop();
    enter("done", skipped);
  }

  if (mode === "still") finish();
  else {
    const { revealAt, endAt } = MOMENT_TIMES[mode];
    enter("veil");
    timers.push(
      scheduler.setTimeout(() => enter("reveal"), revealAt),
      scheduler.setTimeout(finish, endAt),
    );
  }
  return {
    skip: () => finish(true),
    dispose() {
      stop();
      phase = "done";
    },
  };
}

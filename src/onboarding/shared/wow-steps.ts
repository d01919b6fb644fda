/*
 * Translates the state of the first run into step names for telemetry, tells which step follows,
 * and queues the events. Stage names and step names differ, so wowStepOf maps one to the other,
 * with open sheets taken into account. The only shared state is firstStepAt, the time from which
 * steps are counted when no start is given.
 */
import { track } from "../../core/telemetry/queue";
import { clamp } from "../../core/util/clamp";
import type { FirstRunPlatform } from "./run-platform";
import type { V9FirstRunStage, V9FirstRunState } from "./v9-state";

const FIRST_STEPS = [
  "welcome",
  "permit",
  "rec",
  "analysis",
  "reward",
  "result",
  "q1",
  "q2",
  "q3",
  "path",
] as const;
export type WowStep = (typeof FIRST_STEPS)[number] | "messages" | "save" | "home";

/**
 * After "path" comes "save" on ios and "messages" elsewhere. The last step, and one that the
 * platform does not have, give null.
 */
export function nextWowStep(platform: FirstRunPlatform, step: WowStep): WowStep | null {
  const order: WowStep[] = [...FIRST_STEPS, platform === "ios" ? "save" : "messages", "home"];
  return order.includes(step) ? (order[order.indexOf(step) + 1] ?? null) : null;
}

export function wowStepOf(
  { stage, quizStep }: V9FirstRunState,
  { permitOpen, saveOpen }: { permitOpen: boolean; saveOpen: boolean },
): WowStep {
  const steps: Record<V9FirstRunStage, WowStep> = {
    hello: "welcome",
    speak: permitOpen ? "permit" : "rec",
    analyzing: "analysis",
    reward: "reward",
    result: "result",
    push_ask: "result",
    role: `q${quizStep ?? 1}`,
    path: saveOpen ? "save" : "path",
    messages: "messages",
    reminders: "home",
    done: "home",
  };
  return steps[stage];
}

export interface WowStepDetails {
  now?: number;
  /** When the run began. Without it, the page's first step counts. */
  startedAt?: number;
  reason?: string;
  recSec?: number;
  via?: "main_button" | "page";
  ms?: number;
  msOnScreen?: number;
}

let firstStepAt: number | undefined;

/**
 * Rounds, limits and turns into text: 1200 with a limit of 999 gives "999", and a negative time
 * gives "0".
 */
const whole = (value: number | undefined, max = 999_999_999) =>
  value === undefined ? undefined : String(clamp(Math.round(value), 0, max));

export function trackWowStep(
  step: string,
  platform: FirstRunPlatform,
  { now = Date.now(), startedAt, reason, recSec, via, ms, msOnScreen }: WowStepDetails = {},
  ofTheFlow?: Record<string, string | undefined>,
): void {
  // Only the first call on the page sets it, even when that call brings its own startedAt.
  firstStepAt ??= now;
  track("firstrun_wow_step", {
    step,
    platform,
    ms_from_start: whole(now - (startedAt ?? firstStepAt)),
    reason,
    rec_sec: whole(recSec, 999),
    via,
    ms: whole(ms),
    ms_on_screen: whole(msOnScreen),
    ...ofTheFlow,
  });
}

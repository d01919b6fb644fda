/*
 * Builds the reporting functions of one run, with its platform, look and flags fixed at creation.
 * General events and quiz answers go through `event`, steps carry the run's arms, and wow steps
 * have a channel of their own. Every path checks `replay` before it sends.
 */
import type { AnalyticsEventName } from "../../../core/telemetry/events";
import { type EventParams, trackOnboarding } from "../../../core/telemetry/queue";
import type { FirstRunPlatform } from "../../shared/run-platform";
import { trackWowStep, type WowStepDetails } from "../../shared/wow-steps";

interface Reported {
  platform: FirstRunPlatform;
  replay: boolean;
  look: "wow" | "v11" | "v9";
  helloSkip?: boolean;
  quizFlag?: boolean;
  startedAt: number;
}

/** What a run tells the statistics. A replay tells nothing. */
export function createRunReports(run: Reported) {
  const { platform, replay, look, helloSkip, quizFlag, startedAt } = run;
  // Steps know two looks: "wow" is reported as "v11" too. A flag that is undefined leaves its key
  // out, which keeps "not known" apart from "off".
  const arms = {
    platform,
    look: look === "v9" ? "v9" : "v11",
    ...(helloSkip !== undefined && { hello: helloSkip ? "skip" : "plain" }),
    ...(quizFlag !== undefined && { quiz: quizFlag ? "on" : "off" }),
  };

  function event(name: AnalyticsEventName, params?: EventParams) {
    // The caller's params are spread last, so they win over the fixed fields of the same name.
    if (!replay) trackOnboarding(name, { flow: "first_run_v9", variant: "a", platform, ...params });
  }

  return {
    event,
    answer: (question: string, answer: string | number) =>
      event("onboarding_quiz_step", { question, answer: String(answer) }),
    step(step: string, params?: EventParams) {
      if (!replay) trackOnboarding("first_run_step", { step, ...arms, ...params });
    },
    // Silent in the other looks. The details are spread last and may replace startedAt.
    wowStep(step: string, details?: WowStepDetails) {
      if (!replay && look === "wow") trackWowStep(step, platform, { startedAt, ...details });
    },
  };
}

/*
 * Names the analytics steps of the run and turns their details into the fields sent with them.
 * trackT10Step is the one way out: it hands the details on to trackWowStep together with this
 * flow's own fields, written as strings or left undefined.
 */
import type {
  T10GuessKey,
  T10SituationKey,
  T10VariantId,
  T10WeekDayValue,
} from "../../../api/onboarding/first-run-vocabulary";
import { clamp } from "../../../core/util/clamp";
import type { FirstRunPlatform } from "../../shared/run-platform";
import { trackWowStep, type WowStepDetails } from "../../shared/wow-steps";
import type { T10LaterAttempt, T10ScreenKey } from "./state";

/** What a screen is called in the analytics; the others log no step of their own. */
export const T10_STEP_EVENTS: Partial<Record<T10ScreenKey, string>> = {
  welcome: "welcome",
  name: "name",
  role: "q1",
  problems: "q2",
  goal: "q_goal",
  howto: "howto",
  situation: "situation",
  intro: "intro",
  analysis: "analysis",
};

/**
 * All fields are optional, as each step gives only what it knows.
 */
export interface T10StepDetails extends WowStepDetails {
  /** How many were picked. */
  problems?: number;
  situation?: T10SituationKey | null;
  weekDays?: T10WeekDayValue | null;
  attempt?: T10LaterAttempt;
  delta?: number;
  outcome?: T10GuessKey;
  guess?: T10GuessKey;
  variant?: T10VariantId | null;
  variantsSource?: "ai" | "improved" | "template";
}

export type T10Track = (step: string, details?: T10StepDetails) => void;

export function trackT10Step(step: string, platform: FirstRunPlatform, details: T10StepDetails) {
  const { problems, delta } = details;
  // A count of 0 problems is left out, while a delta of 0 is sent as "0". Deltas are rounded and
  // then held within three digits: 12.6 becomes "13" and 1500 becomes "999".
  trackWowStep(step, platform, details, {
    flow: "t10",
    problems: problems ? String(problems) : undefined,
    situation: details.situation ?? undefined,
    week_days: details.weekDays ?? undefined,
    attempt: details.attempt?.toString(),
    delta: delta === undefined ? undefined : String(clamp(Math.round(delta), -999, 999)),
    outcome: details.outcome,
    guess: details.guess,
    variant: details.variant ?? undefined,
    variants_source: details.variantsSource,
  });
}

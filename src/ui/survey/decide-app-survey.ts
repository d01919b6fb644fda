/*
 * Decides from a single snapshot whether the survey may open, and otherwise names the first
 * condition in its way. It reads no clock, storage or page itself: the caller gathers the facts
 * and can ask again every second.
 */
import type { AppSurveyEligibility } from "../../api/schemas/app-survey";

export interface AppSurveyMoment {
  eligibility: AppSurveyEligibility | null;
  foregroundSeconds: number;
  onHome: boolean;
  overlayBusy: boolean;
  inputFocused: boolean;
  ratedCourseThisLaunch: boolean;
  shownThisLaunch: boolean;
  triggersV2: boolean;
}

export type AppSurveyDecision =
  | { open: true }
  | {
      open: false;
      reason:
        | "shown_this_launch"
        | "no_eligibility"
        | "not_eligible"
        | "not_on_home"
        | "overlay"
        | "input_focused"
        | "rated_course"
        | "too_early";
    };

/** The newer rules never wait longer than this. */
const LONGEST_WAIT_SEC = 30;

/** Whether this is a calm moment to ask how people like the app. */
export function decideAppSurvey(moment: AppSurveyMoment): AppSurveyDecision {
  const no = (reason: Exclude<AppSurveyDecision, { open: true }>["reason"]) =>
    ({ open: false, reason }) as const;
  const { eligibility, triggersV2 } = moment;

  // The order decides which reason is reported. Time is checked last, so "too_early" means that
  // everything else already allowed the survey.
  if (moment.shownThisLaunch) return no("shown_this_launch");
  if (!eligibility) return no("no_eligibility");
  if (!eligibility.eligible) return no("not_eligible");
  if (!moment.onHome) return no("not_on_home");
  if (moment.overlayBusy) return no("overlay");
  if (moment.inputFocused) return no("input_focused");
  if (moment.ratedCourseThisLaunch) return no("rated_course");
  const wait = eligibility.minForegroundSeconds;
  // By the newer rules a server's wait of 120 becomes 30, while a wait of 10 stays 10. Reaching
  // the limit is enough: 29 seconds are too early and 30 open the survey.
  const longest = triggersV2 ? Math.min(wait, LONGEST_WAIT_SEC) : wait;
  return moment.foregroundSeconds < longest ? no("too_early") : { open: true };
}

/*
 * Checks which answer `decideAppSurvey` gives when a moment that would pass is changed in one or
 * two points. Several rows break two conditions at once, which fixes the order of the checks and
 * not just their presence. The rows with 119, 120, 29 and 30 seconds mark the edges of the wait.
 */
import { expect, test } from "vitest";
import type { AppSurveyEligibility } from "../../api/schemas/app-survey";
import { type AppSurveyMoment, decideAppSurvey } from "./decide-app-survey";

const eligibility: AppSurveyEligibility = {
  surveyKey: "app_v1",
  launchNumber: 5,
  eligible: true,
  reason: "eligible",
  minForegroundSeconds: 120,
};
/**
 * Passes every check, with the time exactly at its limit of 120.
 */
const calm: AppSurveyMoment = {
  eligibility,
  foregroundSeconds: 120,
  onHome: true,
  overlayBusy: false,
  inputFocused: false,
  ratedCourseThisLaunch: false,
  shownThisLaunch: false,
  triggersV2: false,
};

test.each<[Partial<AppSurveyMoment>, string | true]>([
  [{}, true],
  [{ foregroundSeconds: 119 }, "too_early"],
  [{ foregroundSeconds: 30, triggersV2: true }, true],
  [{ foregroundSeconds: 29, triggersV2: true }, "too_early"],
  [{ ratedCourseThisLaunch: true, foregroundSeconds: 0 }, "rated_course"],
  [{ inputFocused: true, ratedCourseThisLaunch: true }, "input_focused"],
  [{ overlayBusy: true, inputFocused: true }, "overlay"],
  [{ onHome: false, overlayBusy: true }, "not_on_home"],
  [{ eligibility: { ...eligibility, eligible: false }, onHome: false }, "not_eligible"],
  [{ eligibility: null }, "no_eligibility"],
  [{ shownThisLaunch: true, eligibility: null }, "shown_this_launch"],
])("%j: %s", (change, expected) => {
  const decision = decideAppSurvey({ ...calm, ...change });
  // Gives true for an opening and the reason otherwise, so one column can hold both.
  expect(decision.open || decision.reason).toBe(expected);
});

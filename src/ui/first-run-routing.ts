import { DEFAULT_ONBOARDING_ANSWERS } from "../api/onboarding/first-run-vocabulary";
import { ApiRequestError } from "../core/api/errors";
import type { ScreenKey } from "../core/screen-key";
import { type ChallengeLink, parseChallengeStartParam, startParamHead } from "../core/start-param";

/* Where somebody lands when the app starts. The root asks these and decides. */

const SCREENS_OF_LINKS = new Map<string, ScreenKey>([
  ["home", "home"],
  ["practice", "practice"],
  ["knowledge", "knowledge"],
  ["profile", "profile"],
  ["courses", "courses"],
  ["trainer", "trainer"],
  ["ai_mentor", "ai_mentor"],
  ["mentor", "ai_mentor"],
  ["situation", "situation"],
  ["situations", "situation"],
  ["speech", "speech"],
  ["teleprompter", "speech"],
  ["practice_hub", "practice_hub"],
  ["week_step", "home"],
  ["tongue_deck", "tongue_deck"],
  ["speech_diagnosis", "speech_diagnosis"],
  ["retell", "retell"],
  ["voice_warmup", "voice_warmup"],
  ["erudition", "erudition"],
  ["welcome", "welcome"],
  ["quiz", "quiz"],
  ["program", "program"],
  ["guide", "welcome"],
  ["lead", "knowledge"],
]);

export function startParamScreen(startParam?: string | null): ScreenKey | undefined {
  if (startParam?.startsWith("lead_")) return "knowledge";
  return SCREENS_OF_LINKS.get(startParamHead(startParam));
}

export const isFirstRunStartParam = (startParam?: string | null) =>
  startParam?.trim().toLowerCase() === "first_run";

/** By question. */
export type OnboardingAnswers = Record<string, string | string[] | undefined>;

/** Where to take up the questions again. With every one answered, at the last. */
export function firstUnansweredQuestion(
  answers: OnboardingAnswers,
  questionIds: readonly string[],
): number {
  const index = questionIds.findIndex((id) => !answers[id]);
  return index < 0 ? Math.max(questionIds.length - 1, 0) : index;
}

export const hasOnboardingAnswers = (answers: OnboardingAnswers) => Object.keys(answers).length > 0;

/** Whether a person answered for themselves, rather than the app for them. */
export function answersDifferFromDefaults(answers: OnboardingAnswers): boolean {
  const defaults = Object.entries(DEFAULT_ONBOARDING_ANSWERS);
  return (
    defaults.every(([id]) => answers[id]) &&
    defaults.some(([id, answer]) => String(answers[id]) !== answer)
  );
}

export type FirstMinuteRoute = "first_minute" | "home";

interface Eligibility {
  eligible: boolean;
  reason: string;
}

export function firstMinuteRoute(question: {
  flagOn: boolean;
  eligibility: Eligibility | null | undefined;
}): FirstMinuteRoute {
  const { flagOn, eligibility } = question;
  const isInvited = flagOn && eligibility?.eligible === true && eligibility.reason === "ok";
  return isInvited ? "first_minute" : "home";
}

/** Nobody waits for the invitation for long: without an answer they land at home. */
export function resolveFirstMinuteRoute({
  load,
  waitMs = 2500,
}: {
  load: () => Promise<Eligibility>;
  waitMs?: number;
}): Promise<FirstMinuteRoute> {
  return new Promise((resolve) => {
    const land = (eligibility?: Eligibility) => {
      clearTimeout(timer);
      resolve(firstMinuteRoute({ flagOn: true, eligibility }));
    };
    const timer = setTimeout(land, waitMs);
    load().then(land, () => land());
  });
}

/** The screen was already used, or switched off meanwhile: it leaves without a word. */
export function isFirstMinuteUnavailable(error: unknown): boolean {
  if (!(error instanceof ApiRequestError)) return false;
  const { status, code } = error;
  return (
    (status === 403 && code === "FIRST_MINUTE_DISABLED") ||
    (status === 409 && code === "FIRST_MINUTE_NOT_ELIGIBLE")
  );
}

/** Which links to a topic the app follows. */
export interface StartParamSources {
  challenge: boolean;
  topic: boolean;
}

export const startParamSources = (flags: Record<string, unknown>): StartParamSources => ({
  challenge: flags.challenge_friend_v1 === true,
  topic: flags.news_theme_day_v1 === true,
});

export function acceptedChallengeStartParam(
  startParam: string | null | undefined,
  sources: StartParamSources,
): ChallengeLink | null {
  const link = parseChallengeStartParam(startParam);
  return link && sources[link.source] ? link : null;
}

/*
 * Decides from plain values what a newcomer's start shows, without touching any state. One choice
 * picks between the v9 first run and today's start, the other picks the screen, the question to go
 * on with and whether stories come first. Both ask the same helpers what a start parameter leads
 * to, and both count the onboarding screens as no real destination.
 */
import type { QuizAnswers } from "../../api/onboarding/onboarding";
import type { ScreenKey } from "../../core/screen-key";
import {
  answersDifferFromDefaults,
  firstUnansweredQuestion,
  hasOnboardingAnswers,
  isFirstRunStartParam,
  startParamScreen,
} from "../../ui/first-run-routing";
import { firstRunV9Variant } from "../../ui/fnv1a";

/* What a start shows first to somebody new. Both choices only look; the boot acts. */

export type FirstRunVariant =
  | { kind: "v9"; replay: boolean }
  /** "b": drawn to begin without a first run. */
  | { kind: "today"; variant?: "b" };

export interface FirstRunQuestion {
  flagOn: boolean;
  config: unknown;
  accountId: string;
  onboardingCompleted: boolean;
  isAdmin?: boolean;
  startParam?: string;
  /** The server offers the first run once more to somebody who is past it. */
  reoffer?: boolean;
  /** An earlier link still waits to be opened. */
  pendingIntent?: boolean;
}

export function chooseFirstRunVariant(question: FirstRunQuestion): FirstRunVariant {
  const { flagOn, config, accountId, startParam, onboardingCompleted } = question;
  // The switch outranks everything, an admin's wish included. That wish comes next, ahead of the
  // check for members, since an admin is usually past onboarding.
  if (!flagOn) return { kind: "today" };
  if (question.isAdmin && isFirstRunStartParam(startParam)) return { kind: "v9", replay: true };

  const isPastIt = onboardingCompleted && !question.reoffer;
  // A link that leads somewhere wins over the first run: "trainer__rhetoric" gives "today", while
  // "home" leads nowhere special and goes on to the draw.
  if (isPastIt || question.pendingIntent || leadsSomewhere(startParam)) return { kind: "today" };
  return firstRunV9Variant(accountId, config) === "b"
    ? { kind: "today", variant: "b" }
    : { kind: "v9", replay: false };
}

/**
 * Typed as unknown so that `includes` takes whatever `startParamScreen` gives, while `satisfies`
 * still checks that both are real screen keys.
 */
const ONBOARDING_SCREENS: readonly unknown[] = ["welcome", "quiz"] satisfies ScreenKey[];

function leadsSomewhere(startParam?: string): boolean {
  if (isFirstRunStartParam(startParam)) return false;
  const screen = startParamScreen(startParam);
  return screen !== undefined && screen !== "home" && !ONBOARDING_SCREENS.includes(screen);
}

export interface OnboardingRoute {
  screen: ScreenKey;
  quizIndex: number;
  pendingLeadStories: boolean;
  reason: "completed" | "lead_intro" | "cold_highlights" | "cold_welcome";
}

export function chooseOnboardingRoute(situation: {
  startParam?: string;
  onboardingCompleted: boolean;
  leadFirstEntry: boolean;
  onboardingAnswers: QuizAnswers;
  questionIds: readonly string[];
  introSeen: boolean;
  /** There, somebody who answered for themselves is spared the stories. */
  nativeShell: boolean;
}): OnboardingRoute {
  const { startParam, onboardingAnswers: answers, questionIds } = situation;
  if (situation.onboardingCompleted) {
    // A member whose link names "welcome" or "quiz" goes home, as does one without a link.
    const screen = startParamScreen(startParam);
    return {
      screen: !screen || ONBOARDING_SCREENS.includes(screen) ? "home" : screen,
      quizIndex: 0,
      pendingLeadStories: false,
      reason: "completed",
    };
  }
  // Here the stories come even if the intro was seen or questions were answered; neither is looked
  // at.
  if (situation.leadFirstEntry) {
    return { screen: "home", quizIndex: 0, pendingLeadStories: true, reason: "lead_intro" };
  }
  // Outside the native shell answers never spare anybody the stories; only a seen intro does.
  const isKnown = situation.nativeShell && answersDifferFromDefaults(answers);
  const pendingLeadStories = !situation.introSeen && !isKnown;
  // Without answers the quiz begins at 0. With the first two of four given it goes on at 2. The
  // reason merely names which way `pendingLeadStories` fell.
  return {
    screen: "home",
    quizIndex: hasOnboardingAnswers(answers) ? firstUnansweredQuestion(answers, questionIds) : 0,
    pendingLeadStories,
    reason: pendingLeadStories ? "cold_highlights" : "cold_welcome",
  };
}

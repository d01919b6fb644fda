/*
 * Announces the launch to the server, keeps the eligibility that comes back and counts the seconds
 * in which the page is visible. Each counted second is put to `decideAppSurvey` together with the
 * current state of the screen, and the first yes opens the survey and ends the counting. The
 * launch id ties the announcement, impression, dismissal and answer together. Opening, closing and
 * dismissing don't wait for the server; only `submit` lets the caller see a failure.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import {
  postAppSurveyDismiss,
  postAppSurveyImpression,
  postAppSurveyLaunch,
  postAppSurveyResponse,
} from "../../api/account/inbox";
import type { AppSurveyEligibility } from "../../api/schemas/app-survey";
import { decideAppSurvey } from "./decide-app-survey";
import { courseRatedThisLaunch, readLaunchId } from "./survey-launch";

interface AppSurveyOptions {
  token: string | null | undefined;
  onHome: boolean;
  /** Something lies over the home screen, or is about to. */
  overlayBusy: boolean;
  appVersion: string;
  platform?: string;
  triggersV2?: boolean;
}

export interface AppSurveyAnswer {
  score: number;
  followupChoice?: string | null;
  comment?: string;
}

const LAUNCH_RETRIES = 2;
const RETRY_STEP_MS = 8000;

/** Asks for a score of the app: once a launch, at home, and when nothing else is going on. */
export function useAppSurvey({
  token,
  onHome,
  overlayBusy,
  appVersion,
  platform,
  triggersV2 = false,
}: AppSurveyOptions) {
  // Passed as an initializer, so storage isn't read at each render and the id stays the same while
  // the hook is mounted.
  const [launchId] = useState(readLaunchId);
  const [eligibility, setEligibility] = useState<AppSurveyEligibility | null>(null);
  const [isOpen, setOpen] = useState(false);
  const [wasShown, setShown] = useState(false);
  const foregroundSeconds = useRef(0);

  const hasToken = Boolean(token);
  // Reads the newest token when called. The effect depends only on whether there is one, so a
  // renewed token doesn't announce the launch twice.
  const postLaunch = useEffectEvent(() => postAppSurveyLaunch(token ?? "", launchId));
  const triesAgain = useEffectEvent(() => triggersV2);
  useEffect(() => {
    if (!hasToken) return undefined;
    let isMounted = true;
    let timer: ReturnType<typeof setTimeout> | undefined;

    async function launch(retries: number) {
      try {
        const answer = await postLaunch();
        if (isMounted) setEligibility(answer);
      } catch {
        // The first try and two more make three, with waits of 8 and 16 seconds between them. The
        // rule is read at the failure, so a switch that changed since the start counts.
        if (!isMounted || retries === LAUNCH_RETRIES || !triesAgain()) return;
        timer = setTimeout(() => launch(retries + 1), RETRY_STEP_MS * (retries + 1));
      }
    }
    void launch(0);
    return () => {
      // After unmounting or signing out, a late answer must not set the eligibility, nor a waiting
      // retry announce the launch.
      isMounted = false;
      clearTimeout(timer);
    };
  }, [hasToken]);

  function show() {
    // Stays true after the survey closes, which stops the counting and rules out a second opening
    // by itself.
    setShown(true);
    setOpen(true);
    if (token) postAppSurveyImpression(token, launchId).catch(() => {});
  }

  // In a ref and not in the state: the whole app would render anew every second.
  const countSecond = useEffectEvent(() => {
    // The timer keeps ticking on a hidden page, but such a second is neither counted nor used to
    // ask.
    if (document.visibilityState !== "visible") return;
    foregroundSeconds.current += 1;
    const decision = decideAppSurvey({
      eligibility,
      foregroundSeconds: foregroundSeconds.current,
      onHome,
      overlayBusy,
      inputFocused: isTyping(),
      ratedCourseThisLaunch: courseRatedThisLaunch(),
      shownThisLaunch: wasShown,
      triggersV2,
    });
    if (decision.open) show();
  });
  // An eligibility that hasn't come yet doesn't stop the counting, so a slow answer costs no
  // seconds. Only a clear no does.
  const mayStillAsk = hasToken && !wasShown && eligibility?.eligible !== false;
  // By the older rules leaving home pauses the count; the sum so far is kept in the ref.
  const isCounting = mayStillAsk && (onHome || triggersV2);
  useEffect(() => {
    if (!isCounting) return undefined;
    // `countSecond` sees the latest props and state, so a change in them needn't restart the
    // interval and lose a part of a second.
    const timer = setInterval(() => countSecond(), 1000);
    return () => clearInterval(timer);
  }, [isCounting]);

  return {
    open: isOpen,
    launchNumber: eligibility?.launchNumber ?? 0,

    /** Whether people may rate the app of their own accord. */
    canOpenManually:
      eligibility !== null && !["feature_disabled", "completed"].includes(eligibility.reason),
    openManually: show,

    dismiss(mode: "later" | "never"): void {
      setOpen(false);
      if (token) postAppSurveyDismiss(token, launchId, mode).catch(() => {});
    },

    // Doesn't close the survey, and rejects when signed out or when sending fails, so the caller
    // can react to either.
    async submit({ score, followupChoice = null, comment }: AppSurveyAnswer): Promise<void> {
      if (!token) throw new Error("NO_TOKEN");
      const response = {
        surveyKey: "app_v1",
        launchId,
        score,
        followupChoice,
        ...(comment && { comment }),
        appVersion,
        ...(platform && { platform }),
      } as const;
      // The key depends on the launch alone, so sending again in the same launch carries the same
      // key.
      await postAppSurveyResponse(token, response, `app-survey:${launchId}`);
    },

    close: () => setOpen(false),
  };
}

function isTyping(): boolean {
  const focused = document.activeElement;
  // The focus may be nowhere or on an element that isn't HTML, such as one inside an SVG; neither
  // counts as typing.
  if (!(focused instanceof HTMLElement)) return false;
  return focused.matches("input, textarea") || focused.isContentEditable;
}

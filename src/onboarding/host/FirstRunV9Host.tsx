/*
 * Decides which first run a person gets and renders it with its options. `begin` runs once, in the
 * state initialiser, and fixes the look, `v11` and the kind of run for as long as the host is
 * mounted. The chosen run gets the account and the finish callback; only the `FirstRunV9Flow`
 * branch also gets the guest's save step, the quiz and the other flags. In a replay the guest and
 * reoffer behaviour is switched off here, before the run sees it.
 */
import { Suspense, useState } from "react";
import type { QuizAnswers } from "../../api/onboarding/onboarding";
import type { UsageCounters } from "../../api/trainers/usage";
import { createLateComponent } from "../../ui/lazy/late-component";
import { preloadableImport } from "../../ui/lazy/preloadable-import";
import { DarkPlaceholder, LightPlaceholder } from "../shared/Placeholders";
import type { FirstRunPlatform } from "../shared/run-platform";
import { FirstRunT10Host } from "../two-take/FirstRunT10Host";
import { preloadWowStep } from "../wow/wow-screens";
import { chooseT10, firstRunQuizRollout, helloSkipRollout, readWowLook } from "./choose-run";
import { primeGuestFirstRun, useGuestSave } from "./use-guest-save";

export interface FirstRunV9HostProps {
  platform: FirstRunPlatform;
  accessToken: string;
  accountId: string;
  /** An administrator looks at the run: nothing is stored, counted or told to the server. */
  replay: boolean;
  /** For somebody who has been through onboarding before. */
  reoffer?: boolean;
  v11?: boolean;
  guest?: boolean;
  pushAsk?: boolean;
  helloSkipConfig?: unknown;
  quizConfig?: unknown;
  t10Config?: unknown;
  weekSchedule?: UsageCounters["schedule"];
  nameMissing?: () => boolean;
  /** Somebody said what to call them. */
  onNamed?: (name: string) => void;
  /**
   * The answers are optional: a run may finish without any.
   */
  onFinish: (end: { answers?: QuizAnswers }) => void;
  /** A way out without answers, where the run is offered again. */
  onExit?: () => void;
}

/**
 * The flow's code is loaded apart from the host, so the `Suspense` below has to cover the time
 * until it arrives.
 */
const loadV9Flow = preloadableImport(() => import("../v9-run/FirstRunV9Flow"));
const FirstRunV9Flow = createLateComponent(loadV9Flow, (code) => code.FirstRunV9Flow);

/** Chooses once between the two first runs, and the look. Flags that come later change neither. */
export function FirstRunV9Host(props: FirstRunV9HostProps) {
  const { platform, accessToken, accountId, replay, onFinish } = props;
  const isGuest = Boolean(props.guest) && !replay;
  // `v11` is taken from this state and not from `props`: a flag that arrives after the first
  // render must not change a run already under way.
  const [{ wow, v11, isT10 }] = useState(() => begin(props));
  // Called before the branch, because hooks must run in the same order on every render, even
  // though the other run uses neither result.
  const { beforeContinue, sheet } = useGuestSave(isGuest, wow.on, props);

  if (isT10) {
    return (
      <FirstRunT10Host
        {...{ platform, accessToken, accountId, replay, onFinish }}
        leavable={platform === "telegram"}
        weekSchedule={props.weekSchedule}
      />
    );
  }
  // The placeholder follows the look that is coming, dark for `wow` or `v11`, so the screen does
  // not flash from light to dark. The sheet sits inside the boundary and is hidden with the flow
  // while that is loading.
  return (
    <Suspense fallback={wow.on || v11 ? <DarkPlaceholder /> : <LightPlaceholder />}>
      <FirstRunV9Flow
        {...{ platform, accessToken, accountId, replay, v11, beforeContinue, onFinish }}
        wow={wow.on ? wow : undefined}
        reoffer={Boolean(props.reoffer) && !replay}
        guest={isGuest}
        pushAsk={Boolean(props.pushAsk)}
        helloSkip={helloSkipRollout(accountId, props.helloSkipConfig)}
        quiz={firstRunQuizRollout(accountId, props.quizConfig)}
        onExit={props.onExit}
      />
      {sheet}
    </Suspense>
  );
}

/**
 * Has side effects besides the choice, so it belongs in the initialiser: in the body of the
 * component it would start the preloads and the guest's preparation again on every render.
 */
function begin(props: FirstRunV9HostProps) {
  const { accountId, guest, replay, v11 = false } = props;
  const wow = readWowLook(accountId);
  // `wow` is put after the spread, so the choice is made with the same look that the run will be
  // given.
  const isT10 = chooseT10({ ...props, wow: wow.on });
  // A replay must not store anything, so the guest's save is not prepared for it.
  if (guest && !replay) primeGuestFirstRun(accountId);
  // Only the flow that uses this look needs its first two steps. Asking for them now lets them
  // load beside the flow's own code and not after it.
  if (wow.on && !isT10) {
    preloadWowStep("welcome");
    preloadWowStep("permit");
  }
  return { wow, v11, isT10 };
}

/*
 * Takes a newcomer from the analysed first take to the plan of the week, one stage at a time. The
 * stage lives in the run's store under `after`; the flow object patches it there, and the changed
 * state redraws the matching screen. useLaterTake handles recording or typing takes 2 and 3, and
 * useTakeViews turns finished analyses into the view, the variant cards and the comparison that
 * the screens need. The hooks build on each other in order: the flow comes first, the later take
 * uses it, and the views use both. Logging runs beside the drawing and only reads what is there.
 */
import { useEffect, useMemo, useRef, useState } from "react";
import { cleanWeekSchedule } from "../../../api/practice/week-program";
import { useStore } from "../../../core/store";
import { uiSoundsEnabled } from "../../../ui/sound/ui-audio";
import type { FirstTakeResult } from "../../first-take/first-take";
import type { FirstReward } from "../../shared/first-progress";
import { REWARD_COPY } from "../../wow/reward-copy";
import { WowAnalysis, WowReward } from "../../wow/wow-screens";
import { T10Skeleton } from "../chrome/T10Skeleton";
import { T10Step, useT10StepMotion } from "../chrome/T10Step";
import { t10Answers } from "../run/answers";
import type { T10Context } from "../run/run";
import {
  T10CompareScreen,
  T10MicOffScreen,
  T10OutcomeScreen,
  T10RecordScreen,
  T10ResultScreen,
  T10TextTakeScreen,
  T10VariantsScreen,
  T10WeekScreen,
} from "../run/screens";
import { type T10Input, t10TakeCount } from "../run/state";
import type { T10StepDetails } from "../run/steps";
import { type AfterFlow, createAfterFlow, t10AfterMotion, t10AfterStepKey } from "./flow";
import { createLoggedSteps } from "./logged-steps";
import { compareT10Takes } from "./model/comparison";
import { buildT10TakeView } from "./model/take-view";
import { chooseT10Variants } from "./model/variants";
import { buildT10WeekPlan } from "./model/week-plan";
import { rememberT10Take, useAnalysedTake } from "./use-analysed-take";
import { useLaterTake } from "./use-later-take";

interface T10AfterProps {
  context: T10Context;
  /** When its analysis came to this page. */
  firstTake: FirstTakeResult | null;
  reward: FirstReward | null;
}

/** From the result of take 1 to the plan of the first week. */
export function T10After({ context, firstTake, reward }: T10AfterProps) {
  const { run, platform, still } = context;
  const state = useStore(run.state);
  const { after } = state;
  const { stage } = after;
  // Stands above the hooks below, so that the take is handed over before useTakeViews asks the
  // same module for take 1 in this very render.
  if (firstTake) rememberT10Take(firstTake);

  const flow = useAfterFlow(context, reward);
  const later = useLaterTake(context, flow);
  const { take, mic, input } = later;
  const { view, variantSet, comparison } = useTakeViews(context, input, flow);
  const plan = buildT10WeekPlan({
    schedule: cleanWeekSchedule({ days: context.weekSchedule }),
    answers: t10Answers(state),
  });
  // With no variant chosen yet, or one that is not in the set, the first card stands in. Before
  // the set is here there is no card at all.
  const card = variantSet?.cards.find(({ id }) => id === after.variant) ?? variantSet?.cards[0];
  const takeCount = t10TakeCount(after);

  const logOnce = useLogOnce(context);
  // Without a dependency list this runs after each render, and logOnce keeps a step from being
  // logged again. Each stage also waits for its data, so a skeleton doesn't count as a result
  // seen.
  useEffect(() => {
    if (stage === "result" && view) logOnce("result");
    if (stage === "variants" && variantSet)
      logOnce("variants", { variantsSource: variantSet.shown });
    // The attempt goes into the key that logOnce claims, so "compare2" and "compare3" are logged
    // apart.
    if (stage === "outcome" && comparison && takeCount !== 1) {
      const { delta, outcome } = comparison;
      logOnce("compare", { attempt: takeCount, delta, outcome });
    }
    if (stage === "reward" && reward) logOnce("reward");
    if (stage === "week") logOnce("path");
  });

  // A failure is part of the key: a wait for take 2 that breaks goes from "compare2" to
  // "compare2-failure" and so becomes a new screen. In the same way, switching from voice to text
  // turns "take2-voice" into "take2-text".
  const stepKey = t10AfterStepKey(after, input, take.failure !== null);
  const step = useT10StepMotion(
    stepKey,
    after,
    t10AfterMotion,
    stage === "reward",
    run.lastMotion(),
  );
  // What one comes back to doesn't play its entrance again.
  const isAtRest = still || step.motion === "pop";

  function drawTake() {
    // The attempt comes from the flow and not from the state, because the flow reads a missing
    // attempt as 2.
    const page = { platform, still, attempt: flow.attempt(), variant: card };
    return input === "text" ? (
      <T10TextTakeScreen
        {...page}
        text={later.text}
        notice={take.failure?.message}
        onChange={later.type}
        onSubmit={() => take.sendText(later.text)}
        onBack={later.leave}
      />
    ) : (
      <T10RecordScreen
        {...page}
        situation={state.situation}
        take={take}
        mic={mic}
        onRecord={later.record}
        onText={later.switchToText}
        onClose={later.leave}
      />
    );
  }

  // A failure gets a screen that offers to resend, retake or go on; otherwise the person guesses
  // while the analysis is on its way. The comparison of take 2 is still there while take 3 is
  // awaited, so being ready also needs the take count to equal the attempt, 3 in that case.
  function drawWait() {
    // When this page has no start time of its own, as may happen after a reload, the wait counts
    // from the time kept with the sent take.
    const startedAt = take.waitStartedAt ?? after.sent?.at ?? null;
    return take.failure ? (
      <WowAnalysis
        still={still}
        startedAt={startedAt}
        ready={false}
        reward={null}
        features={take.features}
        isWritten={take.isWritten}
        isUnkept={take.isUnkept}
        failure={take.failure}
        onResend={take.resend}
        onRetake={later.retake}
        onSkip={flow.goOn}
        onLeave={flow.goOn}
        onDone={flow.goOn}
      />
    ) : (
      <T10CompareScreen
        still={still}
        guess={after.guess}
        ready={comparison !== undefined && takeCount === after.attempt}
        startedAt={startedAt}
        isWritten={take.isWritten}
        isUnkept={take.isUnkept}
        onGuess={(guess) => {
          // The guess goes into the state because useTakeViews passes it on to the comparison,
          // which words its line by it.
          flow.guess(guess);
          run.track("self_guess", { guess });
        }}
        onOpen={() => flow.show("outcome")}
        onSkip={flow.goOn}
        onBack={flow.leaveTake}
      />
    );
  }

  // A stage whose data is missing gives null or undefined instead of a screen, and the caller puts
  // the skeleton in its place.
  function drawStage() {
    switch (stage) {
      case "result":
        return (
          view && (
            <T10ResultScreen
              platform={platform}
              still={isAtRest}
              view={view}
              onContinue={() => flow.show("variants")}
            />
          )
        );
      case "variants":
        return (
          variantSet && (
            <T10VariantsScreen
              platform={platform}
              cards={variantSet.cards}
              said={view?.transcript}
              initial={after.variant}
              isWritten={input === "text"}
              onBack={() => flow.show("result")}
              onRecord={(variant) => later.start(2, variant)}
            />
          )
        );
      case "take":
        return drawTake();
      case "compare":
        return drawWait();
      // Another try keeps the variant of take 2, while going on leads to the award if there is one
      // and else to the week.
      case "outcome":
        return (
          comparison && (
            <T10OutcomeScreen
              platform={platform}
              still={isAtRest}
              comparison={comparison}
              tomorrow={plan.tomorrow}
              onNext={flow.goOn}
              onRetry={() => later.start(3, after.variant)}
            />
          )
        );
      // Without an award the skeleton shows for a moment, until the effect in useAfterFlow moves
      // on to the week.
      case "reward":
        return (
          reward && (
            <WowReward
              platform={platform}
              still={still}
              reward={reward}
              sound={uiSoundsEnabled()}
              action={REWARD_COPY.next}
              handoff={false}
              onDone={() => flow.show("week")}
            />
          )
        );
      // The week has no case of its own and is drawn here, so a stage added without a case would
      // show the week too.
      default:
        return (
          <T10WeekScreen
            platform={platform}
            plan={plan}
            attempts={takeCount}
            updated={after.updated}
            notice={later.refusedNotice}
            onEdit={() => run.dispatch({ type: "edit" })}
            onStart={() => {
              run.track("home");
              run.finish();
            }}
          />
        );
    }
  }

  // The microphone sheet lies outside the step and its key, so opening or closing it doesn't
  // change the screen beneath.
  return (
    <>
      <T10Step step={step} still={still}>
        {drawStage() ?? <T10Skeleton />}
      </T10Step>
      {mic.isSheetOpen && (
        <T10MicOffScreen
          host={mic.host}
          onText={later.switchToText}
          onRetry={later.record}
          onClose={mic.closeSheet}
        />
      )}
    </>
  );
}

/**
 * Makes one flow for the life of the component. It has to stay the same object, because it
 * remembers the attempt in flight and a replaced take outside the store.
 */
function useAfterFlow({ run }: T10Context, reward: FirstReward | null): AfterFlow {
  // The flow is made once and would otherwise keep the award of the first render; through the ref,
  // hasReward answers with the latest one.
  const latestReward = useRef(reward);
  latestReward.current = reward;
  const [flow] = useState(() =>
    createAfterFlow({
      // Read from the store at each call, so that two moves in a row don't work from the state of
      // an old render.
      after: () => run.state.get().after,
      patch: (patch) => run.dispatch({ type: "after", patch }),
      hasReward: () => latestReward.current !== null,
    }),
  );

  // A reload loses the award, and a damaged record may hold an outcome without a second take.
  const { stage, take2, take3 } = useStore(run.state).after;
  const isEmpty = (stage === "reward" && !reward) || (stage === "outcome" && !take2 && !take3);
  // The move is made in an effect because it dispatches to the store. Once the stage is the week,
  // isEmpty is false and nothing more happens.
  useEffect(() => {
    if (isEmpty) flow.show("week");
  }, [isEmpty, flow]);
  return flow;
}

/** Take 1 and the last take, each as soon as its analysis is here. Without one, the week comes. */
function useTakeViews({ run, accessToken }: T10Context, laterInput: T10Input, flow: AfterFlow) {
  const { sessionId, name, input, after } = useStore(run.state);
  const toWeek = () => flow.show("week");
  const first = useAnalysedTake(accessToken, sessionId, toWeek);
  // Take 3 replaces take 2 as soon as its session is known, and either one is compared with take
  // 1, not with the take before it.
  const last = useAnalysedTake(accessToken, after.take3 ?? after.take2, toWeek);
  const attempt = t10TakeCount(after);
  const { guess } = after;

  // Without take 1 there is nothing to show or compare, so all three results are missing. Each
  // take is built with its own input, since the first may be spoken and the later one written.
  return useMemo(() => {
    if (!first) return {};
    const view = buildT10TakeView({ ...first, attempt: 1, input });
    const { firstRunVariants: variants, improvedAnswer } = first.analysis;
    const lastView = last && buildT10TakeView({ ...last, attempt, input: laterInput });
    return {
      view,
      variantSet: chooseT10Variants({ variants, improvedAnswer, name, said: view.transcript }),
      comparison: lastView && compareT10Takes({ before: view, after: lastView, guess }),
    };
  }, [first, last, input, laterInput, attempt, name, guess]);
}

function useLogOnce({ run, accountId, replay }: T10Context) {
  // Bound to the start time of the run: keys stored under another start time are dropped, so a new
  // run logs its steps again. A replay gets no storage.
  const [logged] = useState(() => createLoggedSteps(accountId, run.state.get().startedAt, replay));
  return (step: string, details?: T10StepDetails) => {
    if (logged.claim(step + (details?.attempt ?? ""))) run.track(step, details);
  };
}

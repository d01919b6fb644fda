/*
 * Ties a run to the mounted screen. The run decides which stage comes next; the hooks here feed it
 * time, start and stop its microphone, load the summary and retry a failed save. Ticks come back
 * as `elapsedSec`, and a full step ends in `advanceStep`.
 */
import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { VOICE_STEP_SECONDS } from "../../../api/schemas/voice-warmup";
import { onPracticeSaved } from "../../../core/api/cache";
import { hapticImpact } from "../../../core/bridge/haptics";
import { useNewDay } from "../../../core/news";
import { useStore } from "../../../core/store";
import { useWhenOnline } from "../../../core/util/use-when-online";
import { useScreenWakeLock } from "../../../core/viewport/use-screen-wake-lock";
import { useChallengeBeginning, useOwedChallenge } from "../../../ui/state/levels/challenge";
import { useStepTimer } from "../../framework/round/use-step-timer";
import { breathPhaseAt } from "../measure/breathing";
import { createWarmupRun, isRunning, type RunContext, type RunningStep } from "./warmup-run";

/** Gives a run what needs a screen: its clock, its microphone, a display that stays on. */
export function useWarmupRun(context: RunContext) {
  // The run is created once, but a token or exercise can change later. Reading through this ref
  // gives the save the values of the last render.
  const latest = useRef(context);
  useLayoutEffect(() => {
    latest.current = context;
  });
  const [run] = useState(() => createWarmupRun(() => latest.current));
  const stage = useStore(run.stage);
  const summary = useStore(run.summary);

  useEffect(() => void run.load(context.token), [run, context.token]);
  useNewDay(async () => {
    if (!(await run.load(context.token))) throw new Error("The new day didn't come");
  });

  // Each microphone step carries a new watch, so the effect stops the old one and starts the next.
  const watch = "watch" in stage ? stage.watch : null;
  useEffect(() => {
    watch?.start();
    return watch?.stop;
  }, [watch]);

  // The timer hooks must run on every render, so all three steps have one and the flag picks the
  // active one.
  const timerOf = (step: RunningStep) =>
    [
      stage.step === step,
      VOICE_STEP_SECONDS,
      () => run.advanceStep(step, VOICE_STEP_SECONDS),
    ] as const;
  // All but the running one stand at 0.
  const elapsedSec =
    useStepTimer(...timerOf("breathing")) +
    useStepTimer(...timerOf("resonance")) +
    useStepTimer(...timerOf("range"));

  // The effect depends on the phase, not the seconds, so it taps once as each phase begins.
  const phase = stage.step === "breathing" ? breathPhaseAt(elapsedSec).phase : null;
  useEffect(() => {
    if (phase) hapticImpact(phase === "exhale" ? "medium" : "light");
  }, [phase]);

  // An incomplete run isn't retried: the same measures would be refused again.
  useWhenOnline(stage.step === "error" && !stage.isIncomplete, () => void run.save());
  useEffect(() => onPracticeSaved(run.showIfSent), [run]);

  // A challenge resets the measures, so it has to wait while a step or a save is under way.
  const isStill = !isRunning(stage) && stage.step !== "saving";
  useChallengeBeginning(useOwedChallenge("voice_warmup"), isStill, run.startChallenge);

  useScreenWakeLock(isRunning(stage));

  return { run, stage, summary, elapsedSec };
}

/*
 * Joins the hooks of a coach session into the one object its screen works with. Setup comes first
 * and brings the store; usage, analysis and take are each built on the ones before them, and the
 * surface is worked out from the run and the waiting flags. Presses go through the steps, which
 * dispatch to the store or call the take and analysis flows. Because `run` belongs to one render,
 * the steps read store.get() for the state of the moment.
 */
import { useEffect, useEffectEvent } from "react";
import { enqueueBehaviorEvent, track } from "../../../core/telemetry/queue";
import { useScreenWakeLock } from "../../../core/viewport/use-screen-wake-lock";
import { saveLastPractice } from "../../../ui/state/trainers/last-practice";
import { clearQueuedCoachSession } from "../../../voice/poll/queued-session";
import { clearPendingSecondAttempt } from "../../../voice/second-attempt/pending-second";
import { persuasionIntroScene, selfIntroIntroScene } from "../../framework/intro/scenes";
import type { TextCoachChoice } from "../picker/choice";
import type { TextCoachSessionProps } from "../props";
import type { TextCoachScenario } from "../scenarios";
import { saveClarifyPreference } from "./clarify";
import type { RunSettings } from "./reducer";
import type { InputMode, RunOrigin } from "./run";
import { surfaceOf } from "./surface";
import { type CoachAnalysisFlow, useAnalysis } from "./use-analysis";
import { useChallengeTake } from "./use-challenge-take";
import { useCompletion } from "./use-completion";
import { useDraftAutosave, useRewriteAutosave } from "./use-draft-autosave";
import { useReading } from "./use-reading";
import { type CoachSetup, useSetup } from "./use-setup";
import { type CoachTakeFlow, useTake } from "./use-take";
import { useUsage } from "./use-usage";

/** One session with the coach: `run` is there to be read, and only named operations change it. */
export function useCoach(props: TextCoachSessionProps) {
  const setup = useSetup(props);
  // The store is held back from the result, so a screen can't dispatch past the named steps.
  const { store, ...shown } = setup;
  const { run, family, looks } = setup;
  const usage = useUsage(setup);
  const analysis = useAnalysis(setup, usage);
  const take = useTake(setup, usage, analysis);
  const reading = useReading(setup);
  const completion = useCompletion(setup, reading);

  // A deferred analysis isn't waited for, so by itself it doesn't make the session busy;
  // isDeferred reports it apart.
  const isBusy = run.isSending || run.mic === "finishing" || analysis.isWaiting;
  const isDeferred = analysis.monitor.deferred !== null;

  useDraftAutosave(setup);
  useRewriteAutosave(setup);
  useChallengeTake(setup, () => void take.startRecording({ isLaunch: true }));
  useScreenWakeLock(isBusy);
  useUpkeep(setup, analysis.leave);

  return {
    ...shown,
    surface: surfaceOf({ run, family, looks, isBusy, isDeferred }),
    isBusy,
    isDeferred,
    analysis,
    take,
    reading,
    completion,
    steps: stepsOf(setup, analysis, take),
  };
}

export type Coach = ReturnType<typeof useCoach>;

/** What goes on without a press. */
function useUpkeep({ props, family, store, run, scenario }: CoachSetup, onLeave: () => void) {
  const { accessToken, allowTextInput } = props;

  useEffect(() => {
    if (family.kind !== "persuasion") return;
    saveLastPractice(accessToken, { trainer: "situation", scenarioId: scenario.id });
  }, [accessToken, family, scenario.id]);

  // Where typing isn't allowed, a run in text mode is switched to voice, and the check runs again
  // whenever the mode changes.
  const mustSpeak = !allowTextInput && run.inputMode === "text";
  useEffect(() => {
    if (mustSpeak) store.dispatch({ type: "mode_chosen", mode: "voice" });
  }, [store, mustSpeak]);

  useEffect(() => {
    // The clock lives only as long as the rehearsal: ending it or leaving the screen clears the
    // interval, so two clocks never tick at once.
    if (!run.isRehearsing) return undefined;
    const clock = setInterval(() => store.dispatch({ type: "rehearsal_ticked" }), 1000);
    return () => clearInterval(clock);
  }, [store, run.isRehearsing]);

  // An effect event sees the latest onLeave, so the cleanup below can have an empty list of
  // dependencies and run on leaving instead of after each render. Leaving forgets the sender but
  // doesn't finish the monitor's attempt, as abandon would.
  const leave = useEffectEvent(() => {
    store.moveOn();
    onLeave();
  });
  useEffect(() => () => leave(), []);
}

function sceneOf(choice: TextCoachChoice | null, situation: TextCoachScenario) {
  if (!choice) return null;
  return choice.kind === "self"
    ? selfIntroIntroScene(choice)
    : persuasionIntroScene({ situation, character: choice.character });
}

/** The ways from one stage to the next. */
function stepsOf(setup: CoachSetup, analysis: CoachAnalysisFlow, take: CoachTakeFlow) {
  const { props, family, store, scenario, tapFeedback } = setup;
  const { dispatch } = store;
  const edit = (change: Partial<RunSettings>) => dispatch({ type: "set", change });

  // The ids are read before anything is dropped, and the reset comes last, since the steps between
  // still deal with the old take and its analysis. The pending invitation to a second recording is
  // cleared only if that second attempt hasn't begun.
  function resetSession() {
    const { firstSessionId, isSecondAttempt } = store.get();
    store.moveOn();
    take.discard();
    analysis.abandon();
    clearQueuedCoachSession(scenario.id);
    if (firstSessionId && !isSecondAttempt) {
      clearPendingSecondAttempt(props.accessToken, { firstSessionId });
    }
    dispatch({ type: "reset" });
  }

  function moveTo(situation: TextCoachScenario) {
    // Choosing the situation already open must not throw away the answer. For another one, the new
    // id is set after the reset, so that the reset can't undo it.
    if (situation.id === scenario.id) return;
    resetSession();
    edit({ scenarioId: situation.id });
  }

  function startSecondAttempt() {
    tapFeedback();
    track("second_attempt_start", { trainer: family.serverKey });
    dispatch({ type: "second_attempt_began" });
  }

  async function startFromEntry(values: readonly string[]) {
    const isVoice = store.get().inputMode === "voice";
    if (isVoice && !(await take.askConsent())) return;
    // The question of consent can stay open for a while. If the entry was closed in the meantime,
    // the start is dropped.
    if (!store.get().isEntryOpen) return;
    // The first value is the title of a situation; a title that isn't offered keeps the current
    // scenario.
    const situation = setup.offered.find(({ title }) => title === values[0]) ?? scenario;
    moveTo(situation);
    const choice = setup.picks.choose(values);
    // Closed only after moveTo, which may have reset the run.
    edit({ isEntryOpen: false });
    if (!isVoice) return;
    // The scene takes `situation`, because `scenario` still belongs to the render in which the
    // button was pressed. A practice choice given from outside starts without a scene.
    const scene = props.initialPracticeChoice ? null : sceneOf(choice, situation);
    await take.startRecording({ isLaunch: true, scene });
  }

  return {
    edit,
    startFromEntry,
    startSecondAttempt,
    restartWithIntro() {
      resetSession();
      edit({ isEntryOpen: true });
    },
    openFromHistory(origin: RunOrigin) {
      resetSession();
      dispatch({ type: "opened", origin });
    },
    chooseSituation(situation: TextCoachScenario) {
      // A change of situation would discard the take being recorded, so the press is ignored.
      if (store.get().mic === "recording") return;
      tapFeedback();
      moveTo(situation);
    },
    chooseMode: (mode: InputMode) => dispatch({ type: "mode_chosen", mode }),
    takeTextOffer: () => dispatch({ type: "text_offer_taken" }),
    // Set in the run for this session and saved for the account as a preference.
    wantQuestion(wantsQuestion: boolean) {
      edit({ wantsQuestion });
      saveClarifyPreference(props.accessToken, wantsQuestion);
    },
    toggleActiveWord(word: string) {
      tapFeedback();
      dispatch({ type: "word_toggled", word });
    },
    backToAnswer() {
      // An answer that didn't get through is to be sent again, not waited for.
      if (store.get().source === "local") analysis.abandon();
      dispatch({ type: "stage_chosen", stage: "draft" });
    },
    compareAndRehearse() {
      tapFeedback();
      dispatch({ type: "stage_chosen", stage: "rehearse" });
    },
    startTextRehearsal() {
      dispatch({ type: "rehearsal_began" });
      enqueueBehaviorEvent("trainer_text_rehearse_start", {
        scenarioId: scenario.id,
        inputMode: "text",
      });
      tapFeedback();
    },
    endRehearsal: () => dispatch({ type: "rehearsal_ended" }),
    /** A take that missed its task stays the first attempt; one that nobody heard is made again. */
    recordAfterMiss() {
      // Read before miss_left is dispatched, so the branch goes by what was on the screen at the
      // press. startSecondAttempt gives its own tap feedback, so either way there is one tap.
      const { isNotHeard } = store.get();
      dispatch({ type: "miss_left" });
      if (isNotHeard) tapFeedback();
      else startSecondAttempt();
      void take.startRecording({ isLaunch: true });
    },
  };
}

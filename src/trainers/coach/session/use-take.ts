/*
 * Runs a spoken answer from the press to the hand-over for analysis. A start passes the usage
 * counter, the consent and the intro before the recorder begins, and after each wait it checks
 * that it is still the current one. Finishing either stops the recorder or pauses it for a
 * clarifying question, after which the same take goes on. The recorder's callbacks write the
 * outcome to the run's store, and the views read it from there.
 */
import { useRef } from "react";
import { aiConsentBeforeStart } from "../../../api/coach/ai-consent";
import { isRefusal } from "../../../core/api/errors";
import { withDeadline } from "../../../core/api/wall-clock";
import { hapticImpact } from "../../../core/bridge/haptics";
import { StaleSessionError } from "../../../core/session/scope";
import { playStepSound } from "../../../ui/sound/cues";
import { unlockUiAudio } from "../../../ui/sound/ui-audio";
import { startRotationGuard } from "../../../ui/state/rotation-guard";
import { useMeasuredRecorder } from "../../../voice/mic/use-measured-recorder";
import { useMicGate } from "../../../voice/mic/use-mic-gate";
import type { GameIntroScene } from "../../framework/game-intro";
import { useGameIntro } from "../../framework/intro/use-game-intro";
import { clarifyAnswerSec, MIN_CLARIFY_ANSWER_SEC, pickClarifyingQuestion } from "./clarify";
import { isFreeTake } from "./run";
import type { CoachAnalysisFlow } from "./use-analysis";
import type { CoachSetup } from "./use-setup";
import { type CoachUsage, gateOf } from "./use-usage";

const COPY = {
  noStart: "Не получилось начать. Попробуйте снова.",
  noMicOrText: "Не удалось включить микрофон. Разрешите доступ или выберите текстовый режим.",
  noMic: "Не удалось включить микрофон. Разрешите доступ и нажмите «Говорить» ещё раз.",
};

/** A press waits no longer for the counter. */
const COUNTER_WAIT_MS = 3000;

interface StartOptions {
  /** The round shows at once, ahead of its recording. */
  isLaunch?: boolean;
  /** Plays while the counter is read. */
  scene?: GameIntroScene | null;
}

/** A spoken answer, from the press that begins it to its hand-over, with the question in between. */
export function useTake(setup: CoachSetup, usage: CoachUsage, analysis: CoachAnalysisFlow) {
  const { props, family, store, run, limitSec, hasSound } = setup;
  const { dispatch } = store;
  const gate = useMicGate();
  const intro = useGameIntro(family.introKey);
  const isWaiting = useRef(false);
  // Refreshed on each render, so a start that is waiting on a promise sees the present value and
  // not the one from its own closure.
  isWaiting.current = analysis.isWaiting;

  const asksQuestion =
    family.kind === "persuasion" && run.wantsQuestion && run.inputMode === "voice";
  const answerSec = clarifyAnswerSec(run.askedAtSec, limitSec);

  // The recorder's clock covers the whole take, question included. If the question comes at second
  // 40 and the answer may last 20, the limit becomes 60.
  const recorder = useMeasuredRecorder({
    maxSeconds: run.clarifyPhase ? run.askedAtSec + answerSec : limitSec,
    soundEnabled: hasSound,
    onRestart: startRotationGuard,
    onBegin() {
      analysis.abandon();
      dispatch({ type: "recording_began" });
    },
    onNoStart() {
      dispatch({
        type: "start_ended",
        error: props.allowTextInput ? COPY.noMicOrText : COPY.noMic,
      });
    },
    onTake(take, { isBrokenOff }) {
      // Has to be read before take_ended is dispatched. stop() announces finish_began first, so a
      // take that arrives while mic still says "recording" was not ended through stop().
      const ranOut = store.get().mic === "recording" && !isBrokenOff;
      if (ranOut && asksQuestion) dispatch({ type: "question_missed" });
      dispatch({ type: "take_ended", take });
      // A broken-off take stays in the run, but it is not submitted on its own.
      if (take && !isBrokenOff) void analysis.submitForAnalysis();
    },
  });

  const askConsent = async () =>
    (await gate.open({ consent: () => aiConsentBeforeStart(props.accessToken) })) === "open";

  /** False when somebody has called it off. */
  const playIntro = (scene: GameIntroScene | null) =>
    new Promise<boolean>((resolve) => {
      // Resolving with false makes the waiting start give up. The entry is opened again for the
      // user.
      const cancel = () => {
        store.moveOn();
        dispatch({ type: "start_ended" });
        dispatch({ type: "set", change: { isEntryOpen: true } });
        resolve(false);
      };
      // When play declines, the promise counts as played; otherwise a start with nothing to show
      // would wait forever.
      if (!intro.play(scene, () => resolve(true), cancel)) resolve(true);
    });

  async function startRecording({ isLaunch = false, scene = null }: StartOptions = {}) {
    const { mic, isSending } = store.get();
    if (mic !== "idle" || isSending || isWaiting.current) return;
    dispatch({ type: "start_began", isLaunch: isLaunch && setup.looks.round });
    const isCurrent = store.hold();
    // Not awaited here, so the intro plays while the counter is read and the consent is asked.
    const introPlayed = playIntro(scene);
    function giveUp(error?: string) {
      intro.abort();
      dispatch({ type: "start_ended", error });
    }

    try {
      await withDeadline(usage.readForGate(), Date.now() + COUNTER_WAIT_MS);
    } catch (error) {
      // A refusal or a session that has gone stale ends the start. Other failures, a slow answer
      // among them, fall through to the last known counter.
      const mayNotBegin = isRefusal(error) || error instanceof StaleSessionError;
      if (mayNotBegin) return giveUp(isCurrent() ? COPY.noStart : undefined);
    }
    // Without an answer the counter that is known decides: the take waits on the device anyway.
    if (!isCurrent()) return giveUp();
    // A free take skips the counter altogether. Dispatching null also clears a gate left from
    // before.
    const closed = isFreeTake(store.get()) ? null : gateOf(store.get().counter);
    dispatch({ type: "gate_changed", gate: closed });

    // The order matters: behind a closed gate no consent is asked, and without consent the intro
    // is not waited for.
    const mayBegin = !closed && (await askConsent()) && (await introPlayed);
    // A situation that was drawn just now may have a take of an earlier visit under way.
    if (mayBegin && isCurrent() && !isWaiting.current) recorder.start();
    else giveUp();
  }

  /** True when the recording now waits for the answer. */
  function askClarifyingQuestion(): boolean {
    if (clarifyAnswerSec(recorder.elapsed, limitSec) < MIN_CLARIFY_ANSWER_SEC) {
      dispatch({ type: "question_missed" });
      return false;
    }
    // Each pick moves the rotation on, so a question the run already holds is used again without
    // spending a turn.
    const question = store.get().question ?? pickClarifyingQuestion(setup.scenario.id)?.question;
    // The pause comes before the question is shown. If the recorder cannot pause, false sends
    // finishTake on to a normal stop.
    if (!question || !recorder.pause()) return false;
    dispatch({ type: "question_asked", question, atSec: recorder.elapsed });
    playStepSound(hasSound);
    hapticImpact("light");
    return true;
  }

  function stop() {
    dispatch({ type: "finish_began" });
    unlockUiAudio();
    void recorder.stop();
  }

  function finishTake() {
    const now = store.get();
    // While the question stands unanswered this press does nothing; only answering or skipping
    // leads on.
    if (now.mic !== "recording" || now.clarifyPhase === "asked") return;
    // Behind a closed gate the take is kept but not sent, so nothing is asked either.
    const isOpen = isFreeTake(now) || !gateOf(now.counter);
    // askClarifyingQuestion acts as well as answers, so it stands last and runs only when the
    // other conditions hold. A second press, during the answer, finds clarifyPhase set and stops
    // the take.
    const waitsForAnswer = isOpen && asksQuestion && !now.clarifyPhase && askClarifyingQuestion();
    if (!waitsForAnswer) stop();
  }

  return {
    asksQuestion,
    answerSec,
    elapsedSec: recorder.recording ? recorder.elapsed : (run.take?.seconds ?? 0),
    introNode: intro.node,
    askConsent,
    isAskingConsent: gate.stage === "starting",
    startRecording,
    finishTake,
    answerClarifyingQuestion() {
      // The phase changes only if the recorder really went on.
      if (recorder.resume()) dispatch({ type: "answer_began" });
    },
    skipClarifyingAnswer() {
      if (store.get().clarifyPhase !== "asked") return;
      dispatch({ type: "answer_skipped" });
      stop();
    },
    discard() {
      intro.abort();
      gate.cancel();
      recorder.reset();
    },
  };
}

export type CoachTakeFlow = ReturnType<typeof useTake>;

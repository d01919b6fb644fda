/*
 * Brings a round from its closed microphone gate to speech, and keeps round, analysis and recorder
 * in step meanwhile. A set micGate starts the opening, and the recorder's own report of recording,
 * not the call that starts it, lets the speech begin. With checkFirst the way is walked twice: the
 * first pass ends in mic_checked, and the change of that flag runs the effect again, now to
 * record.
 */
import { useEffect, useEffectEvent } from "react";
import { aiConsentBeforeStart } from "../../../api/coach/ai-consent";
import { onPageLeft } from "../../../core/util/on-page-left";
import { releaseMicSession } from "../../../voice/mic/mic-session";
import { MIC_ERRORS } from "../../../voice/mic/take-recorder";
import { useMicGate } from "../../../voice/mic/use-mic-gate";
import type { VoiceRecorder } from "../../../voice/mic/use-voice-recorder";
import type { ImpromptuAnalysis } from "../analysis/use-impromptu-analysis";
import type { Round } from "./round";
import { isEntryPhase } from "./state";

interface RoundMicOptions {
  accessToken: string;
  round: Round;
  analysis: ImpromptuAnalysis;
  recorder: VoiceRecorder;
  /** The round is to be analysed. */
  isArmed: () => boolean;
  disarm: () => void;
  /** Rounds are recorded also without an analysis. */
  recordsAnyway: boolean;
}

/** Between the begin of a round and its first word: the microphone has to be there, and to hear. */
export function useRoundMic(options: RoundMicOptions) {
  const { accessToken, round, analysis, recorder, isArmed, disarm, recordsAnyway } = options;
  // Denied and unsupported also end in mic_ready, so the analysis doesn't stay in its check; their
  // message comes from the gate's stage below. While starting, nothing is dispatched.
  const gate = useMicGate((stage) => {
    if (stage === "listening") analysis.dispatch({ type: "check_mic" });
    else if (stage === "silent") analysis.dispatch({ type: "mic_silent" });
    else if (stage !== "starting") analysis.dispatch({ type: "mic_ready" });
  });
  const { phase, micGate, checkFirst } = round.state;

  /** Back to the drawn topic. */
  function giveUpMicCheck() {
    gate.cancel();
    releaseMicSession();
    disarm();
    round.dispatch({ type: "repeat_topic" });
  }

  async function start() {
    const consent = () => aiConsentBeforeStart(accessToken);
    // Only an armed round asks for consent and a voice; any other opens with no demands.
    const result = await gate.open(isArmed() ? { consent, needs: "voice" } : {});
    if (result === "declined" || result === "hidden") return giveUpMicCheck();
    // Nothing is dispatched here, so the round waits at its gate for another start or one of the
    // ways to continue.
    if (result !== "open") return;
    // Read afresh, since the round may have moved on during the await.
    if (round.get().checkFirst) round.dispatch({ type: "mic_checked" });
    else recorder.start();
  }

  // Without a recording no recorder will report, so capture_ready has to be dispatched here.
  // Before a preparation, mic_checked carries the choice along instead: continuing unrecorded
  // gives capture false.
  function goOn({ withRecording }: { withRecording: boolean }) {
    const isBeforeRound = round.get().checkFirst;
    if (!withRecording) releaseMicSession();
    if (isBeforeRound) round.dispatch({ type: "mic_checked", capture: withRecording });
    else if (withRecording) recorder.start();
    else round.dispatch({ type: "capture_ready" });
  }

  const openGate = useEffectEvent(() => void start());
  // biome-ignore lint/correctness/useExhaustiveDependencies: after the check it opens once more, to record
  useEffect(() => {
    if (micGate) openGate();
  }, [micGate, checkFirst]);

  // A recording that runs while checkFirst is still set doesn't begin the speech.
  const enterSpeech = useEffectEvent(() => {
    if (micGate && !checkFirst) round.dispatch({ type: "capture_ready" });
  });
  useEffect(() => {
    if (recorder.recording) enterSpeech();
  }, [recorder.recording]);

  const isIdle = isEntryPhase(phase) || phase === "done";
  useEffect(() => {
    if (isIdle) releaseMicSession();
  }, [isIdle]);

  const isOpening = gate.stage === "starting" || recorder.starting;
  // Gives up only while the gate is checking or opening; a speech under way is left alone.
  const leavePage = useEffectEvent(() => {
    const isChecking = analysis.state.status === "checking_mic";
    if (micGate && (isChecking || isOpening)) giveUpMicCheck();
  });
  useEffect(() => onPageLeft(() => leavePage()), []);

  return {
    isStarting: isOpening,
    error: gate.stage === "unsupported" || gate.stage === "denied" ? MIC_ERRORS[gate.stage] : null,
    level: gate.level,
    start,
    continueWithoutAnalysis() {
      gate.cancel();
      disarm();
      goOn({ withRecording: recordsAnyway });
    },
    continueWithoutRecording() {
      gate.cancel();
      recorder.reset();
      disarm();
      goOn({ withRecording: false });
    },
    /** The round is over before it began. */
    endStart: gate.cancel,
    needsCheck: gate.needsCheck,
    recheckNextTime: gate.recheckNextTime,
  };
}

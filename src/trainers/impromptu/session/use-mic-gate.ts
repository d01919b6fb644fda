import { useEffect, useEffectEvent, useRef, useState } from "react";
import { aiConsentBeforeStart } from "../../../api/coach/ai-consent";
import { useMicCheck } from "../../../voice/mic/mic-check";
import { acquireMicStream, releaseMicSession } from "../../../voice/mic/mic-session";
import { onPageLeft } from "../../../voice/mic/on-page-left";
import { MIC_ERRORS } from "../../../voice/mic/take-recorder";
import type { VoiceRecorder } from "../../../voice/mic/use-voice-recorder";
import type { ImpromptuAnalysis } from "../analysis/use-impromptu-analysis";
import type { Round } from "./round";
import { isEntryPhase } from "./state";

/** One check holds for the whole visit, whatever trainers are opened. */
let hasHeardMic = false;

interface MicGateOptions {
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
export function useMicGate(options: MicGateOptions) {
  const { accessToken, round, analysis, recorder, isArmed, disarm, recordsAnyway } = options;
  const micCheck = useMicCheck();
  const [isStarting, setStarting] = useState(false);
  const [error, setError] = useState<string | null>(null);
  /** The last take was hardly audible. */
  const needsRecheck = useRef(false);
  /** Moves with every start and every way out; what was waited for then is too late. */
  const turn = useRef(0);
  const { phase, micGate, checkFirst } = round.state;

  function endStart() {
    turn.current += 1;
    micCheck.reset();
    setStarting(false);
    setError(null);
    analysis.dispatch({ type: "mic_ready" });
  }

  /** Back to the drawn topic. */
  function giveUpMicCheck() {
    endStart();
    releaseMicSession();
    disarm();
    round.dispatch({ type: "repeat_topic" });
  }

  async function start() {
    turn.current += 1;
    const ticket = turn.current;
    const isLate = () => ticket !== turn.current;
    setError(null);
    setStarting(true);

    if (isArmed()) {
      const isAllowed = await aiConsentBeforeStart(accessToken);
      if (isLate()) return;
      if (!isAllowed) return giveUpMicCheck();
      if (!hasHeardMic || needsRecheck.current) {
        const isHeard = await listen(isLate);
        if (!isHeard || isLate()) return;
      }
    }
    if (round.get().checkFirst) {
      setStarting(false);
      round.dispatch({ type: "mic_checked" });
    } else if (document.hidden) giveUpMicCheck();
    else {
      recorder.start();
      setStarting(false);
    }
  }

  /** False: the gate stays closed, and the screen says why. */
  async function listen(isLate: () => boolean): Promise<boolean> {
    let stream: MediaStream;
    try {
      stream = await acquireMicStream();
    } catch (reason) {
      if (isLate()) return false;
      if (document.hidden) giveUpMicCheck();
      else {
        const isUnsupported = reason instanceof Error && reason.message === "UNSUPPORTED";
        setStarting(false);
        setError(isUnsupported ? MIC_ERRORS.unsupported : MIC_ERRORS.denied);
      }
      return false;
    }
    if (isLate()) return false;
    setStarting(false);
    analysis.dispatch({ type: "check_mic" });
    const result = await micCheck.check(stream);
    if (isLate() || result === "cancelled") return false;
    if (result === "silent") {
      analysis.dispatch({ type: "mic_silent" });
      return false;
    }
    hasHeardMic = true;
    needsRecheck.current = false;
    analysis.dispatch({ type: "mic_ready" });
    setStarting(true);
    return true;
  }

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

  const isOpening = isStarting || recorder.starting;
  const leavePage = useEffectEvent(() => {
    const isChecking = analysis.state.status === "checking_mic";
    if (micGate && (isChecking || isOpening)) giveUpMicCheck();
  });
  useEffect(() => onPageLeft(() => leavePage()), []);
  useEffect(
    () => () => {
      turn.current += 1;
    },
    [],
  );

  return {
    isStarting: isOpening,
    error,
    level: micCheck.level,
    start,
    continueWithoutAnalysis() {
      endStart();
      disarm();
      goOn({ withRecording: recordsAnyway });
    },
    continueWithoutRecording() {
      endStart();
      recorder.reset();
      disarm();
      goOn({ withRecording: false });
    },
    /** The round is over before it began. */
    endStart,
    /** Before a preparation: nobody should prepare for a speech that can't be heard. */
    needsCheck: () => !hasHeardMic || needsRecheck.current,
    recheckNextTime() {
      needsRecheck.current = true;
    },
  };
}

/*
 * Drives one spoken phrase from the record button to its analysis and hands it out as props for
 * the speaking, waiting and result screens. useFirstTake does the recording and calls back; the
 * callbacks turn its events into reports and store actions, while useRunMic decides whether
 * recording may begin. The stage lives in the run's store but the analysis only in this hook's
 * memory, which is why the result screen also gets the session id and a way to fetch the session.
 */
import { useEffect, useRef, useState } from "react";
import { recordAndNoteAiConsent } from "../../../api/coach/ai-consent";
import { fetchCoachSessionById } from "../../../api/coach/coach";
import { useFirstRunRecordClarity } from "../../../api/start/launch-switches";
import { track } from "../../../core/telemetry/queue";
import { playGoodSound } from "../../../ui/sound/cues";
import { uiSoundsEnabled } from "../../../ui/sound/ui-audio";
import { isFirstRunPolish } from "../../../ui/switches/switches";
import { markMicRefused } from "../../../voice/mic/mic-permission";
import { createMicGate } from "../../first-take/first-mic-gate";
import type { FirstTakeResult } from "../../first-take/first-take";
import { useMicSheets } from "../../first-take/MicSheets";
import type { SpeakScreenProps } from "../../first-take/record-status";
import { useFirstTake } from "../../first-take/use-first-take";
import type { ResultScreenProps } from "../../first-take/use-shown-take";
import type { AnalysisWaitProps } from "../../first-take/V9AnalysisWait";
import { useQuestion } from "../../shared/use-question";
import type { V9FirstRunState } from "../../shared/v9-state";
import type { RunReward } from "./use-first-reward";
import type { Run } from "./use-run";

export type Phrase = ReturnType<typeof usePhrase>;

/** The phrase about oneself, from the press to its result, as the screens of every look need it. */
export function usePhrase(run: Run, award: RunReward) {
  const { state, dispatch, report, look, still, entry, accessToken } = run;
  const [analysed, setAnalysed] = useState<(FirstTakeResult & { at: number }) | null>(null);
  const [hasLeftEarly, setLeftEarly] = useState(false);
  const [recordingSince, setRecordingSince] = useState<number | null>(null);
  const clarity = useFirstRunRecordClarity() && look === "wow";

  const take = useFirstTake({
    accessToken,
    meter: look !== "v9" && !still,
    micCheck: look !== "v9" && (isFirstRunPolish() || clarity),
    onAbort: ({ reason, sec }) => report.wowStep("rec_cancel", { reason, recSec: sec }),
    onSilence: (sec) => report.wowStep("rec_silence", { recSec: sec }),
    onQueued: () => report.wowStep("rec_queued", { reason: "network" }),
    onRecorded() {
      report.step("recording_finished");
      // Seconds since record() noted the time, with the fraction kept: 12,500 ms is reported as
      // 12.5. Without a known start the length stays undefined.
      const recSec = recordingSince === null ? undefined : (Date.now() - recordingSince) / 1000;
      report.wowStep("rec_done", { recSec });
      setAnalysed(null);
      dispatch({ type: "recorded" });
    },
    onReady(result): void {
      // It may be the take of an earlier page, whose result comes while a new one is recorded.
      take.cancel();
      const at = Date.now();
      setAnalysed({ ...result, at });
      // The wow look's wait lights its lamp first, and then says when.
      if (look !== "wow" || run.currentStage() !== "analyzing") {
        // Other looks move on at once. The wow look is left to send this itself while its
        // analyzing stage is showing; once that stage has passed, the action goes out here.
        dispatch({ type: "analysis_ready", sessionId: result.sessionId, at });
      }
      report.event("first_attempt_complete", { mode: "first_run_v9", entry });
      if (!run.replay) track("ai_result_view", { trainer: "diagnosis", attempt: 1, entry });
      playGoodSound(uiSoundsEnabled());
      void award.ask(result.analysis);
    },
    onMicRefused(): void {
      markMicRefused();
      dispatch({ type: "mic_refused" });
      mic.showRefused();
    },
  });

  // Shared by the speaking screen, the microphone sheets and both exits from the wait, so it has
  // to deal with a running recording as well as a take already sent.
  function skip() {
    take.cancel();
    take.abandon();
    dispatch({ type: "skip_phrase" });
  }
  // onMicRefused above uses mic before this line; that works because the callback runs after the
  // render has assigned it.
  const mic = useRunMic(run, skip);

  const isPressed = useRef(false);
  const [isStarting, setStarting] = useState(false);
  async function record() {
    if (isPressed.current) return;
    isPressed.current = true;
    // Called before the first await, while the code still runs within the press. dropMeter is its
    // counterpart when permission is refused or the stage has changed.
    take.openMeter();
    setStarting(true);
    try {
      // state belongs to the render of the press. currentStage reads the store afresh, so whoever
      // left the speaking stage while a sheet was open does not start a recording.
      const mayRecord = (await mic.ensure()) && run.currentStage() === "speak";
      if (!mayRecord) return take.dropMeter();
      if (!(await take.start())) return;
      mic.clearRefused();
      setRecordingSince(Date.now());
      report.event("first_attempt_start", { mode: "first_run_v9" });
      report.step("recording_started");
      report.wowStep("rec_start");
    } finally {
      // Reached after the early returns too; otherwise one refusal would block the button for
      // good.
      isPressed.current = false;
      setStarting(false);
    }
  }

  function later() {
    take.cancel();
    report.step("later");
    dispatch({ type: "later", at: Date.now() });
  }
  // Postponing is offered in Telegram to someone who resumed the run or has refused the
  // microphone. A fresh start without a refusal gets undefined, as does a replay or a repeated
  // offer.
  const mayPostpone = run.platform === "telegram" && !run.replay && !run.reoffer;
  const onLater = mayPostpone && (run.resumed || state.micRefused) ? later : undefined;

  const recording = take.phase === "recording";
  const speak: SpeakScreenProps = {
    recording,
    starting: isStarting && !recording,
    elapsed: take.elapsed,
    notice: take.notice,
    silent: take.silent,
    refused: mic.isRefused,
    micHost: mic.host,
    level: take.level,
    live: take.meterLive,
    onRecord: record,
    onStop: take.stop,
    onSkip: skip,
    onLater,
    onClose() {
      take.cancel("close");
      dispatch({ type: "back" });
    },
  };

  const wait: AnalysisWaitProps = {
    still,
    startedAt: take.waitStartedAt,
    isAsked: take.isAsked,
    features: take.features,
    isWritten: take.isWritten,
    isUnkept: take.isUnkept,
    failure: take.failure,
    onResend: take.resend,
    onSkip() {
      // A take that failed but was saved still counts as on its way, so the note promises its
      // analysis instead of suggesting a later recording.
      if (take.failure?.saved) setLeftEarly(true);
      skip();
    },
    onRetake() {
      take.abandon({ dropQueued: true });
      dispatch({ type: "retake" });
    },
    onLeave() {
      setLeftEarly(!take.isUnkept);
      skip();
    },
  };

  const result: Omit<ResultScreenProps, "onContinue"> = {
    take: analysed,
    sessionId: state.sessionId,
    localFeatures: take.features,
    elapsedMs: sittingMs(state),
    canPlay: take.hasRecording,
    onPlay: take.playBack,
    async fetchSession(sessionId) {
      const { session } = await fetchCoachSessionById(accessToken, sessionId);
      if (!session?.analysis) return null;
      return { analysis: session.analysis, transcript: session.transcript ?? "" };
    },
  };

  // The stored session stands for the analysis that a reload has taken from memory.
  const isDone = analysed !== null || state.sessionId !== null;
  const missingNote = hasLeftEarly
    ? "Разбор фразы появится в «Самопрезентации», когда будет готов."
    : "Фразу можно записать позже — в «Самопрезентации».";
  const note = isDone ? null : missingNote;
  return { speak, wait, result, mic, analysed, isDone, note, clarity, recordingSince };
}

/** Whoever took longer than this has been away in between. */
const LONGEST_SITTING_MS = 15 * 60_000;

/** From the start of the run to the analysis, where that was one sitting. */
export function sittingMs({ startedAt, resultAt }: V9FirstRunState): number | null {
  // A missing resultAt becomes 0 and fails the test below, as does a result stamped before the
  // start. Ninety seconds comes out as 90,000; twenty minutes, 1,200,000, is over the limit of
  // 900,000 and gives null.
  const ms = resultAt === null ? 0 : resultAt - startedAt;
  return ms > 0 && ms <= LONGEST_SITTING_MS ? ms : null;
}

/** The wow look explains the microphone with a sheet of its own; the refusal is the same for all. */
function useRunMic(run: Run, onSkip: () => void) {
  const sheets = useMicSheets({ onSkip });
  const wowSheet = useQuestion();
  const [isRefused, setRefused] = useState(false);

  function showRefused() {
    setRefused(true);
    sheets.showRefused();
  }
  const [wowGate] = useState(() =>
    createMicGate({ port: sheets.port, explain: wowSheet.ask, refused: showRefused }),
  );

  const isSpeaking = run.state.stage === "speak";
  const { answer } = wowSheet;
  // Leaving the stage answers the sheet's question with no, so that record, which awaits ensure,
  // is not left pending with its press flag set.
  useEffect(() => {
    if (!isSpeaking) answer(false);
  }, [isSpeaking, answer]);

  return {
    host: sheets.host,
    sheets: sheets.element,
    isWowSheetOpen: wowSheet.isOpen,
    isRefused,
    showRefused,
    clearRefused: () => setRefused(false),
    async ensure(): Promise<boolean> {
      if (run.look === "wow") return (await wowGate.ensure()) === "go";
      const mayRecord = (await sheets.ensure()) === "go";
      if (!mayRecord) setRefused(true);
      return mayRecord;
    },
    allow() {
      // On iOS with consentInMicSheet, allowing the microphone also records the AI consent, except
      // in a replay. The write is not awaited, so it does not hold up the answer to the sheet.
      if (run.platform === "ios" && run.wow?.consentInMicSheet && !run.replay) {
        recordAndNoteAiConsent(run.accessToken).catch(() => {}); // it is asked again before the analysis
      }
      answer(true);
    },
  };
}

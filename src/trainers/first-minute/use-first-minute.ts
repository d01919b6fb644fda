/*
 * Runs a self-introduction exercise of up to two recorded attempts and hands the screen one object
 * to draw from. A press on start leads through the recorder to `send`; the analysis then comes
 * back either as the sender's direct answer or through the poll, and both ways meet in `deliver`.
 * The reducer state is shared: the outer hook and the analysis hook change it through the same
 * `dispatch`. The attempt under way is held by the monitor, so a result may also belong to a take
 * that this mount didn't send.
 */
import { useEffect, useEffectEvent, useReducer, useRef, useState } from "react";
import { dropPracticeFigures } from "../../api/practice/figures";
import type { CoachSession } from "../../api/schemas/coach-session";
import { SITUATION_TITLES } from "../../api/trainers/situation-titles";
import {
  FIRST_MINUTE_MAX_SEC,
  FIRST_MINUTE_MIN_SEC,
  SELF_INTRO_SCENARIO_ID,
} from "../../api/trainers/trainer-constants";
import { notifyPracticeSaved } from "../../core/api/cache";
import { hapticNotify } from "../../core/bridge/haptics";
import { track } from "../../core/telemetry/queue";
import { onPageLeft } from "../../core/util/on-page-left";
import { randomUuid } from "../../core/util/random-uuid";
import { useScreenWakeLock } from "../../core/viewport/use-screen-wake-lock";
import { isFirstMinuteUnavailable } from "../../ui/first-run-routing";
import {
  clearProgramRepeat,
  openProgram,
  readProgramRepeat,
} from "../../ui/state/practice/program-requests";
import { readAudioBase64 } from "../../voice/mic/audio";
import { useMeasuredRecorder } from "../../voice/mic/use-measured-recorder";
import type { CoachAttempt } from "../../voice/poll/coach-attempt";
import { useCoachAttemptPoll } from "../../voice/poll/use-coach-attempt-poll";
import { type AttemptResult, fetchFirstAttempt } from "../../voice/second-attempt/first-attempt";
import {
  clearPendingSecondAttempt,
  writePendingSecondAttempt,
} from "../../voice/second-attempt/pending-second";
import { firstMinuteVoiceRequest } from "../../voice/send/self-intro-requests";
import type { FailedTake } from "../../voice/send/send-take";
import { isNotHeard, type MonitorStep, TAKE_FAILURES } from "../../voice/send/take-failure";
import { useTakeSender } from "../../voice/send/use-take-sender";
import { markAiResultSeen } from "../framework/ai-result-seen";
import {
  type FirstMinuteTake,
  type Minute,
  type MinuteEvent,
  openMinute,
  reduceMinute,
} from "./minute";

export interface FirstMinuteScreenProps {
  accessToken: string;
  /** Where the screen was opened from. */
  entry: string;
  /** An analysed first attempt: the screen opens at the second one. */
  resumeFirstSessionId?: string | null;
  onClose: () => void;
  /** The server allows this account no first minute. */
  onFallbackTrainer: () => void;
  onRegisterBackHandler?: (handler: (() => boolean) | null) => void;
}

const TRAINER = "first_minute";

export function useFirstMinute(props: FirstMinuteScreenProps) {
  const { accessToken, entry, resumeFirstSessionId = null } = props;
  // `openMinute` gets a boolean, true when the id of a first attempt came in. An omitted prop
  // counts as none, through the default above.
  const [minute, dispatch] = useReducer(reduceMinute, resumeFirstSessionId !== null, openMinute);
  // Read once, by the lazy initialiser. The effect below clears the stored request after mount,
  // and later renders still need the value.
  const [repeat] = useState(readProgramRepeat);
  // Limits the start event to one per mount, however often the first attempt is dropped and begun
  // again.
  const hasStarted = useRef(false);
  const analysis = useMinuteAnalysis(props, minute, dispatch);
  const { phase } = minute;

  useEffect(() => clearProgramRepeat(), []);
  useEffect(() => track("first_minute_view", { source: entry }), [entry]);
  // Brings in the first attempt when the screen opens at the second. An answer that comes after
  // unmount, or after the id has changed, is ignored, and an empty one leaves the state as it was.
  useEffect(() => {
    if (!resumeFirstSessionId) return undefined;
    let isAwaited = true;
    void fetchFirstAttempt(accessToken, resumeFirstSessionId).then((result) => {
      if (result && isAwaited) dispatch({ type: "first_found", result });
    });
    return () => {
      isAwaited = false;
    };
  }, [accessToken, resumeFirstSessionId]);

  const recorder = useMeasuredRecorder({
    maxSeconds: FIRST_MINUTE_MAX_SEC,
    wallClock: true,
    onBegin: () => dispatch({ type: "recording_began" }),
    onNoStart: (notice) => dispatch({ type: "take_dropped", notice }),
    onTake(take) {
      // No take at all is treated like one that is too short: nothing is sent. A take of exactly
      // the minimum length passes.
      if (!take || take.seconds < FIRST_MINUTE_MIN_SEC) {
        dispatch({ type: "take_dropped", notice: "short" });
        return;
      }
      // The prop stands in while the first attempt is still loading or couldn't be loaded. In
      // attempt 1 the id stays null, and by that `deliver` later tells the two attempts apart.
      const firstId = minute.first?.sessionId ?? resumeFirstSessionId;
      const firstSessionId = minute.attempt === 2 ? firstId : null;
      // Each recording gets its own id, and it travels inside the take. Sending the same take
      // again therefore repeats the id instead of making a second one.
      void analysis.send({ ...take, clientSessionId: randomUuid(), firstSessionId });
    },
  });

  // An effect event sees the current phase and `isFinishing` when the page is left, so the
  // listener below can be registered once, with no dependencies, and still not act on old values.
  const dropHiddenTake = useEffectEvent(() => {
    // What was said to its end is still sent.
    if (phase !== "recording" || minute.isFinishing) return;
    recorder.reset();
    dispatch({ type: "take_dropped", notice: "hidden" });
  });
  useEffect(() => onPageLeft(() => dropHiddenTake()), []);

  const isReady = phase === "invite" || phase === "second";
  // Waiting also covers the two phases in which a recording could begin, as long as the monitor
  // holds an attempt. With phase "invite" and an attempt sent earlier this is true; with phase
  // "recording" it is false in either case.
  const isWaiting = phase === "analyzing" || (isReady && analysis.monitor.attempt !== null);
  useScreenWakeLock(isWaiting);

  return {
    minute,
    repeat,
    analysis,
    isWaiting,
    isStarting: recorder.starting,
    elapsedSec: phase === "recording" ? recorder.elapsed : 0,
    // The press and the recording are separate events. The recorder reports back through `onBegin`
    // once it runs, or through `onNoStart` with the notice to show. The guard ignores a second
    // press in between.
    start() {
      if (recorder.starting || recorder.recording) return;
      if (minute.attempt === 1 && !hasStarted.current)
        track("first_minute_start", { source: entry });
      hasStarted.current = true;
      dispatch({ type: "start_pressed" });
      recorder.start();
    },
    // The take isn't returned here: it arrives through `onTake`, where its length is checked and
    // it is sent.
    finish() {
      dispatch({ type: "finish_pressed" });
      void recorder.stop();
    },
    startSecondAttempt() {
      track("second_attempt_start", { trainer: TRAINER });
      dispatch({ type: "second_began" });
    },
    // A repeat belongs to the program, so leaving it opens the program again instead of calling
    // `onClose`.
    close() {
      recorder.reset();
      if (repeat) openProgram({ source: "repeat" });
      else props.onClose();
    },
  };
}

/**
 * Taken from the hook itself, so a field added to the returned object reaches the views without a
 * second declaration.
 */
export type FirstMinute = ReturnType<typeof useFirstMinute>;

/** The coach may have given up on a take that it has: its session says so. */
const monitorStep = ({ failure }: FailedTake): MonitorStep =>
  failure === "coach_failed" ? "interrupted" : TAKE_FAILURES[failure].monitor;

/** Follows the one self-introduction of the account that is under way, whichever screen has sent it. */
function useMinuteAnalysis(
  { accessToken, onFallbackTrainer }: FirstMinuteScreenProps,
  minute: Minute,
  dispatch: (event: MinuteEvent) => void,
) {
  // The poll has four ends. Ready goes on to the result; the other three share `giveUp` and differ
  // in the failure that is shown.
  const monitor = useCoachAttemptPoll({
    accessToken,
    scenarioId: SELF_INTRO_SCENARIO_ID,
    onReady: (session, attempt) => void handleReady(session, attempt),
    onFailed: () => giveUp("failed"),
    onUnavailable: () => giveUp("unavailable"),
    // Without it, a take that never arrived would keep this screen waiting at every visit.
    onMissing: () => giveUp("unsent"),
  });
  // Needs the monitor from above, so the order of the two hooks matters. For a parked take, the
  // callback here acts on a refusal alone.
  const sender = useTakeSender({
    accessToken,
    monitor,
    monitorStep,
    onParkedEnd: (refused, attempt) => void (refused && fail(refused, attempt.clientSessionId)),
  });
  const { forget } = sender;
  // `forget` is returned as the cleanup, not called on mount. It runs when the screen goes away.
  useEffect(() => forget, [forget]);

  // Lets go of the take, ends the attempt in the monitor and then shows the failure. An attempt
  // left in the monitor would keep `isWaiting` true in the phases "invite" and "second".
  function giveUp(failure: Minute["failure"]) {
    forget();
    if (monitor.attempt) monitor.finish(monitor.attempt.clientSessionId);
    dispatch({ type: "send_ended", failure });
  }

  // Serves both a new take and a repeated one. "failed" goes to `fail` and "ready" to `deliver`;
  // with another outcome, or none, nothing more happens here and the result is left to the
  // monitor.
  async function send(take: FirstMinuteTake) {
    const { clientSessionId, firstSessionId } = take;
    dispatch({ type: "sent", take });
    const outcome = await sender.send({
      attempt: {
        clientSessionId,
        scenarioId: SELF_INTRO_SCENARIO_ID,
        startedAt: Date.now(),
        mode: "voice",
        ...(firstSessionId && { firstSessionId }),
      },
      request: async () =>
        firstMinuteVoiceRequest({
          clientSessionId,
          firstSessionId,
          audioBase64: await readAudioBase64(take.blob),
          audioFormat: take.format,
          audioDurationSec: take.seconds,
          audioFeatures: take.features,
        }),
      // A look would find the failure of last time before the take is there.
      awaitAck: take === minute.pending,
    });
    if (outcome?.kind === "failed") await fail(outcome, clientSessionId);
    if (outcome?.kind !== "ready") return;
    const { sessionId, analysis, transcript } = outcome.answer;
    deliver({ sessionId, analysis, transcript: transcript ?? "" }, firstSessionId);
  }

  // The first two cases return before the error haptic: a declined take ends without a failure,
  // and an account without this exercise is passed to the fallback trainer.
  async function fail(failed: FailedTake, clientSessionId: string) {
    if (failed.failure === "declined") return dispatch({ type: "send_ended", failure: null });
    if (isFirstMinuteUnavailable(failed.error)) return onFallbackTrainer();
    hapticNotify("error");
    // Unless the step is "finish", the monitor looks for the attempt before a failure is shown.
    // "coach_failed", for example, becomes "interrupted" and so leads to `check`.
    if (monitorStep(failed) !== "finish") monitor.check();
    else dispatch({ type: "send_ended", failure: isNotHeard(failed.error) ? "unheard" : "unsent" });
    // Where the device has no room for it, whoever waits here waits for nothing.
    const isLost = TAKE_FAILURES[failed.failure].fresh === "kept" && !(await failed.kept);
    // Time has passed while waiting for `kept`, so the failure is shown on condition that `finish`
    // confirms this very attempt.
    if (isLost && monitor.finish(clientSessionId)) {
      forget();
      dispatch({ type: "send_ended", failure: "unsent" });
    }
  }

  // Takes over when the poll finds the session. If it is a second attempt and the first isn't in
  // the state, the first is fetched before delivery, so that the two can be compared. When that
  // fetch finds nothing, the second is delivered all the same.
  async function handleReady(session: CoachSession, { firstSessionId }: CoachAttempt) {
    const { sessionId, analysis, transcript } = session;
    if (!analysis) return;
    forget();
    if (firstSessionId && !minute.first) {
      dispatch({ type: "first_sought" });
      const result = await fetchFirstAttempt(accessToken, firstSessionId);
      if (result) dispatch({ type: "first_found", result });
    }
    deliver({ sessionId, analysis, transcript: transcript ?? "" }, firstSessionId);
  }

  // The number of the attempt comes from the id, not from `minute.attempt`, because the poll may
  // bring a take that the current state doesn't describe. An id gives 2, none gives 1. After a
  // first attempt its own session id is stored for the invitation; after a second the invitation
  // is removed.
  function deliver(result: AttemptResult, firstSessionId: string | null | undefined) {
    const attempt = firstSessionId ? 2 : 1;
    dispatch({ type: "analyzed", result, attempt });
    markAiResultSeen(accessToken);
    // It has made the day count.
    dropPracticeFigures(accessToken);
    notifyPracticeSaved();
    track("ai_result_view", { trainer: TRAINER, attempt });
    if (firstSessionId) {
      // The invitation is kept under "diagnosis", here and in the write below. Both must use the
      // same trainer name; `TRAINER` goes to telemetry.
      clearPendingSecondAttempt(accessToken, { firstSessionId, trainer: "diagnosis" });
      return;
    }
    // Home invites back to the second attempt.
    writePendingSecondAttempt(accessToken, {
      trainer: "diagnosis",
      source: "first_minute",
      topic: SITUATION_TITLES[SELF_INTRO_SCENARIO_ID],
      freeAnalysis: true,
      savedAt: Date.now(),
      firstSessionId: result.sessionId,
    });
  }

  return { monitor, send, isParked: sender.savedOffline !== null, isUnkept: sender.isUnkept };
}

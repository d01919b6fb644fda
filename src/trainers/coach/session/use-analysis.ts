import type { CoachSession } from "../../../api/schemas/coach-session";
import { COACH_ANSWER_MIN_WORDS } from "../../../api/text-limits";
import { hapticNotify } from "../../../core/bridge/haptics";
import { isIgnorableClientError, reportError } from "../../../core/telemetry/issues";
import { enqueueBehaviorEvent, track } from "../../../core/telemetry/queue";
import { randomUuid } from "../../../core/util/random-uuid";
import { playGoodSound } from "../../../ui/sound/cues";
import { markChallengeAttemptSent } from "../../../ui/state/levels/challenge";
import { notifyResultSeen } from "../../../ui/state/trainers/result-seen";
import { countAnalysisFillers } from "../../../voice/feedback/achievement-links";
import { type CoachAttempt, writeCoachAttempt } from "../../../voice/poll/coach-attempt";
import { useCoachAttemptPoll } from "../../../voice/poll/use-coach-attempt-poll";
import { watchedWaitMs } from "../../../voice/poll/watched-wait";
import { fetchFirstAttempt } from "../../../voice/second-attempt/first-attempt";
import {
  clearPendingSecondAttempt,
  writePendingSecondAttempt,
} from "../../../voice/second-attempt/pending-second";
import { type AnalyzedTake, queuedTakeNotice } from "../../../voice/send/analyze";
import type { FailedTake } from "../../../voice/send/send-take";
import { isNotHeard } from "../../../voice/send/take-failure";
import { useTakeSender } from "../../../voice/send/use-take-sender";
import { markAiResultSeen } from "../../framework/ai-result-seen";
import { gateKindFromError } from "../../framework/quota";
import { tokenizeWords } from "../draft-checks";
import { entrySettingOf } from "../picker/choice";
import { coachErrorCopy, monitorStepOf, REQUEST_COPY, SEND_LABELS } from "./failure";
import { type Arrival, takesArrival } from "./reducer";
import { attemptOf, buildRequest, knownClientId } from "./request";
import { isFreeTake, isSentAlready } from "./run";
import type { CoachSetup } from "./use-setup";
import { type CoachUsage, gateOf } from "./use-usage";

/** Sends what is on the screen, and takes in its analysis: the answer or the poll, whichever is first. */
export function useAnalysis(setup: CoachSetup, usage: CoachUsage) {
  const { props, family, store, scenario } = setup;
  const { accessToken } = props;
  const { dispatch } = store;
  const hasStage = family.kind === "self" && setup.looks.selfIntroStage;

  const monitor = useCoachAttemptPoll({
    accessToken,
    scenarioId: scenario.id,
    onReady: (session, attempt) => void handleAttemptReady(session, attempt),
    onFailed({ status }, { mode }) {
      sender.forget();
      const error = REQUEST_COPY[status === "cancelled" ? "cancelled" : "failed"][mode];
      dispatch({ type: "send_ended", error, offersReport: true });
    },
    // Nothing more will come of it, so no later visit waits for it again.
    onUnavailable() {
      if (monitor.attempt) monitor.finish(monitor.attempt.clientSessionId);
      dispatch({ type: "notice_given", error: REQUEST_COPY.unavailable });
    },
    // A take of an earlier visit that never arrived is let go: it would hide the entry for good.
    onMissing() {},
  });
  const sender = useTakeSender({
    accessToken,
    monitor,
    monitorStep: monitorStepOf,
    onParkedEnd: (refused, attempt) => refused && fail(refused, attempt),
  });

  /** Stops waiting for the take's analysis on this screen. */
  function abandon() {
    sender.forget();
    if (monitor.attempt) monitor.finish(monitor.attempt.clientSessionId);
  }

  /** The take of a challenge is with the server, at once or after a time on the device: its verdict is due. */
  function noteArrival({ clientSessionId }: CoachAttempt) {
    const { challenge } = store.get();
    if (challenge?.takeId !== clientSessionId) return;
    dispatch({ type: "challenge_changed", challenge: null });
    markChallengeAttemptSent(challenge.attemptId);
  }

  function maySend(): boolean {
    const run = store.get();
    if (run.isSending || run.mic !== "idle") return false;
    const isPaidFor = isSentAlready(run) || isFreeTake(run);
    const gate = isPaidFor ? null : gateOf(run.counter);
    const hasContent =
      run.inputMode === "voice"
        ? run.take
        : tokenizeWords(run.answer).length >= COACH_ANSWER_MIN_WORDS;
    if (!gate && hasContent) return true;
    if (gate) dispatch({ type: "gate_changed", gate });
    dispatch({
      type: "send_ended",
      error: gate ? null : REQUEST_COPY.nothingToSend[run.inputMode],
    });
    return false;
  }

  async function submitForAnalysis() {
    if (!maySend()) return;
    const run = store.get();
    const knownId = knownClientId(run);
    const attempt = attemptOf(run, knownId ?? randomUuid(), Date.now());
    const isChallenge = run.challenge !== null && run.challenge.takeId === knownId;
    const entrySetting = entrySettingOf(setup.picks.requestChoice());
    // Sent again, a take is waited for from the beginning.
    abandon();
    dispatch({ type: "send_began", clientSessionId: attempt.clientSessionId });

    const outcome = await sender.send({
      attempt,
      request: () =>
        buildRequest(run, attempt, { scenario, role: props.initialRole, entrySetting }),
      // A look would find the failure of last time before the take is there.
      awaitAck: knownId !== null && !isChallenge,
      onArrived: () => noteArrival(attempt),
    });
    if (!outcome) return;
    if (outcome.kind === "failed") return fail(outcome, attempt);

    void usage.meter(attempt);
    if (outcome.kind === "queued")
      return dispatch({ type: "send_ended", error: queuedTakeNotice(attempt.mode) });
    const { answer } = outcome;
    applyAnalysis(attempt, answer, watchedWaitMs(attempt.startedAt));
    enqueueBehaviorEvent("trainer_text_analysis", {
      scenarioId: attempt.scenarioId,
      inputMode: attempt.mode,
      onTopic: answer.analysis.relevance.onTopic,
      latencyMs: answer.usage?.latencyMs ?? null,
    });
  }

  function fail(failed: FailedTake, { mode, scenarioId }: CoachAttempt) {
    const { failure, error } = failed;
    if (failure === "declined") return dispatch({ type: "send_ended", error: null });
    const step = monitorStepOf(failed);
    // While the analysis may still come, the stage gives way to the plain form.
    const sendLabel = SEND_LABELS[hasStage && step === "finish" ? "stage" : "form"];
    if (failure === "unreadable") {
      return dispatch({ type: "send_ended", error: REQUEST_COPY.unreadable(sendLabel) });
    }
    const copy = coachErrorCopy(error, mode, setup.limitSec, sendLabel);
    const gate = gateKindFromError(error);
    // The gate says by the counter whether there will be more tomorrow.
    if (mode === "voice" || gate) usage.refresh();
    if (mode === "voice" && isNotHeard(error)) {
      hapticNotify("warning");
      return dispatch({ type: "not_heard", error: setup.looks.result ? null : copy });
    }

    hapticNotify("error");
    if (gate) {
      dispatch({ type: "gate_changed", gate });
      return dispatch({ type: "send_ended", error: null });
    }
    // Unlike a recording, a text isn't sent later. Only once the coach is found to have it does the next
    // visit wait for its analysis.
    if (mode === "text") writeCoachAttempt(accessToken, null, scenarioId);
    if (step === "interrupted") monitor.check();
    reportError({
      error,
      code: "coach_fail",
      source: "coach",
      screen: "text_coach",
      fallbackMessage: "coach_fail",
    });
    dispatch({
      type: "send_failed",
      error: copy,
      offersReport: !isIgnorableClientError(error),
      offersText: mode === "voice" && Boolean(props.allowTextInput),
    });
  }

  async function handleAttemptReady(session: CoachSession, attempt: CoachAttempt) {
    const { analysis, sessionId, transcript } = session;
    if (!analysis) return;
    noteArrival(attempt);
    sender.forget();
    store.moveOn();
    void usage.meter(attempt);

    const isCurrent = store.hold();
    const { firstSessionId, saveToHistory = true } = attempt;
    // A reload has forgotten what was chosen for the first recording; the second one follows it.
    if (!saveToHistory) dispatch({ type: "set", change: { saveToHistory } });
    const lacksFirst = firstSessionId && !store.get().firstAnalysis;
    const first = lacksFirst ? await fetchFirstAttempt(accessToken, firstSessionId) : null;
    if (!isCurrent()) return;

    const wasSentHere = store.get().lastRequest?.clientSessionId === attempt.clientSessionId;
    const analysisMs = wasSentHere ? watchedWaitMs(attempt.startedAt) : null;
    applyAnalysis(attempt, { analysis, sessionId, transcript }, analysisMs, first);
    if (family.kind === "self" && !firstSessionId) notifyResultSeen();
  }

  function applyAnalysis(
    { mode, scenarioId, firstSessionId, saveToHistory = true }: CoachAttempt,
    { analysis, sessionId, transcript }: AnalyzedTake,
    analysisMs: number | null,
    first?: Arrival["first"],
  ) {
    const arrival: Arrival = {
      analysis,
      sessionId,
      transcript: transcript ?? "",
      mode,
      analysisMs,
      firstSessionId: firstSessionId ?? null,
      first,
    };
    const isShown = takesArrival(store.get(), arrival);
    dispatch({ type: "analyzed", arrival });
    props.onCoachProgress?.({ scenarioId, fillerCount: countAnalysisFillers(analysis) });
    if (!isShown) return;

    const { trainer } = family;
    markAiResultSeen(accessToken);
    track("ai_result_view", { trainer: family.serverKey, attempt: firstSessionId ? 2 : 1 });
    if (firstSessionId) return clearPendingSecondAttempt(accessToken, { firstSessionId, trainer });
    playGoodSound(setup.hasSound);
    hapticNotify("success");
    // Home invites back to the second recording, by way of the history.
    if (mode === "text" || !saveToHistory) return;
    writePendingSecondAttempt(accessToken, {
      trainer,
      topic: scenario.title,
      freeAnalysis: true,
      savedAt: Date.now(),
      firstSessionId: sessionId,
    });
  }

  return {
    monitor,
    isWaiting: monitor.attempt !== null && monitor.deferred === null,
    isParked: sender.savedOffline !== null,
    submitForAnalysis,
    abandon,
    /** The take goes on its way, and the next visit finds it. */
    leave: sender.forget,
  };
}

export type CoachAnalysisFlow = ReturnType<typeof useAnalysis>;

import { useCallback, useEffect, useRef, useState } from "react";
import { fetchCoachSessionById } from "../../../api/coach/coach";
import type { AudioFeatures } from "../../../api/schemas/speech-metrics";
import { IMPROMPTU_SCENARIO_ID } from "../../../api/trainers/trainer-constants";
import { useLiveReducer, useLiveState } from "../../../core/live-reducer";
import { holdSession } from "../../../core/session/hold-session";
import { subscribeOfflineTakes } from "../../../voice/offline/offline-takes";
import type { CoachAttempt } from "../../../voice/poll/coach-attempt";
import {
  type CoachAttemptPoll,
  useCoachAttemptPoll,
} from "../../../voice/poll/use-coach-attempt-poll";
import { impromptuSessionOutcome, toImpromptuResult } from "./outcome";
import { restoredAttemptActions } from "./rules";
import { type SendOutcome, sendTake } from "./send-take";
import {
  IDLE_ANALYSIS,
  type ImpromptuAnalysisAction,
  type ImpromptuAnalysisState,
  impromptuAnalysisReducer,
} from "./state";
import type { ImpromptuTakePayload } from "./take";

/** What the waiting panel tells of the take. */
export interface ImpromptuWait {
  durationSec: number | null;
  features: AudioFeatures | null;
  /** The first words that were understood. */
  firstHeard: string | null;
  wordsPerMinute: number | null;
  startedAt: number | null;
}

export interface ImpromptuAnalysis
  extends Pick<CoachAttemptPoll, "deferred" | "connectionLost" | "checking" | "check"> {
  state: ImpromptuAnalysisState;
  /** The take that waits for the network. */
  savedOffline: string | null;
  wait: ImpromptuWait;
  dispatch(action: ImpromptuAnalysisAction): void;
  send(payload: ImpromptuTakePayload): void;
  /** Sends the last take again, or opens the last opened session again. */
  retry(): void;
  canRetry: boolean;
  /** Forgets the take. */
  reset(): void;
  /** Shows the analysis of an earlier take. */
  openSession(sessionId: string): void;
  openedTitle: string | null;
}

/** Where the take on the screen came from, and comes from again with `retry`. */
type Source = { payload: ImpromptuTakePayload } | { openedId: string; title: string | null } | null;

const payloadOf = (source: Source) => (source && "payload" in source ? source.payload : null);
const openedOf = (source: Source) => (source && "openedId" in source ? source : null);

const attemptOf = (
  clientSessionId: string,
  more: Pick<CoachAttempt, "sessionId" | "firstSessionId">,
): CoachAttempt => ({
  clientSessionId,
  scenarioId: IMPROMPTU_SCENARIO_ID,
  startedAt: Date.now(),
  mode: "voice",
  ...more,
});

/**
 * Follows the screen's take until its analysis is there. `onSettled` is called when the server has
 * decided about one, and may have counted it.
 */
export function useImpromptuAnalysis(
  accessToken: string,
  onSettled: () => void,
): ImpromptuAnalysis {
  const { state, get, dispatch } = useLiveReducer(impromptuAnalysisReducer, () => IDLE_ANALYSIS);
  const [source, liveSource] = useLiveState<Source>(() => null);
  const [savedOffline, setSavedOffline] = useState<string | null>(null);
  /** Moves whenever another take comes on the screen. What is late then changes nothing there. */
  const turn = useRef(0);
  const settled = useRef(onSettled);
  settled.current = onSettled;

  const monitor = useCoachAttemptPoll({
    accessToken,
    scenarioId: IMPROMPTU_SCENARIO_ID,
    onReady({ sessionId, transcript, analysis }, attempt) {
      if (!analysis) return;
      const { clientSessionId, startedAt } = attempt;
      const isOwn = payloadOf(liveSource.get())?.clientSessionId === clientSessionId;
      const analysisMs = isOwn ? Date.now() - startedAt : undefined;
      const result = toImpromptuResult({ sessionId, transcript, analysis }, analysisMs);
      showNews(attempt, { type: "ready", clientSessionId, result });
    },
    onFailed(_session, attempt) {
      showNews(attempt, { type: "failed", clientSessionId: attempt.clientSessionId });
    },
    onUnavailable() {
      const { clientSessionId } = get();
      if (clientSessionId) dispatch({ type: "failed", clientSessionId });
    },
    onMissing({ clientSessionId }) {
      dispatch({ type: "lost", clientSessionId });
    },
  });
  const { attempt, stage, check } = monitor;

  function showNews(about: CoachAttempt, news: ImpromptuAnalysisAction) {
    const isSending = payloadOf(liveSource.get()) !== null;
    for (const action of restoredAttemptActions(get(), about, isSending, news)) dispatch(action);
    settled.current();
  }

  useEffect(() => {
    if (!attempt) return;
    const { clientSessionId, sessionId, firstSessionId } = attempt;
    // Nothing was sent from this screen, so it is a take of an earlier visit.
    if (get().status === "idle") {
      dispatch({ type: "recover", clientSessionId, sessionId, firstSessionId });
    }
    dispatch({ type: "progress", clientSessionId, stage });
  }, [attempt, stage, get, dispatch]);

  useEffect(
    () =>
      subscribeOfflineTakes(({ type, take }) => {
        if (take.clientSessionId !== get().clientSessionId) return;
        setSavedOffline(null);
        if (type === "sent") check();
      }),
    [get, check],
  );

  async function send(payload: ImpromptuTakePayload) {
    turn.current += 1;
    const ticket = turn.current;
    const { clientSessionId, firstSessionId } = payload;
    const last = get();
    const isRefusedBefore = last.clientSessionId === clientSessionId && last.failure === "final";

    liveSource.set({ payload });
    setSavedOffline(null);
    dispatch({ type: "upload", clientSessionId, firstSessionId });
    const sent = attemptOf(clientSessionId, firstSessionId ? { firstSessionId } : {});
    // Asked at once, the server would only tell of the failure that is being mended.
    monitor.begin(sent, { awaitAck: isRefusedBefore });

    const outcome = await sendTake(accessToken, payload, sent);
    if (outcome && ticket === turn.current) showOutcome(outcome, sent);
  }

  function showOutcome(outcome: SendOutcome, sent: CoachAttempt) {
    const { clientSessionId } = sent;
    switch (outcome.kind) {
      case "queued":
        monitor.queued(clientSessionId, outcome.sessionId, sent);
        dispatch({ type: "queued", clientSessionId, sessionId: outcome.sessionId });
        return;
      case "exists":
        check();
        return;
      case "network":
        monitor.transportInterrupted();
        dispatch({ type: "network_error", clientSessionId });
        void outcome.parked.then((isParked) => {
          if (isParked && get().clientSessionId === clientSessionId) {
            setSavedOffline(clientSessionId);
          }
        });
        return;
      case "ready":
        // A look at the session may have been faster than the answer.
        if (!monitor.finish(clientSessionId) && get().status === "ready") return;
        dispatch({ type: "ready", clientSessionId, result: outcome.result });
        break;
      default:
        monitor.finish(clientSessionId);
        dispatch(endOf(outcome, clientSessionId));
    }
    settled.current();
  }

  async function openSession(sessionId: string) {
    turn.current += 1;
    const ticket = turn.current;
    const clientSessionId = `legacy:${sessionId}`;
    liveSource.set({ openedId: sessionId, title: null });
    dispatch({ type: "recover", clientSessionId, sessionId });

    const sameSession = holdSession(accessToken);
    try {
      const { session } = sameSession(await fetchCoachSessionById(accessToken, sessionId));
      if (ticket !== turn.current) return;
      const outcome = impromptuSessionOutcome(session);
      if (outcome === "failed") return dispatch({ type: "failed", clientSessionId });
      liveSource.set({ openedId: sessionId, title: session?.scenarioTitle?.trim() || null });
      if (outcome === "waiting") monitor.begin(attemptOf(clientSessionId, { sessionId }));
      else dispatch({ type: "ready", clientSessionId, result: outcome });
    } catch (error) {
      if (sameSession.isOver(error) || ticket !== turn.current) return;
      dispatch({ type: "network_error", clientSessionId });
    }
  }

  function retry() {
    const payload = payloadOf(source);
    const opened = openedOf(source);
    if (payload) void send(payload);
    else if (opened) void openSession(opened.openedId);
  }

  const { finish } = monitor;
  const reset = useCallback(() => {
    turn.current += 1;
    const { clientSessionId } = get();
    if (clientSessionId) finish(clientSessionId);
    liveSource.set(null);
    setSavedOffline(null);
    dispatch({ type: "reset" });
  }, [get, dispatch, finish, liveSource]);

  const payload = payloadOf(source);
  const shownPayload = payload?.clientSessionId === state.clientSessionId ? payload : null;
  return {
    state,
    savedOffline,
    wait: {
      durationSec: shownPayload?.durationSec ?? null,
      features: shownPayload?.features ?? null,
      firstHeard: monitor.firstHeard,
      wordsPerMinute: monitor.wordsPerMinute,
      startedAt: attempt?.startedAt ?? null,
    },
    dispatch,
    send,
    retry,
    canRetry: source !== null,
    reset,
    openSession,
    openedTitle: openedOf(source)?.title ?? null,
    deferred: monitor.deferred,
    connectionLost: monitor.connectionLost,
    checking: monitor.checking,
    check,
  };
}

/** How a take ends that will not be analysed. */
function endOf(
  outcome: Exclude<SendOutcome, { kind: "queued" | "ready" | "network" | "exists" }>,
  clientSessionId: string,
): ImpromptuAnalysisAction {
  switch (outcome.kind) {
    case "declined":
      return { type: "reset" };
    case "blocked":
      return { type: "blocked", kind: outcome.gate };
    case "disabled":
      return { type: "unavailable" };
    case "too_short":
      return { type: "too_short" };
    case "cycle_closed":
      return { type: "cycle_closed", clientSessionId };
    case "final":
      return { type: "failed", clientSessionId };
  }
}

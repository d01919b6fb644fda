/*
 * Ties one take on the screen to its sending, its polling and the reducer that holds its state. A
 * take comes in by `send`, by `openSession`, or from the monitor when an earlier visit left one
 * behind. The source remembers the first two for `retry`, and the state's `clientSessionId`
 * decides whose news counts. The sender's answer and the monitor's callbacks both end in
 * dispatched actions, so either may be the first to bring the result. `reset` lets go of the
 * sender, the monitor, the source and the state together.
 */
import { useCallback, useEffect, useRef } from "react";
import { fetchCoachSessionById } from "../../../api/coach/coach";
import type { AudioFeatures } from "../../../api/schemas/speech-metrics";
import { IMPROMPTU_SCENARIO_ID } from "../../../api/trainers/trainer-constants";
import { useLiveReducer, useLiveState } from "../../../core/live-reducer";
import { holdSession } from "../../../core/session/hold-session";
import { readAudioBase64 } from "../../../voice/mic/audio";
import type { CoachAttempt } from "../../../voice/poll/coach-attempt";
import {
  type CoachAttemptPoll,
  useCoachAttemptPoll,
} from "../../../voice/poll/use-coach-attempt-poll";
import { watchedWaitMs } from "../../../voice/poll/watched-wait";
import type { FailedTake } from "../../../voice/send/send-take";
import type { TakeSenderState } from "../../../voice/send/take-sender";
import { useTakeSender } from "../../../voice/send/use-take-sender";
import { classifyImpromptuError, impromptuSessionOutcome, toImpromptuResult } from "./outcome";
import { buildImpromptuRequest } from "./request";
import { restoredAttemptActions } from "./rules";
import {
  IDLE_ANALYSIS,
  type ImpromptuAnalysisAction,
  type ImpromptuAnalysisState,
  impromptuAnalysisReducer,
} from "./state";
import type { ImpromptuTakePayload } from "./take";

/** What the waiting panel tells of the take. */
interface ImpromptuWait {
  /**
   * Null, like `features`, when the followed take was not sent from this screen.
   */
  durationSec: number | null;
  features: AudioFeatures | null;
  /** The first words that were understood. */
  firstHeard: string | null;
  wordsPerMinute: number | null;
  startedAt: number | null;
}

export interface ImpromptuAnalysis
  extends Pick<CoachAttemptPoll, "deferred" | "connectionLost" | "checking" | "check">,
    TakeSenderState {
  state: ImpromptuAnalysisState;
  wait: ImpromptuWait;
  dispatch(action: ImpromptuAnalysisAction): void;
  send(payload: ImpromptuTakePayload): void;
  /** Sends the last take again, or opens the last opened session again. */
  retry(): void;
  /**
   * True while there is a source, whatever the state; a take found from an earlier visit has none.
   */
  canRetry: boolean;
  /** Forgets the take. */
  reset(): void;
  /** Shows the analysis of an earlier take. */
  openSession(sessionId: string): void;
  /**
   * Null until the session has been read, and when its title is blank.
   */
  openedTitle: string | null;
}

/** Where the take on the screen came from, and comes from again with `retry`. */
type Source = { payload: ImpromptuTakePayload } | { openedId: string; title: string | null } | null;

const payloadOf = (source: Source) => (source && "payload" in source ? source.payload : null);
const openedOf = (source: Source) => (source && "openedId" in source ? source : null);

/**
 * The attempt starts now, so its wait is measured from this call.
 */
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
  // Callbacks and code after an `await` use `get()`, since `state` there would be the one of the
  // render they were made in.
  const { state, get, dispatch } = useLiveReducer(impromptuAnalysisReducer, () => IDLE_ANALYSIS);
  const [source, liveSource] = useLiveState<Source>(() => null);
  // Holds the newest callback, so an answer that comes many renders later doesn't call an old one.
  const settled = useRef(onSettled);
  settled.current = onSettled;

  const monitor = useCoachAttemptPoll({
    accessToken,
    scenarioId: IMPROMPTU_SCENARIO_ID,
    onReady({ sessionId, transcript, analysis }, attempt) {
      // Without an analysis there is nothing to show, and the take doesn't count as settled.
      if (!analysis) return;
      const { clientSessionId, startedAt } = attempt;
      // Only a take sent from here has a wait worth telling; for others the time is null and is
      // left out of the result.
      const isOwn = payloadOf(liveSource.get())?.clientSessionId === clientSessionId;
      const analysisMs = isOwn ? watchedWaitMs(startedAt) : null;
      const result = toImpromptuResult({ sessionId, transcript, analysis }, analysisMs);
      showNews(attempt, { type: "ready", clientSessionId, result });
    },
    onFailed(_session, attempt) {
      showNews(attempt, { type: "failed", clientSessionId: attempt.clientSessionId });
    },
    // No attempt is handed over here, so the failure goes to the take that the state follows, if
    // there is one.
    onUnavailable() {
      const { clientSessionId } = get();
      if (clientSessionId) dispatch({ type: "failed", clientSessionId });
    },
    onMissing({ clientSessionId }) {
      dispatch({ type: "lost", clientSessionId });
    },
  });
  const { attempt, stage, check } = monitor;
  const sender = useTakeSender({
    accessToken,
    monitor,
    monitorStep: ({ failure }) => (failure === "unreadable" ? "interrupted" : undefined),
    // A parked take that is refused in the end is treated like one refused at once.
    onParkedEnd: (refused, attempt) => refused && fail(refused, attempt.clientSessionId),
  });

  // A source with a payload counts as sending even after its result has come, until it is reset or
  // another session is opened. `onSettled` is called even when the news changes nothing on the
  // screen, because the server may have counted that take.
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
      // Has to come before the progress below, which the reducer ignores until the state follows
      // this id.
      dispatch({ type: "recover", clientSessionId, sessionId, firstSessionId });
    }
    dispatch({ type: "progress", clientSessionId, stage });
  }, [attempt, stage, get, dispatch]);

  async function send(payload: ImpromptuTakePayload) {
    const { clientSessionId, firstSessionId } = payload;
    // Read before "upload" is dispatched, as that clears the failure.
    const last = get();
    const isRefusedBefore = last.clientSessionId === clientSessionId && last.failure === "final";

    // Set before the first `await`, so that news of an earlier take finds the screen busy.
    liveSource.set({ payload });
    dispatch({ type: "upload", clientSessionId, firstSessionId });
    const sent = attemptOf(clientSessionId, firstSessionId ? { firstSessionId } : {});
    const outcome = await sender.send({
      attempt: sent,
      request: async () => buildImpromptuRequest(payload, await readAudioBase64(payload.blob)),
      // Asked at once, the server would only tell of the failure that is being mended.
      awaitAck: isRefusedBefore,
    });
    if (!outcome) return;

    if (outcome.kind === "queued") {
      dispatch({ type: "queued", clientSessionId, sessionId: outcome.sessionId });
    } else if (outcome.kind === "failed") {
      fail(outcome, clientSessionId);
    } else if (!outcome.isPolled || get().status !== "ready") {
      // Skipped when polling brought the answer and the state is already ready; otherwise the same
      // result would be shown and settled twice.
      const result = toImpromptuResult(outcome.answer, watchedWaitMs(sent.startedAt));
      dispatch({ type: "ready", clientSessionId, result });
      settled.current();
    }
  }

  function fail(failed: FailedTake, clientSessionId: string) {
    const end = endOf(failed, clientSessionId);
    if (end) dispatch(end);
    // A broken connection decides nothing, and neither does null, where the monitor is still to
    // tell. Anything else is the end of the take.
    if (end && end.type !== "network_error") settled.current();
  }

  async function openSession(sessionId: string) {
    sender.forget();
    // The session's own client id isn't known here, so one is made up from the session's id. It is
    // the same at each opening.
    const clientSessionId = `legacy:${sessionId}`;
    const opening = { openedId: sessionId, title: null };
    // Compared as an object, not by id: a send, a reset or another opening puts a new source in
    // place, even for the same session, and this answer is then dropped.
    const isLate = () => liveSource.get() !== opening;
    liveSource.set(opening);
    // Shows the session as queued while it is fetched, and gives the later actions an id to match.
    dispatch({ type: "recover", clientSessionId, sessionId });

    const sameSession = holdSession(accessToken);
    try {
      const { session } = sameSession(await fetchCoachSessionById(accessToken, sessionId));
      if (isLate()) return;
      const outcome = impromptuSessionOutcome(session);
      if (outcome === "failed") return dispatch({ type: "failed", clientSessionId });
      // The title is known only now. This replaces `opening`, so `isLate` must have been asked
      // before.
      liveSource.set({ openedId: sessionId, title: session?.scenarioTitle?.trim() || null });
      // Still being analysed: from here on the monitor brings the result through its callbacks.
      if (outcome === "waiting") monitor.begin(attemptOf(clientSessionId, { sessionId }));
      else dispatch({ type: "ready", clientSessionId, result: outcome });
    } catch (error) {
      if (sameSession.isOver(error) || isLate()) return;
      // Whatever the error was, it is shown as a broken connection, and `retry` opens the session
      // again.
      dispatch({ type: "network_error", clientSessionId });
    }
  }

  function retry() {
    const payload = payloadOf(source);
    const opened = openedOf(source);
    // The same payload keeps its `clientSessionId`, by which the server can tell that it is the
    // same take.
    if (payload) void send(payload);
    else if (opened) void openSession(opened.openedId);
  }

  // Taken out of their objects so that `reset` depends on the two functions alone.
  const { finish } = monitor;
  const { forget } = sender;
  const reset = useCallback(() => {
    forget();
    // The id is read before the state is cleared, because the monitor needs it to stop following
    // the take.
    const { clientSessionId } = get();
    if (clientSessionId) finish(clientSessionId);
    liveSource.set(null);
    dispatch({ type: "reset" });
  }, [get, dispatch, finish, forget, liveSource]);

  const payload = payloadOf(source);
  // The source can outlast the state it belonged to, for instance when a microphone check clears
  // the id; the panel then shows no figures of the old take.
  const shownPayload = payload?.clientSessionId === state.clientSessionId ? payload : null;
  return {
    state,
    savedOffline: sender.savedOffline,
    isUnkept: payload ? sender.isUnkept : monitor.isUnseen,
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

/** What the screen shows of a take that got no analysis. Null: the monitor will tell. */
function endOf(
  { failure, error }: FailedTake,
  clientSessionId: string,
): ImpromptuAnalysisAction | null {
  // Without consent the screen goes back to idle and shows no failure.
  if (failure === "declined") return { type: "reset" };
  const outcome = classifyImpromptuError(error);
  switch (outcome.kind) {
    case "exists":
      return null;
    case "network":
      return { type: "network_error", clientSessionId };
    // This and the next two carry no take id, so the reducer applies them whichever take it
    // follows.
    case "blocked":
      return { type: "blocked", kind: outcome.gate };
    case "disabled":
      return { type: "unavailable" };
    case "too_short":
      return { type: "too_short" };
    // Both kinds bear the same name as their action, so the kind is passed on as its type.
    case "not_heard":
    case "cycle_closed":
      return { type: outcome.kind, clientSessionId };
    case "final":
      return { type: "failed", clientSessionId };
  }
}

import type { CoachSession, CoachSessionReply } from "../../api/schemas/coach-session";
import { errorStatusOf } from "../../core/util/error-fields";
import { type AttemptMonitorState, type CoachAttempt, EMPTY_ATTEMPT_STATE } from "./coach-attempt";
import { WATCHED_MS } from "./watched-wait";

const POLL_MS = 2_500;
const DEFERRED_POLL_MS = 10_000;
const TICK_MS = 1_000;
/** How long the server may not know a take that was found again after a reload. */
const MISSING_MS = 10_000;

type Timer = ReturnType<typeof setTimeout>;

export interface AttemptMonitorConfig {
  fetch(attempt: CoachAttempt): Promise<CoachSessionReply>;
  /** Null: the take is over, and no visit should find it again. */
  save(attempt: CoachAttempt | null): void;
  onChange(state: AttemptMonitorState): void;
  onReady(session: CoachSession, attempt: CoachAttempt): void;
  onFailed(session: CoachSession, attempt: CoachAttempt): void;
  /** The analysis was made, but the server doesn't have it any more. */
  onUnavailable(): void;
  /** The server never got a take that was found again after a reload. */
  onMissing?(attempt: CoachAttempt): void;
  now?(): number;
  schedule?(call: () => void, delayMs: number): Timer;
  cancel?(timer: Timer): void;
}

export interface AttemptMonitor {
  /**
   * Follows a take from now on. `awaitAck` leaves the server alone until `queued`; `recovered` marks a
   * take that was found again after a reload.
   */
  begin(attempt: CoachAttempt, options?: { awaitAck?: boolean; recovered?: boolean }): void;
  /** The server took it, and will analyse it later. */
  queued(clientSessionId: string, sessionId: string, attempt?: CoachAttempt): void;
  /** Sending broke off; the take may have arrived all the same. */
  transportInterrupted(): void;
  /** Sending failed, and this screen won't try again. */
  pause(): void;
  /** The caller has its result or gave up. False when this isn't the take that is followed. */
  finish(clientSessionId: string): boolean;
  /** Asks the server now. */
  check(): void;
  /** Stops everything. The stored take stays for the next visit. */
  dispose(): void;
}

/**
 * Follows one take until its analysis is there. The answer to the sending and a look at the session
 * race each other; whichever comes first ends the take, and `finish` tells the other that it is late.
 */
export function createAttemptMonitor({
  fetch,
  save,
  onChange,
  onReady,
  onFailed,
  onUnavailable,
  onMissing,
  now = Date.now,
  schedule = (call, delayMs) => setTimeout(call, delayMs),
  cancel = clearTimeout,
}: AttemptMonitorConfig): AttemptMonitor {
  let state = EMPTY_ATTEMPT_STATE;
  let isDisposed = false;
  let isStopped = false;
  let recoveredAt: number | null = null;
  let tickTimer: Timer | null = null;
  let pollTimer: Timer | null = null;
  /** Raised with every new attempt: answers to older polls are dropped. */
  let generation = 0;

  function show(changes: Partial<AttemptMonitorState> = {}): void {
    state = { ...state, ...changes };
    if (state.attempt) {
      const elapsedMs = Math.max(0, now() - state.attempt.startedAt);
      state = {
        ...state,
        elapsedMs,
        deferred: elapsedMs >= WATCHED_MS ? "timeout" : state.deferred,
      };
    }
    onChange(state);
  }

  function clearTimers(): void {
    if (tickTimer !== null) cancel(tickTimer);
    if (pollTimer !== null) cancel(pollTimer);
    tickTimer = pollTimer = null;
  }

  function keepTicking(): void {
    if (state.deferred || tickTimer !== null) return;
    tickTimer = schedule(() => {
      tickTimer = null;
      show();
      keepTicking();
    }, TICK_MS);
  }

  function pollLater(): void {
    if (pollTimer !== null) cancel(pollTimer);
    const delayMs = state.elapsedMs >= WATCHED_MS ? DEFERRED_POLL_MS : POLL_MS;
    pollTimer = schedule(() => {
      pollTimer = null;
      void poll();
    }, delayMs);
  }

  async function poll(): Promise<void> {
    const { attempt, checking } = state;
    if (isDisposed || !attempt || checking) return;
    const ticket = generation;
    show({ checking: true });

    let outcome: () => void;
    try {
      const { session } = await fetch(attempt);
      outcome = () => take(session);
    } catch (error) {
      outcome = () => fail(error);
    }
    if (ticket === generation) outcome();
    if (ticket !== generation) return;
    show({ checking: false });
    if (!isStopped) pollLater();
  }

  function take(session: CoachSession | null): void {
    state = { ...state, connectionLost: false };
    const held = state.attempt;
    if (!held || session?.scenarioId !== held.scenarioId) return;
    if (held.sessionId && held.sessionId !== session.sessionId) return;

    const { sessionId, status, training, progress } = session;
    const attempt = { ...held, sessionId };
    if (training?.firstSessionId) attempt.firstSessionId = training.firstSessionId;
    state = { ...state, attempt };
    save(attempt);

    if (status === "failed" || status === "cancelled") {
      finish(attempt.clientSessionId);
      onFailed(session, attempt);
    } else if (status === "succeeded" && session.analysis) {
      finish(attempt.clientSessionId);
      onReady(session, attempt);
    } else if (status === "succeeded") {
      clearTimers();
      isStopped = true;
      state = { ...state, deferred: "network" };
      onUnavailable();
    } else if (status === "queued") {
      state = { ...state, stage: "queued" };
    } else if (progress?.stage === "analyzing") {
      const firstHeard = progress.firstHeard?.trim() || state.firstHeard;
      const wordsPerMinute = progress.wordsPerMinute || state.wordsPerMinute;
      state = { ...state, stage: "analyzing", firstHeard, wordsPerMinute };
    } else {
      const stage = progress?.stage === "transcribing" ? "transcribing" : "unknown";
      state = { ...state, stage };
    }
  }

  function fail(error: unknown): void {
    const isUnknown = errorStatusOf(error) === 404;
    state = { ...state, connectionLost: !isUnknown };
    const { attempt } = state;
    const isLost = isUnknown && recoveredAt !== null && now() - recoveredAt >= MISSING_MS;
    if (!isLost || !attempt || attempt.sessionId || !onMissing) return;
    finish(attempt.clientSessionId);
    onMissing(attempt);
  }

  function start(given: CoachAttempt): void {
    isDisposed = isStopped = false;
    generation += 1;
    clearTimers();
    const isHeld = state.attempt?.clientSessionId === given.clientSessionId;
    const attempt = isHeld ? { ...state.attempt, ...given } : given;
    save(attempt);
    show({ ...EMPTY_ATTEMPT_STATE, attempt });
    keepTicking();
  }

  function finish(clientSessionId: string): boolean {
    if (isDisposed || state.attempt?.clientSessionId !== clientSessionId) return false;
    generation += 1;
    recoveredAt = null;
    clearTimers();
    save(null);
    show(EMPTY_ATTEMPT_STATE);
    return true;
  }

  return {
    begin(attempt, { awaitAck = false, recovered = false } = {}) {
      const isHeld = state.attempt?.clientSessionId === attempt.clientSessionId;
      recoveredAt = recovered ? now() : null;
      start(isHeld && state.attempt ? state.attempt : attempt);
      if (!awaitAck) void poll();
    },

    queued(clientSessionId, sessionId, attempt) {
      if (isDisposed) return;
      if (!state.attempt && attempt?.clientSessionId === clientSessionId) {
        start({ ...attempt, sessionId });
      }
      if (state.attempt?.clientSessionId !== clientSessionId) return;
      isStopped = false;
      // One that had waited on the device was sent only now, and its wait begins.
      const known = { ...state.attempt, ...attempt, sessionId };
      save(known);
      show({ attempt: known, stage: "queued", deferred: null });
      keepTicking();
      if (pollTimer === null && !state.checking) pollLater();
    },

    transportInterrupted() {
      if (state.attempt) show({ connectionLost: true });
    },

    pause() {
      if (!state.attempt) return;
      isStopped = true;
      clearTimers();
      show({ deferred: state.deferred ?? "network" });
    },

    finish,

    check: () => void poll(),

    dispose() {
      isDisposed = true;
      generation += 1;
      clearTimers();
    },
  };
}

import { notifyPracticeSaved } from "../../core/api/cache";
import { settleInSession } from "../../core/session/hold-session";
import { createStore } from "../../core/store";
import type { OfflineTakeEvent } from "../offline/offline-takes";
import type { AttemptMonitor } from "../poll/attempt-monitor";
import type { CoachAttempt } from "../poll/coach-attempt";
import { disturbWait } from "../poll/watched-wait";
import { type FailedTake, type OutgoingTake, sendTake, type TakeOutcome } from "./send-take";
import { type MonitorStep, TAKE_FAILURES } from "./take-failure";

export interface TakeSenderOptions {
  accessToken: string;
  /** Is told all that happens to a take; the screen only shows it. */
  monitor?: Omit<AttemptMonitor, "dispose"> & { attempt?: CoachAttempt | null };
  /** Where a trainer departs from the step that `TAKE_FAILURES` names. */
  monitorStep?(failed: FailedTake): MonitorStep | undefined;
  /**
   * The take that the screen waits for was parked, and has now been sent. With `refused` the coach
   * didn't take it: show that as if it had come at once.
   */
  onParkedEnd(refused: FailedTake | null, attempt: CoachAttempt): void;
  /** It met a limit, and waits on: `savedTakeNotice` says something else now. */
  onParkedHeld?(attempt: CoachAttempt): void;
}

export interface ScreenTake extends OutgoingTake {
  /** The monitor leaves the server alone until the take is queued. */
  awaitAck?: boolean;
  /** The coach has the take. Called also when the screen has moved on. */
  onArrived?(): void;
}

export interface TakeSenderState {
  /** The take that waits on the device for a better connection. */
  savedOffline: string | null;
  /** The take is on its way and nowhere on the device: promise no later analysis, say `UNKEPT_TAKE_NOTICE`. */
  isUnkept: boolean;
}

/** `isPolled`: the monitor had let go of the take, as it does when its look was faster than the answer. */
export type SentTake = TakeOutcome & { isPolled?: boolean };

export const UNKEPT_TAKE_NOTICE = "Запись ещё отправляется. Если связь прервётся, она пропадёт.";

const NO_TAKE: TakeSenderState = { savedOffline: null, isUnkept: false };

/** Sends the takes of one screen, of which only the last is shown; `useTakeSender` ties it to one. */
export function createTakeSender(options: () => TakeSenderOptions) {
  const state = createStore(NO_TAKE);
  const show = (change: Partial<TakeSenderState>) => state.set({ ...state.get(), ...change });

  /** Whoever waited looks whether the take is still this one, and shows nothing if not. */
  let current: { take: ScreenTake } | null = null;

  /** Null when it is no longer the screen's business: another take, `forget`, another account. */
  async function send(take: ScreenTake): Promise<SentTake | null> {
    const turn = { take };
    current = turn;
    const isAwaited = () => current === turn;
    const { accessToken, monitor } = options();
    state.set({ ...NO_TAKE, isUnkept: true });
    monitor?.begin(take.attempt, { awaitAck: take.awaitAck });

    const onKept = () => isAwaited() && show({ isUnkept: false });
    const sent = await settleInSession(accessToken, () =>
      sendTake(accessToken, take, { isAwaited, onKept }),
    );
    if (sent?.stage !== "ready") return null;
    const outcome = sent.data;
    if (outcome.kind !== "failed") take.onArrived?.();
    if (!isAwaited()) {
      // Its speaker has left, and what they look at now shows their figures.
      if (outcome.kind === "ready") notifyPracticeSaved();
      return null;
    }

    if (outcome.kind === "failed") {
      void outcome.saved.then((isSaved) => {
        const savedOffline = isSaved ? take.attempt.clientSessionId : null;
        if (isAwaited()) show({ isUnkept: false, savedOffline });
      });
    } else {
      show({ isUnkept: false });
    }
    return tellMonitor(outcome, take.attempt);
  }

  function tellMonitor(outcome: TakeOutcome, attempt: CoachAttempt): SentTake {
    const { monitor, monitorStep } = options();
    if (!monitor) return outcome;
    const { clientSessionId } = attempt;
    if (outcome.kind === "ready") return { ...outcome, isPolled: !monitor.finish(clientSessionId) };
    if (outcome.kind === "queued") {
      monitor.queued(clientSessionId, outcome.sessionId, attempt);
      return outcome;
    }
    disturbWait();
    const steps: Record<MonitorStep, () => void> = {
      interrupted: monitor.transportInterrupted,
      check: monitor.check,
      pause: monitor.pause,
      finish: () => monitor.finish(clientSessionId),
    };
    steps[monitorStep?.(outcome) ?? TAKE_FAILURES[outcome.failure].monitor]();
    return outcome;
  }

  /** The take is off the screen. It is still sent, or parked. */
  function forget() {
    current = null;
    state.set(NO_TAKE);
  }

  function hearQueue(event: OfflineTakeEvent) {
    const { monitor, onParkedEnd } = options();
    // A take of an earlier page is known to the monitor alone.
    const attempt = current?.take.attempt ?? monitor?.attempt;
    const { clientSessionId } = event.take;
    if (clientSessionId !== attempt?.clientSessionId) return;

    if (event.type === "held") {
      show({ savedOffline: clientSessionId });
      return options().onParkedHeld?.(attempt);
    }
    show({ savedOffline: null });
    if (event.type === "dropped") {
      const kept = Promise.resolve(false);
      const { failure, error } = event;
      const refused: FailedTake = { kind: "failed", failure, error, kept, saved: kept };
      tellMonitor(refused, attempt);
      return onParkedEnd(refused, attempt);
    }
    // It may have stopped asking while nothing could be sent.
    const sent = { ...attempt, ...event.take.recovery };
    if (event.sessionId) monitor?.queued(clientSessionId, event.sessionId, sent);
    monitor?.check();
    onParkedEnd(null, attempt);
  }

  return { state, send, forget, hearQueue, hasTake: () => current !== null };
}

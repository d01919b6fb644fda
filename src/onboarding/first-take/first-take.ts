import { askAiConsent } from "../../api/coach/ai-consent";
import type { CoachAnalysis } from "../../api/schemas/coach-analysis";
import type { AudioFeatures } from "../../api/schemas/speech-metrics";
import { SELF_INTRO_SCENARIO_ID } from "../../api/trainers/trainer-constants";
import { isApiError } from "../../core/api/errors";
import { hapticNotify } from "../../core/bridge/haptics";
import { createStore } from "../../core/store";
import { randomUuid } from "../../core/util/random-uuid";
import { missAdvice } from "../../results/views/coach/miss";
import { readAudioBase64 } from "../../voice/mic/audio";
import type { MeasuredTake } from "../../voice/mic/use-measured-recorder";
import { dropQueuedTake, savedTakeNotice } from "../../voice/offline/offline-takes";
import type { AttemptMonitor } from "../../voice/poll/attempt-monitor";
import type { CoachAttempt } from "../../voice/poll/coach-attempt";
import { isBrowserOnline } from "../../voice/poll/wait-model";
import {
  type FirstRunChain,
  firstRunPhraseTextRequest,
  firstRunPhraseVoiceRequest,
} from "../../voice/send/self-intro-requests";
import type { FailedTake } from "../../voice/send/send-take";
import { isNotHeard } from "../../voice/send/take-failure";
import type { ScreenTake, SentTake } from "../../voice/send/take-sender";

export interface FirstTakeResult {
  sessionId: string;
  analysis: CoachAnalysis;
  transcript: string;
}

export interface FirstTakeFailure {
  /** Empty when the consent was declined. */
  message: string;
  canResend: boolean;
  /** Another take would fare no better. */
  isOver?: true;
  /** The recording waits on the device. */
  saved?: true;
  declined?: true;
  /** There was no speech in the recording. */
  notHeard?: true;
}

const REFUSALS = [
  "COACH_FIRST_RUN_NOT_ALLOWED",
  "COACH_FIRST_RUN_ATTEMPT_USED",
  "COACH_FIRST_RUN_EXPIRED",
] as const;
export type FirstRunRefusal = (typeof REFUSALS)[number];

type TakeName = Pick<CoachAttempt, "clientSessionId" | "mode">;

export interface FirstTakeSending {
  accessToken: string;
  chain?: FirstRunChain | null;
  retryDelaysMs?: readonly number[];
  /** A take is complete, and about to be sent. */
  onRecorded(take: TakeName): void;
  onReady(result: FirstTakeResult): void;
  /** A recording was parked on the device. */
  onQueued?(): void;
  /** Without it, a refused attempt is a failure like any other. */
  onRefused?(code: FirstRunRefusal): void;
}

interface Services {
  monitor: Pick<AttemptMonitor, "begin" | "finish">;
  sender: { send(take: ScreenTake): Promise<SentTake | null>; forget(): void };
}

interface FirstTakeState {
  /** The last take was typed. */
  isWritten: boolean;
  isWaiting: boolean;
  failure: FirstTakeFailure | null;
  /** What was measured in the last take, if it was spoken. */
  features?: AudioFeatures;
  /** Its speaker is asked whether it may be sent. */
  isAsked: boolean;
  /** When the take was complete, or was to be sent again. */
  waitStartedAt: number | null;
}

/** Held for a resend. */
interface PendingFirstTake extends TakeName {
  request: ScreenTake["request"];
  /** The coach has a failed session of it, which must not be taken for the end of the resend. */
  hasFailedThere?: true;
}

const LIMIT = "Бесплатные разборы сейчас закончились. Продолжим без разбора.";

const SPOKEN = {
  limit: LIMIT,
  offline: "Связь прервалась. Разбор ещё может прийти — или отправьте запись ещё раз.",
  silent: "Сервер не ответил. Разбор ещё может прийти — или отправьте запись ещё раз.",
  refused: "Не получилось отправить запись. Попробуйте ещё раз.",
  dropped: "Не получилось отправить запись. Запишите ещё раз.",
  failed: "Разбор не получился. Отправьте запись ещё раз.",
  lost: "Разбор прошёл, но результат не сохранился. Запишите фразу ещё раз.",
};

const WRITTEN: typeof SPOKEN = {
  limit: LIMIT,
  offline: "Связь прервалась. Разбор ещё может прийти — или отправьте текст ещё раз.",
  silent: "Сервер не ответил. Разбор ещё может прийти — или отправьте текст ещё раз.",
  refused: "Не получилось отправить текст. Попробуйте ещё раз.",
  dropped: "Не получилось отправить текст. Напишите ещё раз.",
  failed: "Разбор не получился. Отправьте текст ещё раз.",
  lost: "Разбор прошёл, но результат не сохранился. Напишите фразу ещё раз.",
};

const RETRY_DELAYS_MS = [2000, 5000, 10_000];

const attemptOf = ({ clientSessionId, mode }: TakeName, startedAt: number): CoachAttempt => ({
  clientSessionId,
  mode,
  scenarioId: SELF_INTRO_SCENARIO_ID,
  startedAt,
});

/** A first-run take from the moment it is complete until its analysis is there. */
export function createFirstTake(options: () => FirstTakeSending, services: () => Services) {
  const state = createStore<FirstTakeState>({
    isWritten: false,
    isWaiting: false,
    failure: null,
    isAsked: false,
    waitStartedAt: null,
  });
  const show = (change: Partial<FirstTakeState>) => state.set({ ...state.get(), ...change });

  const messages = () => (state.get().isWritten ? WRITTEN : SPOKEN);

  let pending: PendingFirstTake | null = null;
  /** The take that the screen waits for; it may be one of an earlier page. */
  let awaitedId: string | null = null;
  /** Raised with every send and every end: answers of an earlier turn are dropped. */
  let turn = 0;

  function letGo() {
    turn += 1;
    services().sender.forget();
  }

  function sendVoice({ blob, format, seconds, ...measured }: MeasuredTake) {
    const features = measured.features ?? undefined;
    const clientSessionId = randomUuid();
    const { chain } = options();
    const request = async () =>
      firstRunPhraseVoiceRequest({
        clientSessionId,
        audioBase64: await readAudioBase64(blob),
        audioFormat: format,
        audioDurationSec: seconds,
        audioFeatures: features,
        chain,
      });
    begin({ clientSessionId, mode: "voice", request }, features);
  }

  function sendText(text: string) {
    if (state.get().isWaiting) return;
    const clientSessionId = randomUuid();
    const body = firstRunPhraseTextRequest({ clientSessionId, text, chain: options().chain });
    begin({ clientSessionId, mode: "text", request: () => body });
  }

  function begin(take: PendingFirstTake, features?: AudioFeatures) {
    pending = take;
    show({ features, isWritten: take.mode === "text" });
    options().onRecorded({ clientSessionId: take.clientSessionId, mode: take.mode });
    void send();
  }

  async function send() {
    const take = pending;
    if (!take) return;
    letGo();
    const ticket = turn;
    awaitedId = take.clientSessionId;
    show({ isWaiting: true, failure: null, isAsked: true, waitStartedAt: Date.now() });

    const { accessToken, retryDelaysMs = RETRY_DELAYS_MS } = options();
    // The sending puts the same question, once the recording lies on the device. This only hears when it ends.
    void askAiConsent(accessToken).then(() => ticket === turn && show({ isAsked: false }));

    const outcome = await services().sender.send({
      attempt: attemptOf(take, Date.now()),
      request: take.request,
      awaitAck: take.hasFailedThere,
      retryDelaysMs,
    });
    if (!outcome || ticket !== turn) return;
    if (outcome.kind === "ready" && !outcome.isPolled) ready(outcome.answer);
    if (outcome.kind !== "failed") return;
    if (outcome.failure === "coach_failed") take.hasFailedThere = true;
    const isSaved = await outcome.saved;
    if (ticket === turn) fail(outcome, isSaved);
  }

  function decline() {
    show({ isWaiting: false, failure: { message: "", canResend: true, declined: true } });
  }

  function fail({ failure, error }: FailedTake, isSaved: boolean, refused = messages().refused) {
    if (failure === "declined") return decline();
    if (failure === "exists") return;

    const { onRefused, onQueued } = options();
    const refusal = REFUSALS.find((code) =>
      [403, 409].some((status) => isApiError(error, { status, code })),
    );
    if (refusal && onRefused) {
      pending = null;
      show({ isWaiting: false });
      return onRefused(refusal);
    }

    if (isNotHeard(error)) return notHeard();
    hapticNotify("error");
    if (isSaved) {
      onQueued?.();
      return show({
        failure: { message: savedTakeNotice(awaitedId), canResend: true, saved: true },
      });
    }
    if (failure === "limit") pending = null;
    const { limit, offline, silent } = messages();
    const unanswered = isBrowserOnline() ? silent : offline;
    const message = {
      limit,
      no_answer: unanswered,
      server_trouble: unanswered,
      coach_failed: unanswered,
      signed_out: messages().refused,
      refused,
      unreadable: messages().refused,
    }[failure];
    const canResend = pending !== null;
    show({ failure: { message, canResend, ...(failure === "limit" && { isOver: true }) } });
  }

  function notHeard() {
    hapticNotify("warning");
    pending = null;
    const { doIt } = missAdvice("not-heard", "speech-analysis");
    show({ failure: { message: doIt ?? "", canResend: false, notHeard: true } });
  }

  function ready(take: Omit<FirstTakeResult, "transcript"> & { transcript?: string | null }) {
    letGo();
    pending = awaitedId = null;
    show({ isWaiting: false, failure: null });
    hapticNotify("success");
    const { sessionId, analysis, transcript } = take;
    options().onReady({ sessionId, analysis, transcript: transcript ?? "" });
  }

  /** Nothing more will come of the take, and there is none to send again. */
  function giveUp(message: string) {
    letGo();
    pending = null;
    show({ failure: { message, canResend: false } });
  }

  function abandon({ dropQueued = false } = {}) {
    letGo();
    if (awaitedId) services().monitor.finish(awaitedId);
    if (awaitedId && dropQueued) dropQueuedTake(options().accessToken, awaitedId).catch(() => {});
    pending = awaitedId = null;
    show({ isWaiting: false, failure: null });
  }

  return {
    state,
    sendVoice,
    sendText,
    resend: () => void send(),
    abandon,
    ready,
    letGo,
    clearFailure: () => show({ failure: null }),

    /** Waits for a take that an earlier page has sent. */
    follow({ at, ...take }: TakeName & { at: number }) {
      letGo();
      pending = null;
      awaitedId = take.clientSessionId;
      const isWritten = take.mode === "text";
      const waitStartedAt = Math.min(at, Date.now());
      show({ isWaiting: true, isWritten, failure: null, isAsked: false, waitStartedAt });
      services().monitor.begin(attemptOf(take, at), { recovered: true });
    },

    analysisFailed() {
      letGo();
      if (state.get().features?.reliability === "insufficient_signal") return notHeard();
      if (pending) pending.hasFailedThere = true;
      show({ failure: { message: messages().failed, canResend: pending !== null } });
    },

    analysisLost: () => giveUp(messages().lost),

    /** Neither the coach nor the device has the take that is waited for. */
    neverArrived() {
      if (state.get().isWaiting) giveUp(messages().dropped);
    },

    /** What waits on the device has met a limit. */
    parkedHeld(clientSessionId: string) {
      const { failure } = state.get();
      if (clientSessionId !== awaitedId || !failure?.saved) return;
      show({ failure: { ...failure, message: savedTakeNotice(clientSessionId) } });
    },

    /** What waited on the device was sent, or refused. */
    parkedEnd(clientSessionId: string, refused: FailedTake | null) {
      if (clientSessionId !== awaitedId) return;
      turn += 1;
      if (refused) fail(refused, false, messages().dropped);
      else show({ isWaiting: true, failure: null });
    },
  };
}

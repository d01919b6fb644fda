/*
 * Runs a timed talk with the mentor and keeps what a screen can show of it in one store. After
 * start, a hold records a take or sendText picks up the written line; both go through sendTurn to
 * takeTurn, which sends the line, adds it and the reply to the messages and plays the reply. What
 * orders these steps lives in the closure: the running turn, the hold, the playback, the deadline
 * and an end that waits. The clocks run from a successful start until there is a result, the
 * session is lost or the talk is closed.
 */
import { MENTOR_LINE_MIN } from "../../../api/text-limits";
import { MENTOR_TALK_MAX_SEC } from "../../../api/trainers/trainer-constants";
import { isAiConsentDeclined, isNetworkFailure } from "../../../core/api/errors";
import { hapticImpact, hapticNotify, hapticSelection } from "../../../core/bridge/haptics";
import { hapticsMicGuardEnabled } from "../../../core/bridge/mic-busy";
import { StaleSessionError } from "../../../core/session/scope";
import { createStore } from "../../../core/store";
import { errorCodeOf } from "../../../core/util/error-fields";
import { lookupTable } from "../../../core/util/lookup-table";
import { randomUuid } from "../../../core/util/random-uuid";
import { playGoodSound } from "../../../ui/sound/cues";
import { readTrainerPrefs } from "../../../ui/state/trainers/trainer-prefs";
import { readAudioBase64 } from "../../../voice/mic/audio";
import {
  ackMentorOperation,
  endMentorSession,
  type MentorEndReason,
  type MentorSessionResult,
  type MentorStart,
  type MentorTurnRequest,
  mentorOperationNotice,
  pingMentorActivity,
  sendMentorTurn,
  startMentorSession,
} from "../mentor-api";
import type { MentorMessage } from "./last-exchange";
import type { RunningTake, TalkVoice } from "./voice";

/** Whose turn it is. */
type MentorConversationStatus = "idle" | "listening" | "thinking" | "speaking";

export interface ConversationState {
  /** Null until the conversation has begun, and once there is a result. */
  sessionId: string | null;
  /** From the first press until there is a result, a failed start included. */
  isActive: boolean;
  status: MentorConversationStatus;
  remainingSec: number;
  maxSec: number;
  isSoftEnding: boolean;
  messages: readonly MentorMessage[];
  notice: string | null;
  isStarting: boolean;
  /**
   * True while the end request is on its way, not while an end still waits for a turn.
   */
  isEnding: boolean;
  isRecording: boolean;
  /** Writing takes the place of speaking. */
  isTextFallback: boolean;
  fallbackText: string;
  /** The turn that can be sent again. */
  retryTurn: MentorTurnRequest | null;
  result: MentorSessionResult | null;
}

const AT_FIRST: ConversationState = {
  sessionId: null,
  isActive: false,
  status: "idle",
  remainingSec: MENTOR_TALK_MAX_SEC,
  maxSec: MENTOR_TALK_MAX_SEC,
  isSoftEnding: false,
  messages: [],
  notice: null,
  isStarting: false,
  isEnding: false,
  isRecording: false,
  isTextFallback: false,
  fallbackText: "",
  retryTurn: null,
  result: null,
};

const SMALLEST_TAKE_BYTES = 64;
/** Nobody says a word in less: the button was only touched. */
const SHORTEST_TAKE_SEC = 0.4;
const PING_MS = 15_000;

const NOTICES = {
  startFailed: "Не удалось подтвердить начало диалога. Повтор проверит эту же попытку.",
  endFailed: "Не удалось получить итог диалога. Повторная проверка не создаёт новую попытку.",
  sessionLost: "Разговор с наставником прервался. Начните заново.",
  endWaits: "Дождёмся ответа на последнюю реплику и завершим диалог.",
  noLine: "Нет связи с наставником. Реплика сохранена — повторите ход чуть позже.",
  noMicrophone: "Микрофон недоступен. Напишите реплику ниже — наставник ответит текстом.",
  tooShort: "Слишком короткая запись — зажмите ещё раз.",
  noFormat: "Не удалось определить формат записи. Зажмите ещё раз.",
  fewWords: "Напишите хотя бы несколько слов.",
};

interface TurnFailure {
  notice: string;
  /**
   * The same turn, with its turnId, is then kept in retryTurn; otherwise an older one is dropped.
   */
  canRetry: boolean;
  textFallback: boolean;
}

const SESSION_LOST = "MENTOR_SESSION_NOT_FOUND";
const TURN_FAILURES = lookupTable<TurnFailure>({
  COACH_TIMEOUT: { notice: NOTICES.noLine, canRetry: true, textFallback: false },
  MENTOR_TURN_EMPTY: {
    notice: "Не распознали речь. Повторите ход или напишите текстом ниже.",
    canRetry: false,
    textFallback: true,
  },
  MENTOR_TURN_FAILED: {
    notice: "Наставник временно не ответил. Повторите ход или напишите текстом.",
    canRetry: true,
    textFallback: false,
  },
});

/**
 * A code without an entry can be retried; only the wording depends on whether the line was written
 * or spoken.
 */
const turnFailureOf = (code: unknown, written: boolean): TurnFailure =>
  TURN_FAILURES[String(code)] ?? {
    notice: written
      ? "Текст не принят. Попробуйте ещё раз или повторите ход."
      : "Ход не принят. Можно повторить или написать текстом ниже.",
    canRetry: true,
    textFallback: false,
  };

/** From the press on the talk button until its take is there. */
interface Hold {
  take: RunningTake | null;
  isReleased: boolean;
  /** Its take is not sent. */
  isCancelled: boolean;
}

/**
 * Three minutes with the mentor. One start, one turn and one end can be on their way at a time; an end
 * that is asked for during a turn waits until the turn was answered and its reply was heard.
 */
export function createConversation({
  token,
  scenario,
  userGoal,
  voice,
  onFinished = () => {},
}: {
  token: string;
  /** What is chosen when the conversation begins. */
  scenario: () => { id: string; title: string };
  userGoal?: string;
  voice: TalkVoice;
  onFinished?: (result: MentorSessionResult) => void;
}) {
  const state = createStore(AT_FIRST);
  // Reads the state anew at each call, so steps that overlap in time don't undo each other's
  // fields.
  const show = (change: Partial<ConversationState>) => state.set({ ...state.get(), ...change });

  let isOpen = true;
  // Kept after a failed start, so that the next press sends the same clientSessionId and scenario;
  // startOver clears it.
  let startRequest: MentorStart | null = null;
  // Settles when the reply was heard or called off, not as soon as the answer arrives.
  let turnUnderWay: Promise<void> | null = null;
  let isEndUnderWay = false;
  let isPingUnderWay = false;
  // The reason of an end asked for during a turn; sendTurn takes it up when the turn is over.
  let pendingEnd: MentorEndReason | null = null;
  // Kept when an end fails: if "timer" came first, a later press still sends "timer".
  let firstEndReason: MentorEndReason | null = null;
  // Clock time in milliseconds. The seconds left are worked out from it at each tick, so late or
  // skipped ticks don't stretch the talk.
  let deadline = 0;
  let clocks: ReturnType<typeof setInterval>[] = [];
  let hold: Hold | null = null;
  let playback: AbortController | null = null;

  /** The screen is closed or the account has changed, so no failure is shown. */
  const isGone = (error?: unknown) => !isOpen || error instanceof StaleSessionError;

  // A declined AI consent shows nothing here; otherwise a notice found for the error's code goes
  // before the caller's own.
  function fail(error: unknown, notice: string) {
    if (isAiConsentDeclined(error)) return;
    show({ notice: mentorOperationNotice(String(errorCodeOf(error))) ?? notice });
    hapticNotify("error");
  }

  async function start(): Promise<void> {
    if (state.get().isStarting || state.get().sessionId) return;
    show({
      isStarting: true,
      isActive: true,
      notice: null,
      isTextFallback: false,
      fallbackText: "",
      retryTurn: null,
    });
    hapticImpact("medium");
    // Has to come before the first await, while the code still runs inside the press.
    voice.wake();
    const { id: scenarioId, title: scenarioTitle } = scenario();
    startRequest ??= { clientSessionId: randomUuid(), scenarioId, scenarioTitle, userGoal };

    try {
      const { sessionId, remainingSec, maxSec, greeting } = await startMentorSession(
        token,
        startRequest,
      );
      if (isGone()) return;
      show({ sessionId, remainingSec, maxSec, messages: [], result: null, isStarting: false });
      deadline = Date.now() + remainingSec * 1000;
      clocks = [setInterval(tick, 1000), setInterval(ping, PING_MS)];
      // Not awaited: a hold can already begin while the greeting plays, and cuts it short.
      void say(greeting.text, greeting.audioBase64);
    } catch (error) {
      if (isGone(error)) return;
      voice.close();
      show({ isStarting: false });
      fail(error, NOTICES.startFailed);
    }
  }

  /** A line of the mentor, until it was heard. */
  async function say(text: string, audio?: string | null): Promise<void> {
    const message = { id: randomUuid(), role: "assistant", text, textOnly: !audio } as const;
    show({ messages: [...state.get().messages, message] });
    // Without audio or on a hidden page the line is only shown and the promise settles at once, so
    // a turn waiting for it is over too.
    if (!audio || document.hidden) return show({ status: "idle" });

    stopSaying();
    const own = new AbortController();
    playback = own;
    show({ status: "speaking" });
    // Without sound, the text is there to be read.
    await voice.play(audio, own.signal).catch(() => {});
    // A later line has taken over the playback and the status; this one must leave both alone.
    if (playback !== own) return;
    playback = null;
    // startHold aborts the playback and then sets "listening", which must not be overwritten here.
    if (state.get().status === "speaking") show({ status: "idle" });
  }

  // The controller stays in playback after the abort; say clears it once voice.play has settled.
  const stopSaying = () => playback?.abort();

  function interrupt() {
    hapticImpact("light");
    stopSaying();
  }

  async function startHold(): Promise<void> {
    const { sessionId, isRecording, isEnding, remainingSec } = state.get();
    // A running turn is no obstacle, since a press during the reply is meant to interrupt it. A
    // waiting end is one: no further line may be recorded.
    if (!sessionId || isRecording || isEnding || remainingSec <= 0 || pendingEnd) return;
    stopSaying();
    const own: Hold = { take: null, isReleased: false, isCancelled: false };
    hold = own;
    show({ status: "listening", isRecording: true });
    // With the guard on, the pulses come before the microphone is asked for and after the take has
    // ended, not while it records.
    const isQuiet = hapticsMicGuardEnabled();
    if (isQuiet) hapticImpact("light");

    try {
      // Gives null if the button was let go or the talk was closed before the microphone was open.
      own.take = await voice.record(() => !own.isReleased && isOpen);
      if (own.take) {
        if (!isQuiet) hapticImpact("light");
        const recording = await own.take.ended;
        // After cancelHold the state is already reset and a newer hold may be running, so the take
        // is dropped.
        if (own.isCancelled || isGone()) return;
        // Cleared before sending, so that a failure further down finds another hold than its own
        // and isn't shown as a missing microphone.
        hold = null;
        if (isQuiet) hapticSelection();
        show({ isRecording: false });
        await sendTake(recording);
      } else if (hold === own) {
        // Reached after an early release, unless a newer hold has taken over the state.
        hold = null;
        show({ isRecording: false, status: "idle" });
      }
    } catch {
      if (own.isCancelled || hold !== own || isGone()) return;
      hold = null;
      show({
        isRecording: false,
        status: "idle",
        isTextFallback: true,
        notice: NOTICES.noMicrophone,
      });
      hapticNotify("error");
    }
  }

  // Only marks the hold and stops the take; startHold, which waits for its end, does the sending.
  function releaseHold() {
    if (!hold || hold.isReleased) return;
    hold.isReleased = true;
    // The microphone isn't open yet: isReleased makes record return null, and startHold then sets
    // the status to idle.
    if (!hold.take) return show({ isRecording: false });
    hold.take.stop();
    if (!hapticsMicGuardEnabled()) hapticSelection();
  }

  function cancelHold() {
    if (!hold) return;
    hold.isReleased = true;
    hold.isCancelled = true;
    hold.take?.stop();
    hold = null;
    show({ isRecording: false, status: "idle" });
  }

  async function sendTake({ blob, format, seconds }: Awaited<RunningTake["ended"]>) {
    // A take of 0.3 s is too short however many bytes it has, while exactly 64 bytes and 0.4 s
    // pass. This is told before a missing format, as an empty take may lack both.
    const isTooShort = blob.size < SMALLEST_TAKE_BYTES || seconds < SHORTEST_TAKE_SEC;
    if (isTooShort || !format) {
      return show({ status: "idle", notice: isTooShort ? NOTICES.tooShort : NOTICES.noFormat });
    }
    // The turn that was interrupted by this one may not know it yet.
    await turnUnderWay;
    // Passed as a promise, so that the turn counts as running and "thinking" is shown while the
    // audio is still being read.
    await sendTurn(
      readAudioBase64(blob).then((audioBase64) => ({
        turnId: randomUuid(),
        audioBase64,
        audioFormat: format,
        audioDurationSec: seconds,
        bargedIn: true,
      })),
    );
  }

  async function sendText(): Promise<void> {
    const text = state.get().fallbackText.trim();
    if (text.length < MENTOR_LINE_MIN) return show({ notice: NOTICES.fewWords });
    // A turn lasts until its reply was heard: the written line interrupts it, as a spoken one does.
    stopSaying();
    await turnUnderWay;
    // Asked before the draft is cleared: if an end began during the wait, the written text is
    // kept.
    if (!maySend()) return;
    show({ fallbackText: "" });
    await sendTurn({ turnId: randomUuid(), text, bargedIn: false });
  }

  async function retry(): Promise<void> {
    const { retryTurn } = state.get();
    // The audio was already read when the turn was stored, so a repeat needs no new recording.
    if (retryTurn) await sendTurn(retryTurn);
  }

  const maySend = () => {
    const { sessionId, isEnding } = state.get();
    return sessionId !== null && !isEnding && !turnUnderWay && !isEndUnderWay && isOpen;
  };

  async function sendTurn(turn: MentorTurnRequest | Promise<MentorTurnRequest>): Promise<void> {
    const { sessionId } = state.get();
    if (!sessionId || !maySend()) return;
    // Nothing is awaited between maySend and this line, so two callers can't both pass the check.
    turnUnderWay = takeTurn(sessionId, turn);
    await turnUnderWay;
    // This await was placed before those of sendTake and sendText on the same promise. When they
    // go on, the turn is cleared and a waiting end has already begun, which makes maySend refuse
    // them.
    turnUnderWay = null;
    const reason = pendingEnd;
    pendingEnd = null;
    if (reason) await end(reason);
  }

  async function takeTurn(
    sessionId: string,
    coming: MentorTurnRequest | Promise<MentorTurnRequest>,
  ): Promise<void> {
    show({ status: "thinking", notice: null });
    const turn = await Promise.resolve(coming).catch(() => null);
    // The audio couldn't be read, so there is no turn to keep for a retry.
    if (!turn) return show({ status: "idle", notice: NOTICES.noFormat });
    const written = "text" in turn ? turn.text.trim() : undefined;
    try {
      const answer = await sendMentorTurn(token, sessionId, turn);
      if (isGone()) return;
      const { messages, remainingSec: before } = state.get();
      // An answer may leave out the time; the seconds shown so far are then used.
      const { remainingSec = before, softEnding, operationId, reply } = answer;
      // A transcript of nothing but blanks still gets a visible line.
      const text = written ?? (answer.transcript.trim() || "…");
      show({
        retryTurn: null,
        remainingSec: Math.max(0, Math.ceil(remainingSec)),
        isSoftEnding: softEnding,
        messages: [...messages, { id: randomUuid(), role: "user", text, textOnly: false }],
      });
      // With 42.4 in the answer, 43 is shown and the deadline lies 42,400 ms ahead. Without a time
      // it stays put: setting it from the rounded seconds would add time.
      if (answer.remainingSec !== undefined) deadline = Date.now() + remainingSec * 1000;
      if (operationId && !document.hidden) {
        ackMentorOperation(token, sessionId, operationId).catch(() => {});
      }
      await say(reply.text, reply.audioBase64);
      // This turn still counts as running, so end only notes the reason, and sendTurn ends the
      // talk after the return.
      if (!isGone() && remainingSec <= 0) await end("timer");
    } catch (error) {
      if (isGone(error)) return;
      const code = errorCodeOf(error);
      if (code === "MENTOR_SESSION_EXPIRED") return end("timer");
      if (code === SESSION_LOST) return startOver();
      // A lost connection is treated like COACH_TIMEOUT, so the turn can be sent again.
      const { notice, canRetry, textFallback } = turnFailureOf(
        isNetworkFailure(error) ? "COACH_TIMEOUT" : code,
        written !== undefined,
      );
      // Once writing is offered, a later failed turn doesn't take it away.
      const { isTextFallback } = state.get();
      show({
        retryTurn: canRetry ? turn : null,
        isTextFallback: isTextFallback || textFallback,
        status: "idle",
      });
      fail(error, notice);
    }
  }

  async function end(reason: MentorEndReason): Promise<void> {
    const { sessionId } = state.get();
    if (!sessionId || isEndUnderWay || !isOpen) return;
    // Comes before the check for a turn, so that a take still being recorded isn't sent after the
    // end was asked for.
    cancelHold();
    if (turnUnderWay) {
      // The first reason counts. Cutting off a reply that is playing lets the turn finish, and
      // sendTurn then calls end again with this reason.
      pendingEnd ??= reason;
      stopSaying();
      return show({ notice: NOTICES.endWaits });
    }

    isEndUnderWay = true;
    firstEndReason ??= reason;
    stopSaying();
    show({ isEnding: true, status: "thinking" });
    try {
      const result = await endMentorSession(token, sessionId, { reason: firstEndReason });
      if (isGone()) return;
      // Not stopped earlier: if the end fails, the session is still there and pings must go on.
      stopClocks();
      voice.close();
      show({ sessionId: null, result, isActive: false, notice: null });
      onFinished(result);
      playGoodSound(readTrainerPrefs().soundEnabled);
      hapticNotify("success");
    } catch (error) {
      if (isGone(error)) return;
      if (errorCodeOf(error) === SESSION_LOST) startOver();
      else fail(error, NOTICES.endFailed);
    } finally {
      isEndUnderWay = false;
      if (isOpen) show({ isEnding: false, status: "idle" });
    }
  }

  /** The service doesn't know the conversation any more: the next press begins another one. */
  function startOver() {
    // Comes first because cancelHold writes to the state, which is then reset as a whole.
    quieten();
    stopClocks();
    startRequest = null;
    firstEndReason = null;
    show({ ...AT_FIRST, notice: NOTICES.sessionLost });
    hapticNotify("error");
  }

  function tick() {
    const before = state.get().remainingSec;
    // With 2,300 ms left this gives 3; at the deadline or after it, 0.
    const remainingSec = Math.max(0, Math.ceil((deadline - Date.now()) / 1000));
    // A 0 that takeTurn has already shown stops here too, as that turn asks for the end itself.
    if (remainingSec === before) return;
    show({ remainingSec });
    // Once: an end that failed is tried again by a press.
    if (remainingSec === 0) void end("timer");
  }

  async function ping(): Promise<void> {
    const { sessionId } = state.get();
    // A ping may take longer than PING_MS; further ones are skipped until it has settled.
    if (!sessionId || document.hidden || isPingUnderWay) return;
    isPingUnderWay = true;
    await pingMentorActivity(token, sessionId).catch(() => {});
    isPingUnderWay = false;
  }

  function stopClocks() {
    for (const clock of clocks) clearInterval(clock);
    clocks = [];
  }

  // Leaves the session and the clocks alone, so leavePage can use it while the talk goes on.
  function quieten() {
    cancelHold();
    stopSaying();
    voice.close();
    voice.releaseMicrophone();
  }

  return {
    state,
    start,
    startHold,
    releaseHold,
    cancelHold,
    interrupt,
    sendText,
    retry,
    end,
    write: (fallbackText: string) => show({ fallbackText }),

    /** The page is hidden: nothing is heard or said, and the conversation goes on. */
    leavePage() {
      quieten();
      const { sessionId } = state.get();
      // Sent directly, as ping does nothing while the page is hidden.
      if (sessionId) pingMentorActivity(token, sessionId).catch(() => {});
    },

    /** Call it when the screen opens. What it returns closes the talk with it; the service is told nothing. */
    open() {
      isOpen = true;
      return close;
    },
  };

  function close() {
    quieten();
    stopClocks();
    isOpen = false;
  }
}

export type Conversation = ReturnType<typeof createConversation>;

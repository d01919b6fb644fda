/*
 * Holds the state of the two-attempt minute as a plain value and moves it on with a pure reducer,
 * next to the texts for what can go wrong. openMinute gives the starting value; events then lead
 * from "invite" or "second" through "recording" and "analyzing" to "result" or "compare". The
 * reducer doesn't compare an event with the current phase, so a sensible order is up to whoever
 * dispatches.
 */
import { FIRST_MINUTE_MIN_SEC } from "../../api/trainers/trainer-constants";
import type { MeasuredTake } from "../../voice/mic/use-measured-recorder";
import type { AttemptResult } from "../../voice/second-attempt/first-attempt";
import { STOPPED_WHEN_HIDDEN } from "../../voice/send/self-intro-requests";

type FirstMinutePhase = "invite" | "recording" | "analyzing" | "result" | "second" | "compare";

export interface FirstMinuteTake extends MeasuredTake {
  /** Stays when the take is sent again. */
  clientSessionId: string;
  /** Set in a second attempt. */
  firstSessionId: string | null;
}

export const NOTICES = {
  unsupported: "Микрофон здесь недоступен. Откройте Sanvel в Telegram на телефоне.",
  denied: "Не удалось включить микрофон. Разрешите доступ и нажмите «Записать» ещё раз.",
  short: `Скажите чуть больше: для разбора нужно хотя бы ${FIRST_MINUTE_MIN_SEC} секунд.`,
  hidden: STOPPED_WHEN_HIDDEN,
};

export const FAILURES = {
  unsent: "Не удалось отправить запись. Попробуйте ещё раз.",
  unheard: "Не расслышали речь. Говорите ближе к микрофону, в полный голос, и запишите ещё раз.",
  failed: "Разбор не получился. Отправьте запись ещё раз — бесплатная минута не потратится.",
  unavailable: "Разбор прошёл, но результат не сохранился. Запишите минуту ещё раз.",
};

export interface Minute {
  phase: FirstMinutePhase;
  attempt: 1 | 2;
  /** The stop was pressed, and the recording is on its way from the platform. */
  isFinishing: boolean;
  /**
   * A key of NOTICES, set when a take is dropped before sending; failure holds a key of FAILURES,
   * for a take that was sent.
   */
  notice: keyof typeof NOTICES | null;
  failure: keyof typeof FAILURES | null;
  /** Can be sent again. */
  pending: FirstMinuteTake | null;
  /** The last take, to listen to. */
  recording: Blob | null;
  first: AttemptResult | null;
  second: AttemptResult | null;
}

export type MinuteEvent =
  | { type: "start_pressed" | "recording_began" | "finish_pressed" | "second_began" }
  | { type: "first_sought" }
  | { type: "take_dropped"; notice: keyof typeof NOTICES }
  | { type: "sent"; take: FirstMinuteTake }
  | { type: "send_ended"; failure: Minute["failure"] }
  | { type: "first_found"; result: AttemptResult }
  | { type: "analyzed"; result: AttemptResult; attempt: 1 | 2 };

/**
 * A resumed minute starts at attempt 2 with first still null; "first_found" can fill it in later.
 */
export const openMinute = (isResumed: boolean): Minute => ({
  phase: isResumed ? "second" : "invite",
  attempt: isResumed ? 2 : 1,
  isFinishing: false,
  notice: null,
  failure: null,
  pending: null,
  recording: null,
  first: null,
  second: null,
});

export function reduceMinute(minute: Minute, event: MinuteEvent): Minute {
  // Where a dropped or failed take returns to, so that a failure in the second attempt doesn't
  // throw the person back to the invitation.
  const ready = minute.attempt === 2 ? "second" : "invite";
  switch (event.type) {
    // The one event that clears isFinishing; after "finish_pressed" the flag stays true until the
    // next start. A pending take is left in place.
    case "start_pressed":
      return { ...minute, notice: null, failure: null, isFinishing: false };
    case "recording_began":
      return { ...minute, phase: "recording" };
    case "finish_pressed":
      return { ...minute, isFinishing: true };
    case "take_dropped":
      return { ...minute, phase: ready, notice: event.notice };
    case "sent": {
      const { take } = event;
      return { ...minute, phase: "analyzing", failure: null, pending: take, recording: take.blob };
    }
    case "send_ended": {
      // The coach has had this one, and would refuse it a second time.
      const isSpent = event.failure === "unavailable" || event.failure === "unheard";
      // After "unsent" or "failed" the take stays and can be sent again; after "unheard" pending
      // becomes null, though recording still holds the sound.
      const pending = isSpent ? null : minute.pending;
      return { ...minute, phase: ready, failure: event.failure, pending };
    }
    // Attempt is set to 2 before the first result is known, so a failure from here leads to
    // "second".
    case "first_sought":
      return { ...minute, phase: "analyzing", attempt: 2 };
    case "first_found":
      // A first result that is already held wins over one found later, and the phase doesn't
      // change.
      return { ...minute, first: minute.first ?? event.result };
    case "analyzed": {
      // The attempt comes from the event, not from the state, so the result itself decides between
      // "result" and "compare".
      const settled = { ...minute, attempt: event.attempt, failure: null, pending: null };
      return event.attempt === 2
        ? { ...settled, phase: "compare", second: event.result }
        : { ...settled, phase: "result", first: event.result };
    }
    case "second_began":
      return { ...minute, phase: "second", attempt: 2, notice: null };
  }
}

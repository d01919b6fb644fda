/*
 * Holds the rules and Russian texts of live speech, without state or calls of its own. Server
 * codes, statuses and errors go in, and plan lengths, labels or a verdict on trying again come
 * out. The screen, the API and the store of ended talks share it; from the API it takes types
 * only, so that the API can import CHUNK_REFUSED from here without a cycle at run time.
 */
import { LIVE_TALK_MAX_MINUTES } from "../../api/trainers/trainer-constants";
import { isApiError, isHeldUp, isNetworkFailure } from "../../core/api/errors";
import { countOfRu, countWithPluralRu } from "../../core/plural-ru";
import { errorCodeOf, errorStatusOf } from "../../core/util/error-fields";
import { lookupTable } from "../../core/util/lookup-table";
import { formatDuration } from "../../voice/mic/audio";
import type { LiveSpeechMode, LiveSpeechRecording, LiveSpeechState } from "./live-talk-api";

export const LIVE_TALK_TITLE = "Живая речь";
export const LIVE_TALK_DECLINED_TEXT =
  "Ничего не записали и не отправили. Разбор — только с вашего разрешения.";
export const LIVE_TALK_FINISH_DECLINED_TEXT = "Разбор не запросили. Запись удалили.";
export const LIVE_TALK_CONSENT_POINTS = [
  "Запись идёт только после вашего нажатия и пока экран открыт.",
  "Разбираем только вашу речь. Детей не записывайте.",
  "Аудио удаляем сразу после расшифровки, остатки — в течение суток.",
];

/** The speaker; the page that was hidden or left; the planned length; a recorder that broke. */
export type LiveStopReason = "user" | "hidden" | "limit" | "error";

/**
 * Partial because a stop by the speaker needs no explanation: "user" has no entry, and a reader
 * has to expect undefined.
 */
export const LIVE_TALK_STOP_NOTES: Partial<Record<LiveStopReason, string>> = {
  hidden: "Запись остановилась: экран закрылся.",
  limit: "Время записи вышло.",
  error: "Микрофон перестал отвечать. Разберём то, что успели записать.",
};

/** For whoever has closed the screen by then. */
export const LIVE_TALK_LOST_NOTICE = "«Живая речь»: запись не дошла до нас.";

const NO_ANALYSIS = "Разбор не получился.";
const FAILURES = lookupTable({
  TOO_LITTLE_SPEECH: "В записи почти нет речи.",
  NO_AUDIO: "Запись не дошла до нас.",
  TRANSCRIPTION_FAILED: "Не получилось расшифровать запись.",
  ANALYSIS_FAILED: NO_ANALYSIS,
  CANCELLED: "Запись удалена.",
  CHUNK_REJECTED: "Эту запись не получилось разобрать.",
  EXPIRED: "Запись не успели разобрать за сутки.",
});
/**
 * A null reason or a code that the table doesn't know gets the general text, so a new server code
 * still reads as a sentence.
 */
export const liveTalkFailureText = (reason: string | null): string =>
  FAILURES[reason ?? ""] ?? NO_ANALYSIS;

/* How long to record */

const LIVE_TALK_PLAN_MINUTES = [5, 10, 15, 30, LIVE_TALK_MAX_MINUTES];
/**
 * Has to be one of the standard lengths, or defaultLivePlan would never find it for a longer
 * allowance.
 */
const USUAL_PLAN = 10;

export function liveTalkPlanOptions(maxPlan: number): number[] {
  // The filter keeps the ascending order, on which defaultLivePlan relies. If nothing fits but
  // some time is left, that rest is offered: 3 gives [3], while 0 gives an empty list.
  const options = LIVE_TALK_PLAN_MINUTES.filter((minutes) => minutes <= maxPlan);
  return options.length === 0 && maxPlan > 0 ? [maxPlan] : options;
}

export function defaultLivePlan(maxPlan: number): number {
  const options = liveTalkPlanOptions(maxPlan);
  // Falls back on the last and so the longest option, for example 5 of a possible 7 minutes, and
  // on 0 when nothing can be recorded.
  return options.includes(USUAL_PLAN) ? USUAL_PLAN : (options.at(-1) ?? 0);
}

/* How it is told */

export const liveTalkModeLabel = (mode: LiveSpeechMode) =>
  mode === "talk" ? "Разговор" : "Моя речь";

export function liveTalkStatusLabel({ status, hasText }: LiveSpeechRecording): string {
  if (status === "done") return hasText ? "Готово" : "Текст удалён";
  // Whatever is neither done nor failed counts as under way, also a recording that the server
  // still has as "recording" or "uploaded".
  return status === "failed" || status === "expired" ? "Не получилось" : "Разбираем";
}

export const liveTalkClock = formatDuration;

/**
 * Indexed by getMonth, which counts from 0, so the order matters.
 */
const MONTHS = ["янв", "фев", "мар", "апр", "мая", "июн", "июл", "авг", "сен", "окт", "ноя", "дек"];

/** "7 мар, 9:05", as the phone's clock had it. */
export function formatRecordingTime(moment: string): string {
  const date = new Date(moment);
  // An unreadable moment gives no text rather than "NaN undefined".
  if (Number.isNaN(date.getTime())) return "";
  const minutes = String(date.getMinutes()).padStart(2, "0");
  return `${date.getDate()} ${MONTHS[date.getMonth()]}, ${date.getHours()}:${minutes}`;
}

/* What went wrong */

/** Without a status, the call may not have arrived. */
export function isRetryableLiveError(error: unknown): boolean {
  // Of the refusals, 400 or 409 would come again with the same request, so they aren't retried;
  // 408, 429 and server errors are.
  const status = errorStatusOf(error);
  return (
    status === undefined || status === 408 || status === 429 || status >= 500 || isHeldUp(error)
  );
}

/**
 * What was said waits, however long that takes: the server didn't answer, which the coach's client tells
 * as a time-out, or the sign-in has lapsed.
 */
export const isLineLost = (error: unknown) =>
  isNetworkFailure(error) ||
  isHeldUp(error) ||
  isApiError(error, { code: "COACH_TIMEOUT" }) ||
  (isApiError(error, { status: 401 }) && error.code !== CHUNK_REFUSED);

/** The storage's own no, whose status says nothing of the sign-in. */
export const CHUNK_REFUSED = "LIVE_SPEECH_UPLOAD_FAILED";

/**
 * The default steps in when no state was loaded: optional chaining then passes undefined. A limit
 * that the server did give takes precedence.
 */
const recordingsUsed = (limit = 5) =>
  `На сегодня всё: ${countWithPluralRu(limit, "запись", "записи", "записей")} за сутки.`;
const minutesUsed = (limit = 120) =>
  `За сутки можно записать до ${countOfRu(limit, "минуты", "минут")}.`;

/**
 * Goes by the error's code, not its status. Errors without a known code, such as a lost
 * connection, get the general advice to try again.
 */
export function liveTalkStartErrorText(error: unknown, state?: LiveSpeechState | null): string {
  switch (errorCodeOf(error)) {
    case "DAILY_RECORDINGS":
      return recordingsUsed(state?.today.recordingsLimit);
    case "DAILY_MINUTES":
      return minutesUsed(state?.today.minutesLimit);
    case "CONSENT_REQUIRED":
      return "Сначала примите согласие на запись.";
    case "RATE_LIMITED":
      return "Слишком часто. Подождите минуту.";
    default:
      return "Не получилось начать запись. Попробуйте ещё раз.";
  }
}

export function liveTalkUnavailableText({ today }: LiveSpeechState): string {
  const tomorrow = "Завтра можно снова.";
  // Recordings are checked before minutes, so when both are used up only the first is told. With 5
  // of 5 recordings and 30 of 120 minutes, it speaks of the 5.
  if (today.recordings >= today.recordingsLimit) {
    return `${recordingsUsed(today.recordingsLimit)} ${tomorrow}`;
  }
  if (today.minutes >= today.minutesLimit) return `${minutesUsed(today.minutesLimit)} ${tomorrow}`;
  // The day's limits aren't reached, so the text promises nothing about tomorrow.
  return "Запись сейчас недоступна. Попробуйте позже.";
}

export function liveTalkMicErrorText(error: unknown): string {
  // Anything can be thrown, null included; the empty object keeps the destructuring from failing,
  // and the last text is used.
  const { name, message } = (error ?? {}) as { name?: unknown; message?: unknown };
  // The message is checked before the name: where recording isn't possible at all, advice about
  // permissions would lead nowhere.
  if (message === "UNSUPPORTED") {
    return "Здесь не получится записать звук. Откройте Sanvel в приложении Telegram или на телефоне.";
  }
  return name === "NotAllowedError" || name === "SecurityError"
    ? "Нет доступа к микрофону. Разрешите его в настройках и попробуйте снова."
    : "Микрофон не включился. Попробуйте ещё раз.";
}

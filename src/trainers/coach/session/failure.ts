/*
 * Turns a failed sending into two separate answers: whether the wait for the analysis ends, pauses
 * or counts as interrupted, and which Russian sentence the person reads. The first is drawn from
 * the kind of failure together with the error; the second from the error, the input mode, the
 * recording limit and the label of the send button. Neither keeps any state. In both the order of
 * the checks decides, since one error can match several of them.
 */
import { COACH_ANSWER_MIN_WORDS } from "../../../api/text-limits";
import { TAKE_MAX_SEC } from "../../../api/trainers/trainer-constants";
import { ApiRequestError, isHeldUp, isIosFetchAbort } from "../../../core/api/errors";
import { isComputer } from "../../../core/host/kind";
import type { FailedTake } from "../../../voice/send/send-take";
import { isNotHeard, type MonitorStep } from "../../../voice/send/take-failure";
import { gateKindFromError } from "../../framework/quota";
import type { InputMode } from "./run";

export const REQUEST_COPY = {
  nothingToSend: {
    voice: "Сначала запишите ответ, затем нажмите «Готово — разобрать».",
    text: `Напишите ответ — от ${COACH_ANSWER_MIN_WORDS} слов — и нажмите «Получить разбор».`,
  },
  unreadable: (sendLabel: string) => `Не удалось прочитать запись. Нажмите «${sendLabel}» ещё раз.`,
  cancelled: {
    voice: "Обработка отменена. Можно отправить запись снова.",
    text: "Обработка отменена. Можно отправить текст снова.",
  },
  failed: {
    voice: "Не удалось завершить разбор. Запись можно отправить снова.",
    text: "Не удалось завершить разбор. Текст можно отправить снова.",
  },
  unavailable:
    "Обработка завершена, но текст и разбор не сохранены. Если исходный ответ ещё загружается, он появится здесь; после выхода восстановить несохранённый текст нельзя.",
};

/** The button that sends an answer, by the look of its screen. */
export const SEND_LABELS = { form: "Получить разбор", stage: "Отправить на разбор" } as const;

/** A take that may have arrived is waited for. A refused one can be sent again, but no later visit waits for it. */
export function monitorStepOf({ failure, error }: FailedTake): MonitorStep {
  const isOver = failure === "declined" || failure === "unreadable" || failure === "refused";
  // By its status alone, a 422 for unheard speech would count as a plain refusal below and give
  // "pause". This check comes first, so it gives "finish".
  if (isOver || isNotHeard(error) || gateKindFromError(error)) return "finish";
  // A status under 500 is the server's own answer, except 408, which is a timeout. So a 409
  // pauses, while a 503 or a network TypeError, which has no status, is interrupted.
  const isNo = error instanceof ApiRequestError && error.status < 500 && error.status !== 408;
  return isNo && !isHeldUp(error) ? "pause" : "interrupted";
}

/**
 * There are only two wordings: a limit of TAKE_MAX_SEC or more reads as three minutes, and
 * everything below it as one.
 */
const audioTooLargeCopy = (limitSec: number) =>
  `Запись получилась слишком большой. Скажите короче — ${limitSec >= TAKE_MAX_SEC ? "до трёх минут" : "до минуты"} — и разберите снова.`;

export function coachErrorCopy(
  error: unknown,
  mode: InputMode,
  limitSec = 60,
  sendLabel: string = SEND_LABELS.form,
): string {
  // An error of another class leaves the code undefined and the status 0, so it passes the code
  // and status checks and can only match by isNotHeard, by isIosFetchAbort or by the last return.
  const { code, status = 0 } = error instanceof ApiRequestError ? error : {};
  const isVoice = mode === "voice";
  if (isNotHeard(error)) {
    const closer = isComputer() ? "Сядьте ближе к микрофону" : "Поднесите телефон ближе";
    return `Не расслышали речь. ${closer}, говорите в полный голос и запишите снова.`;
  }
  if (code === "COACH_NOT_CONFIGURED") return "Репетиция сейчас недоступна. Попробуйте позже.";
  if (code === "INVALID_COACH_REQUEST") {
    return isVoice
      ? "Не удалось отправить запись на разбор. Попробуйте ещё раз."
      : "Не удалось отправить текст на разбор. Попробуйте ещё раз.";
  }
  if (isIosFetchAbort(error)) {
    return `Разбор не успел завершиться. ${isVoice ? "Запись" : "Текст"} на экране — нажмите «${sendLabel}» ещё раз.`;
  }
  if (code === "AUDIO_TOO_LARGE") return audioTooLargeCopy(limitSec);
  const isAway = code === "COACH_TIMEOUT" || code === "COACH_TEMPORARILY_UNAVAILABLE";
  if (isAway || [502, 503, 504].includes(status)) {
    return isVoice
      ? `Не удалось получить разбор. Запись сохранена на экране — нажмите «${sendLabel}» ещё раз.`
      : "Подробный разбор сейчас недоступен. Попробуйте ещё раз.";
  }
  // The text wording announces the short check, which the reducer puts up when "send_failed" comes
  // in text mode. A recording has no such substitute and can only be sent again.
  return isVoice
    ? `Не удалось разобрать запись. Аудио ещё на экране — нажмите «${sendLabel}» ещё раз.`
    : "Подробный разбор сейчас недоступен. Показываем короткий.";
}

/*
 * Keeps the wording for recording and rating a take, with functions where the text depends on a
 * value or on where the app runs.
 */
import { DICTION_TAKE_SECONDS } from "../../../api/trainers/trainer-constants";
import type { HostKind } from "../../../core/host/kind";

export const TAKE_COPY = {
  section: "Запись и самооценка",
  question: "Как прозвучало?",
  listenFirst: "Сначала послушайте",
  record: `Записать ${DICTION_TAKE_SECONDS} секунд`,
  recordAgain: "Записать заново",
  again: "Ещё раз",
  listen: "Послушать себя",
  stop: "Остановить",
  fastOpen: "Быстро — открыт",
};

export const SAVE_FAILED_TEXT = "Оценка не сохранилась";
/**
 * Expects a clause that ends the sentence, such as "когда ответит сервер".
 */
export const savedForLaterText = (when: string) => `Оценка сохранена — отправим, ${when}`;
export const EMPTY_TAKE_TEXT = "Пусто — запишите ещё раз";

/**
 * isNativeShell decides first: isAndroidSite matters only inside the shell and host only outside
 * it, where anything but "web" gets the Telegram wording.
 */
export function micErrorCopy(isNativeShell: boolean, isAndroidSite: boolean, host: HostKind) {
  const inShell = isAndroidSite
    ? "Нет доступа к микрофону. Разрешите микрофон: Настройки → Приложения → Sanvel → Разрешения → Микрофон — и нажмите «Записать» ещё раз."
    : "Нет доступа к микрофону. Разрешите микрофон в Настройки → Sanvel → Микрофон и нажмите «Записать» ещё раз.";
  return {
    unsupported: "Здесь запись не работает — читайте вслух без неё",
    denied: isNativeShell
      ? inShell
      : `Нет доступа к микрофону. Разрешите микрофон ${host === "web" ? "для этого сайта в настройках браузера" : "в настройках Telegram"} и нажмите «Записать» ещё раз.`,
  };
}

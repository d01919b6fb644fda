/*
 * Holds the Russian wording for takes made with the phone's button, together with the length
 * limits that the wording quotes. The review step tests recordings against the same two constants,
 * so the texts and the checks change together. Fixed phrases sit in one table, and small functions
 * add what varies: a topic, a cap, a reason, or a time. The time labels get `now` from the caller
 * and don't read the clock themselves.
 */
import { quickTakeName } from "../../../api/trainers/quick-take-name";
import { TAKE_MAX_SEC } from "../../../api/trainers/trainer-constants";
import { DAY_MS } from "../../../core/app-day";
import { clockTimeRu } from "../../../core/dates-ru";
import { formatElapsed } from "../../../core/numbers-ru";
import { countWithPluralRu } from "../../../core/plural-ru";
import type { DeviceOpenReason } from "../device-plugin";
import type { StopReason } from "./stop-reason";

/** A take outside of this is not analysed. */
export const ANALYSED_MIN_SEC = 10;
/**
 * The review step lets a recording run one second over this, and cuts the length it reports back
 * to this value.
 */
export const ANALYSED_MAX_SEC = TAKE_MAX_SEC;

/**
 * Texts saying that the recording waits on the phone fit only while the phone still has it;
 * `failed` and `failedFinal` make no such promise. `tooLong` divides seconds by 60, so 180 reads
 * as 3, and a limit that isn't a whole number of minutes would show a fraction.
 */
export const QUICK_TAKE_COPY = {
  inboxTitle: "Запись ждёт разбора",
  review: "Разобрать",
  remove: "Удалить",
  later: "Позже",
  retry: "Повторить",
  keep: "Оставить",
  confirmRemove: "Удалить запись? Вернуть её не получится.",
  sending: "Отправляем запись…",
  checking: "Проверяем…",
  offline: "Нет интернета. Запись подождёт на телефоне.",
  limit: "Разборы «Убеждения» пока закончились. Запись подождёт на телефоне.",
  unavailable: "Разбор сейчас недоступен. Запись подождёт на телефоне.",
  tooShort: `Запись короче ${ANALYSED_MIN_SEC} секунд — такую не разбираем.`,
  tooLong: `Запись длиннее ${ANALYSED_MAX_SEC / 60} минут — такую пока не разбираем.`,
  failed: "Не удалось отправить. Попробуйте ещё раз.",
  failedFinal: "Разобрать эту запись не получилось.",
  cost: "Разбор — как в «Убеждении».",
  topic: "Тема",

  devicesTitle: "Кнопки и виджеты",
  switchTitle: quickTakeName,
  stepsTitle: "Как это работает",
  topicHint: "Видна во время записи как подсказка — говорить можно о чём угодно.",
  waitingRow: "Запись ждёт разбора",
  widgetsTitle: "Виджеты",
  widgets:
    "Зажмите экран «Домой», нажмите «Изменить» → «Добавить виджет» и выберите Sanvel: слово дня, серия, цель недели, неделя.",
  noButtonRecording:
    "Запись с кнопки работает с iOS 18. На этом iPhone кнопка просто откроет Sanvel.",
  noLiveActivities:
    "Включите для Sanvel «Live Activities» в Настройках — без них запись с кнопки не начнётся.",
  openSettings: "Открыть Настройки",
  recordingTitle: "Идёт запись с кнопки",
  recordingNote: "Пока она идёт, тренажёры не включат микрофон.",
  stop: "Стоп",
  stopFailed: "Остановить не получилось. Нажмите «Стоп» на экране блокировки.",
};

export const topicLine = (topic: string) => `${QUICK_TAKE_COPY.topic}: «${topic}»`;
export const switchHint = (cap: string) =>
  `Запись до ${cap} с кнопки — даже на заблокированном экране`;

/**
 * `cap` is finished text that is put in as it stands, unlike the seconds that `stopReasonNote`
 * takes.
 */
export const quickTakeSteps = (cap: string) => [
  `Добавьте «${quickTakeName}» в Пункт управления, на экран блокировки или на кнопку «Действие».`,
  `Нажмите — пойдёт запись, до ${cap}. На экране блокировки видны таймер и «Стоп».`,
  "Откройте Sanvel и нажмите «Разобрать». До этого запись лежит только на телефоне и через сутки удаляется.",
];

/**
 * The `Record` type demands an entry for each reason, so a new one without a text fails the type
 * check. Null means that no note is shown.
 */
const OPEN_REASON_NOTES: Record<DeviceOpenReason, string | null> = {
  disabled: `«${quickTakeName}» выключен. Включите его здесь и нажмите кнопку ещё раз.`,
  microphone: "Нужен доступ к микрофону. Разрешите его в Настройках — и нажмите кнопку ещё раз.",
  activities: QUICK_TAKE_COPY.noLiveActivities,
  busy: "Микрофон был занят. Нажмите кнопку ещё раз, когда он освободится.",
  recorder: "Запись не началась. Нажмите кнопку ещё раз.",
  unsupported: QUICK_TAKE_COPY.noButtonRecording,
  // The take itself is shown.
  pending: null,
};
export const openReasonNote = (reason: DeviceOpenReason) => OPEN_REASON_NOTES[reason];

/** Why a take ended by itself. */
export function stopReasonNote(reason: StopReason, capSeconds: number): string | null {
  if (reason === "limit") {
    // The smaller limit is named: a cap of 605 against a maximum of 180 gives 180 seconds.
    const cap = formatElapsed(Math.min(capSeconds, ANALYSED_MAX_SEC));
    return `Запись остановилась на ${cap} — это предел.`;
  }
  if (reason === "interruption") return "Запись остановилась: звонок или другой звук.";
  if (reason === "routeChange") return "Запись остановилась: сменились наушники или динамик.";
  // The remaining reasons, such as `user` or `cancelled`, get no note.
  return null;
}

/** By the phone's own clock and calendar. */
export function recordedAtLabel(recordedAt: number, now: number): string {
  const midnight = (time: number) => new Date(time).setHours(0, 0, 0, 0);
  // Calendar days count, not hours: a take from 23:50 seen at 00:10 is yesterday's. Rounding is
  // needed because a day with a clock change has 23 or 25 hours, and 23 / 24 must still give 1.
  const days = Math.round((midnight(now) - midnight(recordedAt)) / DAY_MS);
  // A negative count, as after the clock was set back, also reads as today.
  const day = days <= 0 ? "сегодня" : days === 1 ? "вчера" : "раньше";
  return `Записано ${day} в ${clockTimeRu(new Date(recordedAt))}`;
}

export function expiryLabel(expiresAt: number, now: number): string {
  // Rounding down never promises more time than is left: 119 minutes read as one hour, 59 stay
  // minutes, and under one minute or past the expiry it is "soon".
  const minutes = Math.floor((expiresAt - now) / 60_000);
  if (minutes < 1) return "Удалится скоро";
  const hours = Math.floor(minutes / 60);
  const left =
    hours > 0
      ? countWithPluralRu(hours, "час", "часа", "часов")
      : countWithPluralRu(minutes, "минуту", "минуты", "минут");
  return `Удалится через ${left}`;
}

/*
 * Holds the wording of the notification settings and picks the variant that fits the current
 * state. The functions return text and change nothing. What they depend on comes in as arguments,
 * except whether the native shell is the Android one, which is asked of the host.
 */
import { dateOf, formatDayMonth } from "../../core/dates-ru";
import { isAndroidShell } from "../../core/host/kind";
import type { NotificationSettings } from "../notification-settings";

export const NOTIFICATION_SETTINGS_COPY = {
  title: "Настройка уведомлений",
  back: "Назад к уведомлениям",
  reminders: "Напоминания о практике",
  reminderHour: "Во сколько напомнить",
  news: "Рассылки о новом",
  newsHint: "Новости, подарки, итоги дня, «Ваша неделя», сообщения маскота, приглашения вернуться",
  always: "Приходят всегда — сразу, даже ночью",
  alwaysItems: ["Разбор готов", "Ответы поддержки"],
  loading: "Загружаем настройки",
  loadError: "Не удалось загрузить настройки. Проверьте сеть и попробуйте снова.",
  saveError: "Не сохранилось. Попробуйте ещё раз.",
  retry: "Повторить",
  writeAccess: "Бот пока не может вам писать — напоминания не дойдут",
  writeAccessAction: "Разрешить",
  writeAccessGranted: "Готово, бот сможет вам писать",
} as const;

/** What comes and goes with the reminders. */
export const remindersHint = (isOn: boolean) =>
  isOn
    ? "Если выключить, не будет и итогов дня, сводки «Ваша неделя» и сообщений маскота"
    : "Сейчас не приходят и итоги дня, сводка «Ваша неделя» и сообщения маскота";

/** Messages come from the end of the quiet hours until their start. */
export const quietHoursNote = ({ from, to }: { from: string; to: string }) =>
  `Напоминания и рассылки — только с ${to} до ${from} по вашему времени`;

/** Who switched the news, and when. */
export function newsChangeLine(news: NotificationSettings["news"], now: Date): string | null {
  const date = dateOf(news.changedAt);
  // Without a date there is no line even when the source is known, as each wording below needs a
  // day.
  if (!date) return null;
  const day = formatDayMonth(date, now);
  if (news.source === "user") return news.enabled ? `Вы включили ${day}` : `Вы выключили ${day}`;
  if (news.source === "automatic") {
    return news.enabled ? `Включены автоматически ${day}` : `Выключены ${day}`;
  }
  // Any other source, null included, names nobody: the line only says since when the news have
  // been on or off.
  return news.enabled ? `Включены с ${day}` : `Выключены с ${day}`;
}

/**
 * Says where reminders arrive, going by the channel first and, when it is neither `iphone` nor
 * `telegram`, by the host. For example, `iphone` in the Android shell with `newsChannel` set to
 * `telegram` gives «Напоминания приходят на телефон, рассылки — в Telegram». The last argument may
 * be left out; its missing fields then count as no push and no separate news channel.
 */
export function deliveryChannelNote(
  channel: NotificationSettings["channel"],
  inNativeShell: boolean,
  { iosPush, newsChannel }: { iosPush?: boolean; newsChannel?: "telegram" | null } = {},
): string {
  // The `iphone` channel can occur on Android too, so the host decides how the device is called.
  // Outside the native shell this is false without asking for the platform.
  const isAndroid = inNativeShell && isAndroidShell();
  if (channel === "iphone") {
    const note = isAndroid ? "Напоминания приходят на телефон" : "Напоминания приходят на iPhone";
    return newsChannel === "telegram" ? `${note}, рассылки — в Telegram` : note;
  }
  if (channel === "telegram") {
    return inNativeShell
      ? "Напоминания приходят в Telegram"
      : "Напоминания приходят сообщением от бота Sanvel";
  }
  // No delivery channel is left from here on, so the texts point to the app itself. The checks go
  // from outside the shell, to a shell with `iosPush`, to one without, and only the last names the
  // device.
  if (!inNativeShell) return "Всё новое — здесь, в приложении";
  if (iosPush) return "Пока всё новое — здесь, в приложении";
  return isAndroid
    ? "Уведомления в приложении пока не приходят — всё новое здесь"
    : "Уведомления на iPhone пока не приходят — всё новое здесь";
}

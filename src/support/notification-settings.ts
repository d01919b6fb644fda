import { ask } from "../api/endpoint";
import { asRecord, oneOf, stringValue } from "../api/readers";
import { SETTINGS_REMINDER_HOURS } from "../api/schemas/reminder-hours";
import { clamp } from "../core/util/clamp";

/** When people are reminded and written to, and how that reaches them. */
export interface NotificationSettings {
  practiceReminders: {
    enabled: boolean;
    /** Within `hours`, by the clock of `timezone`. */
    localHour: number;
    hours: HourRange;
    timezone: string;
  };
  /** Times of day, such as "22:00". */
  quietHours: { from: string; to: string; timezone: string };
  news: { enabled: boolean; source: "user" | "automatic" | null; changedAt: string | null };
  /** "iphone" means every phone's notifications. Null: nothing comes outside the app. */
  channel: "iphone" | "telegram" | null;
  /** Only beside notifications of the phone: whether news still come through the messenger. */
  newsChannel?: "telegram" | null;
}

export interface HourRange {
  min: number;
  max: number;
}

/** Only what changes has to be there. */
export interface NotificationSettingsChange {
  practiceReminders?: Partial<
    Pick<NotificationSettings["practiceReminders"], "enabled" | "localHour" | "timezone">
  >;
  news?: { enabled: boolean };
}

const PATH = "/v1/me/notification-settings";

export const loadNotificationSettings = async (token: string): Promise<NotificationSettings> =>
  readSettings(await ask(token, `GET ${PATH}`));

export const saveNotificationSettings = async (
  token: string,
  change: NotificationSettingsChange,
): Promise<NotificationSettings> => readSettings(await ask(token, `PUT ${PATH}`, change));

/** An hour of the day, 0 to 23. */
export const hourValue = (value: unknown): number | undefined =>
  typeof value === "number" && Number.isInteger(value) && value >= 0 && value <= 23
    ? value
    : undefined;

export const clampHour = (hour: number, { min, max }: HourRange) => clamp(hour, min, max);

/** Every whole hour, both ends included. */
export const hourRange = ({ min, max }: HourRange): number[] =>
  Array.from({ length: max - min + 1 }, (_, index) => min + index);

/** A text with something in it, as it was sent. */
export const filledText = (value: unknown): string | undefined =>
  stringValue(value)?.trim() ? (value as string) : undefined;

function readSettings(answer: unknown): NotificationSettings {
  const settings = asRecord(answer);
  const reminders = asRecord(settings.practiceReminders);
  const quiet = asRecord(settings.quietHours);
  const news = asRecord(settings.news);

  const sentHours = asRecord(reminders.hours);
  const min = hourValue(sentHours.min) ?? SETTINGS_REMINDER_HOURS.min;
  const hours = {
    min,
    max: Math.max(min, hourValue(sentHours.max) ?? SETTINGS_REMINDER_HOURS.max),
  };
  const timezone = filledText(reminders.timezone) ?? "Europe/Moscow";
  const channel = oneOf(settings.channel, ["iphone", "telegram"]) ?? null;
  return {
    practiceReminders: {
      enabled: reminders.enabled === true,
      localHour: clampHour(hourValue(reminders.localHour) ?? min, hours),
      hours,
      timezone,
    },
    quietHours: {
      from: filledText(quiet.from) ?? "22:00",
      to: filledText(quiet.to) ?? "09:00",
      timezone: filledText(quiet.timezone) ?? timezone,
    },
    news: {
      enabled: news.enabled === true,
      source: oneOf(news.source, ["user", "automatic"]) ?? null,
      changedAt: typeof news.changedAt === "string" ? news.changedAt : null,
    },
    channel,
    ...(channel === "iphone" && {
      newsChannel: settings.newsChannel === "telegram" ? "telegram" : null,
    }),
  };
}

/*
 * Reads, saves and words the reminder promised for tomorrow, and remembers for each account that
 * it was shown. The server's answer passes through one parser that fills gaps or gives null, and
 * the other functions work on the parsed value. Its hour belongs to the reminder's own zone, so
 * tomorrowHourOnDevice converts it, and tomorrowReminderLine can take the converted hour as a
 * separate argument. Saving goes the other way and sends an hour together with the device's zone.
 */
import { ask } from "../api/endpoint";
import { updateReminderPrefs } from "../api/late";
import { asRecord } from "../api/readers";
import { REMINDER_HOURS } from "../api/schemas/reminder-hours";
import { formatHourLabel } from "../core/dates-ru";
import { deviceTimeZone } from "../core/device/time-zone";
import { inQuotes } from "../core/quotes";
import { localStorageOrNull, readStoredText, writeStoredText } from "../core/storage";
import { filledText, hourValue, saveNotificationSettings } from "../support/notification-settings";
import type {
  TomorrowReminder,
  TomorrowReminderHost,
} from "../ui/state/home/tomorrow-reminder-host";
import { markOptInAsked } from "../ui/state/seen-marks";

/**
 * Leaves the field out when the device gives no zone, so that spreading the result adds nothing to
 * a request.
 */
const zoneOfDevice = () => {
  const timezone = deviceTimeZone();
  return timezone ? { timezone } : {};
};

/** The first time, the server chooses the hour. */
export const loadTomorrowReminder = async (token: string): Promise<TomorrowReminder | null> =>
  parseTomorrowReminder(await ask(token, "POST /v1/me/reminder-first-hour", zoneOfDevice()));

export function parseTomorrowReminder(answer: unknown): TomorrowReminder | null {
  const reminder = asRecord(asRecord(answer).reminder);
  const localHour = hourValue(reminder.localHour);
  const sentHours = asRecord(reminder.hours);
  // Either bound can be missing on its own: a sent min of 21 without a max meets the default 20
  // and is refused below.
  const hours = {
    min: hourValue(sentHours.min) ?? REMINDER_HOURS.min,
    max: hourValue(sentHours.max) ?? REMINDER_HOURS.max,
  };
  // Compared with undefined because a test for truth would also refuse midnight, hour 0.
  if (localHour === undefined || hours.min > hours.max) return null;
  return {
    localHour,
    hours,
    timezone: filledText(reminder.timezone) ?? "Europe/Moscow",
    day2: filledText(reminder.day2) ?? null,
  };
}

export async function saveTomorrowReminderHour(
  token: string,
  localHour: number,
  { hours }: TomorrowReminder,
): Promise<void> {
  const change = { localHour, ...zoneOfDevice() };
  // The older preferences know no later hour.
  if (hours.max > REMINDER_HOURS.max) {
    // The route follows the allowed range, not the chosen hour: with a maximum above the default,
    // even 9 o'clock is saved this way.
    await saveNotificationSettings(token, { practiceReminders: change });
  } else {
    await updateReminderPrefs(token, change);
  }
}

/** What the device's clock says when the reminder comes. Null where that is no whole hour. */
export function tomorrowHourOnDevice(
  { localHour, timezone }: TomorrowReminder,
  deviceZone: string | null,
  now = Date.now(),
): number | null {
  // Without a device zone there is nothing to convert to, and equal names need no calculation.
  if (!deviceZone || deviceZone === timezone) return localHour;
  const deviceOffset = zoneOffsetMinutes(deviceZone, now);
  const offset = zoneOffsetMinutes(timezone, now);
  if (deviceOffset === null || offset === null) return null;
  // Moscow at 180 minutes and Yekaterinburg at 300 give 2. Kolkata at 330 gives 2.5, which no
  // whole hour can show.
  const hours = (deviceOffset - offset) / 60;
  // Adding 24 before the remainder keeps a step back over midnight positive: 1 in Moscow with -3
  // for London gives 22.
  return Number.isInteger(hours) ? (localHour + hours + 24) % 24 : null;
}

/** How far a zone is ahead of UTC. Null for one that this device doesn't know. */
export function zoneOffsetMinutes(timeZone: string, instant: number): number | null {
  try {
    // With h23 midnight is hour 0; as hour 24 it would push the sum below into the next day.
    const clock = new Intl.DateTimeFormat("en-US", {
      timeZone,
      hourCycle: "h23",
      year: "numeric",
      month: "numeric",
      day: "numeric",
      hour: "numeric",
      minute: "numeric",
    });
    // The separators between the numbers land under the key "literal", which is not read.
    const parts = Object.fromEntries(
      clock.formatToParts(instant).map(({ type, value }) => [type, Number(value)]),
    );
    const { year = 0, month = 1, day = 1, hour = 0, minute = 0 } = parts;
    // The zone's wall clock is read as if it were UTC, and the real minute is taken away: 15:00
    // against 12:00 gives 180. The instant is rounded down because the clock parts carry no
    // seconds; otherwise 12:00:30 would give 179.5.
    return (
      Math.round(Date.UTC(year, month - 1, day, hour, minute) / 60_000) -
      Math.floor(instant / 60_000)
    );
  } catch {
    // Intl throws a RangeError for a zone name it doesn't know, such as Mars/Olympus.
    return null;
  }
}

type ReminderChannel = TomorrowReminderHost["channel"];

/** `dayTwoWording` is the newer one of the first week. */
export function tomorrowReminderLine(
  { localHour, day2 }: TomorrowReminder,
  channel: ReminderChannel,
  hour = localHour,
  dayTwoWording = false,
): string {
  const inBot = dayTwoWording ? "напомню в боте" : "напишу в боте";
  // The newer wording changes the verb for the bot alone; a notification keeps its words.
  const promise = channel === "telegram" ? inBot : "придёт уведомление";
  return `Завтра в ${formatHourLabel(hour)} ${promise}${dayTwo(day2, dayTwoWording)}`;
}

function dayTwo(title: string | null, dayTwoWording: boolean): string {
  // An empty title counts as none, so the line never quotes nothing.
  if (!title) return " про второй день";
  return `${dayTwoWording ? ": откроется" : ": день\u00a02\u00a0—"} ${inQuotes(title)}`;
}

const shownKey = (accountId: string) => `sanvel.tomorrowReminder.shown.${accountId}`;

/** One reminder is enough for each account. */
export const tomorrowReminderShown = (accountId: string, storage = localStorageOrNull()) =>
  readStoredText(shownKey(accountId), storage) === "1";

export function markTomorrowReminderShown(accountId: string, storage = localStorageOrNull()): void {
  // Showing the reminder also settles the general offer. The const is declared further down, which
  // works because this body runs after the module has loaded.
  noteTomorrowPromise();
  writeStoredText(shownKey(accountId), "1", storage);
}

/** Who has been promised a reminder needs no other offer of one. */
export const noteTomorrowPromise = markOptInAsked;

/*
 * Words the reminder settings: fixed labels, the reminder row's subtitle and the note under the
 * cadence choice. The sentences share the same few pieces, so the schedule reads alike wherever it
 * is shown.
 */
import type { ReminderCadence } from "../../../api/account/reminders";
import { formatHourLabel } from "../../../core/dates-ru";
import { daysCountText } from "../../../core/plural-ru";
import { MAILINGS_COPY } from "../../blocks/profile-copy";

const DAILY = "Каждый день";
const WHAT = "Короткая практика или полезная тема";

export const CADENCE_COPY = {
  label: "Как часто напоминать",
  daily: DAILY,
  rare: (days: number) => `Реже — раз в ${daysCountText(days)}`,
  saveError: "Не получилось сохранить. Оставили, как было. Попробуйте ещё раз.",
};

export const REMINDER_ROW_COPY = {
  reminder: "Напоминание о практике",
  reminderOff: `${WHAT} раз в день`,
  reminderAt: (hour: number) => `${DAILY} в ${formatHourLabel(hour)} по вашему времени`,
  hours: "Когда пишем",
  unreachable: "Напоминания",
};

const onceIn = (days: number) => `Раз в ${daysCountText(days)}`;
const schedule = (howOften: string, hour: number) =>
  `${howOften} в ${formatHourLabel(hour)} — ${WHAT.toLowerCase()}`;

export function reminderRowSubtitle(
  enabled: boolean,
  hour: number,
  cadence: ReminderCadence | null,
): string {
  // Without a cadence the reminder is taken as daily.
  if (!cadence) return enabled ? schedule(DAILY, hour) : REMINDER_ROW_COPY.reminderOff;
  if (cadence.mode === "paused")
    return enabled ? "Пока на паузе: напомним, когда вы снова зайдёте в Sanvel" : WHAT;
  // Paused is handled above because it has no interval to name. A null everyDays counts as 3, so
  // "rare" gives "Раз в 3 дня", and with the reminder off the interval moves to the end in lower
  // case.
  const howOften = { daily: DAILY, quiet: "Раз в неделю", rare: onceIn(cadence.everyDays ?? 3) }[
    cadence.mode
  ];
  return enabled ? schedule(howOften, hour) : `${WHAT} ${howOften.toLowerCase()}`;
}

/**
 * Describes the option chosen, not the mode in force. With choice "rare", rareEveryDays 3 and
 * everyDays 5, this note says every 3 days while the row's subtitle says every 5.
 */
export const cadenceNote = ({ choice, rareEveryDays }: ReminderCadence, hour: number) =>
  schedule(choice === "daily" ? DAILY : onceIn(rareEveryDays), hour);

export const marketingRowSubtitle = (cadence: ReminderCadence | null) =>
  cadence
    ? "Не больше одного напоминания в день, итоги дня и недели — отдельно"
    : MAILINGS_COPY.howOften;

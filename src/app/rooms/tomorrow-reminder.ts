import type { TomorrowReminder } from "../../ui/state/tomorrow-reminder-host";

/* Until home brings the reminder of the second day, there is none. */

export const loadTomorrowReminder = async (_token: string): Promise<TomorrowReminder | null> =>
  null;

export async function saveTomorrowReminderHour(
  _token: string,
  _hour: number,
  _reminder: TomorrowReminder,
): Promise<void> {}

/** When the day after the first practice is reminded of. */
export interface TomorrowReminder {
  /** 0 to 23, in `timezone`. */
  localHour: number;
  timezone: string;
  /** The hours to choose from. */
  hours: { min: number; max: number };
  /** The name of what opens on the second day. */
  day2: string | null;
}

/** What the app's root offers to the screens that show this reminder. */
export interface TomorrowReminderHost {
  accountId: string;
  channel: "push" | "telegram";
  /** Null when there is no reminder, or the phone wouldn't show it. */
  load(): Promise<TomorrowReminder | null>;
  save(hour: number, reminder: TomorrowReminder): Promise<void>;
}

let host: TomorrowReminderHost | null = null;

/** Null hides the reminder everywhere. */
export function setTomorrowReminderHost(next: TomorrowReminderHost | null): void {
  host = next;
}

export const getTomorrowReminderHost = () => host;

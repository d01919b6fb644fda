/**
 * Nobody is reminded at night. By the clock of the person's own time zone, both ends included.
 * Which of them the first run offers is in `PUSH_OFFER`.
 */
export const REMINDER_HOURS = { min: 8, max: 20 } as const;
/** The same in the notification settings, which came later and go by the quiet hours. */
export const SETTINGS_REMINDER_HOURS = { min: 9, max: 21 } as const;

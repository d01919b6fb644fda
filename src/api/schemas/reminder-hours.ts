/** Nobody is reminded at night. By the clock of the person's own time zone, both ends included. */
export const REMINDER_HOURS = { min: 8, max: 20 } as const;

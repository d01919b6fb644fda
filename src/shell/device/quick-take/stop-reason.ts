/** Why a recording of the phone ended. */
export const STOP_REASONS = [
  "user",
  "limit",
  "inactive",
  "background",
  "interruption",
  "routeChange",
  "cancelled",
  "denied",
  "invalidAudio",
] as const;
export type StopReason = (typeof STOP_REASONS)[number];

/** The longest recording that the phone's own button makes. */
export const LONGEST_QUICK_TAKE_SEC = 605;

/*
 * Reads and changes an account's reminder settings on the server. Both directions end in the same
 * reader, which fills each missing or malformed field with a default, so callers get a complete
 * object even from a partial answer. Reading first checks that the native route exists, while an
 * update goes straight out and returns the settings as the server then reports them.
 */
import { ApiRequestError } from "../../core/api/errors";
import { nativeRouteMissing } from "../../core/api/native-routes";
import { clamp } from "../../core/util/clamp";
import { ask } from "../endpoint";
import { asRecord, oneOf, stringValue } from "../readers";
import { REMINDER_HOURS } from "../schemas/reminder-hours";

/** How often the server reminds of practice, and what the person has asked for. */
export interface ReminderCadence {
  mode: "daily" | "rare" | "quiet" | "paused";
  /**
   * Null also when the server sent something other than a whole number.
   */
  everyDays: number | null;
  rareEveryDays: 2 | 3;
  choice: "daily" | "rare";
}

export interface ReminderPrefs {
  practiceEnabled: boolean;
  /** Within `REMINDER_HOURS`, by the clock of `timezone`. */
  localHour: number;
  timezone: string;
  updatedAt: string | null;
  cadence: ReminderCadence | null;
}

/**
 * Nothing is converted: "9" and 9.5 both give undefined, which leaves the fallback to the caller.
 */
const wholeValue = (value: unknown) => (Number.isInteger(value) ? Number(value) : undefined);

/**
 * An unknown mode voids the whole cadence, while the other fields fall back one by one: { mode:
 * "daily", rareEveryDays: 5 } gives everyDays null, rareEveryDays 3 and choice "rare".
 */
export function parseReminderCadence(value: unknown): ReminderCadence | null {
  const cadence = asRecord(value);
  const mode = oneOf(cadence.mode, ["daily", "rare", "quiet", "paused"]);
  if (!mode) return null;
  return {
    mode,
    everyDays: wholeValue(cadence.everyDays) ?? null,
    rareEveryDays: cadence.rareEveryDays === 2 ? 2 : 3,
    choice: cadence.choice === "daily" ? "daily" : "rare",
  };
}

/**
 * An hour that isn't whole becomes 9 before the clamp; a whole one out of range moves to the
 * nearer bound.
 */
function readPrefs(value: unknown): ReminderPrefs {
  const prefs = asRecord(value);
  return {
    practiceEnabled: prefs.practiceEnabled === true,
    localHour: clamp(wholeValue(prefs.localHour) ?? 9, REMINDER_HOURS.min, REMINDER_HOURS.max),
    timezone: stringValue(prefs.timezone) ?? "Europe/Moscow",
    updatedAt: stringValue(prefs.updatedAt) ?? null,
    cadence: parseReminderCadence(prefs.cadence),
  };
}

const PATH = "/v1/me/reminder-prefs";

export async function getReminderPrefs(token: string): Promise<ReminderPrefs> {
  if (await nativeRouteMissing(token, PATH)) {
    throw new ApiRequestError(404, "Reminders need a push channel", "REMINDERS_UNAVAILABLE");
  }
  return readPrefs(await ask(token, `GET ${PATH}`));
}

/** Only what changes has to be there. */
export type ReminderChange = Partial<
  Pick<ReminderPrefs, "practiceEnabled" | "localHour" | "timezone">
> & { cadence?: ReminderCadence["choice"] };

export const updateReminderPrefs = async (
  token: string,
  change: ReminderChange,
): Promise<ReminderPrefs> => readPrefs(await ask(token, `PUT ${PATH}`, change));

import { resultReminder, useLateCode } from "../upper-parts";

/** The line about tomorrow's reminder, if there is one. */
export function TomorrowReminderSlot() {
  const code = useLateCode(resultReminder);
  return code && <code.TomorrowReminderLine />;
}

import { deviceTimeZone } from "../../core/device/time-zone";
import { accountScopedKey } from "../../core/session/scope";
import { readStoredText, writeStoredText } from "../../core/storage";
import {
  clampHour,
  type HourRange,
  loadNotificationSettings,
  saveNotificationSettings,
} from "../../support/notification-settings";
import { nativePush, registerDevice, rememberToken } from "./push";

/** Kept for each account of this device once it was asked, whatever came of it. */
const PUSH_SOFT_ASK_KEY = "sanvel.pushSoftAsk.asked";

export const wasSoftAskAsked = () => readStoredText(accountScopedKey(PUSH_SOFT_ASK_KEY)) === "1";
export const markSoftAskAsked = () =>
  void writeStoredText(accountScopedKey(PUSH_SOFT_ASK_KEY), "1");

/** The hour at which people practise today. */
const suggestedReminderHour = (now: Date, hours: HourRange) => clampHour(now.getHours(), hours);

/** Asks the system; after its yes, reminders come to this device, at a fitting hour if there were none. */
export async function acceptSoftAsk(
  accessToken: string,
  now = new Date(),
): Promise<"enabled" | "denied"> {
  const state = await nativePush.requestPush();
  if (state?.permission !== "granted" || !state.token) return "denied";
  rememberToken(state.token);
  try {
    await registerDevice(accessToken, state, true);
  } catch {
    return "denied";
  }
  try {
    await remindFrom(accessToken, now);
  } catch {
    // The device is reached all the same; reminders stay as they were.
  }
  return "enabled";
}

async function remindFrom(accessToken: string, now: Date) {
  const { practiceReminders } = await loadNotificationSettings(accessToken);
  if (practiceReminders.enabled) return;
  const localHour = suggestedReminderHour(now, practiceReminders.hours);
  const timezone = deviceTimeZone() || undefined;
  await saveNotificationSettings(accessToken, {
    practiceReminders: { enabled: true, localHour, timezone },
  });
}

import { deviceTimeZone } from "../../../core/device/time-zone";
import {
  loadNotificationSettings,
  type NotificationSettings,
  saveNotificationSettings,
} from "../../notification-settings";

export const SETTINGS_PORT = {
  get: loadNotificationSettings,
  update: saveNotificationSettings,
  zone: deviceTimeZone,
};
export type SettingsPort = typeof SETTINGS_PORT;

/** By the token's end. Only the last zone counts: a device that comes back to an earlier one says so again. */
const patchedZones = new Map<string, string>();
const patchesInFlight = new Map<string, Promise<NotificationSettings>>();

/** Reminders follow the clock of this device. A zone that can't be saved is tried with the next load. */
export async function loadSettingsWithDeviceZone(
  token: string,
  port: SettingsPort,
): Promise<NotificationSettings> {
  const settings = await port.get(token);
  const timezone = port.zone();
  if (!timezone || timezone === settings.practiceReminders.timezone) return settings;

  const tokenEnd = token.slice(-12);
  if (patchedZones.get(tokenEnd) === timezone) {
    return {
      ...settings,
      practiceReminders: { ...settings.practiceReminders, timezone },
      quietHours: { ...settings.quietHours, timezone },
    };
  }

  const key = `${tokenEnd}|${timezone}`;
  const patch = patchesInFlight.get(key) ?? port.update(token, { practiceReminders: { timezone } });
  patchesInFlight.set(key, patch);
  try {
    const patched = await patch;
    patchedZones.set(tokenEnd, timezone);
    return patched;
  } catch {
    return settings;
  } finally {
    if (patchesInFlight.get(key) === patch) patchesInFlight.delete(key);
  }
}

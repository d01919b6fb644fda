import { deviceTimeZone } from "../../../core/device/time-zone";
import { notifyPrivacyEnabled } from "../../../core/host/shell-switches";
import { nativePush, registerDevice, rememberToken } from "../../../shell/push/push";
import {
  loadNotificationSettings,
  saveNotificationSettings,
} from "../../../support/notification-settings";

/* The two ways in which the phone shell offers a reminder. */

export interface ReminderOffer {
  hours: readonly number[];
  /** Chosen at first. */
  hour: number;
  channel: "telegram" | "push";
}

export const PUSH_OFFER: ReminderOffer = { hours: [9, 13, 19, 21], hour: 19, channel: "push" };

/** Null where no reminder could reach the person. */
export async function loadReminderOffer(accessToken: string): Promise<ReminderOffer | null> {
  if (!notifyPrivacyEnabled()) return null;
  const { channel, practiceReminders } = await loadNotificationSettings(accessToken);
  const { min, max } = practiceReminders.hours;
  const hours = PUSH_OFFER.hours.filter((hour) => hour >= min && hour <= max);
  const wanted = [practiceReminders.localHour, PUSH_OFFER.hour, ...hours];
  const hour = wanted.find((candidate) => hours.includes(candidate));
  if (!channel || hour === undefined) return null;
  return { hours, hour, channel: channel === "telegram" ? "telegram" : "push" };
}

export async function enableReminder(accessToken: string, localHour: number): Promise<void> {
  const timezone = deviceTimeZone() ?? undefined;
  await saveNotificationSettings(accessToken, {
    practiceReminders: { enabled: true, localHour, timezone },
  });
}

export function pushAskPort(accessToken: string, push = nativePush) {
  return {
    /** Only while the system has not asked yet. */
    available: async () => (await push.pushStatus())?.permission === "undetermined",

    async enable(hour: number): Promise<"enabled" | "denied"> {
      const state = await push.requestPush();
      if (state?.permission !== "granted" || !state.token) return "denied";
      rememberToken(state.token);
      // The permission is what can be asked only once; the rest can be set later.
      await registerDevice(accessToken, state, true).catch(() => {});
      await enableReminder(accessToken, hour).catch(() => {});
      return "enabled";
    },
  };
}

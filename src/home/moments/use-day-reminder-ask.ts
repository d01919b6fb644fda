/*
 * Loads the notification settings, works out from them and the host whether a practice reminder
 * can be offered, and carries that offer through to being switched on. The state goes from none to
 * ask, then through busy to set or denied. In the native host a soft step comes in between, and
 * confirmSoft goes on from there. The loaded settings are held beside the state because switching
 * on needs their hours. A failed save or registration leads back to ask.
 */
import { useEffect, useState } from "react";
import { deviceTimeZone } from "../../core/device/time-zone";
import { getHostKind, type HostKind } from "../../core/host/kind";
import { track } from "../../core/telemetry/queue";
import { requestWriteAccess, writeAccessState } from "../../shell/push/bot-access";
import { nativePush, registerDevice, rememberToken } from "../../shell/push/push";
import {
  clampHour,
  loadNotificationSettings,
  type NotificationSettings,
  saveNotificationSettings,
} from "../../support/notification-settings";
import { REMINDER_HOUR } from "../first-week/copy";

/** The offer to remind of tomorrow's practice, and how far it has come. */
export type DayReminderState =
  | { kind: "none" | "ask" | "busy" | "denied" }
  /** In the phone app: our own question, before the system's. */
  | { kind: "soft" }
  /** Reminders were on already, or have just been switched on. */
  | { kind: "on" | "set"; hour: number };

export type DayAction = "home" | "more" | "tomorrow" | "remind" | "remind_on" | "remind_denied";

export const trackDayAction = (action: DayAction) =>
  track("moment_action", { moment: "day_counted", action });

export function useDayReminderAsk(token: string | null, enabled: boolean) {
  const [settings, setSettings] = useState<NotificationSettings | null>(null);
  const [state, setState] = useState<DayReminderState>({ kind: "none" });

  useEffect(() => {
    if (!token || !enabled) return undefined;
    // An answer that arrives after unmounting, or after the token has changed, is dropped;
    // otherwise one account's settings could be shown and saved under another.
    let isHere = true;
    loadNotificationSettings(token).then(
      (loaded) => {
        if (!isHere) return;
        setSettings(loaded);
        setState(firstState(loaded, getHostKind()));
      },
      () => {}, // no offer, then
    );
    return () => {
      isHere = false;
    };
  }, [token, enabled]);

  function refuse() {
    trackDayAction("remind_denied");
    setState({ kind: "denied" });
  }

  async function switchOn(accessToken: string, { practiceReminders }: NotificationSettings) {
    const hour = clampHour(REMINDER_HOUR, practiceReminders.hours);
    const timezone = deviceTimeZone();
    // Without a time zone the key is left out altogether, not sent empty.
    await saveNotificationSettings(accessToken, {
      practiceReminders: { enabled: true, localHour: hour, ...(timezone && { timezone }) },
    });
    trackDayAction("remind_on");
    // Carries the clamped hour that was just saved, not REMINDER_HOUR, so what is shown matches
    // what was stored.
    setState({ kind: "set", hour });
  }

  async function remind() {
    // A refusal may be tried again. While busy or soft, or once set, a further tap does nothing.
    if (!token || !settings || (state.kind !== "ask" && state.kind !== "denied")) return;
    trackDayAction("remind");
    if (getHostKind() === "native") {
      setState({ kind: "soft" });
      return;
    }
    setState({ kind: "busy" });
    // Access is asked for only while it is askable; in any other state the reminder is saved
    // straight away.
    if (writeAccessState() === "askable" && !(await requestWriteAccess())) {
      refuse();
      return;
    }
    await switchOn(token, settings).catch(askAgain);
  }

  async function confirmSoft() {
    if (!token || !settings || state.kind !== "soft") return;
    setState({ kind: "busy" });
    const push = await nativePush.requestPush();
    // A granted permission without a token counts as a refusal too, since there would be nothing
    // to register.
    if (push?.permission !== "granted" || !push.token) {
      refuse();
      return;
    }
    try {
      rememberToken(push.token);
      // The device is registered before the reminder is switched on, so a failed registration
      // leaves the setting as it was.
      await registerDevice(token, push, true);
      await switchOn(token, settings);
    } catch {
      askAgain();
    }
  }

  const askAgain = () => setState({ kind: "ask" });
  // Looks at the current state, not the rendered one: a cancel that comes after confirming must
  // not turn busy back into ask.
  const cancelSoft = () => setState((held) => (held.kind === "soft" ? { kind: "ask" } : held));
  return { state, remind, confirmSoft, cancelSoft };
}

function firstState(
  { practiceReminders, channel }: NotificationSettings,
  host: HostKind,
): DayReminderState {
  const { enabled, localHour } = practiceReminders;
  // Elsewhere nothing could be delivered.
  if (host === "web" || (host === "telegram" && channel !== "telegram")) return { kind: "none" };
  // Reminders that are enabled but go to another channel still lead to an offer: in the native
  // host, channel "telegram" gives ask, "iphone" gives on.
  const isReached = host === "telegram" || channel === "iphone";
  return enabled && isReached ? { kind: "on", hour: localHour } : { kind: "ask" };
}

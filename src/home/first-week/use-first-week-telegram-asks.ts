/*
 * Decides whether the shortcut and the reminder are offered in Telegram, and carries out both
 * requests. Each has a hook of its own that separates being offered from being on: host and
 * settings are asked only while home is active, but the last answer is still returned while it is
 * hidden. The results are merged into one object for the block that shows them.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { deviceTimeZone } from "../../core/device/time-zone";
import { getHost } from "../../core/host/host";
import { getHostKind } from "../../core/host/kind";
import { holdSession, settleInSession } from "../../core/session/hold-session";
import { enqueueBehaviorEvent } from "../../core/telemetry/queue";
import { requestWriteAccess, writeAccessState } from "../../shell/push/bot-access";
import {
  clampHour,
  loadNotificationSettings,
  saveNotificationSettings,
} from "../../support/notification-settings";
import { REMINDER_HOUR } from "./copy";
import type { FirstWeekTelegramAsks } from "./FirstWeekBlock";
import type { RemindState } from "./wow-state";

interface TelegramAsksOptions {
  accessToken: string;
  active: boolean;
  /** Which day of the first week it is. */
  day: number;
  /** Reminders can be switched on from here. */
  notifyPrivacy: boolean;
}

/**
 * What helps to come back, as far as the messenger can do it: a shortcut, and a reminder. Both stay while
 * home is hidden: coming a moment after it, they would push the tiles away from under a finger.
 */
export function useFirstWeekTelegramAsks({
  accessToken,
  active,
  day,
  notifyPrivacy,
}: TelegramAsksOptions): FirstWeekTelegramAsks {
  // Elsewhere both hooks still run, as hooks must, but are offered nothing. The shortcut also
  // waits for day 2.
  const isMessenger = getHostKind() === "telegram";
  return {
    ...useHomeScreenAsk(isMessenger && day >= 2, active, day),
    ...useReminderAsk(isMessenger && notifyPrivacy, active, accessToken),
  };
}

function useHomeScreenAsk(isOffered: boolean, active: boolean, day: number) {
  const isOn = isOffered && active;
  // Not reset when the effect stops, so the tip keeps its place while home is hidden.
  const [isMissed, setMissed] = useState(false);
  useEffect(() => {
    const { homeScreen } = getHost();
    if (!isOn || !homeScreen) return undefined;
    // A check that ends after the cleanup must not set the state.
    let isHere = true;
    homeScreen.check().then(
      (state) => isHere && setMissed(state === "missed"),
      () => isHere && setMissed(false),
    );
    const stop = homeScreen.onAdded(() => setMissed(false));
    return () => {
      isHere = false;
      stop();
    };
  }, [isOn]);

  async function add() {
    enqueueBehaviorEvent("home_cta_click", { id: "first_week_home_screen", state: `day_${day}` });
    // Only "unavailable" takes the tip away here; a shortcut that was added is reported through
    // onAdded.
    if ((await getHost().homeScreen?.add()) === "unavailable") setMissed(false);
  }
  return { homeScreen: isOffered && isMissed, onAddHomeScreen: () => void add() };
}

function useReminderAsk(isOffered: boolean, active: boolean, token: string) {
  const isOn = isOffered && active;
  const [remind, setRemind] = useState<RemindState>(null);
  const [remindHour, setHour] = useState(REMINDER_HOUR);

  // An effect event, so the effect need not depend on the function; the token in its dependencies
  // is what loads the settings again for another account.
  const load = useEffectEvent(() => settleInSession(token, () => loadNotificationSettings(token)));
  // biome-ignore lint/correctness/useExhaustiveDependencies: another account has other settings
  useEffect(() => {
    if (!isOn) return undefined;
    let isHere = true;
    void load().then((end) => {
      if (!isHere || !end) return;
      if (end.stage === "failed") return setRemind(null);
      const { channel, practiceReminders } = end.data;
      setHour(clampHour(REMINDER_HOUR, practiceReminders.hours));
      // Each return to home loads again and replaces what was shown: after "set", reminders are
      // enabled, so the confirmation gives way to null.
      setRemind(channel === "telegram" && !practiceReminders.enabled ? "ask" : null);
    });
    return () => {
      isHere = false;
    };
  }, [isOn, token]);

  async function switchOn() {
    // Lets one request through at a time: "busy", "set" and "denied" end here.
    if (remind !== "ask") return;
    setRemind("busy");
    // Taken before the first wait, so that the answers below can be checked against the session
    // that asked.
    const sameSession = holdSession(token);
    try {
      // The permission is requested only while it is "askable"; in other states saving goes ahead
      // without a question.
      const mayWrite = writeAccessState() !== "askable" || (await requestWriteAccess());
      sameSession();
      if (!mayWrite) return setRemind("denied");
      const timezone = deviceTimeZone();
      const practiceReminders = {
        enabled: true,
        localHour: remindHour,
        ...(timezone && { timezone }),
      };
      const saved = sameSession(await saveNotificationSettings(token, { practiceReminders }));
      // From here on the hour is the one in the saved settings, not the one that was sent.
      const { localHour } = saved.practiceReminders;
      enqueueBehaviorEvent("home_cta_click", {
        id: "first_week_remind",
        state: `hour_${localHour}`,
      });
      setHour(localHour);
      setRemind("set");
    } catch (error) {
      // A failure brings the button back for another try, unless the session is over: then this
      // request no longer touches the state.
      if (!sameSession.isOver(error)) setRemind("ask");
    }
  }
  return { remind: isOffered ? remind : null, remindHour, onRemind: () => void switchOn() };
}

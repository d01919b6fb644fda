/*
 * Draws the reminder and news settings in two forms, of which the caller picks one. The first
 * loads its own settings and lets the delivery channel decide what can be changed. The second
 * holds no state: it shows the values it is given and sends each change back through their save
 * functions.
 */
import { REMINDER_HOURS } from "../../api/schemas/reminder-hours";
import { runsInNativeShell } from "../../core/host/kind";
import { useIosPush } from "../../core/host/shell-switches";
import { NewsRow, ReminderHourRow, ReminderRows } from "../../support/notifications/SettingRows";
import {
  NOTIFICATION_SETTINGS_COPY as COPY,
  deliveryChannelNote,
  quietHoursNote,
} from "../../support/notifications/settings-copy";
import { useNotificationSettings } from "../../support/notifications/use-notification-settings";
import {
  PHONE_SHELL_COPY,
  phonePushRemindersAvailable,
  phoneRemindersLine,
} from "../../support/tickets/phone-shell";
import { BoundText } from "../../ui/kit/BoundText";
import { ErrorNotice } from "../../ui/kit/ErrorNotice";
import { LoadingLines } from "../../ui/kit/LoadingLines";
import { SwitchRow } from "../../ui/kit/Switch";
import { MAILINGS_COPY } from "../blocks/profile-copy";
import type { Mailings } from "../data/use-mailings";

/**
 * Shared by both forms, so the same switch reads alike in each.
 */
const DAILY_REMINDER = "Ежедневное напоминание по вашему времени";

interface ProfileNotifyBlockProps {
  accessToken: string;
  tabActive: boolean;
}

/** Reminders and news where the server says by which way they come. */
export function ProfileNotifyBlock({ accessToken, tabActive }: ProfileNotifyBlockProps) {
  // `control` carries the loaded state, the retry and the save error, and is handed whole to the
  // rows that change settings.
  const control = useNotificationSettings(accessToken, undefined, tabActive);
  const { state } = control;
  // Null while loading and after a failure, so the rows appear only with real values. For a
  // channel other than "telegram" just the note on delivery is drawn, with no switches. A save
  // error is shown apart from the loading state.
  const settings = state.status === "ready" ? state.settings : null;
  return (
    <>
      <h3>Напоминания</h3>
      {state.status === "loading" && <LoadingLines label={COPY.loading} lines={3} />}
      {state.status === "error" && <ErrorNotice text={COPY.loadError} onRetry={control.retry} />}
      {settings && <Line text={deliveryChannelNote(settings.channel, runsInNativeShell())} />}
      {settings?.channel === "telegram" && (
        <>
          <div className="sv-rows">
            <ReminderRows label={DAILY_REMINDER} settings={settings} control={control} />
          </div>
          <p className="sv-rows-note">
            <BoundText text={quietHoursNote(settings.quietHours)} />
          </p>
          <h3>{COPY.news}</h3>
          <div className="sv-rows">
            <NewsRow settings={settings} control={control} />
          </div>
        </>
      )}
      {control.saveError && <ErrorNotice text={COPY.saveError} />}
    </>
  );
}

/** The older settings, which know only the messenger. */
export function MessengerReminders({ mailings }: { mailings: Mailings }) {
  // Reminder and marketing each have their own saving flag, so saving one does not lock the other.
  const { reminder, saveReminder, marketing, saveMarketingConsent } = mailings;
  // `useIosPush` is a hook and has to run on every render, so the line is chosen in any host,
  // though only the native shell draws it.
  const phoneLine = phonePushRemindersAvailable(useIosPush())
    ? phoneRemindersLine()
    : PHONE_SHELL_COPY.remindersNeedTelegram;
  // The switch sends only `practiceEnabled` and the hour row only `localHour`. With the reminder
  // on at 9, choosing 10 sends `{ localHour: 10 }`. The hour is locked during a save and while the
  // reminder is off. The promises are not awaited here; the reminder's outcome comes back as
  // `saving` and `failed`.
  return (
    <>
      <h3>Напоминания в Telegram</h3>
      <Line text="Каждый день — короткая практика или полезная тема в Telegram. Ночью не пишем. Если отключить рассылку ниже или в боте, напоминание тоже не придёт." />
      {runsInNativeShell() && <Line text={phoneLine} />}
      <div className="sv-rows">
        <SwitchRow
          label={DAILY_REMINDER}
          on={reminder.enabled}
          busy={reminder.saving}
          onToggle={() => void saveReminder({ practiceEnabled: !reminder.enabled })}
        />
        <ReminderHourRow
          hour={reminder.hour}
          hours={REMINDER_HOURS}
          disabled={reminder.saving || !reminder.enabled}
          onChange={(localHour) => void saveReminder({ localHour })}
        />
      </div>
      {reminder.failed && <ErrorNotice text={COPY.saveError} />}
      <h3>Рассылка и материалы</h3>
      <Line text={MAILINGS_COPY.line} />
      <div className="sv-rows">
        <SwitchRow
          label={MAILINGS_COPY.title}
          on={marketing.enabled}
          busy={marketing.saving}
          disabled={marketing.saving}
          onToggle={() => void saveMarketingConsent(!marketing.enabled)}
        />
      </div>
    </>
  );
}

/**
 * Defined below its users, which is fine as they read it only when rendered, after the module has
 * run.
 */
const Line = ({ text }: { text: string }) => (
  <p className="sv-small">
    <BoundText text={text} />
  </p>
);

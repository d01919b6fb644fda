import { getHostKind, runsInNativeShell } from "../../../core/host/kind";
import { hourRange } from "../../../support/notification-settings";
import {
  NOTIFICATION_SETTINGS_COPY as COPY,
  deliveryChannelNote,
  quietHoursNote,
  remindersHint,
} from "../../../support/notifications/settings-copy";
import { useNotificationSettings } from "../../../support/notifications/use-notification-settings";
import { SkeletonBlock } from "../../../ui/skeleton/pieces";
import { HourRow, ProfileRow, ProfileToggleRow } from "../rows/ProfileRows";
import { SaveErrorRow } from "./MessengerReminderRows";
import { REMINDER_ROW_COPY } from "./reminder-copy";

const REMINDER_ROW = {
  rowId: "reminder",
  art: "reminder",
  icon: "clock",
  title: REMINDER_ROW_COPY.reminder,
} as const;

const NEWS_ROW = { rowId: "marketing", art: "marketing", icon: "mail", title: COPY.news } as const;
const HOURS_ROW = {
  rowId: "quiet-hours",
  art: "quiet",
  icon: "info",
  title: REMINDER_ROW_COPY.hours,
} as const;

export function NotificationReminderRows({ accessToken }: { accessToken: string }) {
  const { state, saving, saveError, retry, toggleReminders, setHour, toggleNews } =
    useNotificationSettings(accessToken);
  if (state.status === "loading") {
    // Elsewhere the bot reaches few people, and one row is all that comes.
    if (getHostKind() === "telegram") return <AwaitedRows />;
    return <ProfileRow {...REMINDER_ROW} subtitle={COPY.loading} />;
  }
  if (state.status === "error")
    return <ProfileRow {...REMINDER_ROW} subtitle={COPY.loadError} onClick={retry} />;

  const { channel, practiceReminders, news, quietHours } = state.settings;
  const channelNote = deliveryChannelNote(channel, runsInNativeShell());
  if (channel !== "telegram")
    return (
      <ProfileRow {...REMINDER_ROW} title={REMINDER_ROW_COPY.unreachable} subtitle={channelNote} />
    );

  const { enabled, localHour, hours } = practiceReminders;
  const when = enabled ? REMINDER_ROW_COPY.reminderAt(localHour) : REMINDER_ROW_COPY.reminderOff;
  const isBusy = Boolean(saving);
  return (
    <>
      <ProfileToggleRow
        {...REMINDER_ROW}
        subtitle={`${when}. ${remindersHint(enabled)}`}
        checked={enabled}
        saving={saving === "reminders"}
        disabled={isBusy}
        onToggle={toggleReminders}
      />
      {enabled && (
        <HourRow
          hint={channelNote}
          hours={hourRange(hours)}
          hour={localHour}
          disabled={isBusy}
          onChoose={setHour}
        />
      )}
      <ProfileToggleRow
        {...NEWS_ROW}
        subtitle={COPY.newsHint}
        checked={news.enabled}
        saving={saving === "news"}
        disabled={isBusy}
        onToggle={toggleNews}
      />
      <ProfileRow {...HOURS_ROW} subtitle={quietHoursNote(quietHours)} />
      {saveError && <SaveErrorRow />}
    </>
  );
}

/** The rows of whom the bot reaches, without what only the server knows: what stands below stays in its place. */
function AwaitedRows() {
  const awaitedSwitch = <SkeletonBlock width={52} height={32} radius={16} />;
  return (
    <>
      <ProfileRow
        {...REMINDER_ROW}
        subtitle={`${REMINDER_ROW_COPY.reminderOff}. ${remindersHint(true)}`}
        trailing={awaitedSwitch}
      />
      <ProfileRow title={COPY.reminderHour} subtitle={COPY.loading} />
      <ProfileRow {...NEWS_ROW} subtitle={COPY.newsHint} trailing={awaitedSwitch} />
      <ProfileRow {...HOURS_ROW} subtitle={COPY.loading} />
    </>
  );
}

/*
 * Shows the reminder, news and quiet-hours rows from the account's notification settings, with a
 * separate view for loading, failure and an account that Telegram doesn't reach. Once settings are
 * ready, the kind of layout they lead to is stored on the device under a key scoped to the
 * account. The next load reads it back and puts up placeholders of the same shape, so the page
 * below shifts less when the answer comes. Changes go through the settings hook, which also says
 * which save is running.
 */
import { useEffect } from "react";
import { oneOf } from "../../../api/readers";
import { getHostKind, runsInNativeShell } from "../../../core/host/kind";
import { accountScopedKey } from "../../../core/session/scope";
import { readStoredText, writeStoredText } from "../../../core/storage";
import { hourRange, type NotificationSettings } from "../../../support/notification-settings";
import {
  NOTIFICATION_SETTINGS_COPY as COPY,
  deliveryChannelNote,
  quietHoursNote,
  remindersHint,
} from "../../../support/notifications/settings-copy";
import { useNotificationSettings } from "../../../support/notifications/use-notification-settings";
import { FailureText } from "../../../ui/kit/FailureText";
import { SkeletonBlock } from "../../../ui/skeleton/pieces";
import { HourRow, ProfileRow, ProfileToggleRow } from "../rows/ProfileRows";
import { SaveErrorRow } from "./MessengerReminderRows";
import { REMINDER_ROW_COPY } from "./reminder-copy";

/**
 * Shared by the loading, failed, unreachable and ready views, so the reminder row keeps its id and
 * picture as the state changes.
 */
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

/** Which rows the account had on this device last: they keep their room until they come again. */
const ROWS_KEY = "sanvel.reminders.rows.v1";
/**
 * "one" is a single row, "off" the full set without the hour row, "on" the full set with it. The
 * words are stored on devices, so renaming one makes the stored value unknown.
 */
const ROWS = ["one", "off", "on"] as const;

/** Before that the messenger's bot is taken to reach its people, and nobody else. */
const awaitedRows = () =>
  oneOf(readStoredText(accountScopedKey(ROWS_KEY)), ROWS) ??
  (getHostKind() === "telegram" ? "off" : "one");

/**
 * Must agree with the branches of the component below: a channel other than Telegram ends in one
 * row there, and the hour row depends on the same enabled flag.
 */
function rowsOf({ channel, practiceReminders }: NotificationSettings): (typeof ROWS)[number] {
  if (channel !== "telegram") return "one";
  return practiceReminders.enabled ? "on" : "off";
}

interface NotificationReminderRowsProps {
  accessToken: string;
  tabActive?: boolean;
}

export function NotificationReminderRows({
  accessToken,
  tabActive,
}: NotificationReminderRowsProps) {
  const { state, saving, saveError, retry, toggleReminders, setHour, toggleNews } =
    useNotificationSettings(accessToken, undefined, tabActive);
  // Null while loading or after an error, so the effect leaves the remembered layout alone until
  // real settings have come. Switching the reminder on or off changes the value and stores it
  // anew.
  const rows = state.status === "ready" ? rowsOf(state.settings) : null;
  useEffect(() => {
    if (rows) writeStoredText(accountScopedKey(ROWS_KEY), rows);
  }, [rows]);

  if (state.status === "loading") {
    // Read during loading, before the settings can tell. A remembered "one" gets a plain row with
    // a loading text, while the other two get the full set of placeholders.
    const awaited = awaitedRows();
    if (awaited !== "one") return <AwaitedRows hasHour={awaited === "on"} />;
    return <ProfileRow {...REMINDER_ROW} subtitle={COPY.loading} />;
  }
  if (state.status === "error")
    return (
      <ProfileRow
        {...REMINDER_ROW}
        subtitle={<FailureText text={COPY.loadError} />}
        onClick={retry}
      />
    );

  const { channel, practiceReminders, news, quietHours } = state.settings;
  const channelNote = deliveryChannelNote(channel, runsInNativeShell());
  // Without Telegram there is nothing to switch here, so one row explains the channel and the rest
  // is left out. Below this point the channel is known to be Telegram.
  if (channel !== "telegram")
    return (
      <ProfileRow {...REMINDER_ROW} title={REMINDER_ROW_COPY.unreachable} subtitle={channelNote} />
    );

  const { enabled, localHour, hours } = practiceReminders;
  const when = enabled ? REMINDER_ROW_COPY.reminderAt(localHour) : REMINDER_ROW_COPY.reminderOff;
  // One save at a time: while any runs, both switches and the hour are disabled, but only the
  // switch that is being saved shows as busy.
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
function AwaitedRows({ hasHour }: { hasHour: boolean }) {
  // Takes the place of both switches, whose positions aren't known yet. The reminder's hour isn't
  // known either, so the subtitle uses the once-a-day wording even when the hour row is expected.
  const awaitedSwitch = <SkeletonBlock width={52} height={32} radius={16} />;
  return (
    <>
      <ProfileRow
        {...REMINDER_ROW}
        subtitle={`${REMINDER_ROW_COPY.reminderOff}. ${remindersHint(hasHour)}`}
        trailing={awaitedSwitch}
      />
      {hasHour && <ProfileRow title={COPY.reminderHour} subtitle={COPY.loading} />}
      <ProfileRow {...NEWS_ROW} subtitle={COPY.newsHint} trailing={awaitedSwitch} />
      <ProfileRow {...HOURS_ROW} subtitle={quietHoursNote({ from: "…", to: "…" })} />
    </>
  );
}

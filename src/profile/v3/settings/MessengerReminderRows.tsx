/*
 * Shows the practice reminder and the marketing mailings as rows and sends each change to the
 * mailings object it is given. All values and the saving and failed flags come from that object,
 * so nothing is stored here. The hour and cadence rows appear only while the reminder is on. The
 * error row is also exported for other settings rows, and the footnote stands apart, choosing its
 * words by how reminders reach this device.
 */
import { useId } from "react";
import type { ReminderCadence } from "../../../api/account/reminders";
import { REMINDER_HOURS } from "../../../api/schemas/reminder-hours";
import { runsInNativeShell } from "../../../core/host/kind";
import { useIosPush } from "../../../core/host/shell-switches";
import { hourRange } from "../../../support/notification-settings";
import { NOTIFICATION_SETTINGS_COPY } from "../../../support/notifications/settings-copy";
import {
  PHONE_SHELL_COPY,
  phonePushRemindersAvailable,
  phoneRemindersLine,
} from "../../../support/tickets/phone-shell";
import { ErrorLine } from "../../../ui/kit/ErrorLine";
import { MAILINGS_COPY } from "../../blocks/profile-copy";
import type { Mailings } from "../../data/use-mailings";
import { HourRow, ProfileRow, ProfileRowIcon, ProfileToggleRow } from "../rows/ProfileRows";
import {
  CADENCE_COPY,
  cadenceNote,
  marketingRowSubtitle,
  reminderRowSubtitle,
} from "./reminder-copy";
import "../../../ui/patterns/Segments.css";

/** The reminder and the mailings where the app has no notification settings of its own. */
export function MessengerReminderRows({ mailings }: { mailings: Mailings }) {
  // The reminder and the marketing consent each carry their own saving flag, so saving one doesn't
  // lock the other. Each save call sends just the field that changes: the switch sends
  // practiceEnabled, the select sends localHour.
  const { reminder, marketing, saveReminder, saveMarketingConsent } = mailings;
  const { enabled, hour, cadence, saving } = reminder;
  return (
    <>
      <ProfileToggleRow
        rowId="reminder"
        art="reminder"
        icon="clock"
        title="Напоминание в Telegram"
        subtitle={reminderRowSubtitle(enabled, hour, cadence)}
        checked={enabled}
        saving={saving}
        onToggle={() => saveReminder({ practiceEnabled: !enabled })}
      />
      {enabled && (
        <HourRow
          hint="Ночью не пишем"
          hours={hourRange(REMINDER_HOURS)}
          hour={hour}
          disabled={saving}
          onChoose={(localHour) => saveReminder({ localHour })}
        />
      )}
      {reminder.failed && <SaveErrorRow />}
      {enabled && cadence && <ReminderCadenceRow cadence={cadence} mailings={mailings} />}
      <ProfileToggleRow
        rowId="marketing"
        art="marketing"
        icon="mail"
        title={MAILINGS_COPY.title}
        subtitle={marketingRowSubtitle(cadence)}
        checked={marketing.enabled}
        saving={marketing.saving}
        disabled={marketing.saving}
        onToggle={() => saveMarketingConsent(!marketing.enabled)}
      />
    </>
  );
}

/**
 * The role on the title makes screen readers announce the failure when the row appears, so it
 * should be mounted on failure and not kept on the page empty.
 */
export const SaveErrorRow = () => (
  <ProfileRow
    rowId="notify-error"
    art="saveError"
    icon="info"
    title={<span role="alert">{NOTIFICATION_SETTINGS_COPY.saveError}</span>}
  />
);

/**
 * Two buttons act as one choice, with aria-pressed marking the current one. It is rendered only
 * with a known cadence, because both the label of the rarer option and the note below need its day
 * count.
 */
function ReminderCadenceRow({
  cadence,
  mailings,
}: {
  cadence: ReminderCadence;
  mailings: Mailings;
}) {
  // These flags belong to the cadence alone: a save here disables the two buttons but leaves the
  // switch and the hour as they are, and a failure shows inside this row instead of in the shared
  // error row.
  const { hour, cadenceSaving, cadenceFailed } = mailings.reminder;
  const noteId = useId();
  // The first item of each pair is what gets saved and compared, the second is the label. With
  // rareEveryDays at 3 the rarer one reads "Реже — раз в 3 дня".
  const choices = [
    ["daily", CADENCE_COPY.daily],
    ["rare", CADENCE_COPY.rare(cadence.rareEveryDays)],
  ] as const;
  return (
    <div className="sv-row" data-row="reminder-cadence">
      <ProfileRowIcon />
      <div className="sv-row-text sv-profile-stack sv-profile-rows__more">
        <b>{CADENCE_COPY.label}</b>
        <fieldset className="sv-segments" aria-label={CADENCE_COPY.label}>
          {choices.map(([choice, label]) => (
            <button
              key={choice}
              type="button"
              aria-pressed={choice === cadence.choice}
              aria-describedby={noteId}
              disabled={cadenceSaving}
              onClick={() => mailings.saveCadence(choice)}
            >
              {label}
            </button>
          ))}
        </fieldset>
        <small id={noteId}>{cadenceNote(cadence, hour)}</small>
        <ErrorLine text={cadenceFailed && CADENCE_COPY.saveError} />
      </div>
    </div>
  );
}

/**
 * Puts the note together from two or three sentences. With push reminders the bot isn't mentioned
 * and the phone line is added. In a native shell without them, a last sentence says that reminders
 * need Telegram.
 */
export function ReminderFootnote() {
  const comesAsPush = phonePushRemindersAvailable(useIosPush());
  // The last entry may be false, and the filter drops it before joining so that the word never
  // gets into the text.
  const sentences = [
    "Системные уведомления и достижения в эту частоту не входят.",
    comesAsPush
      ? `Если выключить рассылку здесь, напоминание тоже не придёт. ${phoneRemindersLine()}`
      : "Если выключить рассылку здесь или в боте, напоминание тоже не придёт.",
    runsInNativeShell() && !comesAsPush && PHONE_SHELL_COPY.remindersNeedTelegram,
  ];
  return <p className="sv-rows-note">{sentences.filter(Boolean).join(" ")}</p>;
}

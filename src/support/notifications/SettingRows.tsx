/*
 * Renders the practice reminder switch, its hour picker and the news switch from settings and a
 * control passed in as props. No state is held here: a tap or a choice calls the control, and the
 * rows change when new settings come down. While something is being saved, `control.saving` locks
 * the switches and the hour together, and the switch whose name it holds shows as busy.
 */
import { formatHourLabel } from "../../core/dates-ru";
import { BoundText } from "../../ui/kit/BoundText";
import { SwitchRow } from "../../ui/kit/Switch";
import { type HourRange, hourRange, type NotificationSettings } from "../notification-settings";
import { NOTIFICATION_SETTINGS_COPY as COPY, newsChangeLine, remindersHint } from "./settings-copy";
import type { NotificationSettingsControl } from "./use-notification-settings";
import "../../ui/patterns/Field.css";
import "./SettingRows.css";

interface RowsProps {
  settings: NotificationSettings;
  control: NotificationSettingsControl;
}

/** The switch of the daily reminder and its hour, for a `sv-rows`. */
export function ReminderRows({ settings, control, label }: RowsProps & { label: string }) {
  const { enabled, localHour, hours } = settings.practiceReminders;
  // Any value but null locks these rows, so a running news save also blocks the reminder switch
  // and the hour.
  const isSaving = control.saving !== null;
  return (
    <>
      <SwitchRow
        label={label}
        hint={remindersHint(enabled)}
        on={enabled}
        busy={control.saving === "reminders"}
        disabled={isSaving}
        onToggle={control.toggleReminders}
      />
      <ReminderHourRow
        hour={localHour}
        hours={hours}
        disabled={isSaving || !enabled}
        onChange={control.setHour}
      />
    </>
  );
}

export function NewsRow({ settings: { news }, control }: RowsProps) {
  // Null when the news have no usable change date; the switch then gets no extra line.
  const changeLine = newsChangeLine(news, new Date());
  return (
    <SwitchRow
      label={COPY.news}
      hint={COPY.newsHint}
      on={news.enabled}
      busy={control.saving === "news"}
      disabled={control.saving !== null}
      onToggle={control.toggleNews}
    >
      {changeLine && <small>{changeLine}</small>}
    </SwitchRow>
  );
}

interface ReminderHourRowProps {
  hour: number;
  hours: HourRange;
  disabled: boolean;
  onChange: (hour: number) => void;
}

/**
 * The select is controlled by `hour`. Its options come back from the DOM as strings, so `Number`
 * turns "10" into 10 before `onChange` gets it.
 */
export const ReminderHourRow = ({ hour, hours, disabled, onChange }: ReminderHourRowProps) => (
  <label className="sv-row is-setting sv-reminder-hour">
    <span className="sv-row-text">
      <b>
        <BoundText text={COPY.reminderHour} />
      </b>
    </span>
    <select
      className="sv-input"
      value={hour}
      disabled={disabled}
      onChange={(event) => onChange(Number(event.target.value))}
    >
      {hourRange(hours).map((one) => (
        <option key={one} value={one}>
          {formatHourLabel(one)}
        </option>
      ))}
    </select>
  </label>
);

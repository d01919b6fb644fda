/*
 * Tells when tomorrow's reminder comes and lets the reader choose another hour in place. The
 * reminder and its host come from the parent's state or from the component's own hook, and nothing
 * is drawn until both are there and the hour can be given by the device's clock. The inner Line
 * then runs the picker. It saves through the host first and updates the shared reminder only after
 * that succeeds, so the text doesn't show an hour that wasn't saved.
 */
import { useId, useState } from "react";
import { formatHourLabel } from "../core/dates-ru";
import { deviceTimeZone } from "../core/device/time-zone";
import { hourRange } from "../support/notification-settings";
import { classNames } from "../ui/class-names";
import { Icon } from "../ui/icons/Icon";
import type {
  TomorrowReminder,
  TomorrowReminderHost,
} from "../ui/state/home/tomorrow-reminder-host";
import { useFirstWeekSwitches } from "../ui/switches/switches";
import { tomorrowHourOnDevice, tomorrowReminderLine } from "./tomorrow-reminder";
import { type TomorrowReminderState, useTomorrowReminder } from "./use-tomorrow-reminder";
import "../ui/patterns/Field.css";
import "./TomorrowReminderLine.css";

export const TOMORROW_COPY = {
  change: "Другое время",
  saveError: "Не получилось сохранить. Попробуйте ещё раз",
  pick: "Во сколько напомнить завтра",
} as const;

interface TomorrowReminderLineProps {
  /** From a screen that has loaded the reminder itself. */
  state?: TomorrowReminderState;
  className?: string;
  /** Says it in other words, as part of a card. */
  promiseText?: (hour: number, channel: TomorrowReminderHost["channel"]) => string;
}

/** When tomorrow's reminder comes; another hour is chosen on the spot. */
export function TomorrowReminderLine({ state, ...line }: TomorrowReminderLineProps) {
  // Hooks must run on every render, so this one is called even when the parent brings the state.
  // It then gets null, and its result is ignored.
  const own = useTomorrowReminder(state ? null : undefined);
  const { port, reminder, setReminder } = state ?? own;
  if (!port || !reminder) return null;
  const hour = tomorrowHourOnDevice(reminder, deviceTimeZone());
  // No hour on the device's clock means no line at all, rather than a wrong time.
  if (hour === null) return null;
  return <Line {...line} {...{ port, reminder, setReminder, hour }} />;
}

/**
 * By this point the port and the reminder are known to exist, so Line has no empty cases to
 * handle.
 */
interface LineProps extends Omit<TomorrowReminderLineProps, "state"> {
  port: TomorrowReminderHost;
  reminder: TomorrowReminder;
  setReminder: (reminder: TomorrowReminder) => void;
  /** By the device's clock. */
  hour: number;
}

function Line({ port, reminder, setReminder, hour, className = "", promiseText }: LineProps) {
  const { firstWeekD2 } = useFirstWeekSwitches();
  // Goes from closed to open to saving, then to closed, or to failed. In failed the picker stays
  // on screen with the message, and a new choice starts saving again.
  const [stage, setStage] = useState<"closed" | "open" | "saving" | "failed">("closed");
  const fieldId = useId();

  async function save(localHour: number) {
    setStage("saving");
    try {
      // The host gets the new hour together with the reminder as it was before.
      await port.save(localHour, reminder);
      // The hour was picked by the device's clock, so the device's zone must go with it. Keeping
      // the old zone could shift the hour shown. The old one stays only if the device gives none.
      setReminder({ ...reminder, localHour, timezone: deviceTimeZone() ?? reminder.timezone });
      setStage("closed");
    } catch {
      setStage("failed");
    }
  }

  const choices = hourRange(reminder.hours);
  // Started on the nearest hour instead, the picker couldn't be changed to that one.
  const isOffered = choices.includes(hour);
  const change = (
    <button type="button" className="sv-tomorrow__change" onClick={() => setStage("open")}>
      {TOMORROW_COPY.change}
    </button>
  );
  // The select shows the reminder's hour, not the one just picked, so it falls back by itself
  // after a failure. It is disabled while saving, which keeps a second choice from overtaking the
  // first.
  const picker = stage !== "closed" && (
    <span className="sv-tomorrow__pick">
      <label htmlFor={fieldId}>{TOMORROW_COPY.pick}</label>
      <select
        id={fieldId}
        className="sv-input"
        value={isOffered ? hour : ""}
        disabled={stage === "saving"}
        onChange={({ target }) => save(Number(target.value))}
      >
        {!isOffered && (
          <option value="" disabled>
            —
          </option>
        )}
        {choices.map((choice) => (
          <option key={choice} value={choice}>
            {formatHourLabel(choice)}
          </option>
        ))}
      </select>
    </span>
  );
  const error = stage === "failed" && <p role="alert">{TOMORROW_COPY.saveError}</p>;

  // As part of a card the change button stands inside the sentence and stays there while the
  // picker is open. className isn't used in this form.
  if (promiseText) {
    return (
      <div className="sv-tomorrow sv-tomorrow--promise" data-tomorrow-promise="">
        <p aria-live="polite">
          {promiseText(hour, port.channel)} · {change}
        </p>
        {picker}
        {error}
      </div>
    );
  }
  // Here the picker takes the button's place. The switch counts only when it is exactly true, so
  // an undefined value gives the usual wording.
  return (
    <div className={classNames("sv-tomorrow", className)} data-tomorrow-reminder="">
      <Icon name="clock" size={16} />
      <p aria-live="polite">
        {tomorrowReminderLine(reminder, port.channel, hour, firstWeekD2 === true)}
      </p>
      {picker || change}
      {error}
    </div>
  );
}

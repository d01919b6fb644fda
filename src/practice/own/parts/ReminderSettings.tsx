/*
 * Lets a person see and change when practice reminders come. The outer component loads the
 * preferences and turns the stage of that load into a skeleton, an error line or the form, so the
 * form mounts only when there is data to start from. The form then edits its own copy, and a save
 * sends that copy and replaces it with the preferences the server answers with.
 */
import { useState } from "react";
import {
  getReminderPrefs,
  type ReminderPrefs,
  updateReminderPrefs,
} from "../../../api/account/reminders";
import { NO_CONNECTION_TEXT } from "../../../api/practice/own-practice";
import { useAction } from "../../../core/session/use-action";
import { useAnswer } from "../../../core/session/use-answer";
import { Button } from "../../../ui/kit/Button";
import { Choice } from "../../../ui/kit/Choices";
import { ErrorLine } from "../../../ui/kit/ErrorLine";
import { Fold } from "../../../ui/kit/Fold";
import { ScreenSkeleton } from "../../../ui/skeleton/ScreenSkeleton";
import { Field } from "./Field";

export function MyPracticeReminderSettings({ token }: { token: string }) {
  const [prefs] = useAnswer(token, "reminders", () => getReminderPrefs(token));
  return (
    <Fold title="Настройки напоминаний">
      <p className="sv-small">
        Используются общие настройки практики. Напоминание не нужно для продолжения занятия.
      </p>
      {prefs.stage === "loading" && (
        <ScreenSkeleton label="Загружаем настройки…" shape="list" title={false} />
      )}
      {prefs.stage === "failed" && <ErrorLine text={NO_CONNECTION_TEXT} />}
      {prefs.stage === "ready" && <ReminderForm token={token} loaded={prefs.data} />}
    </Fold>
  );
}

/** The hour is a text while it is typed. */
const formOf = ({ practiceEnabled, localHour, timezone }: ReminderPrefs) => ({
  practiceEnabled,
  hour: String(localHour),
  timezone,
});

/**
 * `loaded` only seeds the state on mount. A later change of the prop doesn't reach the fields, so
 * what is being typed isn't overwritten.
 */
function ReminderForm({ token, loaded }: { token: string; loaded: ReminderPrefs }) {
  const [form, setForm] = useState(formOf(loaded));
  // The hour is split off because the request wants a number: "09" is sent as 9, and the form made
  // from an answer of 9 shows "9". An empty text would turn into 0, but the input is `required`
  // with bounds of 8 and 20, so the browser holds such a submit back before `save` runs.
  const { hour, ...rest } = form;
  const [saving, save] = useAction(token, async (sameSession) => {
    setForm(
      formOf(sameSession(await updateReminderPrefs(token, { ...rest, localHour: Number(hour) }))),
    );
  });

  return (
    <form
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew.
        event.preventDefault();
        void save();
      }}
    >
      <fieldset className="sv-own__stack" disabled={saving.stage === "running"}>
        <Choice
          type="checkbox"
          label="Напоминать о практике"
          checked={form.practiceEnabled}
          onChange={({ target }) => setForm({ ...form, practiceEnabled: target.checked })}
        />
        <Field label="Удобный час (8–20)">
          <input
            className="sv-input"
            type="number"
            required
            min={8}
            max={20}
            value={hour}
            onChange={({ target }) => setForm({ ...form, hour: target.value })}
          />
        </Field>
        <Field label="Часовой пояс">
          <input
            className="sv-input"
            value={form.timezone}
            onChange={({ target }) => setForm({ ...form, timezone: target.value })}
          />
        </Field>
        <Button type="submit" variant="secondary">
          Сохранить напоминания
        </Button>
        {saving.stage === "failed" && <ErrorLine text={NO_CONNECTION_TEXT} />}
      </fieldset>
    </form>
  );
}

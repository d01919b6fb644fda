/*
 * Lets the speaker choose a sphere and then one topic of it from two dropdowns. Both are
 * controlled by the session: a change goes to chooseCategory or chooseTopic, and the new value
 * returns through the screen model. The topic list is derived from the mode and sphere in the
 * prefs, so it follows them without state of its own. Both lists are locked while a spin is busy.
 */
import type { ImpromptuScreenModel } from "../screen/use-screen";
import { stripLeadingEmoji, topicsOf } from "../topics";
import "../../../ui/patterns/Field.css";

/** Practice picks its topic from a list. */
export function PracticeChooser({ screen }: { screen: ImpromptuScreenModel }) {
  const { session, chosenTopic } = screen;
  const { state, trainerUi, categories, spin } = session;
  const { mode, categoryId } = state.prefs;

  function chooseSphere(id: string) {
    // The chosen topic belongs to the list of the old sphere, so it is dropped along with it. The
    // second list then falls back to its empty option, whose value is turned into null on change.
    session.chooseTopic(null);
    session.chooseCategory(id);
  }

  return (
    <div>
      {trainerUi.categories && (
        <label className="sv-field">
          <span className="sv-field-label">Раздел</span>
          <select
            className="sv-input"
            value={categoryId}
            disabled={spin.isBusy}
            onChange={({ target }) => chooseSphere(target.value)}
          >
            {categories.map(({ id, label }) => (
              <option key={id} value={id}>
                {stripLeadingEmoji(label)}
              </option>
            ))}
          </select>
        </label>
      )}
      <label className="sv-field">
        <span className="sv-field-label">Конкретная тема</span>
        <select
          className="sv-input"
          value={chosenTopic?.id ?? ""}
          disabled={spin.isBusy}
          onChange={({ target }) => session.chooseTopic(target.value || null)}
        >
          <option value="">Выберите тему</option>
          {topicsOf(mode, categoryId).map(({ id, title }) => (
            <option key={id} value={id}>
              {title}
            </option>
          ))}
        </select>
        {state.phase === "drawn" && state.topic && (
          <span className="sv-field-foot">{`Открыта: ${state.topic.title}`}</span>
        )}
      </label>
    </div>
  );
}

/*
 * Static samples of list rows in two groups: rows with an icon and something trailing, then
 * settings rows with their own controls and a note beneath. No handlers are attached, so the
 * switch and the buttons only show their looks.
 */
import { Glyph } from "../Glyph";
import type { KitSection } from "../kit-section";

/**
 * The element follows what a row does. A row that is pressed as a whole is a button, while one
 * that only informs, or that holds a switch or a select, is a div, because HTML doesn't allow one
 * interactive element inside a button. The switch has no text of its own and its state is fixed at
 * checked, so aria-label and aria-checked are all that a screen reader gets from it. The div
 * around the second group keeps the note together with its rows as one child of the section.
 */
export default {
  group: "Основа",
  title: "Строки",
  content: (
    <>
      <div className="sv-rows">
        <button type="button" className="sv-row sv-row-tappable">
          <span className="sv-row-icon sv-row-icon-primary">
            <Glyph name="bell" />
          </span>
          <span className="sv-row-text">
            <b>Уведомления</b>
            <small>Практика в 19:00</small>
          </span>
          <span className="sv-row-trailing">
            <Glyph name="next" size={15} />
          </span>
        </button>
        <button type="button" className="sv-row sv-row-tappable">
          <span className="sv-row-icon sv-row-icon-secondary">
            <Glyph name="lock" />
          </span>
          <span className="sv-row-text">
            <b>Приватность, согласия и всё о ваших данных</b>
          </span>
          <span className="sv-row-trailing">
            <Glyph name="next" size={15} />
          </span>
        </button>
        <div className="sv-row">
          <span className="sv-row-icon sv-row-icon-accent">
            <Glyph name="check" />
          </span>
          <span className="sv-row-text">
            <b>Дикция</b>
            <small>10 карточек</small>
          </span>
          <span className="sv-row-trailing">Чётко</span>
        </div>
      </div>
      <div>
        <div className="sv-rows">
          <div className="sv-row is-setting">
            <span className="sv-row-text">
              <b>Звуки</b>
              <small>Звучат только запись и результат, а в беззвучном режиме молчат и они</small>
            </span>
            <button
              type="button"
              className="sv-switch"
              role="switch"
              aria-checked="true"
              aria-label="Звуки"
            />
          </div>
          <div className="sv-row is-setting">
            <span className="sv-row-text">
              <b>Напомнить в</b>
            </span>
            <select className="sv-input" aria-label="Напомнить в" style={{ width: 110 }}>
              <option>19:00</option>
            </select>
          </div>
          <button type="button" className="sv-row is-danger">
            <span className="sv-row-text">
              <b>Удалить аккаунт</b>
            </span>
          </button>
        </div>
        <p className="sv-rows-note">Записи хранятся на этом телефоне.</p>
      </div>
    </>
  ),
} satisfies KitSection;

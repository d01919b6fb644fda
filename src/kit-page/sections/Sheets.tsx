/*
 * Static sample of a bottom sheet with a header, a text field and a footer button, drawn inside a
 * Screen so that it has a bounded area to lie over.
 */
import { Glyph } from "../Glyph";
import type { KitSection } from "../kit-section";
import { Screen } from "../Screen";

/**
 * The backdrop is a button too, and it shares the label of the close button because both stand for
 * the same action; neither has a handler here. The label element wraps the textarea, which ties
 * the caption to the field without an id. The counter is fixed text and doesn't follow what is
 * typed.
 */
export default {
  group: "Поверх экрана",
  title: "Лист с шагами",
  content: (
    <Screen height={660}>
      <div className="sv-sheet-layer">
        <button type="button" className="sv-sheet-backdrop" aria-label="Закрыть" />
        <div className="sv-sheet">
          <header className="sv-sheet-head">
            <h2>
              <span className="sv-sheet-mark">2</span>
              Оценка курса
            </h2>
            <button type="button" className="sv-icon-button" aria-label="Закрыть">
              <Glyph name="close" />
            </button>
          </header>
          <div className="sv-sheet-body">
            <label className="sv-field">
              <span className="sv-field-label">Что было не&nbsp;так? Можно не&nbsp;писать</span>
              <textarea className="sv-input" placeholder="Коротко, своими словами" />
              <span className="sv-field-foot">
                <span className="sv-field-count">0 из 300</span>
              </span>
            </label>
          </div>
          <footer className="sv-sheet-footer">
            <button
              type="button"
              className="sv-button sv-button-lg sv-button-primary sv-button-full"
            >
              Отправить
            </button>
          </footer>
        </div>
      </div>
    </Screen>
  ),
} satisfies KitSection;

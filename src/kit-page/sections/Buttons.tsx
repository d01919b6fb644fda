/*
 * Lays out the button styles on the kit page, so they can be compared side by side. It uses plain
 * elements with the kit's class names and not the Button component, so changes to the markup in
 * that component have to be repeated here. None of the buttons has a handler.
 */
import { Glyph } from "../Glyph";
import type { KitSection } from "../kit-section";

/**
 * Each key becomes the end of a class name, so "gold" gives sv-button-gold and has to match the
 * stylesheet. The buttons appear in the order written here.
 */
const VARIANTS = {
  primary: "Начать",
  secondary: "Продолжить",
  quiet: "Выбрать",
  ghost: "Позже",
  gold: "Открыть",
  danger: "Удалить",
};

/**
 * The first line shows the variants and the second the states. There, disabled takes a button out
 * of use, while aria-disabled only announces it and leaves it focusable; the busy button combines
 * disabled, aria-busy and data-loading with a spinner. The pressed look is held by an inline scale
 * from the --sv-press-scale variable, since a still page has no finger on it. The third line has
 * other sizes, icon buttons and a link, and the last button tries a long label at full width.
 */
export default {
  group: "Основа",
  title: "Кнопки",
  content: (
    <>
      <div className="kit-line">
        {Object.entries(VARIANTS).map(([variant, label]) => (
          <button
            key={variant}
            type="button"
            className={`sv-button sv-button-md sv-button-${variant}`}
          >
            <span className="sv-button-label">{label}</span>
          </button>
        ))}
      </div>
      <div className="kit-line">
        <button type="button" className="sv-button sv-button-md sv-button-primary" disabled>
          <span className="sv-button-label">Начать</span>
        </button>
        <button
          type="button"
          className="sv-button sv-button-md sv-button-secondary"
          aria-disabled="true"
        >
          <span className="sv-button-label">Продолжить</span>
        </button>
        <button
          type="button"
          className="sv-button sv-button-md sv-button-primary"
          disabled
          aria-busy="true"
          data-loading=""
        >
          <span className="sv-button-label">Начать</span>
          <span className="sv-button-spinner" />
        </button>
        <button
          type="button"
          className="sv-button sv-button-md sv-button-secondary"
          style={{ transform: "scale(var(--sv-press-scale))" }}
        >
          <span className="sv-button-label">Под пальцем</span>
        </button>
      </div>
      <div className="kit-line">
        <button type="button" className="sv-button sv-button-sm sv-button-secondary">
          <span className="sv-button-label">Повторить</span>
        </button>
        <button type="button" className="sv-button sv-button-lg sv-button-primary">
          <span className="sv-button-label">Дальше</span>
        </button>
        <button type="button" className="sv-icon-button" aria-label="Закрыть">
          <Glyph name="close" />
        </button>
        <button type="button" className="sv-icon-button" aria-label="Закрыть" disabled>
          <Glyph name="close" />
        </button>
        <a className="sv-link" href="#Buttons">
          Подробнее
        </a>
      </div>
      <button type="button" className="sv-button sv-button-lg sv-button-primary sv-button-full">
        <span className="sv-button-label">Записать ответ ещё раз и сравнить с первым</span>
      </button>
    </>
  ),
} satisfies KitSection;

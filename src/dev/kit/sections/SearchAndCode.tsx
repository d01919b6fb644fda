/*
 * Shows the search field empty and filled, then the code field half typed and wrong. The fields
 * are uncontrolled, so typing in them does not touch the cells or buttons beside them.
 */
import { Glyph } from "../Glyph";
import type { KitSection } from "../kit-section";

/**
 * The code cells are separate from the input: three digits, the is-next cell and two blanks make
 * six. In the wrong code each digit is its own key, so the sample must not repeat one.
 */
export default {
  group: "Ввод",
  title: "Поиск и код",
  content: (
    <>
      <div className="sv-search">
        <Glyph name="search" />
        <input
          className="sv-input"
          type="search"
          placeholder="Найти материал или тему"
          aria-label="Поиск"
        />
      </div>
      <div className="sv-search">
        <Glyph name="search" />
        <input className="sv-input" type="search" defaultValue="паузы" aria-label="Поиск" />
        <button type="button" aria-label="Очистить поиск">
          <Glyph name="close" />
        </button>
      </div>
      <div className="sv-code">
        <input inputMode="numeric" aria-label="Код" />
        <i>4</i>
        <i>8</i>
        <i>1</i>
        <i className="is-next" />
        <i />
        <i />
      </div>
      <div className="sv-code">
        <input inputMode="numeric" aria-label="Код" aria-invalid="true" />
        {[4, 8, 1, 7, 0, 2].map((digit) => (
          <i key={digit}>{digit}</i>
        ))}
      </div>
    </>
  ),
} satisfies KitSection;

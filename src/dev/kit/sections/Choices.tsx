/*
 * Lays out radio and checkbox rows as plain markup with no React state behind them: the browser
 * keeps what is checked.
 */
import { Glyph } from "../Glyph";
import type { KitSection } from "../kit-section";

/**
 * Both radios share the name "reason", so checking one clears the other. The first starts checked
 * through defaultChecked, which leaves later clicks to the browser. Checkbox marks carry a check
 * glyph inside, while radio marks stay empty.
 */
export default {
  group: "Ввод",
  title: "Отметить",
  content: (
    <>
      <div className="sv-rows">
        <label className="sv-choice">
          <input type="radio" name="reason" defaultChecked />
          <i className="sv-choice-mark" />
          <span>Неподходящее имя</span>
        </label>
        <label className="sv-choice">
          <input type="radio" name="reason" />
          <i className="sv-choice-mark" />
          <span>Оскорбление</span>
        </label>
      </div>
      <div className="sv-rows">
        <label className="sv-choice is-check">
          <input type="checkbox" defaultChecked />
          <i className="sv-choice-mark">
            <Glyph name="check" />
          </i>
          <span>
            Мне есть 18 лет
            <small>Раздел для взрослых</small>
          </span>
        </label>
        <label className="sv-choice is-check">
          <input type="checkbox" />
          <i className="sv-choice-mark">
            <Glyph name="check" />
          </i>
          <span>Получать новости о курсах, встречах и новых тренажёрах</span>
        </label>
      </div>
    </>
  ),
} satisfies KitSection;

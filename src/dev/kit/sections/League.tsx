/*
 * Draws league rows and a duel score in plain markup. Places, points and class names are all
 * written by hand, with nothing sorted or computed. The buttons have no handlers.
 */
import { Glyph } from "../Glyph";
import type { KitSection } from "../kit-section";

/**
 * The promotion line is a list item too, placed after the rows with "is-up". Automatic list
 * numbering would count it, while places written as text don't shift. The glyph buttons have no
 * text, so aria-label names them.
 */
export default {
  group: "Баллы и рост",
  title: "Лига и дуэль",
  content: (
    <>
      <ol className="sv-league">
        <li className="sv-league-row is-up">
          <b>4</b>
          <i>Т</i>
          <span>Тихий гром над рекой</span>
          <strong>96</strong>
          <button type="button" aria-label="Действия: Тихий гром">
            <Glyph name="more" size={18} />
          </button>
        </li>
        <li className="sv-league-row is-up is-you">
          <b>5</b>
          <i>А</i>
          <span>
            Анна <small className="sv-chip sv-chip-primary">Вы</small>
          </span>
          <strong>90</strong>
        </li>
        <li className="sv-league-line">
          <Glyph name="arrowUp" />
          Зона повышения&nbsp;— выше этой линии
        </li>
        <li className="sv-league-row">
          <b>6</b>
          <i>У</i>
          <span>Участник</span>
          <strong>85</strong>
          <button type="button" aria-label="Действия: Участник">
            <Glyph name="more" size={18} />
          </button>
        </li>
      </ol>
      <div className="sv-card sv-duel">
        <div className="is-winner">
          <b>18</b>
          <small>Вы</small>
        </div>
        <span>:</span>
        <div>
          <b>14</b>
          <small>Участник</small>
        </div>
      </div>
    </>
  ),
} satisfies KitSection;

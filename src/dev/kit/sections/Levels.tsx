/*
 * Draws the five-level ladder and, on a second card, a row of awards over three practice figures.
 * Everything is literal data, and an item's place in its array decides its state.
 */
import { LevelEmblem } from "../../../trainers/levels/LevelEmblem";
import type { KitSection } from "../kit-section";
import { Picture } from "../Picture";

/**
 * Levels count from 1, so index 1 is level 2 and carries is-now, while indexes 2 to 4 are passed
 * as ahead. Among the awards it is index 2, the last, that gets is-off. Names double as React keys
 * and must stay distinct within a list.
 */
export default {
  group: "Баллы и рост",
  title: "Уровни и награды",
  content: (
    <>
      <div className="sv-card kit-stack" data-hue="impromptu">
        <ol className="sv-ladder">
          {["Старт", "Уверенно", "Свободно", "Сильно", "Мастер"].map((name, index) => (
            <li key={name} className={index === 1 ? "is-now" : undefined}>
              <LevelEmblem level={index + 1} size={36} ahead={index > 1} />
              {name}
            </li>
          ))}
        </ol>
      </div>
      <div className="sv-card kit-stack">
        <ul className="sv-awards">
          {["Первая минута", "3 дня подряд", "7 дней подряд"].map((name, index) => (
            <li key={name} className={index === 2 ? "is-off" : undefined}>
              <span className="sv-figure">
                <Picture src="/trainers/v5/streak-flame.webp" />
              </span>
              {name}
            </li>
          ))}
        </ul>
        <dl className="sv-stats">
          <div>
            <dd>2</dd>
            <dt>серия</dt>
          </div>
          <div>
            <dd>9</dd>
            <dt>дней практики</dt>
          </div>
          <div>
            <dd>18%</dd>
            <dt>материалы</dt>
          </div>
        </dl>
      </div>
    </>
  ),
} satisfies KitSection;

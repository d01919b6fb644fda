/*
 * Shows the screen that celebrates new levels, built from bare markup with two sizes of the level
 * emblem inside a framed screen.
 */
import { LevelEmblem } from "../../../trainers/levels/LevelEmblem";
import type { KitSection } from "../kit-section";
import { Screen } from "../Screen";

/**
 * The words are fixed, so they must agree by hand: the heading says two levels and the list has
 * two items. The large emblem repeats level 4, the higher of the two.
 */
export default {
  group: "Поверх экрана",
  title: "Церемония",
  content: (
    <Screen height={660}>
      <div className="sv-ceremony">
        <div className="sv-ceremony-words">
          <div className="sv-ceremony-light">
            <LevelEmblem level={4} size={132} />
          </div>
          <span className="sv-eyebrow">Новые уровни</span>
          <h2>2 новых уровня</h2>
          <ul>
            <li>
              <LevelEmblem level={4} size={28} />
              <span>
                <b>Экспромт</b> Уровень&nbsp;4&nbsp;· Сильно
              </span>
            </li>
            <li>
              <LevelEmblem level={2} size={28} />
              <span>
                <b>Дикция</b> Уровень&nbsp;2&nbsp;· Уверенно
              </span>
            </li>
          </ul>
        </div>
        <button type="button" className="sv-button sv-button-lg sv-button-gold sv-button-full">
          Дальше
        </button>
      </div>
    </Screen>
  ),
} satisfies KitSection;

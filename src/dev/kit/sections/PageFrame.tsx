/*
 * Puts a page header, a title and the sticky main action into a small mock screen.
 */
import { Glyph } from "../Glyph";
import type { KitSection } from "../kit-section";
import { Screen } from "../Screen";

/**
 * The column takes the full height of the 320-high screen and scrolls by itself. That makes it the
 * scrolling ancestor which sticky children hold on to, instead of the kit page around it.
 */
export default {
  group: "Поверх экрана",
  title: "Шапка и главное действие",
  content: (
    <Screen height={320}>
      <div
        className="sv-column"
        style={{ display: "flex", flexDirection: "column", height: "100%", overflow: "auto" }}
      >
        <header className="app-header">
          <button type="button" className="icon-button" aria-label="Назад">
            <Glyph name="back" />
          </button>
          Экспромт
        </header>
        <h2 className="sv-title">
          Как спокойно <span className="sv-keep">сказать «нет»</span>
        </h2>
        <div className="sv-sticky-action">
          <button type="button" className="sv-button sv-button-lg sv-button-primary sv-button-full">
            Говорить
          </button>
          <button type="button" className="sv-link">
            Другая тема
          </button>
        </div>
      </div>
    </Screen>
  ),
} satisfies KitSection;

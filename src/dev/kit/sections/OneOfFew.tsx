/*
 * Shows the controls for picking one value out of a few: segments with and without pictures, tabs,
 * counted filters and quiet sorting filters. The choice in each group is fixed in the markup and
 * no button has a handler, so pressing one leaves the picture as it was.
 */
import type { KitSection } from "../kit-section";
import { Picture } from "../Picture";

/**
 * Segments and filters say what is chosen through aria-pressed, tabs through aria-selected, which
 * is the attribute that fits role="tab". Exactly one item per group is true; for the tabs that is
 * index 0. The filter counts are plain text: 18 and 6 make the 24 of the first.
 */
export default {
  group: "Ввод",
  title: "Выбор одного",
  content: (
    <>
      <div className="sv-segments">
        <button type="button" aria-pressed="true">
          <Picture src="/trainers/modes/impromptu.webp" />
          Случайная тема
        </button>
        <button type="button" aria-pressed="false">
          <Picture src="/trainers/modes/materials.webp" />
          Выбрать тему
        </button>
      </div>
      <div className="sv-segments">
        <button type="button" aria-pressed="false">
          Медленно
        </button>
        <button type="button" aria-pressed="true">
          Обычно
        </button>
        <button type="button" aria-pressed="false" disabled>
          Быстро
        </button>
      </div>
      <div className="sv-tabs" role="tablist">
        {["Неделя", "Сезон", "Друзья", "Баллы"].map((tab, index) => (
          <button key={tab} type="button" role="tab" aria-selected={index === 0}>
            {tab}
          </button>
        ))}
      </div>
      <div className="sv-filters">
        <button type="button" className="sv-filter" aria-pressed="true">
          Все · 24
        </button>
        <button type="button" className="sv-filter" aria-pressed="false">
          Материалы · 18
        </button>
        <button type="button" className="sv-filter" aria-pressed="false">
          Книги · 6
        </button>
        <button type="button" className="sv-filter" aria-pressed="false">
          Избранное · 3
        </button>
      </div>
      <div className="sv-filters">
        <small>Сначала</small>
        <button type="button" className="sv-filter is-quiet" aria-pressed="true">
          новые
        </button>
        <button type="button" className="sv-filter is-quiet" aria-pressed="false">
          короткие
        </button>
      </div>
    </>
  ),
} satisfies KitSection;

/*
 * Shows one tappable card for each tone on the kit page, with the tone's name above a short sample
 * text.
 */
import type { KitSection } from "../kit-section";

/**
 * Each key is both the printed name and the end of the sv-card- class, so renaming one changes its
 * styling.
 */
const TONES = {
  surface: "Всё, что связано",
  raised: "Главный итог",
  main: "Одно дело на сегодня",
  inverse: "Следующий шаг",
  tinted: "Подсказка",
};

export default {
  group: "Основа",
  title: "Карточки",
  content: (
    <div className="kit-grid">
      {Object.entries(TONES).map(([tone, text]) => (
        <button key={tone} type="button" className={`sv-card sv-card-${tone} sv-card-tappable`}>
          <b>{tone}</b>
          <br />
          {text}
        </button>
      ))}
    </div>
  ),
} satisfies KitSection;

/*
 * Static sample markup for one gallery section: chips in four tones, progress tracks and a row of
 * steps, exported as a single object checked against KitSection.
 */
import { Glyph } from "../Glyph";
import type { KitSection } from "../kit-section";

/**
 * The shares draw an empty, a partly filled and a full track. Each goes unchanged into scaleX, so
 * it has to be a fraction such as 0.6 and not 60, and it also serves as the React key.
 */
export default {
  group: "Основа",
  title: "Метки и ход",
  content: (
    <>
      <div className="kit-line">
        <span className="sv-chip sv-chip-neutral">Закрыт</span>
        <span className="sv-chip sv-chip-primary">Обращение</span>
        <span className="sv-chip sv-chip-secondary">После шагов</span>
        <span className="sv-chip sv-chip-accent">
          <Glyph name="check" />
          Сделано
        </span>
      </div>
      {[0, 0.6, 1].map((share) => (
        <div key={share} className="sv-progress">
          <span className="sv-progress-label">Уровень</span>
          <span className="sv-progress-track">
            <span style={{ transform: `scaleX(${share})` }} />
          </span>
        </div>
      ))}
      <div className="sv-steps">
        <i className="is-done" />
        <i className="is-done" />
        <i />
        <i />
      </div>
    </>
  ),
} satisfies KitSection;

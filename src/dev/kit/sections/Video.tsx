/*
 * Draws a still picture on a dark video stage and a reader bar on page 5 of 12. The bar's 42 is 5
 * / 12 rounded to a whole percent, written by hand like the page text.
 */
import { Glyph } from "../Glyph";
import type { KitSection } from "../kit-section";
import { Picture } from "../Picture";
import { share } from "../share";

export default {
  group: "Разговор и голос",
  title: "Видео и страницы",
  content: (
    <>
      <div className="sv-video">
        <span className="sv-stage sv-stage-dark">
          <Picture src="/empty/mic.webp" />
        </span>
      </div>
      <div className="sv-reader-bar" style={share(42)}>
        <button type="button" aria-label="Назад">
          <Glyph name="back" />
        </button>
        5 из 12 стр.
        <button type="button" aria-label="Дальше" disabled>
          <Glyph name="next" />
        </button>
      </div>
    </>
  ),
} satisfies KitSection;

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
        <span className="sv-video-note">
          Продолжаем с&nbsp;00:12
          <button type="button">С начала</button>
        </span>
        <button type="button" className="sv-video-play" aria-label="Смотреть">
          <Glyph name="play" />
        </button>
        <div className="sv-video-bar">
          <button type="button" aria-label="Пауза">
            <Glyph name="pause" />
          </button>
          0:12
          <span className="sv-scrub" style={share(24)}>
            <i style={{ left: "33%" }} />
            <i style={{ left: "67%" }} />
          </span>
          1:30
          <button type="button" aria-label="На весь экран">
            <Glyph name="full" />
          </button>
        </div>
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

import { Bars } from "../Bars";
import { Glyph } from "../Glyph";
import type { KitSection } from "../kit-section";
import { share } from "../share";

export default {
  group: "Разговор и голос",
  title: "Голос",
  content: (
    <>
      <div className="sv-audio">
        <button type="button" className="sv-audio-play" aria-label="Пауза">
          <Glyph name="pause" />
        </button>
        <Bars count={26} played={46} />
        <time>0:05</time>
      </div>
      <div className="sv-audio" data-hue="diction">
        <button type="button" className="sv-audio-play is-quiet" aria-label="Слушать">
          <Glyph name="play" />
        </button>
        <Bars count={40} />
        <time>0:12</time>
      </div>
      <div className="sv-recording">
        Запись · 0:07
        <Bars count={14} />
        <button type="button" className="sv-link">
          Отменить
        </button>
        <button type="button" className="sv-button sv-button-sm sv-button-primary">
          Готово
        </button>
      </div>
      <span className="sv-countdown" style={share(62)} />
    </>
  ),
} satisfies KitSection;

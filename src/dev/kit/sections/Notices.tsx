/*
 * Lays out the inline notices as static markup: neutral, tinted, success, error and offline.
 * Colour is chosen by a class on the paragraph, and is-hue goes together with a data-hue that
 * names the tint. The offline notice has no modifier class, so its glyph and button alone set it
 * apart.
 */
import { Glyph } from "../Glyph";
import type { KitSection } from "../kit-section";

export default {
  group: "Сообщения",
  title: "На своём месте",
  content: (
    <>
      <p className="sv-notice">
        <Glyph name="info" />
        <span>Отметим сами, когда дочитаете до&nbsp;конца.</span>
      </p>
      <p className="sv-notice is-hue" data-hue="diction">
        <Glyph name="info" />
        <span>Сначала медленно, потом в&nbsp;обычном темпе.</span>
      </p>
      <p className="sv-notice is-success">
        <Glyph name="check" />
        <span>Готово, бот сможет вам писать</span>
      </p>
      <p className="sv-notice is-error">
        <Glyph name="warning" />
        <span>Не&nbsp;сохранилось. Попробуйте ещё раз.</span>
        <button type="button">Повторить</button>
      </p>
      <p className="sv-notice">
        <Glyph name="offline" />
        <span>Нет сети&nbsp;— показываем сохранённое</span>
        <button type="button">Повторить</button>
      </p>
    </>
  ),
} satisfies KitSection;

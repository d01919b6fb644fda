/*
 * Draws a still story card inside a Screen of height 660: progress bars, a head with a close
 * button, a picture, text and one call to action. The bars take their fill from share: the first
 * is full, the second stands at 46%, and the last two set no --v of their own. Neither button has
 * a handler.
 */
import { Glyph } from "../Glyph";
import type { KitSection } from "../kit-section";
import { Picture } from "../Picture";
import { Screen } from "../Screen";
import { share } from "../share";

export default {
  group: "Поверх экрана",
  title: "История",
  content: (
    <Screen height={660}>
      <article className="sv-story" data-hue="voice-warmup">
        <div className="sv-story-bars">
          <i style={share(100)} />
          <i style={share(46)} />
          <i />
          <i />
        </div>
        <header className="sv-story-head">
          Перед встречей
          <button type="button" aria-label="Закрыть">
            <Glyph name="close" />
          </button>
        </header>
        <span className="sv-stage">
          <Picture src="/highlights/art/voice-steps.webp" />
        </span>
        <h2>Сначала выдох, потом слово</h2>
        <p>Один длинный выдох перед дверью&nbsp;— и&nbsp;первая фраза прозвучит ровно.</p>
        <button type="button" className="sv-button sv-button-lg sv-button-primary sv-button-full">
          Попробовать
        </button>
      </article>
    </Screen>
  ),
} satisfies KitSection;

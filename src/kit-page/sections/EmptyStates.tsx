import { Glyph } from "../Glyph";
import type { KitSection } from "../kit-section";
import { Picture } from "../Picture";

export default {
  group: "Сообщения",
  title: "Пусто",
  content: (
    <>
      <div className="sv-card">
        <div className="sv-empty">
          <Picture className="sv-empty-art" src="/empty/error.webp" />
          <b>Не&nbsp;удалось загрузить переписку</b>
          <p>Проверьте интернет и&nbsp;попробуйте ещё раз.</p>
          <button type="button" className="sv-button sv-button-sm sv-button-secondary">
            Повторить
          </button>
        </div>
      </div>
      <div className="sv-card">
        <div className="sv-empty sv-empty-compact">
          <Picture className="sv-empty-art" src="/empty/notifications.webp" />
          <b>Обращений пока нет</b>
          <p>Отзывы, идеи и&nbsp;вопросы можно отправить с&nbsp;главной через кнопку поддержки.</p>
        </div>
      </div>
      <div className="sv-card">
        <div className="sv-empty sv-empty-compact">
          <span className="sv-empty-icon">
            <Glyph name="search" size={26} />
          </span>
          <b>Ничего не&nbsp;нашли</b>
        </div>
      </div>
    </>
  ),
} satisfies KitSection;

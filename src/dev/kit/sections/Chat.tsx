/*
 * Shows a support chat and the field for writing in it. The conversation is bare markup that lines
 * up the kinds of message: received, sent, failed with a retry button, dimmed, a system note and
 * the typing sign. Below it the composer appears twice, once empty and once with a long draft.
 */
import { GrowingField } from "../../../ui/kit/GrowingField";
import { Glyph } from "../Glyph";
import type { KitSection } from "../kit-section";
import { Picture } from "../Picture";

/**
 * The two drafts show both ends of the composer: an empty one disables the send button, a long one
 * makes the field grow. The draft is also the React key, so the samples must differ. The field is
 * `readOnly` because its value is fixed and has no change handler. The icon buttons carry an
 * `aria-label`, as their glyphs are hidden from screen readers.
 */
export default {
  group: "Разговор и голос",
  title: "Переписка",
  content: (
    <>
      <div className="sv-chat">
        <span className="sv-chat-day">Сегодня</span>
        <span className="sv-chat-sign">
          <Picture src="/highlights/art/support.webp" />
          Помощник Sanvel
        </span>
        <p className="sv-bubble">
          Разбор приходит в&nbsp;течение минуты.
          <small className="sv-bubble-meta">19:04</small>
        </p>
        <p className="sv-bubble is-own">
          Пришёл, спасибо
          <small className="sv-bubble-meta">19:06 · ✓</small>
        </p>
        <p className="sv-bubble is-own is-failed">А где история?</p>
        <button type="button" className="sv-chat-retry sv-error">
          Не&nbsp;отправлено. Нажмите, чтобы повторить
        </button>
        <p className="sv-bubble is-own is-dimmed">Не&nbsp;знаю даже</p>
        <span className="sv-chat-system">К&nbsp;разговору подключился человек</span>
        <span className="sv-typing">
          <Picture src="/highlights/art/support.webp" />
          Помощник Sanvel печатает…
          <span className="sv-dots">
            <i />
            <i />
            <i />
          </span>
        </span>
      </div>
      {["", "Не приходит разбор последней записи, хотя прошло уже больше десяти минут"].map(
        (draft) => (
          <div key={draft} className="sv-composer">
            <div className="sv-composer-row">
              <button type="button" aria-label="Прикрепить скриншот">
                <Glyph name="clip" />
              </button>
              <GrowingField
                className="sv-input"
                placeholder="Сообщение"
                aria-label="Сообщение"
                value={draft}
                readOnly
              />
              <button
                type="button"
                className="sv-send"
                aria-label="Отправить"
                disabled={draft === ""}
              >
                <Glyph name="arrowUp" />
              </button>
            </div>
          </div>
        ),
      )}
    </>
  ),
} satisfies KitSection;

/*
 * Static samples of toasts in three tones, neutral, success and error, each with a picture, a text
 * and an action button that has no handler.
 */
import type { KitSection } from "../kit-section";
import { Picture } from "../Picture";

/**
 * The tone comes only from the is- class on the outer element, and the inner markup is the same
 * for all three. The error text is the long one, which shows how a toast wraps, with non-breaking
 * spaces keeping short words beside their neighbours.
 */
export default {
  group: "Сообщения",
  title: "Всплывают",
  content: (
    <>
      <div className="sv-toast is-neutral">
        <Picture className="sv-toast__icon" src="/ui-kit/toast-clock.webp" />
        <span className="sv-toast__text">Связь слабая</span>
        <button type="button" className="sv-toast__action">
          Повторить
        </button>
      </div>
      <div className="sv-toast is-success">
        <Picture className="sv-toast__icon" src="/ui-kit/toast-check.webp" />
        <span className="sv-toast__text">+20 XP · всего 340</span>
        <button type="button" className="sv-toast__action">
          Открыть
        </button>
      </div>
      <div className="sv-toast is-error">
        <Picture className="sv-toast__icon" src="/ui-kit/toast-offline.webp" />
        <span className="sv-toast__text">
          Не&nbsp;удалось загрузить неделю. Проверьте интернет и&nbsp;попробуйте ещё раз.
        </span>
        <button type="button" className="sv-toast__action">
          Повторить
        </button>
      </div>
    </>
  ),
} satisfies KitSection;

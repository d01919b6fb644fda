/*
 * Shows the answer buttons of an exercise, the verdict line and a numbered guide, as bare markup
 * whose look comes from shared classes.
 */
import { Glyph } from "../Glyph";
import type { KitSection } from "../kit-section";

/**
 * The four buttons stand for untouched, chosen, right and wrong. The chosen one is marked by
 * `aria-pressed`, the judged ones by a class and `disabled`. The `<i>` stays in place when empty
 * and holds the check or cross once judged.
 */
export default {
  group: "Тренажёры",
  title: "Ответы",
  content: (
    <>
      <div className="sv-answers">
        <button type="button" className="sv-answer">
          <span>Назвать тему</span>
          <i />
        </button>
        <button type="button" className="sv-answer" aria-pressed="true">
          <span>Сказать «спасибо за&nbsp;внимание»</span>
          <i />
        </button>
        <button type="button" className="sv-answer is-right" disabled>
          <span>Начать с&nbsp;главной мысли</span>
          <i>
            <Glyph name="check" />
          </i>
        </button>
        <button type="button" className="sv-answer is-wrong" disabled>
          <span>Извиниться за&nbsp;волнение</span>
          <i>
            <Glyph name="close" />
          </i>
        </button>
      </div>
      <p className="sv-verdict is-wrong">
        <b>Неверно.</b> Верный ответ: Начать с&nbsp;главной мысли
      </p>
      <ol className="sv-guide">
        <li>Нажмите «Открыть Telegram».</li>
        <li>В&nbsp;чате с&nbsp;ботом нажмите «Войти».</li>
        <li>Вернитесь сюда&nbsp;— вход завершится сам.</li>
      </ol>
    </>
  ),
} satisfies KitSection;

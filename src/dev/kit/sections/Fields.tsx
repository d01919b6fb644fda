/*
 * Sets out form fields in different states: empty with a hint, wrong, focused, over the limit, a
 * select and disabled. The markup is bare HTML with class names and no field component in between.
 * Each label wraps its control, so a click on the caption reaches it without ids.
 */
import type { KitSection } from "../kit-section";

/**
 * defaultValue, not value, keeps the enabled inputs editable without a change handler. The states
 * are set by hand: "is-focus" is a class and not real focus, aria-invalid marks the wrong address,
 * and the counters are plain text that typing doesn't change.
 */
export default {
  group: "Ввод",
  title: "Поля",
  content: (
    <div>
      <label className="sv-field">
        <span className="sv-field-label">Имя в лиге</span>
        <input className="sv-input" placeholder="Участник" />
        <span className="sv-field-foot">От 2 до 20 знаков. Без ссылок, @ и номеров.</span>
      </label>
      <label className="sv-field">
        <span className="sv-field-label">Почта</span>
        <input className="sv-input" aria-invalid="true" defaultValue="anna@mail" />
        <span className="sv-field-foot">
          <span className="sv-error">Проверьте адрес почты.</span>
        </span>
      </label>
      <label className="sv-field">
        <span className="sv-field-label">Свой текст</span>
        <textarea
          className="sv-input is-focus"
          defaultValue="Коллеги, сегодня мы запускаем новый продукт. Расскажу, что он меняет."
        />
        <span className="sv-field-foot">
          Сохраняем сами
          <span className="sv-field-count">68 из 280</span>
        </span>
      </label>
      <label className="sv-field">
        <span className="sv-field-label">Тема</span>
        <input className="sv-input" defaultValue="Почему я хочу выступать и что мне мешает" />
        <span className="sv-field-foot">
          <span className="sv-field-count is-over">41 из 40</span>
        </span>
      </label>
      <label className="sv-field">
        <span className="sv-field-label">Во сколько напомнить</span>
        <select className="sv-input">
          <option>19:00</option>
        </select>
      </label>
      <label className="sv-field">
        <span className="sv-field-label">Номер</span>
        <input className="sv-input" defaultValue="482 913" disabled />
      </label>
    </div>
  ),
} satisfies KitSection;

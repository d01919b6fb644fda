/*
 * Shows list rows in two groups: navigation rows made with the Row component, and settings rows
 * written out by hand from the same sv-row classes. The handlers on the first group are empty.
 */
import { Row } from "../../../ui/kit/Row";
import type { KitSection } from "../kit-section";

/**
 * The last Row has no onClick, tone or subtitle, so it shows the plain informational form next to
 * the pressable ones. In the settings group the switch is an empty button and takes its spoken
 * name from aria-label; the select needs one too, since the text beside it is not a label element.
 * The note stays outside sv-rows but inside the same wrapper, so that it sits with its group
 * rather than becoming a row.
 */
export default {
  group: "Основа",
  title: "Строки",
  content: (
    <>
      <div className="sv-rows">
        <Row
          icon="bell"
          tone="primary"
          title="Уведомления"
          subtitle="Практика в 19:00"
          onClick={() => {}}
        />
        <Row
          icon="lock"
          tone="secondary"
          title="Приватность, согласия и всё о ваших данных"
          onClick={() => {}}
        />
        <Row
          icon="check"
          tone="accent"
          title="Дикция"
          subtitle="10 карточек"
          trailing="Чётко"
          onClick={() => {}}
        />
        <Row icon="clock" title="Сегодня" trailing="6 мин" />
      </div>
      <div>
        <div className="sv-rows">
          <div className="sv-row is-setting">
            <span className="sv-row-text">
              <b>Звуки</b>
              <small>Звучат только запись и результат, а в беззвучном режиме молчат и они</small>
            </span>
            <button
              type="button"
              className="sv-switch"
              role="switch"
              aria-checked="true"
              aria-label="Звуки"
            />
          </div>
          <div className="sv-row is-setting">
            <span className="sv-row-text">
              <b>Напомнить в</b>
            </span>
            <select className="sv-input" aria-label="Напомнить в" style={{ width: 110 }}>
              <option>19:00</option>
            </select>
          </div>
          <button type="button" className="sv-row is-danger">
            <span className="sv-row-text">
              <b>Удалить аккаунт</b>
            </span>
          </button>
        </div>
        <p className="sv-rows-note">Записи хранятся на этом телефоне.</p>
      </div>
    </>
  ),
} satisfies KitSection;

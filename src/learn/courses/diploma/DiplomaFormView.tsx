/*
 * Draws the form in which a learner enters or corrects the delivery data of a diploma. Text,
 * errors and flags are all read from the controller's store and each keystroke goes back through
 * its write, so the component keeps no form data of its own. Sending is the controller's work too;
 * the view only reacts to its boolean answer by moving the focus.
 */
import { type ComponentProps, useId, useRef } from "react";
import { DIPLOMA_ADDRESS_MAX } from "../../../api/text-limits";
import { PRODUCT_DOMAIN } from "../../../core/domains";
import { useStore } from "../../../core/store";
import { Button } from "../../../ui/kit/Button";
import { ErrorLine } from "../../../ui/kit/ErrorLine";
import { openOutsideLink } from "../../../ui/links";
import type { DiplomaApplicationController } from "./diploma-application";
import { DIPLOMA_DELIVERY_NOTE, type DiplomaField } from "./diploma-form";
import "../../../ui/patterns/Field.css";
import "../../../ui/patterns/Notice.css";
import "./Diploma.css";

/**
 * With || an empty variable falls back to the product's own page just as an absent one does.
 */
const CDEK_MAP_URL: string =
  import.meta.env.VITE_CDEK_MAP_URL || `https://${PRODUCT_DOMAIN}/cdek-map`;

/**
 * The order here is the order on screen, and so decides which faulty field is found first after a
 * refused send. The attributes are spread onto the input ahead of the view's own props, so they
 * cannot displace value or onChange.
 */
const FIELDS: [name: DiplomaField, label: string, input: ComponentProps<"input">][] = [
  ["fullName", "ФИО", { autoComplete: "name" }],
  ["phone", "Телефон", { type: "tel", inputMode: "tel", autoComplete: "tel" }],
  ["email", "Email", { type: "email", inputMode: "email", autoComplete: "email" }],
  ["cdekAddress", "Адрес ближайшего к вам СДЭК", { maxLength: DIPLOMA_ADDRESS_MAX }],
];

/** What the diploma is printed with, and where it goes. */
export function DiplomaFormView({ diploma }: { diploma: DiplomaApplicationController }) {
  const { form, fieldErrors, editing, saving, submitError, loadFailed } = useStore(diploma.state);
  const group = useRef<HTMLFieldSetElement>(null);
  const id = useId();

  // True also comes back after a failed request or a press during saving, so the focus moves only
  // when validation has refused the form.
  async function send() {
    if (await diploma.send()) return;
    // Waiting for a frame lets React mark the inputs named in the new fieldErrors; an immediate
    // query could still miss them. With a good name but a faulty phone and address, the phone gets
    // the focus.
    requestAnimationFrame(() =>
      group.current?.querySelector<HTMLElement>("[aria-invalid='true']")?.focus(),
    );
  }

  return (
    <fieldset
      ref={group}
      className="sv-diploma"
      aria-describedby={submitError ? `${id}-error` : undefined}
    >
      <legend>Данные для диплома</legend>
      <p>Проверьте данные — по ним мы отправим оригинал диплома.</p>
      {loadFailed && (
        <p className="sv-notice" role="status">
          Не удалось загрузить сохранённые данные — заполните поля вручную.
        </p>
      )}
      {FIELDS.map(([name, label, input]) => {
        const error = fieldErrors[name];
        // The element with this id is rendered for each field, but the input refers to it only
        // while it holds a hint or an error.
        const note = `${id}-${name}`;
        const hint = name === "cdekAddress" ? "Город, улица и дом пункта выдачи" : null;
        return (
          <div key={name}>
            <label className="sv-field">
              <span className="sv-field-label">{label}</span>
              <input
                {...input}
                className="sv-input"
                value={form[name]}
                aria-invalid={error ? true : undefined}
                aria-describedby={error || hint ? note : undefined}
                onChange={({ target }) => diploma.write(name, target.value)}
              />
            </label>
            <div id={note} className="sv-field-foot">
              {hint && <p>{hint}</p>}
              <ErrorLine text={error} />
            </div>
          </div>
        );
      })}
      <button type="button" className="sv-link" onClick={() => openOutsideLink(CDEK_MAP_URL)}>
        Найти пункт на карте СДЭК
      </button>
      <p className="sv-small">{DIPLOMA_DELIVERY_NOTE}</p>
      <ErrorLine id={`${id}-error`} text={submitError} />
      <Button full size="lg" loading={saving} onClick={send}>
        {editing ? "Сохранить изменения" : "Отправить заявку"}
      </Button>
      <Button full variant="ghost" disabled={saving} onClick={diploma.closeForm}>
        Отмена
      </Button>
    </fieldset>
  );
}

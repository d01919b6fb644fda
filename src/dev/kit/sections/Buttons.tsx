/*
 * Shows the shared button in its variants, sizes and states, together with the icon button and the
 * link. Most are static; two small wrappers hold state, so that the busy and the expanded look can
 * be tried by pressing.
 */
import { useState } from "react";
import { Button, type ButtonProps } from "../../../ui/kit/Button";
import { CloseMark } from "../../../ui/sheet/CloseMark";
import type { KitSection } from "../kit-section";

/**
 * The `Record` over the prop's own type makes a new variant fail the type check until it has a
 * label here. `Object.entries` widens the keys to strings, hence the cast where the buttons are
 * drawn.
 */
const VARIANTS: Record<NonNullable<ButtonProps["variant"]>, string> = {
  primary: "Начать",
  secondary: "Продолжить",
  quiet: "Выбрать",
  ghost: "Позже",
  gold: "Открыть",
  danger: "Удалить",
};

/** Busy for a while after a press, as while something is being saved. */
function BusyButton(props: Pick<ButtonProps, "variant" | "children">) {
  const [isBusy, setBusy] = useState(false);
  function work() {
    setBusy(true);
    // Stands in for the end of a save: the button is busy for a second and a half.
    setTimeout(() => setBusy(false), 1500);
  }
  // Loading and the handler come after the spread, so passed props can't override them.
  return <Button {...props} loading={isBusy} onClick={work} />;
}

/**
 * One flag sets both the label and `aria-expanded`, which keeps them in step.
 */
function ToggleButton() {
  const [isOpen, setOpen] = useState(false);
  return (
    <Button variant="quiet" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
      {isOpen ? "Свернуть" : "Развернуть"}
    </Button>
  );
}

/**
 * The link points to `#Buttons`, the id the page derives from this file's name, so it stays on
 * this section.
 */
export default {
  group: "Основа",
  title: "Кнопки",
  content: (
    <>
      <div className="kit-line">
        {Object.entries(VARIANTS).map(([variant, label]) => (
          <Button key={variant} variant={variant as ButtonProps["variant"]}>
            {label}
          </Button>
        ))}
      </div>
      <div className="kit-line">
        <Button disabled>Начать</Button>
        <Button variant="secondary" ariaDisabled>
          Продолжить
        </Button>
        <Button loading>Начать</Button>
        <Button variant="secondary" loading>
          Продолжить
        </Button>
      </div>
      <div className="kit-line">
        <BusyButton>Сохранить</BusyButton>
        <BusyButton variant="gold">Получить</BusyButton>
        <ToggleButton />
      </div>
      <div className="kit-line">
        <Button variant="secondary" size="sm">
          Повторить
        </Button>
        <Button size="lg" icon="arrowRight">
          Дальше
        </Button>
        <button type="button" className="sv-icon-button" aria-label="Закрыть">
          <CloseMark />
        </button>
        <button type="button" className="sv-icon-button" aria-label="Закрыть" disabled>
          <CloseMark />
        </button>
        <a className="sv-link" href="#Buttons">
          Подробнее
        </a>
      </div>
      <Button size="lg" full>
        Записать ответ ещё раз и сравнить с первым
      </Button>
    </>
  ),
} satisfies KitSection;

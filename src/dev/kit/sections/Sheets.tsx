/*
 * Opens sheets of different heights and contents, and one sheet on top of another. KINDS describes
 * the simple ones, and Openers keeps the name of the open one. Loading the module also switches
 * motion v3 on, before any sheet here is rendered.
 */
import { useState } from "react";
import { Button } from "../../../ui/kit/Button";
import { setMotionV3 } from "../../../ui/sheet/motion-v3";
import { Sheet, type SheetProps } from "../../../ui/sheet/Sheet";
import type { KitSection } from "../kit-section";

// Here every sheet can be pulled down.
setMotionV3(true);

const DAYS = ["Понедельник", "Вторник", "Среда", "Четверг", "Пятница", "Суббота", "Воскресенье"];

/**
 * Open and onClose are left out because Openers supplies them. The elements are created while the
 * module loads, so Days must remain a hoisted function declaration: as a const further down it
 * would throw here.
 */
const KINDS: Record<string, Omit<SheetProps, "open" | "onClose">> = {
  Короткий: {
    title: "Зачем паузы",
    children: <p>Пауза даёт слушателю время понять мысль, а&nbsp;вам&nbsp;— найти следующую.</p>,
  },
  "С меткой и полем": {
    title: "Оценка курса",
    mark: "2",
    children: (
      <label className="sv-field">
        <span className="sv-field-label">Что было не&nbsp;так? Можно не&nbsp;писать</span>
        <textarea className="sv-input" placeholder="Коротко, своими словами" />
      </label>
    ),
    footer: <Button full>Отправить</Button>,
  },
  Половина: { title: "Дни практики", height: "half", children: <Days /> },
  Высокий: { title: "Дни практики", height: "tall", children: <Days /> },
  "Без крестика": {
    title: "Выберите, с чего начать",
    hideClose: true,
    children: <Button variant="secondary">С дикции</Button>,
  },
};

/**
 * Repeats the week to get 14 rows, which gives the half and tall sheets a long list to hold.
 */
function Days() {
  return (
    <ul>
      {[...DAYS, ...DAYS].map((day, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two weeks of the same days
        <li key={index} style={{ padding: "16px 0" }}>
          {day}
        </li>
      ))}
    </ul>
  );
}

/**
 * Every sheet stays mounted and is driven by its open prop, so it is told about closing instead of
 * vanishing at once.
 */
function Openers() {
  // One name at a time, so opening one kind closes another. "two" is reserved for the pair and
  // must not become a name in KINDS.
  const [opened, setOpened] = useState<string>();
  // Kept apart from opened so that the day sheet can lie over the reminders sheet: opening or
  // closing it leaves the first one open.
  const [isSecondOpen, setSecondOpen] = useState(false);
  return (
    <div className="kit-line">
      {Object.entries(KINDS).map(([name, sheet]) => (
        <span key={name}>
          <Button variant="secondary" onClick={() => setOpened(name)}>
            {name}
          </Button>
          <Sheet {...sheet} open={opened === name} onClose={() => setOpened(undefined)} />
        </span>
      ))}
      <Button variant="secondary" onClick={() => setOpened("two")}>
        Два листа
      </Button>
      <Sheet
        open={opened === "two"}
        title="Напоминания"
        onClose={() => setOpened(undefined)}
        footer={
          <Button full onClick={() => setSecondOpen(true)}>
            Выбрать день
          </Button>
        }
      >
        <p>Напомним один раз, за час до&nbsp;практики.</p>
      </Sheet>
      <Sheet open={isSecondOpen} title="День" height="half" onClose={() => setSecondOpen(false)}>
        <Days />
      </Sheet>
    </div>
  );
}

export default {
  group: "Поверх экрана",
  title: "Листы",
  content: <Openers />,
} satisfies KitSection;

/*
 * Opens the day screen over the page from a row of buttons, one per sample day. The samples are
 * built once when the module loads, and the component stores just the name of the opened one and
 * looks up the rest. All three callbacks of the screen clear that name.
 */
import { useState } from "react";
import { DayScreen } from "../../../home/DayScreen";
import { buildDayCountedMoment } from "../../../home/day-counted";
import { progressWith } from "../../../home/sample-progress";
import { Button } from "../../../ui/kit/Button";
import type { KitSection } from "../kit-section";

const dayKey = "2026-03-12";
const momentFrom = {
  todayKey: dayKey,
  firstWeek: { days: ["2026-03-10", "2026-03-11", dayKey] },
};

/**
 * goalDays decides the case: practiced grows from two entries to three, so a goal of 3 is reached
 * with this day and a goal of 7 is still ahead.
 */
const momentWith = (goalDays: 3 | 7) =>
  buildDayCountedMoment({
    before: progressWith({ practiced: [1, 2] }),
    after: progressWith({ practiced: [1, 2, 3], goalDays, streak: { current: 10 } }),
    dayKey,
    now: new Date("2026-03-12T12:00:00Z"),
  });

const DAYS = {
  "Первая неделя": { model: momentWith(7), momentFrom },
  "Цель впереди": { model: momentWith(7), momentFrom: null },
  "Цель выполнена": { model: momentWith(3), momentFrom: null },
};

function DayOpeners() {
  const [opened, setOpened] = useState<keyof typeof DAYS | null>(null);
  // Null while closed. The check on day?.model below also keeps the screen away when a sample has
  // no model.
  const day = opened && DAYS[opened];
  const close = () => setOpened(null);
  return (
    <div className="kit-line">
      {(Object.keys(DAYS) as (keyof typeof DAYS)[]).map((name) => (
        <Button key={name} variant="secondary" onClick={() => setOpened(name)}>
          {name}
        </Button>
      ))}
      {day?.model && (
        <DayScreen
          model={day.model}
          momentFrom={day.momentFrom}
          token={null}
          onHome={close}
          onMore={close}
          onClose={close}
        />
      )}
    </div>
  );
}

export default {
  group: "Поверх экрана",
  title: "День засчитан",
  content: <DayOpeners />,
} satisfies KitSection;

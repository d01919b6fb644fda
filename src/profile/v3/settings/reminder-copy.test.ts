/*
 * Checks the reminder's subtitle for the rarer, paused and weekly modes, with the reminder on and
 * off. A null day count must read as three days.
 */
import { expect, test } from "vitest";
import { reminderRowSubtitle } from "./reminder-copy";

test.each([
  [true, "rare", null, "Раз в 3 дня в 09:00 — короткая практика или полезная тема"],
  [true, "rare", 5, "Раз в 5 дней в 09:00 — короткая практика или полезная тема"],
  [true, "paused", null, "Пока на паузе: напомним, когда вы снова зайдёте в Sanvel"],
  [false, "quiet", null, "Короткая практика или полезная тема раз в неделю"],
] as const)("reminder on: %s, %s, every %s days", (enabled, mode, everyDays, line) => {
  const cadence = { mode, everyDays, rareEveryDays: 3, choice: "rare" } as const;
  // Any kind of space, non-breaking ones included, becomes a plain one, so the expected lines can
  // be typed normally.
  expect(reminderRowSubtitle(enabled, 9, cadence).replace(/\s/g, " ")).toBe(line);
});

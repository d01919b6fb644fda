/*
 * Pins the title, subtitle and points line of a ritual, first with points hidden and then with
 * points shown. The expected texts are the real Russian copy, so a change of wording must be made
 * here as well.
 */
import { expect, test } from "vitest";
import type { ProgressRitual } from "../../../ui/state/practice/rewards";
import { ritualSubtitle, ritualTitle, ritualXpLine } from "./ritual-copy";

const STEP: ProgressRitual = {
  xpGained: 10,
  totalXp: 110,
  rankKey: "novice",
  previousRankKey: "novice",
  achievementsUnlocked: [],
};
/**
 * Spread over the step, this gives it one award and leaves the rank unchanged.
 */
const award = { achievementsUnlocked: [{ code: "streak_7", title: "Неделя", xpAwarded: 50 }] };

// The third row has both a rank and an award: the title goes to the rank, the subtitle to the
// award. The fourth shows that a rank's title is preferred to its key.
test.each<[Partial<ProgressRitual>, title: string, subtitle: string]>([
  [{}, "Прогресс сохранён", "Так отмечается сделанная практика."],
  [award, "Новое достижение", "Ваша новая награда уже в профиле."],
  [{ rankKey: "speaker", ...award }, "Новый грейд: speaker", "Ваша новая награда"],
  [{ rankKey: "speaker", rankTitle: "Собеседник" }, "Новый грейд: Собеседник", "Так отмечается"],
  [{ headline: "Практика завершена" }, "Практика завершена", "Короткий шаг сделан."],
  [{ headline: "Материал изучен" }, "Материал изучен", "К этому материалу можно вернуться"],
  [{ headline: "Серия сохранена" }, "Серия сохранена", "Заходите каждый день"],
])("%o is called «%s»", (changes, title, subtitle) => {
  const ritual = { ...STEP, ...changes };
  expect(ritualTitle(ritual, false)).toBe(title);
  // The subtitle is matched by a part of it, so the table can hold just the opening words.
  expect(ritualSubtitle(ritual, false)).toContain(subtitle);
  expect(ritualXpLine(ritual, false)).toBeNull();
});

test("points are told of where they are switched on", () => {
  expect(ritualTitle(STEP, true)).toBe("+10 XP");
  expect(ritualXpLine(STEP, true)).toBe("+10 XP · всего 110 XP");
  // Without a gain the line falls back to the total, while the title returns to the text for saved
  // progress.
  expect(ritualXpLine({ ...STEP, xpGained: 0 }, true)).toBe("Всего 110 XP");
  expect(ritualTitle({ ...STEP, xpGained: 0 }, true)).toBe("Прогресс сохранён");

  // A headline suppresses the bare total. With a gain of 10 on show, the subtitle changes from the
  // daily one to the general one.
  const day = { ...STEP, headline: "Серия сохранена" };
  expect(ritualXpLine({ ...day, xpGained: 0 }, true)).toBeNull();
  expect(ritualSubtitle(day, true)).toBe("Так отмечается сделанная практика.");
});

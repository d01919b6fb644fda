/*
 * Checks the home texts that depend on a number, an hour or a name, mostly at the values where the
 * wording changes.
 */
import { expect, test } from "vitest";
import { formatTimeLeft, HOME_STREAK_COPY, homeGreeting } from "./copy";
import { FIRST_WEEK_COPY, FIRST_WEEK_D2_COPY, FIRST_WEEK_LINE_COPY } from "./first-week/copy";

/**
 * Shows non-breaking spaces as underscores, so that a plain space in their place fails the test.
 */
const plain = (text: string) => text.replaceAll("\u00a0", "_");

// The bounds: below zero, one millisecond short of an hour, an hour without minutes, and an hour
// with one.
test.each([
  [-5, "меньше_минуты"],
  [3_599_999, "59_мин"],
  [3_600_000, "1_ч"],
  [3_660_000, "1_ч_1_мин"],
])("%i ms are left: %s", (ms, text) => {
  expect(plain(formatTimeLeft(ms))).toBe(text);
});

// Hours 5, 12 and 18 are the first of their greetings; 4 still belongs to the evening.
test.each([
  [4, "Добрый вечер"],
  [5, "Доброе утро"],
  [12, "Добрый день"],
  [18, "Добрый вечер"],
])("greets at %i o'clock", (hour, greeting) => {
  expect(homeGreeting("  ", hour)).toBe(greeting);
  expect(homeGreeting(" Анна ", hour)).toBe(`${greeting}, Анна`);
});

test("a streak waits in the evening", () => {
  expect(plain(HOME_STREAK_COPY.title(5))).toBe("Серия 5 дней_— продолжим сегодня?");
  // 25,500,000 ms are 425 minutes, which is 7 × 60 + 5.
  expect(plain(HOME_STREAK_COPY.left(25_500_000))).toBe("До 05:00 по Москве осталось 7_ч_5_мин");
});

test("the first week says what a day takes and when it reminds", () => {
  const { why, promiseAt, remindTitle } = FIRST_WEEK_D2_COPY;
  expect(why({ day: 1, minutes: 1 })).toBe("Минута — и день засчитан");
  expect(why({ day: 1, minutes: 3 })).toBe("3 минуты — и день засчитан");
  expect(why({ day: 3, minutes: 5, streak: 2 })).toBe("Серия 2 → 3: 5 минут, и день засчитан");
  expect(why({ day: 3, minutes: 5, streak: 0 })).toBe("5 минут, и день засчитан");
  expect(plain(promiseAt(9, "push"))).toBe("Пришлю уведомление в_09:00");
  expect(plain(promiseAt(9, "telegram"))).toBe("Напомню в боте в_09:00");
  expect(remindTitle("Экспромт", 18)).toBe("Завтра в 18:00 — «Экспромт». Напомнить?");
  expect(FIRST_WEEK_COPY.remindSet()).toBe("В 19:00");
  expect(FIRST_WEEK_COPY.unlocks.trials.when).toBe("с 2 уровня");
  // Six days against a goal of five are shown as five.
  expect(FIRST_WEEK_LINE_COPY.goalCount(6, 5)).toBe("5 из 5 дней");
});

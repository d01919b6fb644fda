/*
 * Hands counts and scores to resolveMotivationRitual and compares the title in full, but the body
 * only by a fragment, so the rest of the wording can change without breaking a test. The table
 * covers course progress and rounds; the last test covers scores.
 */
import { expect, test } from "vitest";
import { type MotivationRitualRequest, resolveMotivationRitual } from "./motivation-ritual";

const course = (previousCompletedCount: number, completedCount: number, totalCount: number) =>
  ({
    type: "learning_progress",
    scope: "course",
    previousCompletedCount,
    completedCount,
    totalCount,
  }) as const;
const rounds = (previousTotalRounds: number, totalRounds: number, speakElapsedSec?: number) =>
  ({ type: "trainer_rounds", previousTotalRounds, totalRounds, speakElapsedSec }) as const;

/**
 * A null title means that nothing is told. From 5 to 6 of 10 the half was already reached before;
 * 12 of 8 is cut down to 8 of 8, which is all of it and no longer half.
 */
const cases: [MotivationRitualRequest, string | null, string?][] = [
  [course(4, 5, 10), "Половина курса пройдена", "Завершено 5 из 10."],
  [course(5, 6, 10), null],
  [course(1, 2, 3), "Половина курса пройдена"],
  [{ ...course(0, 4, 8), scope: "module" }, "Половина модуля пройдена", "Завершено 4 из 8."],
  [{ ...course(0, 1, 1), scope: "module" }, null],
  [course(0, 12, 8), null],
  [course(0, 1, 0), null],
  [rounds(0, 1), "Первый тренировочный раунд завершён", "Теперь есть точка отсчёта"],
  [
    rounds(0, 1, 45.9),
    "Первый тренировочный раунд завершён",
    "В последнем раунде вы говорили 45 сек без",
  ],
  [
    rounds(2, 3, 75),
    "Три раунда завершены",
    "попытки. В последнем раунде вы говорили 1 мин 15 сек без",
  ],
  [rounds(4, 5, 120), "Пять раундов завершены", "говорили 2 мин без"],
  [rounds(0, 12), "Десять раундов завершены"],
  [rounds(10, 11), null],
];

test.each(cases)("%o is told as %s", (request, title, words = "") => {
  const ritual = resolveMotivationRitual(request);
  expect(ritual?.title ?? null).toBe(title);
  expect(ritual?.body ?? "").toContain(words);
});

test("of several scores the one that rose most is told, from three points on", () => {
  const previous = { goalFit: 50, clarity: 60, structure: 90, vocabulary: 10 };
  const rise = (current: object) =>
    resolveMotivationRitual({ type: "analysis_scores", previous, current });
  // Both rise by 3, and the tie goes to goalFit because it stands first in the table of labels.
  expect(rise({ goalFit: 53, clarity: 63 })?.title).toBe("Попадание в цель: +3");
  expect(rise({ goalFit: 53, clarity: 65 })).toMatchObject({
    title: "Ясность: +5",
    body: expect.stringContaining("с 60 до 65 по сравнению с предыдущим разбором."),
  });
  // Here goalFit rises by 2 only, 101 is out of range, and specificity has no former score to
  // compare with.
  expect(rise({ goalFit: 52, structure: 101, specificity: 80 })).toBeNull();
});

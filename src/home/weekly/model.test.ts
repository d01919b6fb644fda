/*
 * Checks the weekly story's rules without rendering anything: the wording of the four slides for a
 * full and a sparse report, and the days on which the story is offered. The slides are read by
 * position, so their order is tested as well.
 */
import { expect, test } from "vitest";
import type { WeeklyReport } from "../../api/schemas/weekly-report";
import { buildWeeklyStorySlides, weeklyStoryDue } from "./model";

/**
 * Five days of a goal of five just meets the goal. The "trainer_research" id is expected to come
 * out as the trainer key "trainer".
 */
const report: WeeklyReport = {
  weekStart: "2024-02-26",
  minutes: 24,
  practicedDays: 5,
  goalDays: 5,
  bestCriterion: { key: "clarity", delta: 7 },
  bestQuote: "Я отвечаю за срок",
  nextFocus: { criterion: "clarity", trainerId: "trainer_research" },
};

test("the week is told with what it brought", () => {
  const [minutes, growth, quote, next] = buildWeeklyStorySlides(report);
  expect(minutes).toMatchObject({ text: "Вы говорили 5 дней из 7. Цель недели выполнена." });
  expect(growth).toMatchObject({ eyebrow: "Ясность", big: "+7" });
  expect(quote).toMatchObject({ quote: "Я отвечаю за срок" });
  expect(next).toMatchObject({
    title: "Ясность: короче и яснее",
    text: "Несколько минут в день в тренажёре «Экспромт».",
    trainer: "trainer",
  });
});

test("a week without records is told too", () => {
  // The goal stays at five, so four days leave the goal sentence out. With "tongue" as the
  // trainer, the title is the diction warm-up even though a criterion is named.
  const [minutes, growth, quote, next] = buildWeeklyStorySlides({
    ...report,
    practicedDays: 4,
    bestCriterion: null,
    bestQuote: null,
    nextFocus: { criterion: "clarity", trainerId: "tongue" },
  });
  expect(minutes).toMatchObject({ text: "Вы говорили 4 дня из 7." });
  expect(growth).toMatchObject({ eyebrow: "Регулярность", big: "4 из 7" });
  expect(quote).toMatchObject({ text: "Запишите разбор — здесь появится ваша сильная фраза." });
  expect(next).toMatchObject({
    title: "Дикция: разминка перед речью",
    text: "Несколько минут в день в тренажёре «Дикция».",
    trainer: "tongue",
  });
});

test("the story is on offer from the week's last day on, for seven days", () => {
  // The week starts on 26 February in a leap year, so its last day is 3 March. The offer holds
  // from then through 9 March, both included.
  const days = ["2024-03-02", "2024-03-03", "2024-03-09", "2024-03-10"];
  expect(days.map((day) => weeklyStoryDue(report, day))).toEqual([false, true, true, false]);
  expect(weeklyStoryDue({ ...report, minutes: 0, practicedDays: 0 }, "2024-03-03")).toBe(false);
});

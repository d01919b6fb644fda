/*
 * Goes through one lesson of the member's own practice: choosing a task, answering questions, a
 * refused sending, a written attempt, a hint, the wait and the return. It is a single chain, where
 * a state submits what the one before filled in, so leaving one out breaks those after it.
 */
import type { App } from "../app.ts";
import { walk } from "../walk.ts";

/**
 * A full answer for the first attempt; the second attempt, in `course`, is a short question.
 */
const ASK =
  "Я хочу обсудить зарплату. С весны я веду трёх клиентов вместо одного, и все трое продлили договор.";

async function open(app: App) {
  await app.asAnna();
  await app.tab("Практика", "Моя практика");
  await app.closeSheets();
  await app.press("Моя практика", "Что хочется попробовать?");
}

/** A step is read from the top, and its buttons come after it. */
const scrolling = (reach: (app: App) => Promise<unknown>) => ({ reach, main: null });

walk(
  "own-practice",
  {},
  {
    catalog: scrolling(open),
    facts: scrolling((app) => app.page.getByText("Уточнить подбор").click()),
    scale: scrolling((app) => app.press("Начать занятие", "Ваш ответ: не выбран")),
    single: scrolling(async (app) => {
      await app.page.getByRole("spinbutton").fill("4");
      await app.press("Продолжить", "Выберите один вариант");
      await app.page.getByText("О зарплате").click();
    }),
    unsent: scrolling(async (app) => {
      // Added only now, since the earlier steps had to be sent without trouble. The 409 makes the
      // page say that the step has changed.
      await app.server.addFault({ path: "*/events", status: 409 });
      await app.press("Продолжить", "Шаг уже изменился");
    }),
    attempt: scrolling(async (app) => {
      // Sends the refused choice once more, and the lesson goes on from there.
      await app.press("Повторить отправку");
      await app.press("Прочитано — продолжить");
      await app.page.getByLabel("Ваша первая попытка").fill(ASK);
    }),
    hint: scrolling(async (app) => {
      await app.press("Сохранить попытку");
      await app.press("Помочь с ответом", "Подсказка для вашего ответа");
    }),
    wait: scrolling(async (app) => {
      await app.press("К следующему шагу", "Можно вернуться");
      await app.page.getByText("Настройки напоминаний").click();
      await app.button("Сохранить напоминания").scrollIntoViewIfNeeded();
    }),
    course: scrolling(async (app) => {
      // Skips the wait by its button, so no clock has to be moved.
      await app.press("Продолжить сейчас");
      await app.page.getByLabel("Ваша первая попытка").fill("Когда мы к этому вернёмся?");
      await app.press("Сохранить попытку");
      await app.press("К следующему шагу", "Продолжить без курса");
    }),
    saved: scrolling((app) => app.press("Выбрать другую задачу", "Мои занятия")),
  },
);

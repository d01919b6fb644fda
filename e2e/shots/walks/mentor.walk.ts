/*
 * Talks with the mentor by voice, in writing, and through the notice before a first talk. The
 * voice walk runs as one conversation: a scenario, an answered turn, a turn that isn't heard, then
 * the summary and its further advice.
 */
import { tellMentor } from "../../mentor-steps.ts";
import { walk } from "../walk.ts";

/** The button is held, and the help is named by what it does. */
const fixedNames = [/^Как работает/, /^Перебить наставника/];

walk(
  "mentor",
  // He speaks to the end, and then it is one's own turn.
  { fixedNames, passing: [/^(Говорю|Перебить|Ваш ход|Удерживайте)/] },
  {
    async entry(app) {
      await app.asAnna();
      await app.tab("Практика");
      await app.press(/наставник/i, "Изменить");
    },
    scenarios: (app) => app.sheet("Изменить"),
    async talk(app) {
      // The choice lies in the sheet that `scenarios` opened.
      await app.page.getByRole("radio", { name: /^Подготовиться к сложному/ }).click();
      await app.press("Начать диалог", "Говорю — можно перебить");
      await tellMentor(app);
      await app.see("Весь разговор");
    },
    async unheard(app) {
      // Steered only after the first turn has been answered, so the talk already has content when
      // this one goes unheard.
      await app.server.steerTakes({ outcome: "not_heard" });
      await tellMentor(app);
      await app.see("Пишите текстом");
    },
    result: (app) => app.press("Завершить диалог", "Итог диалога"),
    more: (app) => app.press("Ещё советы", "Оценка"),
  },
);

walk(
  "mentor-written",
  { fixedNames, host: "messenger" },
  {
    async draft(app) {
      await app.asAnna();
      await app.tab("Практика");
      await app.press(/наставник/i, "Изменить");
      // The text field belongs to this tab, so it is switched before the draft is filled in.
      await app.page.getByRole("tab", { name: "Текст" }).click();
      await app.page
        .getByRole("textbox")
        .fill("На созвонах я молчу первые полчаса, а потом всё уже решили без меня.");
    },
    result: {
      reach: (app) => app.press("Получить разбор", "Сделать сейчас"),
      main: "Новый разбор",
    },
  },
);

walk(
  "mentor-notice",
  { fixedNames, host: "shell" },
  {
    async notice(app) {
      await app.asAnna();
      await app.tab("Практика");
      await app.press(/наставник/i, "Перед первым разговором");
    },
    // Accepting leads to the same entry that the other walks reach directly, known by «Изменить».
    accepted: (app) => app.press("Понятно, начать", "Изменить"),
  },
);

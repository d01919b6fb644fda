/*
 * Reads texts from the prompter in three ways: a role in the shell, a structured text in the
 * classic preset, and a member's own text. The walks share the names kept fixed, while their steps
 * run in order from choosing or writing a text to finishing the reading.
 */
import { walk } from "../walk.ts";

/** Their names say more than the words on them. */
const fixedNames = [
  /тема$/,
  /^(Роль|Сцена): /,
  /^Показать или скрыть/,
  /^Перейти к тезису/,
  /^(Медленнее|Быстрее|Вчера|Сегодня|Блокер|Прошу)/,
];

walk(
  "prompter",
  { fixedNames, host: "shell" },
  {
    async entry(app) {
      await app.asAnna();
      await app.press(/^Выступление/, "Выпало: ");
    },
    intro: {
      async reach(app) {
        await app.press("Читать в роли", "Ваша роль");
        // Held once the role is shown, so the intro doesn't run out; `reading` must let time go on
        // again.
        await app.holdTime();
      },
      movesOn: true,
    },
    async reading(app) {
      await app.page.clock.resume();
      // The intro has to leave the page before the start button under it is pressed.
      await app.page.locator(".sv-speech-intro").waitFor({ state: "detached" });
      await app.press("Начать телесуфлёр", "Пауза");
      // Accepts 0:05 to 0:59 but not 0:04, so the pause never comes at the very start of the
      // reading.
      await app.see(/^0:(0[5-9]|[1-5]\d)/);
      await app.press("Пауза");
    },
    settings: (app) => app.sheet("Настройки чтения"),
    following: {
      async reach(app) {
        // The settings from the state before would lie over the button.
        await app.closeSheets();
        await app.press("Идти за речью", "говорите");
      },
      movesOn: true,
    },
    done: (app) => app.press("Завершить чтение", "Сохранить текст"),
  },
);

walk(
  "prompter-classic",
  { fixedNames, preset: "classic" },
  {
    async role(app) {
      await app.asAnna();
      // The trainer is accepted under either of two names.
      await app.press(/^(Выступление|Структура речи)/);
      await app.press(/^Практика Роль/);
      await app.press("Случайная роль");
    },
    async structure(app) {
      await app.page.getByRole("tab", { name: "По структуре" }).click();
      // Picks the part first; the sentence filled in next is a request that suits it.
      await app.press("Прошу");
      await app.page.getByRole("textbox").fill("Помогите проверить расчёты до пятницы.");
    },
    review: (app) => app.press("Разобрать структуру", "Оставить как есть"),
    async speed(app) {
      // Declines the restructuring offered in `review` and goes on with the text as written.
      await app.press("Оставить как есть");
      await app.press("Светлая тема");
      await app.press("Скорость");
    },
    async done(app) {
      await app.press("Начать телесуфлёр");
      await app.press("Завершить чтение", "Текст прочитан");
    },
  },
);

walk(
  "prompter-own",
  { fixedNames },
  {
    async card(app) {
      await app.asAnna();
      await app.press(/^Выступление/);
      await app.page.getByRole("radio", { name: "Практика" }).click();
      await app.press(/^Свой текст/);
      const text = "Завтра я расскажу о нашем плане и попрошу помочь с расчётами. ";
      // Eleven words twelve times make 132, a text of some length; the space at the end keeps the
      // sentences apart.
      await app.page.getByRole("textbox").fill(text.repeat(12));
      // While the keyboard is up, the action waits below the text.
      await app.page.getByRole("textbox").blur();
    },
    async review(app) {
      await app.press("Дальше");
      await app.press("Разобрать структуру", "Порядок частей");
    },
    async stage(app) {
      // Keeps the order as written, so the reading can start without rearranging.
      await app.press("Оставить как есть", "Начать телесуфлёр");
      await app.button("Назад").waitFor();
    },
    async pastTexts(app) {
      await app.press("Начать телесуфлёр", "Пауза");
      await app.press("Завершить чтение", "Сохранить текст");
      // The text is saved first, so there is one to find among the past texts.
      await app.press("Сохранить текст");
      await app.press("Ещё текст");
      await app.press(/^Прошлые тексты/);
    },
  },
);

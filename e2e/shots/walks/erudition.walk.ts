/*
 * Covers the vocabulary trainer: a spoken minute, word practice and a tale told from prompts. The
 * first two enter through the reels, while the tale turns off the newer entries and meets a choice
 * instead. Recording states leave the take running for the next one to finish.
 */
import type { App } from "../app.ts";
import { walk } from "../walk.ts";

const fixedNames = [
  /^Засчитать: /,
  /^(Буква|Слово): /,
  /^Выбрать самому/,
  /^Настройки: /,
  /^Режим/,
  /^Испытание на/,
];

/**
 * The trainer is ready once the drawn result is named; the page's clock is then moved on a second,
 * which fires the timers due in it without a real wait.
 */
async function enter(app: App) {
  await app.asAnna();
  await app.press(/^Словарный запас/, /^Выпало: /);
  // A press that comes with the landing of the reels is taken for one that was meant to spin them.
  await app.page.clock.runFor(1000);
}

walk(
  "erudition-minute",
  { fixedNames, flags: { game_intros_v1: false } },
  {
    entry: enter,
    recording: {
      async reach(app) {
        await app.press("Начать минуту");
        await app.speak();
      },
      main: "Готово",
    },
    result: (app) => app.finish("Ещё слово"),
    drawn: (app) => app.press("Ещё слово", /^Минута на синонимы к слову/),
    async short(app) {
      // The take is finished as soon as it starts, with no speech between, which is what makes it
      // too short.
      await app.press("Начать минуту", "идёт запись");
      await app.finish("Запись слишком короткая.");
    },
  },
);

walk(
  "erudition-practice",
  { fixedNames, flags: { game_intros_v1: false } },
  {
    async words(app) {
      await enter(app);
      // The same word may also stand in hidden parts of the page, so only visible matches count,
      // and the first of them is pressed.
      const practice = app.page.getByText("Практика", { exact: true }).filter({ visible: true });
      await practice.first().click();
      await app.see("«большой»");
    },
    async word(app) {
      await app.page.getByText("«большой»").first().click();
      await app.see("Назвать вслух");
    },
    task: (app) => app.press("Назвать вслух", /^Минута вслух/),
    hint: (app) => app.press("Подсказка", /^Слова из нашего списка/),
    next: (app) => app.press("Следующее задание", /^Синонимы к\s«злой»/),
  },
);

walk(
  "erudition-tale",
  {
    fixedNames,
    flags: { trainer_entry_v2: false, trainer_entry_v3: false, trainer_entry_v11: false },
  },
  {
    async choice(app) {
      await app.asAnna();
      await app.press(/^Словарный запас/, "Как хотите заниматься?");
    },
    games: (app) => app.press(/^Игра/, "Небылица из обрывков"),
    rules: (app) => app.press(/^Небылица из обрывков/, "Важна только скорость."),
    async prompt(app) {
      await app.press("Начать", "Подсказка 1 из 8");
      // A real second lets the prompt settle before time is held for the picture.
      await app.page.waitForTimeout(1000);
      await app.holdTime();
    },
    async result(app) {
      await app.page.clock.resume();
      // The number is checked before skipping, so a press cannot fall on the prompt before: 1 of 8
      // is seen and skipped, then 2 of 8, up to the eighth, after which the result comes.
      for (let prompt = 1; prompt <= 8; prompt += 1) {
        await app.see(`Подсказка ${prompt} из 8`);
        await app.press("Пропустить");
      }
      await app.see("Ещё раз");
    },
  },
);

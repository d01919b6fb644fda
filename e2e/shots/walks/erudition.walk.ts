import type { App } from "../app.ts";
import { walk } from "../walk.ts";

const fixedNames = [/^Засчитать: /, /^Выбрать самому/, /^Настройки: /, /^Режим/];

async function enter(app: App) {
  await app.asAnna();
  await app.press(/^Словарный запас/, "Начать минуту");
  // The reels ignore a press while they turn, and for a moment after it.
  await app.page.waitForTimeout(3500);
}

const recorded = async (app: App, text: string) => {
  await app.page.waitForTimeout(3500);
  await app.finish(text);
};

walk(
  "erudition-minute",
  { fixedNames, flags: { game_intros_v1: false } },
  {
    entry: enter,
    recording: {
      reach: (app) => app.press("Начать минуту", "идёт запись"),
      main: "Готово",
    },
    result: (app) => recorded(app, "Ещё слово"),
    drawn: (app) => app.press("Ещё слово", /^Минута на синонимы к слову/),
    short: async (app) => {
      await app.press("Начать минуту", "идёт запись");
      await app.finish("Запись слишком короткая.");
    },
  },
);

walk(
  "erudition-practice",
  { fixedNames, flags: { game_intros_v1: false } },
  {
    words: async (app) => {
      await enter(app);
      await app.page
        .getByText("Практика", { exact: true })
        .filter({ visible: true })
        .first()
        .click();
      await app.see("«большой»");
    },
    word: async (app) => {
      await app.page.getByText("«большой»").first().click();
      await app.see("Назвать вслух");
    },
    task: (app) => app.press("Назвать вслух", /^Минута вслух/),
    hint: (app) => app.press("Подсказка", /^Слова из нашего списка/),
  },
);

walk(
  "erudition-tale",
  {
    fixedNames,
    flags: { trainer_entry_v2: false, trainer_entry_v3: false, trainer_entry_v11: false },
  },
  {
    choice: async (app) => {
      await app.asAnna();
      await app.press(/^Словарный запас/, "Как хотите заниматься?");
    },
    games: (app) => app.press(/^Игра/, "Небылица из обрывков"),
    rules: (app) => app.press(/^Небылица из обрывков/, "Важна только скорость."),
    prompt: async (app) => {
      await app.press("Начать", "Подсказка 1 из 8");
      await app.page.waitForTimeout(1000);
      await app.holdTime();
    },
    result: async (app) => {
      await app.page.clock.resume();
      for (let prompt = 1; prompt <= 8; prompt += 1) {
        await app.see(`Подсказка ${prompt} из 8`);
        await app.press("Пропустить");
      }
      await app.see("Ещё раз");
    },
  },
);

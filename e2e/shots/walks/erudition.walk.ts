import { walk } from "../walk.ts";

const fixedNames = [/^Засчитать: /, /^Выбрать самому/, /^Настройки: /, /^Режим/, /^Испытание на/];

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
      await app.page.waitForTimeout(1000);
      await app.holdTime();
    },
    async result(app) {
      await app.page.clock.resume();
      for (let prompt = 1; prompt <= 8; prompt += 1) {
        await app.see(`Подсказка ${prompt} из 8`);
        await app.press("Пропустить");
      }
      await app.see("Ещё раз");
    },
  },
);

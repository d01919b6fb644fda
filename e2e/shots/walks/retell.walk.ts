/*
 * Two walks go through reading a text against the clock and then retelling it aloud, one in the
 * messenger and one with the classic preset. Each step sets out from the screen that the step
 * before it left. Speaking resumes the page's clock after the holdTime of the reading step, so
 * these two belong together.
 */
import type { App } from "../app.ts";
import { walk } from "../walk.ts";

const FIXED_NAMES = [/Путь уровней$/, /^Выбрать самому/, /^Испытание на/, /^Текст: /];
/**
 * Uses up 9 of the 20 seconds for reading, so the countdown is caught midway.
 */
const start = async (app: App) => {
  await app.press("Начать", "Чтение 20 с");
  await app.page.clock.runFor(9000);
};

walk(
  "retell",
  { fixedNames: FIXED_NAMES, host: "messenger" },
  {
    async entry(app) {
      await app.asAnna();
      await app.press(/^Пересказ/, "Выпало: ");
    },
    async reading(app) {
      await start(app);
      await app.see("Читайте");
      await app.holdTime();
    },
    async speaking(app) {
      await app.page.clock.resume();
      await app.press("Пересказать");
      await app.speak();
    },
    result: (app) => app.finish("главных мыслей передано"),
  },
);

walk(
  "retell-classic",
  { fixedNames: FIXED_NAMES, preset: "classic", flags: { retell_v1: true } },
  {
    async experience(app) {
      await app.asAnna();
      await app.press(/^Пересказ/, "Как хотите заниматься?");
    },
    entry: (app) => app.press(/^Игра/, "60 слов · чтение 20 с"),
    async reading(app) {
      await app.press("Начать", "читайте");
      await app.holdTime();
    },
    async speaking(app) {
      await app.page.clock.resume();
      await app.press("Пересказать");
      await app.speak("Текст скрыт");
    },
    result: { reach: (app) => app.finish("Суть передана"), main: null },
  },
);

/*
 * Walks one impromptu practice in the classic look, from the home screen to a second take. The
 * states share a running round: the recording begun in `classic-round` is spoken into and finished
 * in `classic-result`, so none can be moved or left out alone.
 */
import { walk } from "../walk.ts";

walk(
  "classic",
  { preset: "classic", flags: { impromptu_ai: true } },
  {
    "classic-home": (app) => app.asAnna(),
    "classic-choice": (app) => app.press(/Экспромт/, "Как хотите заниматься?"),
    "classic-entry": (app) => app.press(/^Игра/, "Крутить"),
    "classic-drawn": { reach: (app) => app.press(/^Крутить/, "Начать ответ"), movesOn: true },
    "classic-round": async (app) => {
      await app.press("Начать ответ");
      // The microphone is tried first, and hears in real time.
      await app.see(/^Идёт запись/);
      // Lets the recording's time advance by eight seconds without a real wait.
      await app.page.clock.runFor(8000);
    },
    "classic-result": async (app) => {
      await app.speak(/^Идёт запись/);
      await app.finish("Разбор готов.", "Завершить");
    },
    "classic-second": {
      async reach(app) {
        await app.closeSheets();
        await app.press("Записать ещё раз — бесплатно");
        await app.press("Хороший пример");
        await app.speak(/^Идёт запись/);
      },
      movesOn: true,
    },
  },
);

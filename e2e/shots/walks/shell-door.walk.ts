/*
 * A guest's first run in the shell, from the welcome through a few choices to home and then to the
 * trainer. The steps form a chain: what one waits for is often the button the next one presses, as
 * with "Руководитель", so none can be moved or left out alone.
 */
import { openTrainerAsGuest } from "../../guest-steps.ts";
import { walk } from "../walk.ts";

walk(
  "shell-door",
  { host: "shell", fixedNames: [/^\d\. /] },
  {
    // Init scripts act only on later page loads, so the flag is set before open.
    welcome: async (app) => {
      // On a slow machine the server's word on it would come too late for the first screen.
      await app.page.addInitScript(() => localStorage.setItem("sanvel.native.guestFirstRun", "1"));
      await app.open("/local/shell/app", "Скажите фразу о себе");
    },
    phrase: {
      reach: (app) => app.press("Скажите фразу о себе", "Сейчас не могу говорить"),
      main: "Записать",
    },
    role: (app) => app.press("Сейчас не могу говорить", "Руководитель"),
    tasks: (app) => app.press("Руководитель", /^Убеждать/),
    pace: (app) => app.press(/^Убеждать/, /^5 дней/),
    path: { reach: (app) => app.press(/^5 дней/, "Начать неделю"), main: "Начать неделю" },
    save: (app) => app.press("Начать неделю", "Войти с Apple"),
    home: (app) => app.press("Позже", "Ваш путь готов"),
    "sign-in": async (app) => {
      await app.tab("Практика", "Экспромт");
      await openTrainerAsGuest(app.page);
    },
  },
);

import type { ShellStandin } from "../../../standins/shell/plugins.ts";
import type { App } from "../app.ts";
import { walk } from "../walk.ts";

/**
 * The function travels as source text and runs inside the page, so it can't reach variables of
 * this file; callers write their values as literals.
 */
const phone = (app: App, act: (standin: ShellStandin) => unknown) =>
  app.page.evaluate(`(${act})(window.sanvelStandin)`);

walk(
  "device",
  { host: "shell" },
  {
    "device-panel": async (app) => {
      await app.asAnna();
      await phone(app, (standin) => standin.allow({ liveActivities: false }));
      await phone(app, (standin) => standin.pressRecordButton());
      await app.see("Кнопки и виджеты");
    },
    "device-panel-on": async (app) => {
      await app.page.getByRole("switch", { name: "Экспромт за минуту" }).click();
      await app.see(/^Тема: «/);
    },
    "device-recording": {
      async reach(app) {
        await app.closeSheets();
        await phone(app, (standin) => standin.allow({ liveActivities: true }));
        await phone(app, (standin) => standin.pressRecordButton());
        await phone(app, (standin) => standin.launch("quickTake"));
        await app.see("Идёт запись с кнопки");
        await app.holdTime();
      },
      // The next state needs a take that is still short.
      movesOn: true,
    },
    "device-short-take": async (app) => {
      // Time was held while the take was under 10 seconds; it has to run again before stopping.
      await app.page.clock.resume();
      await app.press("Стоп", "Запись короче 10 секунд — такую не разбираем.");
    },
    "device-take": async (app) => {
      // 75 seconds are shown as 1 minute 15 seconds.
      await phone(app, (standin) => standin.leaveQuickTake(75));
      await phone(app, (standin) => standin.setActive(true));
      await app.see("1 мин 15 с");
    },
    "device-delete": (app) => app.press("Удалить", "Удалить запись? Вернуть её не получится."),
  },
);

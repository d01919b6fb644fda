/*
 * Shows the programme today, on a compared and an upcoming day, when loading fails, and empty.
 */
import { openProgram } from "../../program.ts";
import { walk } from "../walk.ts";

walk(
  "program",
  { fixedNames: [/^День \d/] },
  {
    today: async (app) => {
      await app.asAnna();
      await openProgram(app.page);
      await app.see("дней сделано");
    },
    compared: (app) => app.press("День 7", "Было → стало"),
    "compared-end": (app) => app.button("На главную").scrollIntoViewIfNeeded(),
    upcoming: (app) => app.press("День 14", "Откроется на 14-й день"),
    failed: async (app) => {
      await app.press("На главную");
      // Added after going home, so the programme opened before was loaded properly and only the
      // reopening meets the 400.
      await app.server.addFault({ path: "/v1/me/program", status: 400 });
      await openProgram(app.page);
      await app.see("Не удалось загрузить");
    },
    empty: async (app) => {
      // A fresh member replaces Anna, since her programme already has days done.
      await app.asNewMember("Слово дня");
      await openProgram(app.page);
      await app.see("Программа ещё не собрана");
    },
  },
);

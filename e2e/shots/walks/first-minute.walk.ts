/*
 * Records a member's first minute, waits for its review, then tries again with the advice given.
 * The server's take queue and clock are steered, so a long wait can be pictured and then ended at
 * once. The second walk turns off self_intro_b10_v1 and adds a take that is too short.
 */
import { openFirstMinute, speakFor } from "../../coach-steps.ts";
import { walk } from "../walk.ts";

const fixedNames = [/^\d\. /, /^Закончить запись/];

walk(
  "first-minute",
  // The speech's plan keeps time with it.
  { fixedNames, passing: [/Чем полезен|Кому и чем|Пример|Один случай|Итог/i] },
  {
    ready: (app) => openFirstMinute(app, "Готов к записи"),
    recording: async (app) => {
      // Ten minutes in the queue keep the waiting screen in place while it is pictured.
      await app.server.steerTakes({ outcome: "ok", queuedMs: 600_000 });
      await app.press("Начать запись");
      await speakFor(app, 22);
    },
    wait: { reach: (app) => app.press(/^Готово$/, "Разбираем вашу минуту"), movesOn: true },
    result: async (app) => {
      // Moves the server 700,000 ms on, past the 600,000 ms of the queue, so the result is due
      // without waiting for it.
      await app.server.setClock({ advanceMs: 700_000 });
      await app.see("Послушать себя");
      await app.page.waitForTimeout(1500);
      await app.closeSheets();
    },
    second: (app) => app.press("Ещё раз с этим советом", "Попытка 2"),
    compare: async (app) => {
      // Set before recording, because this take is to be reviewed at once, with no queue time
      // asked for.
      await app.server.steerTakes({ outcome: "ok" });
      await app.press("Начать запись");
      await speakFor(app, 12);
      await app.press(/^Готово$/, "Поделиться прогрессом");
      await app.page.waitForTimeout(1500);
    },
  },
);

walk(
  "first-minute-plain",
  { flags: { self_intro_b10_v1: false }, fixedNames },
  {
    invite: { reach: (app) => openFirstMinute(app, "Ваша первая минута"), main: "Записать" },
    short: async (app) => {
      await app.press(/^Записать$/, /^Идёт запись/);
      // Nothing is spoken between the start and this press, so the app asks for more and the next
      // state can record again.
      await app.press(/^Закончить запись/, /^Скажите чуть больше/);
    },
    recording: async (app) => {
      await app.server.steerTakes({ outcome: "ok" });
      await app.press(/^Записать$/);
      await speakFor(app, 22);
    },
    second: async (app) => {
      await app.press(/^Закончить запись/, "Послушать себя");
      await app.closeSheets();
      await app.press("Ещё раз с этим советом", "Вторая попытка");
    },
  },
);

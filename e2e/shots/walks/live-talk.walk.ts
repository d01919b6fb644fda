/*
 * Follows a new member's live recording from consent through setup and a marked take to the result
 * and the list of talks. Consent comes up only before a first recording, so a fresh member is
 * needed.
 */
import { skipSectionIntro } from "../../hub-steps.ts";
import { walk } from "../walk.ts";

walk(
  "live-talk",
  // The practice tab lies behind it.
  { fixedNames: [/^Эта неделя/, /^Все достижения/] },
  {
    async consent(app) {
      await app.asNewMember("Первая минута");
      await skipSectionIntro(app.page);
      await app.tab("Практика");
      await app.press(/^Живая речь/, "Перед первой записью");
    },
    setup: (app) => app.press("Принимаю", "Сколько минут записывать"),
    async recording(app) {
      await app.press("60 мин");
      await app.press("Начать запись", "Идёт запись");
      await app.page.waitForTimeout(1000);
      await app.press("Отметить", "Отметок: 1");
    },
    async result(app) {
      // Real seconds, so that there is speech to analyse before the stop.
      await app.page.waitForTimeout(5000);
      await app.press("Стоп", "Разбираем речь");
      await app.server.setClock({ advanceMs: 10_000 });
      await app.see("Главное сейчас");
    },
    list: (app) => app.press("Мои разговоры", "Готово"),
  },
);

/*
 * Shows the ways to sign in, through the messenger's bot or by a letter, up to a code entered
 * before its link was opened.
 */
import { walk } from "../walk.ts";

walk(
  "door",
  { passing: [/^Отправить ещё раз/] },
  {
    door: (app) => app.open("/", "Вход в Sanvel"),
    "door-bot": (app) => app.press("Войти через Telegram", "Ссылка работает"),
    "door-mail": async (app) => {
      // Cookies and both storages are emptied so that the sign-in begun through the bot does not
      // carry over, and the door opens anew.
      await app.page.context().clearCookies();
      await app.page.evaluate(() => [localStorage, sessionStorage].map((kept) => kept.clear()));
      await app.open("/", "Вход в Sanvel");
      await app.press("Войти по почте", "Прислать ссылку");
    },
    "door-letter-sent": async (app) => {
      await app.page.getByLabel("Почта").fill("vera@example.com");
      await app.press("Прислать ссылку", "vera@example.com");
    },
    "door-wrong-code": async (app) => {
      await app.page.getByLabel(/Введите код/).fill("123456");
      await app.press("Войти по коду", "Сначала откройте ссылку");
    },
  },
);

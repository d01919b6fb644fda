import { walk } from "../walk.ts";

walk(
  "door",
  {},
  {
    door: (app) => app.open("/", "Вход в Sanvel"),
    "door-bot": (app) => app.press("Войти через Telegram", "Ссылка работает"),
    "door-mail": async (app) => {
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

walk(
  "shell-door",
  { host: "shell" },
  {
    "shell-door-guest": async (app) => {
      // On a slow machine the server's word on it would come too late for the first screen.
      await app.page.addInitScript(() => localStorage.setItem("sanvel.native.guestFirstRun", "1"));
      await app.open("/local/shell/app", "Проверим прямо сейчас.");
    },
    "shell-door-ways": {
      reach: (app) => app.press("Уже есть аккаунт? Войти", "Даже без подготовки."),
      main: "Войти с Apple",
    },
    "shell-door-review": {
      reach: (app) => app.press("Вход для проверки"),
      main: "Войти с Apple",
    },
  },
);

walk(
  "shell-first-run",
  { host: "shell", preset: "classic" },
  {
    "shell-path": (app) =>
      app.asNewMember("Стартовый маршрут", { onboarded: false }).then(() => {}),
    "shell-setup": (app) => app.press(/^(Начать первую минуту|Перейти)/, "Подготовим Sanvel"),
  },
);

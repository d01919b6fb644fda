import { walk } from "../walk.ts";

walk(
  "notifications",
  { host: "messenger" },
  {
    bell: (app) => app.asAnna(),
    centre: (app) => app.press(/^Уведомления/, "Отметить все прочитанными"),
  },
);

// Анна came by e-mail, and the bot can't write to her.
walk(
  "notification-settings",
  { host: "messenger" },
  {
    async settings(app) {
      await app.asNewMember("Слово дня");
      await app.press(/^Уведомления/, "Отметить все прочитанными");
      await app.press("Настроить уведомления", "Во сколько напомнить");
    },
  },
);

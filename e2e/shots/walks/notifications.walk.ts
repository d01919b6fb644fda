import { walk } from "../walk.ts";

walk(
  "notifications",
  { host: "messenger" },
  {
    bell: (app) => app.asAnna(),
    centre: (app) => app.press(/^Уведомления/, "Отметить все прочитанными"),
    settings: (app) => app.press("Настроить уведомления", "Во сколько напомнить"),
  },
);

import { walk } from "../walk.ts";

walk(
  "errors",
  {},
  {
    "error-offline": async (app) => {
      await app.asNewMember("Тренажёры");
      await app.page.route("**/v1/**", (route) => route.abort());
      await app.open("/", "Попробовать снова");
    },
    "error-report": (app) => app.sheet("Сообщить об ошибке"),
    "error-sign-in": async (app) => {
      await app.page.unroute("**/v1/**");
      await app.server.addFault({ path: "/v1/auth/*", status: 401, times: 99 });
      await app.open("/local/messenger/app", "Вход устарел");
    },
    "error-boot": async (app) => {
      await app.page.route("**/assets/draw-*.js", (route) => route.abort());
      await app.page.goto("/");
      await app.see("Не получилось открыть");
    },
  },
);

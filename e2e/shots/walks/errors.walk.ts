/*
 * Breaks the app in one place at a time and shows what the member sees instead. Requests, the
 * start script, the drawing of an element or a browser feature is taken away before the step that
 * needs it.
 */
import { breakDrawingOf } from "../../break-drawing.ts";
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
      // The aborted routes must go first, or requests would still fail as offline and the 401
      // would not reach the app.
      await app.page.unroute("**/v1/**");
      await app.server.addFault({ path: "/v1/auth/*", status: 401, times: 99 });
      await app.open("/local/messenger/app", "Вход устарел");
    },
    "error-boot": async (app) => {
      // Only the drawing script is blocked; the page itself loads and can report the failure.
      await app.page.route("**/assets/draw-*.js", (route) => route.abort());
      await app.page.goto("/");
      await app.see("Не получилось открыть");
    },
  },
);

walk(
  "errors-drawing",
  {},
  {
    "error-screen": async (app) => {
      await breakDrawingOf(app.page, "sv-impromptu");
      await app.asAnna();
      await app.press(/^Экспромт\./, "Раздел временно недоступен");
    },
    "error-last": async (app) => {
      await breakDrawingOf(app.page, "app-shell");
      await app.open("/", "Сообщить об ошибке");
    },
  },
);

walk(
  "errors-shell",
  { host: "shell" },
  {
    "error-last-shell": async (app) => {
      // The break has to come before the app opens, since it is the first drawing that must fail.
      await breakDrawingOf(app.page, "app-shell");
      await app.asAnna("Не получилось открыть");
    },
    "too-old": async (app) => {
      // Init scripts run before the page's own, so the app finds a browser without cascade layers
      // from the start.
      await app.page.addInitScript(() => Reflect.deleteProperty(window, "CSSLayerBlockRule"));
      await app.open("/", "слишком старый");
    },
  },
);

/*
 * Goes through a course as a member sees it, from the list to a film, its question, the contents,
 * the description and a closed module; only the first state signs in, so the order matters.
 */
import { walk } from "../walk.ts";

walk(
  "courses",
  { fixedNames: [/^Продолжить: /] },
  {
    courses: async (app) => {
      await app.asAnna();
      await app.press("Курсы", "Все курсы");
    },
    "courses-film": (app) => app.press(/^Продолжить: Войти в разговор/, "Смотреть"),
    "courses-film-question": async (app) => {
      await app.press("Смотреть", "Пройти проверку");
      await app.press("Пройти проверку", "Первая попытка не удалась");
    },
    "courses-contents": (app) => app.press("Содержание", "К уроку"),
    "courses-about": (app) => app.press("О курсе", "Чему научитесь"),
    "courses-closed": async (app) => {
      // Sheets left by the states before would cover the course pressed next.
      await app.closeSheets();
      await app.press(/Ясная речь/, "День 1");
      await app.press(/^Модуль 2, закрыт/, "День 3");
      await app.press(/^День 3/, "К модулю 1");
    },
  },
);

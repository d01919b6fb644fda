/*
 * Brings a signed-in member to the consent question asked before a first take, then opens its
 * details, makes saving the answer fail and finally declines it, with later states picking up the
 * screen left by earlier ones.
 */
import { walk } from "../walk.ts";

walk(
  "consent",
  { host: "shell", passing: [/^Разбор начнётся, когда вы разрешите/] },
  {
    consent: async (app) => {
      await app.asAnna();
      await app.press(/^Экспромт\./, "Начать · 1 минута");
      await app.press("Начать · 1 минута", "Перед первым разбором");
    },
    "consent-details": (app) => app.page.getByText("Подробнее", { exact: true }).click(),
    "consent-not-saved": async (app) => {
      // The fault covers 99 requests, so repeated attempts to save keep failing too.
      await app.server.addFault({
        method: "POST",
        path: "/v1/native/me/consents",
        status: 500,
        times: 99,
      });
      await app.press("Разрешить", "Не получилось сохранить ответ");
    },
    "consent-declined": (app) => app.press("Не сейчас", "Разбор начнётся, когда вы разрешите."),
  },
);

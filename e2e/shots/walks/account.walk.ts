/*
 * Walks the account's screens in the messenger, first from privacy and data export to deletion,
 * then in the classic look, where several states are only headings to scroll to. The states of a
 * walk share one page, so each begins where the last one ended. Deletion has to stay last, as the
 * account is gone after it.
 */
import type { App } from "../app.ts";
import { walk } from "../walk.ts";

/**
 * Gives a step rather than taking it, so it can stand as a state by itself or be called with the
 * app inside a longer one.
 */
const scrollTo = (heading: string) => (app: App) =>
  app.page
    .getByRole("heading", { name: heading, exact: true })
    .evaluate((element) => element.scrollIntoView());

const CONSENTS = {
  items: ["terms", "privacy", "marketing_notifications", "ai_processing"].map((documentType) => ({
    documentType,
    documentVersion: "1.1",
    accepted: true,
    acceptedAt: "2026-09-14T12:00:00Z",
    source: "automatic",
  })),
};

/**
 * `theirs` has no reasons, and the state that uses this waits for "Пока пусто".
 */
const CONFLICT = {
  detail: {
    mine: { userId: "a", reasons: ["14 дней практики", "12 разборов", "3 урока"] },
    theirs: { userId: "b" },
  },
};

walk(
  "account",
  { host: "messenger", fixedNames: [/^Все награды/] },
  {
    privacy: async (app) => {
      await app.asAnna();
      await app.tab("Профиль");
      // Set before the press that opens the screen, since a route catches only requests made after
      // it.
      await app.page.route("**/v1/me/consents", (route) => route.fulfill({ json: CONSENTS }));
      await app.press(/^Приватность/, "Что мы храним");
    },
    consents: async (app) => {
      await app.see("Условия использования");
      await scrollTo("Что уходит в AI")(app);
    },
    clearing: (app) => app.press(/^Удалить историю разборов/, "Останутся оценки"),
    export: (app) => app.press(/^Скачать мои данные/, "Файл готов"),
    linking: async (app) => {
      await app.sheet(/^Один аккаунт/);
      await app.press("Показать код", "Новый код");
      await app.button(/^Связать$/).scrollIntoViewIfNeeded();
    },
    "linking-conflict": async (app) => {
      // Answers the claim with a conflict in the server's place, so no second account is needed.
      await app.page.route("**/v1/me/link-claim", (route) =>
        route.fulfill({ status: 409, json: CONFLICT }),
      );
      await app.page.getByRole("textbox", { name: "Код" }).fill("abcd-efgh");
      await app.press(/^Связать$/, "Пока пусто");
    },
    survey: (app) => app.sheet(/^Оценить приложение/),
    "survey-reasons": (app) => app.page.getByRole("radio", { name: "3 из 5" }).click(),
    deletion: (app) => app.sheet("Удалить аккаунт"),
    deleted: async (app) => {
      // Looked for inside the dialog, because the button that opened it has the same name.
      await app.page.getByRole("dialog").getByRole("button", { name: "Удалить аккаунт" }).click();
      await app.see("Аккаунт удалён");
    },
  },
);

walk(
  "account-classic",
  { preset: "classic", host: "messenger" },
  {
    settings: async (app) => {
      await app.asAnna();
      await app.tab("Профиль");
      await scrollTo("Настройки")(app);
    },
    device: scrollTo("Звук и движение"),
    support: scrollTo("Поддержка"),
    documents: scrollTo("Документы"),
    notices: (app) => app.sheet(/^Уведомления/),
  },
);

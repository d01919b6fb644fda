import type { App } from "../app.ts";
import { walk } from "../walk.ts";

const scrollTo = (heading: string) => (app: App) =>
  app.page
    .getByRole("heading", { name: heading, exact: true })
    .evaluate((element) => element.scrollIntoView());

walk(
  "account",
  { host: "messenger", fixedNames: [/^Все награды/] },
  {
    privacy: async (app) => {
      await app.asAnna();
      await app.tab("Профиль");
      await app.press(/^Приватность/, "Что мы храним");
    },
    clearing: (app) => app.press(/^Удалить историю разборов/, "Останутся оценки"),
    export: (app) => app.press(/^Скачать мои данные/, "Файл готов"),
    linking: async (app) => {
      await app.sheet(/^Один аккаунт/);
      await app.press("Показать код", "Новый код");
      await app.button(/^Связать$/).scrollIntoViewIfNeeded();
    },
    survey: (app) => app.sheet(/^Оценить приложение/),
    "survey-reasons": (app) => app.page.getByRole("radio", { name: "3 из 5" }).click(),
    deletion: (app) => app.sheet("Удалить аккаунт"),
    deleted: async (app) => {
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

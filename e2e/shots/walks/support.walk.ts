/*
 * Walks through the support screens: the list of tickets, an answer from the questions, a
 * conversation, a bug report and a closed ticket, then the classic form in a walk of its own.
 * Screens that no press leads to here are opened through reachApp.
 */
import { reachApp } from "../../reach-app.ts";
import type { App } from "../app.ts";
import { walk } from "../walk.ts";

async function open(app: App, href: string, text: string) {
  await (await reachApp(app.page)).open(href);
  await app.see(text);
}

async function openBugReport(app: App) {
  await (await reachApp(app.page)).reportBug("trainer");
  await app.page.getByRole("dialog").getByLabel("Сообщение").fill("Запись оборвалась на середине");
}

walk(
  "support",
  {},
  {
    support: async (app) => {
      await app.asAnna();
      await open(app, "support", "Ваши обращения");
    },
    "support-faq": (app) => app.press("Не приходят напоминания", "Открыть Профиль"),
    "support-thread": (app) => app.press(/^Разбор долго/, "Не помогло — позвать команду"),
    "support-bug": openBugReport,
    "support-bug-sent": async (app) => {
      await app.page.getByRole("dialog").getByRole("button", { name: "Отправить" }).click();
      await app.see("Открыть переписку");
    },
    "support-closed": async (app) => {
      // The ticket's id is the last part of the latest path read, so ".../tickets/ab12" gives
      // "ab12".
      const reads = await app.server.readCalls("/v1/support/tickets/*", "GET");
      await app.server.steerTicket(reads.at(-1).path.split("/").at(-1), { status: "closed" });
      await app.closeSheets();
      // The ticket was closed on the server alone; the page learns of it when its clock moves on
      // and it asks again.
      await app.page.clock.fastForward(15_000);
      await app.see("Вопрос решён?");
    },
    "support-new": (app) => app.press("Новый вопрос", "Новое обращение"),
  },
);

walk(
  "support-classic",
  { preset: "classic" },
  {
    "support-form": async (app) => {
      await app.asAnna();
      await (await reachApp(app.page)).openSupportForm();
      await app.see("Поддержка рядом");
    },
  },
);

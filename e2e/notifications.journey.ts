/*
 * Fills the server with notices and follows them from the bell through the categories to the
 * training history. The content is set before the member opens the app, and the messenger host is
 * chosen for its back button, which leads out of the settings.
 */
import type { MessengerStandin } from "../standins/messenger/bridge.ts";
import { expect, test } from "./journey.ts";
import { App } from "./shots/app.ts";

test("the bell counts the notices, sorts them, and an old analysis leads to the history", async ({
  page,
  server,
}) => {
  const notice = (id: number, type: string, href: string | null) => {
    return { id: `n${id}`, type, href, title: `Весть ${id}`, body: "", readAt: null };
  };
  // One analysis and eleven answers make 12 unread: the bell's name gives the full figure, its
  // face stops at "9+".
  const notifications = [
    notice(0, "coach_analysis_ready", "speech_diagnosis"),
    ...Array.from({ length: 11 }, (_, index) => notice(index + 1, "support_answer", null)),
  ];
  await server.setContent("notifications", { notifications });

  await new App(page, server, "messenger").asNewMember("Слово дня");

  const bell = page.getByRole("button", { name: "Уведомления: 12 непрочитанных" });
  await expect(bell).toHaveText("9+");
  await bell.click();
  const chips = page.getByRole("group", { name: "Категории уведомлений" }).getByRole("button");
  // Besides "Все", just the two kinds present in the list get a chip.
  await expect(chips).toHaveText(["Все", "Разборы", "Поддержка"]);

  await page.getByRole("button", { name: "Настроить уведомления" }).click();
  await expect(page.getByText("Разбор готов")).toBeVisible();
  await page.evaluate(() => (window.sanvelStandin as MessengerStandin).pressBack());
  await chips.getByText("Разборы").click();
  await expect(page.getByText(/^В старом уведомлении нет ссылки/)).toBeVisible();
  await page.getByRole("button", { name: "Открыть", exact: true }).click();

  await expect(page.getByRole("heading", { name: "История тренировок" })).toBeVisible();
  await expect(page.getByText(/^AI-разбор речи\. Первый разбор/)).toBeVisible();
  // Opening it marks the notice as read, once; the call may come after the screen.
  await expect.poll(() => server.readCalls("/v1/notifications/n0/read", "POST")).toHaveLength(1);
});

/*
 * Impromptu rounds are played from topic to analysis against a local server. The first journey
 * steers two takes ahead, speaks twice on one topic and reads the comparison. The second leaves a
 * take while its analysis is pending, loads the page anew and counts the draws. Both install the
 * page's clock before the first goto, so that the app starts on it; the server keeps a clock of
 * its own, which setClock moves.
 */
import type { Page } from "@playwright/test";
import { hearing } from "./fake-voice.ts";
import { drawTopic, openImpromptu, skipPreparation } from "./impromptu-steps.ts";
import { awardOf, expect, test } from "./journey.ts";

test.use({ launchOptions: hearing([{ seconds: 60, dbfs: -20 }]) });

/** For twelve seconds by the page's clock, which doesn't wait for them. */
async function speak(page: Page) {
  // The jump has to come after the recording runs, or the twelve seconds would pass before there
  // is a take to fill.
  await expect(page.getByText("Идёт запись")).toBeVisible();
  await page.clock.fastForward(12_000);
  await page.getByRole("button", { name: "Готово" }).click();
}

test("somebody draws a topic, speaks, reads what to do better, and does it better", async ({
  page,
  server,
}) => {
  const { accountId, signInUrl } = await server.addAccount({ onboarded: true });
  // With this flag off, the topic waits for the lever. The next journey leaves the flag alone and
  // finds a topic without a pull.
  await server.setFlags({ accountId, flags: { impromptu_one_tap_v1: false } });
  // Takes are steered in the order in which they will be spoken: 40 for the first and 80 for the
  // second, which the comparison at the end shows as "40 → 80".
  await server.steerTakes({ queuedMs: 1000, scores: { specificity: 40 } });
  await server.steerTakes({ queuedMs: 1000, scores: { specificity: 80 } });
  // The first round earns something, and the app says so in between.
  await page.addLocatorHandler(awardOf(page), (award) => award.press("Escape"));
  await page.clock.install();
  await page.goto(signInUrl);
  await openImpromptu(page);
  await drawTopic(page);
  const landed = page.getByText(/^Выпало: /).first();
  // Keeps what follows the last separator: "Выпало: А · Б" gives "Б". The later steps look for the
  // topic by this text.
  const topic = (await landed.textContent())?.split(" · ").at(-1) ?? "";

  await page.getByRole("button", { name: "Начать · 1 минута" }).click();
  await skipPreparation(page);
  await expect(page.getByRole("heading", { name: topic })).toBeVisible();
  await speak(page);

  await expect(page.getByText("Разбираем запись")).toBeVisible();
  await page.clock.runFor(3000);
  await expect(page.getByText("Главная точка роста")).toBeVisible();
  await page.getByRole("button", { name: "Ещё раз" }).click();
  await page.getByRole("dialog").getByRole("button", { name: "Хороший пример" }).click();
  await expect(page.getByText("Попытка 2 · та же тема")).toBeVisible();
  await speak(page);

  await page.clock.runFor(3000);
  await expect(page.getByRole("region", { name: "Сравнение попыток" })).toBeVisible();
  await page.getByRole("button", { name: /^Было → стало/ }).click();
  await expect(page.getByRole("listitem").filter({ hasText: "Конкретика" })).toContainText(
    "40 → 80",
  );
});

test("one topic comes by itself; a take that was left behind shows its analysis, and nothing is drawn after it", async ({
  page,
  server,
}) => {
  const { signInUrl } = await server.addAccount({ onboarded: true });
  await server.steerTakes({ queuedMs: 60_000 });
  const countDraws = async () => (await server.readCalls("/v1/me/quotas/consume", "POST")).length;
  await page.addLocatorHandler(awardOf(page), (award) => award.press("Escape"));
  await page.clock.install();
  await page.goto(signInUrl);

  await openImpromptu(page);
  const landed = page.getByText(/^Выпало: /).first();
  await expect(landed).toBeVisible();
  const topic = (await landed.textContent())?.split(" · ").at(-1) ?? "";
  await page.getByRole("button", { name: "Начать · 1 минута" }).click();
  await page.getByRole("button", { name: "Пропустить" }).click();
  await speak(page);
  await expect(page.getByText("Разбираем запись")).toBeVisible();

  await page.reload();
  await openImpromptu(page);
  await expect(page.getByText("Разбираем запись")).toBeVisible();
  // Covers exactly the 60 000 ms for which the take was queued. Until here the analysis can't be
  // ready, so the reload surely falls in the middle of it.
  await server.setClock({ advanceMs: 60_000 });
  await expect(page.getByText("Главная точка роста")).toBeVisible();
  await expect(page.getByText(topic, { exact: true })).toBeVisible();

  const lever = page.getByLabel("Крутить", { exact: true });
  await page.getByRole("button", { name: "Вернуться к темам" }).click();
  await expect(lever).toBeEnabled();
  // Gives a draw that would start by itself the time to do so, before the lever and the count are
  // looked at.
  await page.clock.runFor(2000);
  await page.getByRole("radio", { name: "Выбрать тему" }).click();
  await page.getByRole("radio", { name: "Случайная тема" }).click();
  await page.clock.runFor(2000);
  await expect(lever).toBeEnabled();
  // The one call belongs to the topic that came at the start; the reload, the way back and the
  // change of mode add none.
  expect(await countDraws()).toBe(1);
});

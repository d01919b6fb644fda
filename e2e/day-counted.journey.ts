/*
 * Builds up four days of practice on the server, then checks that the fifth is celebrated once
 * when the person leaves the trainer. Rounds are posted straight to the server with the account's
 * token, while the page only enters the trainer and goes back. The server's clock decides which
 * day a round belongs to, so it is set before each post and returned to today before the page
 * opens.
 */
import type { Page } from "@playwright/test";
import { DAY_MS } from "../src/core/app-day.ts";
import { openImpromptuFromHub } from "./hub-steps.ts";
import { awardOf, expect, type LocalServer, test } from "./journey.ts";

/** A round of the impromptu trainer, as the client would save it. */
async function practise({ url }: LocalServer, accessToken: string) {
  // A new clientRoundId with every call makes each post a round of its own. The page isn't told of
  // it and can learn of the round only from the server.
  const answer = await fetch(`${url}/v1/trainer/rounds`, {
    method: "POST",
    headers: { authorization: `Bearer ${accessToken}`, "content-type": "application/json" },
    body: JSON.stringify({
      topicId: "free",
      mode: "cuff",
      clientRoundId: crypto.randomUUID(),
      speakElapsedSec: 60,
    }),
  });
  // A refused round would otherwise show up much later, as a missing celebration.
  expect(answer.ok).toBe(true);
}

/**
 * The round is saved while the trainer is open, between its heading and the press on "Назад",
 * because the celebration belongs to the way back.
 */
async function visitTrainer(page: Page, whatHappens: () => Promise<void>) {
  await openImpromptuFromHub(page);
  await expect(page.getByRole("heading", { name: "Экспромт" })).toBeVisible();
  await whatHappens();
  await page.getByRole("button", { name: "Назад" }).first().click();
}

test("the first practice of a day is celebrated on the way back, and only once", async ({
  page,
  server,
}) => {
  const { accessToken, signInUrl } = await server.addAccount({ onboarded: true });
  // Runs from the oldest day to the latest, so the server sees the days in order: four in a row,
  // ending yesterday.
  for (const daysAgo of [4, 3, 2, 1]) {
    await server.setClock({ now: new Date(Date.now() - daysAgo * DAY_MS).toISOString() });
    await practise(server, accessToken);
  }
  await server.setClock({ now: new Date().toISOString() });
  await page.goto(signInUrl);
  // Four days of practice have earned something, which comes first.
  const award = awardOf(page);
  await expect(award).toBeVisible();
  // One Escape may come too early or uncover another award, so the press is repeated until no
  // award is left.
  await expect(async () => {
    await page.keyboard.press("Escape");
    await expect(award).toHaveCount(0, { timeout: 1000 });
  }).toPass();

  await visitTrainer(page, () => practise(server, accessToken));
  // The four earlier days and today's round make five.
  const day = page.getByRole("dialog", { name: "5 дней подряд" });
  await expect(day).toBeVisible();
  await expect(day.locator("li.is-today")).toContainText("засчитан");
  await day.getByRole("button", { name: "На главную" }).click();
  await expect(day).toHaveCount(0);

  await visitTrainer(page, () => practise(server, accessToken));
  // The dialog isn't there at first in any case, so the check would pass at once. The pause gives
  // a second celebration time to appear.
  await page.waitForTimeout(2000);
  await expect(day).toHaveCount(0);
});

/*
 * Changes things on the server while the app is open, and checks that a switched-off trainer
 * disappears and an earned award appears. The award comes from a round posted directly with the
 * account's own token, past the page.
 */
import { awardOf, expect, test } from "./journey.ts";

test("what the server switches and grants shows without a new start", async ({ page, server }) => {
  const { accountId, accessToken, signInUrl } = await server.addAccount({ onboarded: true });
  await page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  await page.goto(signInUrl);
  const tab = (name: string) => page.getByRole("navigation").getByRole("button", { name }).click();
  await tab("Практика");
  const tiles = page.getByRole("region", { name: "Тренажёры" });
  const retell = tiles.getByRole("button", { name: "Пересказ" });
  await expect(retell).toBeVisible();

  await server.setFlags({ accountId, flags: { retell_v1: false } });
  await page.reload();
  await tab("Практика");
  // Seeing another tile first proves that the tiles are drawn; otherwise the missing one might
  // just not have come yet.
  await expect(tiles.getByRole("button", { name: "Экспромт" })).toBeVisible();
  await expect(retell).toHaveCount(0);

  // A practice on another device, while this one lies in the pocket.
  const answer = await fetch(`${server.url}/v1/trainer/rounds`, {
    method: "POST",
    headers: { authorization: `Bearer ${accessToken}`, "content-type": "application/json" },
    body: JSON.stringify({
      topicId: "first-day",
      mode: "cuff",
      speakElapsedSec: 60,
      clientRoundId: crypto.randomUUID(),
    }),
  });
  expect(answer.ok).toBe(true);
  // Stands for taking the device out of the pocket: the app hears the event without ever having
  // been hidden.
  await page.evaluate(() => document.dispatchEvent(new Event("visibilitychange")));
  const award = awardOf(page);
  await expect(award).toBeVisible();

  await award.getByRole("button", { name: "Продолжить" }).click();
  await expect(award).toHaveCount(0);
  await page.reload();
  // Waits for the app to stand, since an empty page has no award either.
  await expect(page.locator(".bottom-nav")).toBeVisible();
  await expect(award).toHaveCount(0);
});

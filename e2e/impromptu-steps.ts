import type { Page } from "@playwright/test";
import { expect } from "./journey.ts";

/* The way to an impromptu take, with the page's clock held. */

export const openImpromptu = (page: Page) =>
  page
    .getByRole("button", { name: /^Экспромт/ })
    .first()
    .click();

/** Pulls the lever, and lets the reels come to rest. */
export async function drawTopic(page: Page) {
  const lever = page.getByLabel("Крутить", { exact: true });
  await lever.click();
  await expect(lever).toBeDisabled();
  await page.clock.runFor(4500);
}

/** Past the preparation, until the recording runs. */
export async function skipPreparation(page: Page) {
  await page.getByRole("button", { name: "Пропустить" }).click();
  await page.clock.runFor(4000);
  await expect(page.getByText("Идёт запись")).toBeVisible();
}

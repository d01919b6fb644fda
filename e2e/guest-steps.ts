import type { Page } from "@playwright/test";
import { expect } from "./journey.ts";

/** From the practice tab. A trainer that is slow to come asks a guest to sign in at the next press only. */
export async function openTrainerAsGuest(page: Page) {
  const ask = page.getByRole("dialog", { name: "Войдите, чтобы продолжить" });
  await page.locator(".sv-hub-tiles [data-trainer=trainer]").click();
  const spin = page.getByRole("button", { name: "Крутить", exact: true }).last();
  await expect(ask.or(spin).first()).toBeVisible();
  await expect(async () => {
    if (!(await ask.isVisible())) await spin.click({ timeout: 2000 });
    await expect(ask).toBeVisible({ timeout: 3000 });
  }).toPass();
}

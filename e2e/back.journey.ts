import type { Page } from "@playwright/test";
import type { MessengerStandin } from "../standins/messenger/bridge.ts";
import type { ShellStandin } from "../standins/shell/plugins.ts";
import { expect, test } from "./journey.ts";

const pressBack = (page: Page) =>
  page.evaluate(() => (window.sanvelStandin as MessengerStandin | ShellStandin).pressBack());

const PORTRAIT = { width: 390, height: 844 };
const LANDSCAPE = { width: 844, height: 390 };

for (const host of ["messenger", "shell"] as const) {
  test(`back in the ${host}: the sheet, then the trainer, then where it was opened`, async ({
    page,
    server,
  }) => {
    const { accountId } = await server.addAccount({ onboarded: true, telegramId: 42 });
    await page.setViewportSize(PORTRAIT);
    await page.goto(`${server.url}/local/${host}/app?telegramId=42&accountId=${accountId}`);
    await expect(page.locator(".boot-stage")).toHaveCount(0);

    await page.getByRole("button", { name: "Профиль" }).click();
    await page.getByRole("button", { name: "Экспромт" }).click();
    await page.getByRole("button", { name: "Сообщить об ошибке" }).click();
    await expect(page.getByRole("dialog")).toBeVisible();

    await pressBack(page);
    await expect(page.getByRole("dialog")).toHaveCount(0);
    const trainer = page.getByRole("heading", { name: "Экспромт" });
    await expect(trainer).toBeVisible();

    // Turning the phone moves everything under the thumb.
    await page.setViewportSize(LANDSCAPE);
    await pressBack(page);
    await page.waitForTimeout(300);
    await expect(trainer).toBeVisible();

    await page.setViewportSize(PORTRAIT);
    await page.waitForTimeout(800);
    await pressBack(page);
    await expect(page.getByRole("button", { name: "Профиль" })).toHaveAttribute(
      "aria-current",
      "page",
    );
    await expect(trainer).toHaveCount(0);
  });
}

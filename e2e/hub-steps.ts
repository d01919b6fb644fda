import type { Page } from "@playwright/test";

/** From the practice tab, which is where back then leads. Its introduction counts as seen. */
export async function openImpromptuFromHub(page: Page) {
  await page.evaluate(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  await page.locator(".bottom-nav").getByRole("button", { name: "Практика" }).click();
  await page.locator(".sv-hub-tiles [data-trainer=trainer]").click();
  await page.getByRole("heading", { name: "Экспромт", level: 1 }).waitFor();
}

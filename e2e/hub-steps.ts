import type { Page } from "@playwright/test";

/** The first tab that a newcomer opens would explain itself, over everything. */
export const skipSectionIntro = (page: Page) =>
  page.evaluate(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));

/** From the practice tab, which is where back then leads. */
export async function openImpromptuFromHub(page: Page) {
  await skipSectionIntro(page);
  await page.locator(".bottom-nav").getByRole("button", { name: "Практика" }).click();
  await page.locator(".sv-hub-tiles [data-trainer=trainer]").click();
  await page.getByRole("heading", { name: "Экспромт", level: 1 }).waitFor();
}

import type { Page } from "@playwright/test";

/** From home, as the first minute and the profile ask for it. */
export async function openProgram(page: Page, entry: object = { source: "profile" }) {
  await page.getByText("Слово дня").first().waitFor();
  await page.locator(".boot-stage").waitFor({ state: "hidden" });
  await page.evaluate(
    (detail) => window.dispatchEvent(new CustomEvent("sanvel:program:open", { detail })),
    entry,
  );
  await page.getByRole("heading", { name: "Программа на 14 дней" }).waitFor();
}

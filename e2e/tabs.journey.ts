/*
 * Presses a second tab of the bottom bar while the change to the first still runs, once by touch
 * and once by mouse, and expects the second press to count.
 */
import { expect, test } from "./journey.ts";

test.use({ hasTouch: true });

for (const hand of ["finger", "mouse"] as const) {
  test(`a ${hand} needn't wait until the screen has stopped moving`, async ({ page, server }) => {
    await page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
    await page.goto((await server.addAccount({ onboarded: true })).signInUrl);
    await expect(page.locator(".boot-stage")).toHaveCount(0);
    // Stretched to ten minutes, the change can't be over before the second press.
    await page.addStyleTag({ content: ":root { --sv-duration-nav: 600s !important }" });
    const tab = (name: string) => page.locator(".bottom-nav").getByRole("button", { name });
    // Measured beforehand, because a press on bare coordinates, unlike a locator's click, doesn't
    // wait until its target stands still.
    const { x = 0, y = 0 } = (await tab("Профиль").boundingBox()) ?? {};

    await tab("Курсы").click();
    await expect(tab("Курсы")).toHaveAttribute("aria-current", "page");
    await expect(page.locator("html")).toHaveAttribute("data-sv-vt");
    if (hand === "finger") await page.touchscreen.tap(x + 20, y + 20);
    else await page.mouse.click(x + 20, y + 20);
    await expect(tab("Профиль")).toHaveAttribute("aria-current", "page");
  });
}

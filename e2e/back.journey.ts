import type { Page } from "@playwright/test";
import type { MessengerStandin } from "../standins/messenger/bridge.ts";
import type { ShellStandin } from "../standins/shell/plugins.ts";
import { openImpromptuFromHub } from "./hub-steps.ts";
import { expect, test } from "./journey.ts";

const pressBack = (page: Page) =>
  page.evaluate(() => (window.sanvelStandin as MessengerStandin | ShellStandin).pressBack());

/** Any later press would come too late on a busy machine. */
const pressBackWithTurn = (page: Page) =>
  page.evaluate(() => {
    // The marker follows the press by 300 ms, so whoever waits for it also gives a wrongly obeyed
    // press time to close the trainer.
    const press = () => {
      (window.sanvelStandin as MessengerStandin | ShellStandin).pressBack();
      setTimeout(() => Object.assign(document.body.dataset, { pressed: "back" }), 300);
    };
    // Has to be listening before the viewport changes; once keeps the later turn back to portrait
    // from pressing again.
    window.addEventListener("resize", press, { once: true });
  });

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

    await openImpromptuFromHub(page);
    await page.getByRole("button", { name: "Ещё…" }).click();
    await expect(page.getByRole("dialog")).toBeVisible();

    await pressBack(page);
    await expect(page.getByRole("dialog")).toHaveCount(0);
    const trainer = page.getByRole("heading", { name: "Экспромт" });
    await expect(trainer).toBeVisible();

    // Turning the phone moves everything under the thumb.
    await pressBackWithTurn(page);
    await page.setViewportSize(LANDSCAPE);
    // Only after the marker does a visible trainer prove that the press was ignored.
    await expect.poll(() => page.evaluate(() => document.body.dataset.pressed)).toBe("back");
    await expect(trainer).toBeVisible();

    await page.setViewportSize(PORTRAIT);
    // This turn also makes presses near it void, and the next one has to count.
    await page.waitForTimeout(800);
    await pressBack(page);
    await expect(
      page.locator(".bottom-nav").getByRole("button", { name: "Практика" }),
    ).toHaveAttribute("aria-current", "page");
    await expect(trainer).toHaveCount(0);
  });
}

test.describe("on an iPhone", () => {
  test.use({ hasTouch: true, userAgent: "Mozilla/5.0 (iPhone; CPU iPhone OS 18_2 like Mac OS X)" });

  test("a finger from the edge pushes the trainer away, and the tab lies under it", async ({
    page,
    server,
  }) => {
    const { accountId } = await server.addAccount({ onboarded: true });
    await page.goto(`${server.url}/local/shell/app?accountId=${accountId}`);
    await expect(page.locator(".boot-stage")).toHaveCount(0);
    await openImpromptuFromHub(page);
    await expect(page.getByRole("heading", { name: "Экспромт" })).toBeVisible();

    const phone = await page.context().newCDPSession(page);
    // Without x the list of points is empty, as the protocol demands for touchEnd.
    const touch = (type: "touchStart" | "touchMove" | "touchEnd", x?: number) =>
      phone.send("Input.dispatchTouchEvent", {
        type,
        touchPoints: x === undefined ? [] : [{ x, y: 400 }],
      });
    // Starts 5 px from the left edge, then moves in 13 steps from 20 to 260 px of the page's
    // width.
    await touch("touchStart", 5);
    for (let x = 20; x <= 260; x += 20) await touch("touchMove", x);
    // The finger is still down: the hub already shows beneath the trainer but is inert, so it
    // can't be used yet. Once the gesture ends, nothing inert may remain.
    await expect(page.locator("body > [inert] [data-tab=practice_hub]")).toBeVisible();
    await touch("touchEnd");

    await expect(page.getByRole("heading", { name: "Экспромт" })).toHaveCount(0);
    await expect(page.locator(".sv-tab-pane[data-tab=practice_hub]")).toBeVisible();
    await expect(page.locator("body > [inert]")).toHaveCount(0);
  });
});

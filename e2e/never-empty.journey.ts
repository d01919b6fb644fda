/*
 * Breaks the drawing of the app's shell and checks that the member gets an error page with a way
 * back, not an empty one. The stored copy of the day has to exist before the break, since its
 * removal is part of what is checked.
 */
import type { Page } from "@playwright/test";
import { breakDrawingOf } from "./break-drawing.ts";
import { expect, test } from "./journey.ts";

const home = (page: Page) => page.getByRole("button", { name: /^Экспромт/ }).first();
const hasDayCopy = (page: Page) => page.evaluate(() => "sanvel.bootstrap.v2" in localStorage);

test("an error outside the screens ends on the error page, without the day's copies", async ({
  page,
  server,
}) => {
  await page.goto((await server.addAccount({ onboarded: true })).signInUrl);
  await expect(home(page)).toBeVisible();
  await expect.poll(() => hasDayCopy(page)).toBe(true);

  // No fresh answer may put the copy back.
  await page.route("**/v1/bootstrap", () => {});
  const mend = await breakDrawingOf(page, "app-shell");
  await page.reload();
  await expect(page.getByRole("button", { name: "Сообщить об ошибке" })).toBeVisible();
  expect(await hasDayCopy(page)).toBe(false);

  await mend();
  // The held route goes before the retry, which needs a real answer.
  await page.unroute("**/v1/bootstrap");
  await page.getByRole("button", { name: "Попробовать снова" }).click();
  await expect(home(page)).toBeVisible();
});

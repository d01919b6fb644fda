/*
 * Three presses on the practice and profile tabs each have to open a dialog with its content in
 * it, closing one before the next is asked for.
 */
import { awardOf, expect, test } from "./journey.ts";
import { App } from "./shots/app.ts";

test("what a screen shows of other features comes with the press that asks for it", async ({
  page,
  server,
}) => {
  const app = new App(page, server, "browser");
  await page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  await page.addLocatorHandler(awardOf(page), (award) => award.press("Escape"));
  // Looked up anew at each use, so it means whichever dialog is last at that moment, not one found
  // here.
  const dialog = page.getByRole("dialog").last();
  await app.asAnna();

  await app.tab("Практика", "мин речи");
  await app.press(/Открыть неделю$/);
  await expect(dialog).toContainText("Серия — дни практики подряд");
  await app.closeSheets();

  await app.press(/^Как (это|работает)/);
  await expect(dialog.getByRole("region", { name: "Содержание истории" })).toBeVisible();
  await app.closeSheets();

  await app.tab("Профиль", "Ваш год");
  await app.press(/^Ваш год/);
  await expect(dialog).toContainText("год");
});

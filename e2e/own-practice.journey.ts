/*
 * Follows one written attempt through two reloads and an answer that never arrives. The text must
 * survive as a draft, then as an unconfirmed send, and be there once when the server has confirmed
 * it.
 */
import { expect, test } from "./journey.ts";

const TEXT = "Спасибо, что подумали обо мне. Я не возьмусь.";

test("on a bad line an attempt is neither lost nor saved twice, also across a reload", async ({
  page,
  server,
}) => {
  const { signInUrl } = await server.addAccount({ onboarded: true });
  const press = (name: string) => page.getByRole("button", { name }).first().click();
  async function openOwnPractice() {
    await page.locator(".bottom-nav").getByRole("button", { name: "Практика" }).click();
    await press("Моя практика");
  }

  await page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  await page.goto(signInUrl);
  await openOwnPractice();
  await page
    .locator(".sv-card", { hasText: "Отказать и не поссориться" })
    .getByRole("button")
    .click();
  await press("Пропустить вопрос");
  await press("Прочитано — продолжить");
  const field = page.getByLabel("Ваша первая попытка");
  await field.fill(TEXT);
  // Nothing was saved by a press, so the draft must be kept while typing.
  await page.reload();
  await openOwnPractice();
  await expect(field).toHaveValue(TEXT);

  // The server takes the attempt, and its answer gets lost.
  await page.route("**/events", async (route) => {
    // The pattern also fits events from elsewhere in the app; those pass untouched.
    if (!route.request().url().includes("my-practice")) return route.continue();
    await route.fetch();
    await route.abort();
  });
  await press("Сохранить попытку");
  await expect(
    page.getByRole("alert").filter({ hasText: "Действие не подтверждено" }),
  ).toBeInViewport();
  await page.unroute("**/events");

  await page.reload();
  await openOwnPractice();
  const next = page.getByRole("button", { name: "К следующему шагу" });
  // The reload must not forget that the send is unconfirmed: the next step stays shut until it is
  // checked.
  await expect(next).toBeDisabled();
  await press("Проверить отправку");
  await expect(next).toBeEnabled();
  // The server got the attempt already, so checking must not add a second one.
  await expect(page.getByText(TEXT)).toHaveCount(1);
});

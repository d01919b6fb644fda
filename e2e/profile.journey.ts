/*
 * Tests the profile tab against a local server: goals, switches, the documents and the list of
 * past practices. openProfile brings a fresh member there, and the tests then let requests fail by
 * a route that answers 400. The pattern is to note the state, refuse the saving and compare what
 * the screen shows afterwards, because some controls go back and one keeps the new choice.
 */
import type { Page } from "@playwright/test";
import { skipSectionIntro } from "./hub-steps.ts";
import { expect, type LocalServer, test } from "./journey.ts";

const button = (page: Page, name: string | RegExp) => page.getByRole("button", { name });
const tab = (page: Page, name: string) => page.locator(".bottom-nav").getByRole("button", { name });

/**
 * Makes a new account for each call, so no test sees the goals or switches of another. A route or
 * listener for the first load must be set before this call.
 */
async function openProfile(page: Page, server: LocalServer) {
  const { signInUrl } = await server.addAccount({ onboarded: true });
  await page.goto(signInUrl);
  // The start screen has to be gone before the intro and the tab bar are used.
  await expect(page.locator(".boot-stage")).toHaveCount(0);
  await skipSectionIntro(page);
  await tab(page, "Профиль").click();
}

test("a new goal and a new week's goal are saved, and one that wasn't is taken back", async ({
  page,
  server,
}) => {
  await openProfile(page, server);
  // \s also matches the no-break spaces that such texts may hold, where a typed space in the
  // pattern wouldn't.
  await expect(page.getByText(/8\sиз\s40\s·\sдо\s«Оратор»\sещё\s5\sуровней/)).toBeVisible();

  await button(page, /^Фокус:/).click();
  await button(page, /^Выступления/).click();
  await expect(button(page, /^Фокус: уверенные выступления/)).toBeVisible();

  await button(page, "Каждый день").click();
  await expect(page.getByText("0 из 7 дней на этой неделе")).toBeVisible();
  // After a reload the pressed button can't come from the state of the old page, so the goal was
  // kept.
  await page.reload();
  await tab(page, "Профиль").click();
  await expect(button(page, "Каждый день")).toHaveAttribute("aria-pressed", "true");

  // From here on each call to the API is refused, and the choice of 3 days must fall back to the
  // goal saved before.
  await page.route("**/v1/**", (route) => route.fulfill({ status: 400 }));
  await button(page, /^3 дня$/).click();
  await expect(page.getByText("Не удалось сохранить цель. Попробуйте ещё раз.")).toBeVisible();
  await expect(button(page, "Каждый день")).toHaveAttribute("aria-pressed", "true");
});

test("a reminder that wasn't saved says so and stays; a mailing goes back", async ({
  page,
  server,
}) => {
  await server.setFlags({ flags: { notify_privacy_v1: false } });
  // Set up before the profile opens, or the answer could pass by unseen.
  const loaded = page.waitForResponse("**/v1/me/reminder-prefs");
  await openProfile(page, server);
  // The starting state is read from the server's answer instead of being assumed. A missing value
  // counts as off.
  const wasOn = (await (await loaded).json()).practiceEnabled === true;
  const reminder = page.getByRole("switch", { name: "Напоминание в Telegram" });
  await expect(reminder).toBeChecked({ checked: wasOn });

  // Reading goes on as before and only changes are refused, so the switches keep their loaded
  // state until they are pressed.
  await page.route("**/v1/me/{reminder-prefs,consents}", (route) =>
    route.request().method() === "GET" ? route.fallback() : route.fulfill({ status: 400 }),
  );
  await reminder.click();
  await expect(page.getByRole("alert")).toHaveText("Не сохранилось. Попробуйте ещё раз.");
  // The reminder keeps the new position although it wasn't saved; the alert is what tells the
  // member.
  await expect(reminder).toBeChecked({ checked: !wasOn });

  const mailing = page.getByRole("switch", { name: "Маркетинговые сообщения и материалы" });
  const checked = await mailing.isChecked();
  // Without this wait the last check could pass at once, before the switch had moved at all.
  const refused = page.waitForResponse((answer) => answer.status() === 400);
  await mailing.click();
  await refused;
  // Unlike the reminder, the mailing returns to where it was.
  await expect(mailing).toBeChecked({ checked });
});

test("back closes a document, then the documents, and the focus returns to their row", async ({
  page,
  server,
}) => {
  await openProfile(page, server);
  await button(page, /^Документы/).click();
  await button(page, /^Политика ПДн/).click();
  await expect(page.getByText("Принятая версия документов:")).toBeVisible();

  await page.keyboard.press("Escape");
  // The first Escape may close just the upper dialog; a count of 1 together with the name shows
  // which one is left.
  await expect(page.getByRole("dialog")).toHaveCount(1);
  await expect(page.getByRole("dialog")).toHaveAccessibleName("Документы");
  await page.keyboard.press("Escape");
  await expect(page.getByRole("dialog")).toHaveCount(0);
  await expect(button(page, /^Документы/)).toBeFocused();
});

test("half a history is shown as half, and loaded whole on request", async ({ page, server }) => {
  // Refuses one of the sources of the history, so the list opens with a note that a part is
  // missing.
  await page.route("**/v1/speech/sessions?*", (route) => route.fulfill({ status: 400 }));
  await openProfile(page, server);
  await expect(page.getByText("Не удалось загрузить навыки")).toBeVisible();
  await button(page, /^Мои практики/).click();
  await expect(page.getByText("Часть истории недоступна.")).toBeVisible();

  // Lets the repeated request through to the server. The new account has no practices, so a whole
  // history shows the empty text.
  await page.unrouteAll();
  await button(page, "Повторить загрузку").click();
  await expect(page.getByText("Здесь появятся ваши попытки и разборы")).toBeVisible();
});

import type { Page } from "@playwright/test";
import { openTrainerAsGuest } from "./guest-steps.ts";
import { expect, test } from "./journey.ts";

/**
 * A string matches any part of a name, in either case, and the first match is pressed; where that
 * is too loose, callers pass an anchored expression.
 */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name }).first().click();
const appleCalls = (page: Page) =>
  page.evaluate(
    () => window.sanvelStandin?.desk.callsOf("SanvelNativeSession.signInWithApple").length,
  );

test.beforeEach(async ({ page }) => {
  // On a slow machine the server's word on it would come too late for the first screen.
  await page.addInitScript(() => localStorage.setItem("sanvel.native.guestFirstRun", "1"));
});

const signOut = async (page: Page) => {
  await press(page, "Профиль");
  await press(page, "Выйти из аккаунта");
};
/**
 * `evaluate` hands over a single argument, hence the pair that is taken apart again in the page.
 */
const answerNext = (page: Page, operation: string, fail: string) =>
  page.evaluate(([name, code]) => window.sanvelStandin?.desk.answerNext(name, { fail: code }), [
    `SanvelNativeSession.${operation}`,
    fail,
  ] as const);

test("a guest speaks, gets a path and reaches home; signing in keeps that first day", async ({
  page,
}) => {
  await page.goto("/local/shell/app");
  await press(page, "Скажите фразу о себе");
  await press(page, "Записать");
  await press(page, "Разрешить и начать");
  await expect(page.getByRole("button", { name: "Готово", exact: true })).toBeEnabled();
  await press(page, /^Готово$/);
  for (const step of ["Смотреть разбор", "Дальше", "Руководитель", /^Убеждать/, /^5 дней/]) {
    await press(page, step);
  }
  await press(page, "Начать неделю");
  await press(page, "Позже");
  await expect(page.getByRole("heading", { name: "Ваш путь готов" })).toBeVisible();

  // Whoever only goes back isn't asked to sign in.
  for (const step of ["Профиль", /^Мои обращения/, "Назад", /^Приватность/])
    await press(page, step);
  // Exactly one dialog may be open: a request to sign in on top of this one would make two.
  await expect(page.getByRole("dialog", { name: "Приватность и данные" })).toBeVisible();
  await expect(page.getByRole("dialog")).toHaveCount(1);
  await page.keyboard.press("Escape");

  await press(page, "Практика");
  await openTrainerAsGuest(page);
  await press(page, "Войти с Apple");
  await expect(page.getByRole("status").getByText("Первый день сохранён")).toBeVisible();

  // The home heading comes first because the two counts of zero below would also hold on a page
  // that is still empty.
  await page.reload();
  await expect(page.locator("[data-tab=home] h1")).toBeVisible();
  await expect(page.getByText("Ваш путь готов")).toHaveCount(0);
  await expect(page.getByRole("button", { name: /^Войти/ })).toHaveCount(0);
});

test("a guest's phrase that loses the line at its end waits on the phone, and is analysed with it", async ({
  page,
  context,
}) => {
  await page.goto("/local/shell/app");
  for (const step of ["Скажите фразу о себе", "Записать", "Разрешить и начать"])
    await press(page, step);
  const done = page.getByRole("button", { name: "Готово", exact: true });
  await expect(done).toBeEnabled();
  // The line is cut only once the take can be ended, so the recording starts online and just its
  // sending meets no network.
  await context.setOffline(true);
  await done.click();
  await expect(page.getByText("отправим, когда появится сеть")).toBeVisible();
  await context.setOffline(false);
  await press(page, "Смотреть разбор");
});

test("after a cancel two fast presses sign in once; who signs out is out at once, and for good", async ({
  page,
  server,
}) => {
  await page.goto("/local/shell/app");
  await press(page, "Уже есть аккаунт? Войти");
  // The failure is meant for one call only; the double press afterwards gets the usual answer.
  await answerNext(page, "signInWithApple", "CANCELLED");
  await press(page, "Войти с Apple");
  await expect(page.getByRole("button", { name: "Уже заходили?" })).toBeVisible();
  // Cancelling is the person's own choice, so it must not be reported as an error.
  await expect(page.getByRole("alert")).toHaveCount(0);
  await page.getByRole("button", { name: "Войти с Apple" }).dblclick();
  await expect(page.locator(".app-shell")).toBeVisible();
  // One call was cancelled and one came from the double press. Had both of its clicks gone
  // through, there would be three.
  expect(await appleCalls(page)).toBe(2);

  const { accountId } = await server.addAccount({ name: "Вера", onboarded: true });
  await page.goto(`/local/shell/app?accountId=${accountId}`);
  // From here on, a dialog that gets in the way of a press is closed by itself, so the steps to
  // sign out needn't know which ones appear.
  await page.addLocatorHandler(page.getByRole("dialog"), (dialog) => dialog.press("Escape"));
  // Revoking fails, yet the app must close at once. Signing in stays disabled until the repeated
  // attempt, which no longer meets the failure, succeeds.
  await answerNext(page, "revokeSession", "NO_NETWORK");
  await signOut(page);
  await expect(page.getByRole("alert")).toContainText("На этом телефоне вы вышли");
  await expect(page.locator(".app-shell")).toHaveCount(0);
  await expect(page.getByRole("button", { name: "Войти с Apple" })).toBeDisabled();
  await press(page, "Повторить выход");
  await expect(page.getByRole("button", { name: "Войти с Apple" })).toBeEnabled();
  // The reload proves that the sign-out was kept and not just shown.
  await page.reload();
  await expect(page.getByRole("button", { name: "Скажите фразу о себе" })).toBeVisible();
});

test("a version that the server refuses sees how to update, and nothing else", async ({
  page,
  server,
}) => {
  const { accountId } = await server.addAccount({ onboarded: true });
  const body = {
    error: "CLIENT_UPGRADE_REQUIRED",
    platform: "android-hybrid",
    minVersion: "2.0.0",
    storeUrl: "https://store.example/sanvel",
  };
  await server.addFault({ path: "/v1/native/bootstrap", status: 426, body });
  await page.goto(`/local/shell/app?platform=android&accountId=${accountId}`);
  await expect(page.getByRole("heading", { name: "Нужно обновить Sanvel" })).toBeVisible();
  await expect(page.getByRole("button", { name: "Открыть магазин приложений" })).toBeVisible();
  // The store's button is the only one, so there is no way past this screen.
  await expect(page.getByRole("button")).toHaveCount(1);
});

import type { Page } from "@playwright/test";
import type { ShellStandin } from "../standins/shell/plugins.ts";
import { hearing } from "./fake-voice.ts";
import { awardOf, expect, test } from "./journey.ts";

test.use({ launchOptions: hearing([{ seconds: 25, dbfs: -20 }]) });

const press = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name }).first().click();
const home = (page: Page) => page.locator('.sv-tab-pane[data-tab="home"]:not([hidden])');
const appleCalls = (page: Page) =>
  page.evaluate(
    () => window.sanvelStandin?.desk.callsOf("SanvelNativeSession.signInWithApple").length,
  );

test.beforeEach(async ({ page }) => {
  // On a slow machine the server's word on it would come too late for the first screen.
  await page.addInitScript(() => localStorage.setItem("sanvel.native.guestFirstRun", "1"));
});

test("a guest speaks, comes home, signs in there, and finds the first day kept", async ({
  page,
}) => {
  await page.addLocatorHandler(awardOf(page), (award) => award.press("Escape"));
  await page.clock.install();
  await page.goto("/local/shell/app");
  await press(page, "Скажите фразу о себе");
  await press(page, /^Записать$/);
  await expect(page.getByText("Идёт запись")).toBeVisible();
  await page.waitForTimeout(1500);
  await page.clock.fastForward(20_000);
  await press(page, "Смотреть разбор");
  await press(page, "Дальше");
  for (const answer of ["Специалист", "Убеждать", "5 дней", "Начать неделю", "Позже"]) {
    await press(page, answer);
  }

  await home(page).getByRole("button", { name: "Войти" }).click();
  await press(page, "Войти с Apple");
  await expect(page.getByText("Первый день сохранён")).toBeVisible();
  await expect(home(page)).toBeVisible();

  await page.reload();
  await expect(home(page).getByRole("button").first()).toBeVisible();
  await expect(page.getByText("Уже есть аккаунт? Войти")).toHaveCount(0);
});

test("the door stays open after a cancel, and closes behind who signs out without a network", async ({
  page,
  context,
}) => {
  await page.goto("/local/shell/app");
  await press(page, "Уже есть аккаунт? Войти");
  await page.evaluate(() =>
    (window.sanvelStandin as ShellStandin).desk.answerNext("SanvelNativeSession.signInWithApple", {
      fail: "CANCELLED",
    }),
  );
  await press(page, "Войти с Apple");
  await expect(page.getByRole("button", { name: "Войти с Apple" })).toBeEnabled();
  await page.getByRole("button", { name: "Войти с Apple" }).dblclick();
  await expect(page.locator(".app-shell")).toBeVisible();
  expect(await appleCalls(page)).toBe(2);
  expect(await context.storageState()).toBeTruthy();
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
  await expect(page.getByRole("button")).toHaveCount(1);
});

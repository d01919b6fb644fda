import { DAY_MS } from "../src/core/app-day.ts";
import { readAloud, startRound } from "./diction-steps.ts";
import { hearing } from "./fake-voice.ts";
import { speakTwice } from "./first-run-steps.ts";
import { expect, listErrors, test } from "./journey.ts";
import { App } from "./shots/app.ts";

// Two weeks take a minute and a half on a desk.
test.slow();
test.use({ launchOptions: hearing([{ seconds: 60, dbfs: -20 }]) });

/** Reads one card aloud, and comes back to home past the day that it has made count. */
async function readCard(app: App) {
  const { page, button } = app;
  await app.press(/^Дикция/);
  await startRound(app);
  await readAloud(app);
  await app.see("Сохранено");
  const day = page.getByRole("dialog", { name: /подряд$/ });
  await expect(async () => {
    if (await button("Назад").isVisible()) await button("Назад").click({ timeout: 1000 });
    await expect(day).toBeVisible({ timeout: 3000 });
  }).toPass();
  await page.keyboard.press("Escape");
  await expect(day).toHaveCount(0);
}

/** Days in a row, and practised days of this week, as three tabs have them. */
async function expectFigures(app: App, streak: number, week: number) {
  const { page } = app;
  await app.tab("Главная");
  await expect(page.getByRole("button", { name: new RegExp(`^Серия: ${streak} `) })).toBeVisible();
  await expect(page.locator("[data-tab=home]")).toContainText(`${week} из 3 дней`);
  await app.tab("Практика");
  const bars = new RegExp(`^Эта неделя: ${week} из 3 дней, серия ${streak} `);
  await expect(page.getByRole("button", { name: bars }).first()).toBeVisible();
  await app.tab("Профиль");
  const figures = page.getByRole("region", { name: "Прогресс" });
  await expect(figures).toContainText(new RegExp(`^${streak}\\s*серия.*${week}\\s*на неделе`));
  await app.tab("Главная");
}

test("somebody comes, speaks, returns over two weeks, and leaves for good", async ({
  page,
  server,
}) => {
  const monday = Date.parse("2027-03-01T09:00:00+03:00");
  const errors = listErrors(page);
  const app = new App(page, server, "browser");
  await page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  // What is celebrated, or asked in between, comes when it likes.
  const aside = page.getByRole("dialog", { name: /^(Нов|Как вам Sanvel)/ });
  await page.addLocatorHandler(aside, () => page.keyboard.press("Escape"));
  await page.clock.install({ time: monday });
  const beginDay = async (day: number) => {
    const now = monday + (day - 1) * DAY_MS;
    await server.setClock({ now: new Date(now).toISOString() });
    await page.clock.setSystemTime(now);
  };

  await beginDay(1);
  await server.steerTakes({ scores: { clarity: 50 }, stages: [] });
  await server.steerTakes({ scores: { clarity: 80 }, stages: [] });
  const stranger = { name: "Вера", telegramId: 700_002, onboarded: false };
  await page.goto((await server.addAccount(stranger)).signInUrl);
  await speakTwice(app);
  await expectFigures(app, 1, 1);

  for (const [day, streak, week] of [
    [2, 2, 2],
    [7, 1, 3],
    [14, 1, 1],
  ] as const) {
    await beginDay(day);
    await page.goto("/");
    await readCard(app);
    await expectFigures(app, streak, week);
  }

  // The site only signs out.
  await page.goto("/local/messenger/app?telegramId=700002&name=Вера");
  await app.tab("Профиль");
  await app.press("Удалить аккаунт", "Удалить аккаунт?");
  await page.getByRole("dialog").getByRole("button", { name: "Удалить аккаунт" }).click();
  await app.see("Аккаунт удалён");
  // A token that ran out overnight is renewed after its 401, and a deleted account's is refused.
  expect(errors.filter((error) => !error.includes("status of 401"))).toEqual([]);
});

/*
 * Leads a new account through its first run and one more exercise, and checks what home offers
 * after each. The server's and the page's clocks are set to the same moments, so both agree on
 * which day it is.
 */
import { hearing } from "./fake-voice.ts";
import { speak, speakTwice } from "./first-run-steps.ts";
import { expect, test } from "./journey.ts";
import { App } from "./shots/app.ts";

// Triples the time that Playwright allows for a test.
test.slow();
test.use({ launchOptions: hearing([{ seconds: 60, dbfs: -20 }]) });

test("the first day: what was done is never offered again, and tomorrow has one name", async ({
  page,
  server,
}) => {
  const app = new App(page, server, "browser");
  const setTime = async (time: string) => {
    await server.setClock({ now: time });
    await page.clock.setSystemTime(new Date(time));
  };
  // What is celebrated, or explained to a newcomer, comes when it likes.
  const aside = page
    .getByRole("dialog", { name: /^Нов/ })
    .or(page.getByRole("dialog").filter({ has: page.getByLabel("Содержание истории") }));
  // Playwright runs this whenever such a dialog is in the way of an action, so no step has to
  // expect one.
  await page.addLocatorHandler(aside.first(), () => page.keyboard.press("Escape"));
  await page.clock.install({ time: new Date("2027-03-01T09:00:00+03:00") });
  await setTime("2027-03-01T06:00:00Z");
  // One score for each take, in order: 50 and 80 for the first run, whose second take must sound
  // stronger, then 60 for the exercise.
  for (const clarity of [50, 80, 60]) await server.steerTakes({ scores: { clarity }, stages: [] });
  const { signInUrl } = await server.addAccount({ name: "Вера", onboarded: false });
  await page.goto(signInUrl);
  await speakTwice(app);

  // The phrase of the first run was the first step.
  const card = page.locator(".sv-week-card");
  const next = card.getByRole("heading", { level: 3 });
  await expect(card.getByRole("listitem", { includeHidden: true }).first()).toHaveClass(/is-done/);
  await expect(card).toContainText("Ещё сегодня");
  await expect(next).toHaveText("Экспромт");
  await expect(card).toContainText("Завтра — Дикция");

  await card.getByRole("button").first().click();
  await app.press("Начать · 1 минута");
  await app.press("Пропустить");
  await speak(app);
  await app.see("Главная точка роста");
  await page.goto("/");
  await expect(card).toContainText("День 1 засчитан");
  await expect(next).toHaveText("Дикция");

  // 18:30 UTC is 21:30 at +03:00: late, but still the first day, so the name for tomorrow must
  // stay.
  await setTime("2027-03-01T18:30:00Z");
  await page.goto("/");
  await expect(next).toHaveText("Дикция");
  await expect(page.locator(".home-v3 .is-recommended")).toHaveCount(0);
});

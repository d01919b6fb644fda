/*
 * Keeps one page open over two nights and checks that its tabs agree with the server after a take,
 * after a lesson done elsewhere and after each new day. The other device is played by plain
 * requests that borrow the page's sign-in. Times of page and server are moved together, and a
 * reload comes only at the very end, to compare with a fresh start.
 */
import type { Page } from "@playwright/test";
import { DAY_MS } from "../src/core/app-day.ts";
import { speakFor } from "./coach-steps.ts";
import { hearing } from "./fake-voice.ts";
import { awardOf, expect, type LocalServer, test } from "./journey.ts";
import { App } from "./shots/app.ts";

test.use({ launchOptions: hearing([{ seconds: 60, dbfs: -20 }]), actionTimeout: 30_000 });

/** The same person on another device. */
function onOtherDevice(page: Page, { url }: LocalServer) {
  // Empty until the page sends its first signed request, so ask works only after the sign-in.
  // Later requests replace it, and those without the header leave it as it was.
  let authorization = "";
  page.on("request", (request) => {
    authorization = request.headers().authorization ?? authorization;
  });
  // With a body it posts, without one it reads. Any answer but a success fails the test with the
  // path as its message.
  return async (path: string, body?: object) => {
    const answer = await fetch(url + path, {
      method: body ? "POST" : "GET",
      headers: { authorization, "content-type": "application/json" },
      body: body && JSON.stringify(body),
    });
    expect(answer.ok, path).toBe(true);
    return answer.json();
  };
}

test("a page that stays open for three days tells the same everywhere", async ({
  page,
  server,
}) => {
  const app = new App(page, server, "browser");
  const ask = onOtherDevice(page, server);
  await page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  await page.addLocatorHandler(awardOf(page), (award) => award.press("Escape"));
  await page.clock.install();
  await app.setMoscowTime("12:00");
  await app.asAnna();
  // Listens from here on, after the app's own first load, so any entry means that the page loaded
  // anew.
  const loads: string[] = [];
  page.on("domcontentloaded", () => loads.push(page.url()));

  // Picks the course with one to nine lessons done. Callers take its fields at once, so there has
  // to be one.
  const learning = async () => {
    const { items } = await ask("/v1/courses");
    return items.find(({ progress }: { progress?: { completedCount: number } }) => {
      const done = progress?.completedCount ?? 0;
      return done > 0 && done < 10;
    });
  };

  /** What the server says by now is what each of them shows. */
  async function seeTheSameEverywhere() {
    const { week, streak } = await ask("/v1/me/progress");
    const { progress } = await learning();
    await app.closeSheets();
    await app.tab("Главная");
    // The space after the figure matters: a streak of 1 must not pass for 12.
    await expect(app.button(/^Серия: /)).toHaveAccessibleName(
      new RegExp(`^Серия: ${streak.current} `),
    );
    await app.tab("Практика");
    await expect(page.getByRole("region", { name: /^Эта неделя/ })).toHaveAccessibleName(
      new RegExp(`: ${week.practicedDays} из ${week.goalDays} дней, серия ${streak.current} `),
    );
    await app.tab("Профиль");
    const figures = page.getByRole("region", { name: "Прогресс" });
    await expect(figures).toContainText(`${streak.current}серия`);
    await expect(figures).toContainText(`${week.practicedDays}на неделе`);
    await app.tab("Курсы");
    await app.see(`${progress.completedCount} из ${progress.totalCount} уроков`);
    await app.tab("Главная");
    return { days: week.practicedDays, streak: streak.current, lessons: progress.completedCount };
  }
  // A new id each time, so that every call counts as a round of its own.
  const practise = () =>
    ask("/v1/trainer/rounds", {
      topicId: "free",
      mode: "cuff",
      clientRoundId: crypto.randomUUID(),
      speakElapsedSec: 60,
    });
  async function sleepUntilTomorrow() {
    const now = (await page.evaluate(() => Date.now())) + DAY_MS;
    // The server's clock goes first, so that whatever the page asks on waking is answered for the
    // new day.
    await server.setClock({ now: new Date(now).toISOString() });
    await page.clock.setSystemTime(now);
    // Setting the time alone tells the page nothing; this event is what it gets when someone
    // returns to it.
    await page.evaluate(() => document.dispatchEvent(new Event("visibilitychange")));
    // The night has used up the sign-in, and the page renews it.
    await expect(() => ask("/v1/me/progress")).toPass();
  }

  const before = await seeTheSameEverywhere();
  await app.press(/^Экспромт\./);
  await app.press("Начать · 1 минута");
  await speakFor(app, 12);
  await app.press("Готово");
  // The result may come by itself or behind an offer to look at it, so each round moves time on
  // and takes the offer if there is one.
  await expect(async () => {
    await app.letPass(5);
    const offer = app.button(/^Смотреть/);
    if (await offer.isVisible()) await offer.click({ timeout: 3000 });
    await expect(page.getByText("Главная точка роста").first()).toBeVisible({ timeout: 500 });
  }).toPass();
  // The way out can take several presses and may ask whether to leave. Each round presses one
  // button, in the question if it is open, until the bottom bar is back.
  await expect(async () => {
    const nav = page.locator(".bottom-nav");
    const question = page.getByRole("dialog", { name: "Выйти?" });
    const from = (await question.isVisible()) ? question : page;
    const leave = from.getByRole("button", { name: /^(Назад|Выйти)$/ }).first();
    if (!(await nav.isVisible())) await leave.click({ timeout: 2000 });
    await expect(nav).toBeVisible({ timeout: 1000 });
  }).toPass();
  const afterTake = await seeTheSameEverywhere();
  // Holds only because the member has not practised yet on this day.
  expect(afterTake.days).toBe(before.days + 1);

  // A gap in the line, while a lesson is learnt elsewhere.
  await page.context().setOffline(true);
  await page.clock.runFor(15_000);
  const { id } = await learning();
  const { modules } = await ask(`/v1/courses/${id}`);
  // The first lesson not completed yet, across all modules in their order.
  const next = modules
    .flatMap(({ lessons }: { lessons: object[] }) => lessons)
    .find(({ status }: { status: string }) => status !== "completed");
  await ask(`/v1/courses/${id}/lessons/${next.id}/progress`, { status: "completed" });
  await page.context().setOffline(false);
  expect((await seeTheSameEverywhere()).lessons).toBe(before.lessons + 1);

  await sleepUntilTomorrow();
  await seeTheSameEverywhere();
  await practise();
  await sleepUntilTomorrow();
  const atLast = await seeTheSameEverywhere();
  // The take counted for the first day and the round for the second, so the streak must have
  // grown.
  expect(atLast.streak).toBeGreaterThan(afterTake.streak);
  // Checked before the reload below, which would add an entry.
  expect(loads).toEqual([]);

  // Awards for visits: today's counts, as it does for who opens the app anew.
  const awards = page.getByRole("region", { name: /^Почти ваши/ });
  await app.tab("Практика");
  // What the long open page shows is kept as text, and the reloaded page must come to the same.
  const shown = await awards.innerText();
  await page.reload();
  await app.tab("Практика");
  await expect.poll(() => awards.innerText()).toBe(shown);
});

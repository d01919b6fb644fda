import { randomUUID } from "node:crypto";
import type { Browser } from "playwright";
import { IS_QUICK, PHONE_SCREEN, pause } from "./phone.ts";
import { middleOf, missedFrames, openHome, tab, tap, touch } from "./smoothness.ts";

const ROWS = 500;
const FLIGHTS = IS_QUICK ? 1 : 5;
const SWIPES = IS_QUICK ? 1 : 6;

/** Only the classic head of a trainer has a place for a tile to land on. */
const CLASSIC_ENTRY = {
  trainer_entry_v2: false,
  trainer_entry_v3: false,
  trainer_entry_v11: false,
};

const analyses = () =>
  Array.from({ length: ROWS }, (_, index) => ({
    id: randomUUID(),
    createdAt: new Date(Date.now() - index * 6 * 3_600_000).toISOString(),
    scenarioId: index % 2 ? "impromptu" : "job-interview",
    scenarioTitle: "Какую улицу вы покажете гостю первой?",
    mode: "voice",
    score: 40 + (index % 50),
    summary: "Мысль понятна.",
  }));

/** Runs in the page. */
const hasLanded = (inTrainer: boolean) =>
  !document.querySelector("[data-tile-flight]") &&
  Boolean(document.querySelector("[data-trainer-hero]")) === inTrainer;

/** How many of 100 frames are missed while a tile flies there and back, and while the history scrolls. */
export async function measurePracticeTab(browser: Browser, serverUrl: string) {
  const post = async (path: string, body: object) =>
    (
      await fetch(`${serverUrl}/local/${path}`, { method: "POST", body: JSON.stringify(body) })
    ).json();
  const { accountId, signInUrl } = await post("accounts", { onboarded: true });
  await post("flags", { accountId, flags: CLASSIC_ENTRY });

  const phone = await openHome(browser, signInUrl);
  const { page } = phone;
  await page.route("**/v1/speech/sessions?limit=50", (route) =>
    route.fulfill({ json: { items: analyses() } }),
  );
  await tab(page, "Практика").click();
  const wholeHistory = page.getByRole("button", { name: `Показать всю историю · ${ROWS}` });
  await wholeHistory.waitFor();

  // The first time brings the trainer's code; what counts is every later one.
  const tile = page.locator(".sv-hub-tiles [data-trainer=trainer]");
  const back = page.getByRole("button", { name: "Назад" }).first();
  await tile.click();
  await page.getByRole("button", { name: /^Игра/ }).click();
  const landed = (inTrainer: boolean, timeout = 30_000) =>
    page.waitForFunction(hasLanded, inTrainer, { polling: 100, timeout });
  await landed(true);
  await pause(page, 1000);
  const backAt = await middleOf(back);
  await back.click();
  await landed(false);
  await pause(page, 1000);
  const tileAt = await middleOf(tile);
  async function fly() {
    for (let time = 0; time < 2 * FLIGHTS; time += 1) {
      const inTrainer = time % 2 === 0;
      const press = async () => {
        await tap(phone, inTrainer ? tileAt : backAt);
        await pause(page, 700);
      };
      await press();
      // A screen that has just come may not take the first press.
      await landed(inTrainer, 5000).catch(press);
      await landed(inTrainer);
    }
  }
  const flight = await missedFrames(phone, fly, "[data-tile-flight]");
  // The new screen is drawn before the tile sets off.
  const flightWithScreen = await missedFrames(phone, fly);

  await wholeHistory.click();
  await pause(page, 1500);
  const x = PHONE_SCREEN.width / 2;
  const history = await missedFrames(phone, async () => {
    for (let swipe = 0; swipe < SWIPES; swipe += 1) {
      await touch(phone, "touchStart", { x, y: 700 });
      for (let y = 660; y >= 260; y -= 40) await touch(phone, "touchMove", { x, y });
      await touch(phone, "touchEnd");
      await pause(page, 500);
    }
  });
  await page.context().close();
  return { flight, flightWithScreen, history };
}

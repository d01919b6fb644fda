/*
 * Opens the tongue trainer on a phone page, starts a round and throws its cards by touch, one
 * after another, while missed frames are counted.
 */
import type { Browser } from "playwright";
import { IS_QUICK, pause } from "./phone.ts";
import { FRAME_MS, middleOf, missedFrames, openHome, touch } from "./smoothness.ts";

const SWIPES = IS_QUICK ? 1 : 6;

/** The share of frames, in percent, that are missed while cards are dragged, thrown and replaced. */
export async function measureCardSwipe(browser: Browser, signInUrl: string) {
  const phone = await openHome(browser, signInUrl);
  const { page } = phone;
  await page.locator("[data-trainer=tongue]").first().click();
  const start = page.getByRole("button", { name: /^Начать ·/ });
  await start.waitFor();
  // The reels take no press while they turn.
  await pause(page, 5000);
  await start.click();
  await page.getByRole("button", { name: "Прочитать вслух" }).waitFor();
  await pause(page, 1500);

  const { x, y } = await middleOf(page.locator(".sv-diction-card"));
  const card = await missedFrames(phone, async () => {
    for (let swipe = 0; swipe < SWIPES; swipe += 1) {
      await touch(phone, "touchStart", { x, y });
      // Forty moves of 3 drag the finger 120 to the right, one move per frame time.
      for (let step = 1; step <= 40; step += 1) {
        await touch(phone, "touchMove", { x: x + 3 * step, y });
        await page.waitForTimeout(FRAME_MS);
      }
      await touch(phone, "touchEnd");
      await pause(page, 1000);
    }
  });
  // After six swipes this waits for card 7, so a swipe that threw nothing ends in a timeout
  // instead of a result.
  await page.getByText(`Карточка ${SWIPES + 1} из`).waitFor({ state: "attached" });
  await page.context().close();
  return { card };
}

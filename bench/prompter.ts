/*
 * Opens the prompter with a long text once, then counts missed frames at two speeds on that same
 * page. Each run sets its speed first and ends on pause, which leaves the page ready for the next.
 */
import type { Browser } from "playwright";
import { IS_QUICK, pause } from "./phone.ts";
import { missedFrames, openHome } from "./smoothness.ts";

const TEXT = "Завтра я расскажу команде о нашем плане. ".repeat(200);
/**
 * In a quick run `pause` divides by ten again, so 2000 here means 200 ms of movement.
 */
const MOVING_MS = IS_QUICK ? 2000 : 60_000;

/** The share of frames, in percent, that are missed while 1,400 words move at the lowest and the top speed. */
export async function measurePrompter(browser: Browser, signInUrl: string) {
  const phone = await openHome(browser, signInUrl);
  const { page } = phone;
  const press = (name: string | RegExp) => page.getByRole("button", { name }).first().click();
  await page.locator("[data-trainer=speech]").first().click();
  await page.getByRole("radio", { name: "Практика" }).click();
  await press(/^Свой текст/);
  await page.getByRole("textbox").fill(TEXT);
  await press("Дальше");
  await press("Читать без разбора");

  async function moveAt(speed: string) {
    await press("Настройки чтения");
    await page.getByRole("slider").fill(speed);
    await page.keyboard.press("Escape");
    // The first run leaves the text paused, so the second may have to continue instead of
    // starting.
    await press(/^(Начать телесуфлёр|Продолжить)/);
    const missed = await missedFrames(phone, () => pause(page, MOVING_MS));
    await press("Пауза");
    return missed;
  }

  const figures = { slow: await moveAt("0.5"), fast: await moveAt("6") };
  await page.context().close();
  return figures;
}

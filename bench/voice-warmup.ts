/*
 * Starts the breathing exercise from home and counts missed frames while the page animates
 * untouched: the measured act is only a wait.
 */
import type { Browser } from "playwright";
import { pause } from "./phone.ts";
import { missedFrames, openHome } from "./smoothness.ts";

const BREATH_MS = 14_000;

/** How many of 100 frames the breathing orb misses during one breath. */
export async function measureOrb(browser: Browser, signInUrl: string): Promise<{ orb: number }> {
  const phone = await openHome(browser, signInUrl);
  const { page } = phone;
  await page.locator("[data-trainer=voice_warmup]").first().click();
  await page.getByRole("button", { name: "Начать", exact: true }).click();
  // Counting starts once this word shows, which keeps the opening of the exercise out.
  await page.getByText("Задержка", { exact: true }).waitFor();
  const orb = await missedFrames(phone, () => pause(page, BREATH_MS));
  await page.context().close();
  return { orb };
}

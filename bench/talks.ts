import type { Browser } from "playwright";
import { IS_QUICK, pause } from "./phone.ts";
import { heapSize, missedFrames, openHome, tab } from "./smoothness.ts";

/** How many of 100 frames the mentor's orb misses while he speaks. */
export async function measureCoachOrb(
  browser: Browser,
  signInUrl: string,
): Promise<{ coachOrb: number }> {
  const phone = await openHome(browser, signInUrl);
  const { page } = phone;
  await tab(page, "Практика").click();
  await page.getByRole("button", { name: /^AI-наставник/ }).click();
  await page.getByRole("button", { name: "Начать диалог" }).click();
  await page.locator(".sv-mentor-live [data-orb-state=speak]").waitFor();
  await pause(page, 1000);
  const coachOrb = await missedFrames(phone, () => pause(page, 3000), "[data-orb-state=speak]");
  await page.context().close();
  return { coachOrb };
}

/** By how many percent the heap has grown after an hour of live talk, from its fifth minute on. */
export async function measureLongTalk(browser: Browser, signInUrl: string): Promise<number> {
  const phone = await openHome(browser, signInUrl);
  const { page, devtools } = phone;
  await devtools.send("Emulation.setCPUThrottlingRate", { rate: 1 });
  await page.clock.install();
  await page.reload();
  await tab(page, "Практика").click();
  for (const name of [/^Живая речь/, "Принимаю", "60 мин", "Начать запись"]) {
    await page.getByRole("button", { name }).click();
  }
  await page.getByText("Идёт запись").waitFor();
  const last = IS_QUICK ? 7 : 59;
  let before = 0;
  for (let minute = 1; minute <= last; minute += 1) {
    // The microphone hears in real time, whatever the page's clock says.
    await page.waitForTimeout(300);
    await page.clock.fastForward(60_000);
    if (minute === 5) before = await heapSize(phone);
  }
  const growth = 100 * ((await heapSize(phone)) / before - 1);
  await page.context().close();
  return growth;
}

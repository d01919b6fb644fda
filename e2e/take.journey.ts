import type { Page } from "@playwright/test";
import { type RunningServer, startServer } from "../server/start.ts";
import { type AudioFeatures, validateAudioFeatures } from "../src/api/schemas/speech-metrics.ts";
import { hearing } from "./fake-voice.ts";
import { test as base, expect } from "./journey.ts";

/** On the kit page, which only the client in development has, the recorder stands by itself. */
const test = base.extend<object, { running: RunningServer }>({
  running: [
    // biome-ignore lint/correctness/noEmptyPattern: Playwright reads the names from this pattern.
    async ({}, use) => {
      const running = await startServer({ port: 0, client: "dev" });
      await use(running);
      await running.close();
    },
    { scope: "worker" },
  ],
});

/** It plays from the moment the microphone opens; a busy machine begins to record a little later. */
test.use({
  launchOptions: hearing([{ seconds: 3, dbfs: -20 }, { seconds: 1 }, { seconds: 1.5, dbfs: -20 }]),
});

// One after the other: each worker would have to start a client of its own.
test.describe.configure({ mode: "default" });

test.beforeEach(async ({ page }) => {
  // A file that somebody saves meanwhile must not draw the page anew in the middle of a take.
  await page.routeWebSocket(/./, () => {});
  await page.goto("/kit.html?only=Recording", { waitUntil: "networkidle" });
  await page.getByRole("button", { name: "Записать", exact: true }).click();
});

const finishButton = (page: Page) => page.getByRole("button", { name: "Закончить запись" });

async function readFeatures(page: Page): Promise<AudioFeatures> {
  const text = await page.locator("#Recording output").textContent();
  const check = validateAudioFeatures(JSON.parse(text ?? ""));
  if (!check.success) throw new Error(check.issues.map(({ message }) => message).join(", "));
  return check.output;
}

/** Measures the recording itself, as it would be sent. */
const readLength = (page: Page) =>
  page.locator("#Recording audio").evaluate(async (player: HTMLAudioElement) => {
    const recording = await (await fetch(player.src)).arrayBuffer();
    const { duration } = await new OfflineAudioContext(1, 1, 48_000).decodeAudioData(recording);
    return duration;
  });

test("a take with a pause is measured as it was spoken", async ({ page }) => {
  await finishButton(page).waitFor();
  await page.waitForTimeout(6000);
  await finishButton(page).click();

  const features = await readFeatures(page);
  expect(features).toMatchObject({
    reliability: "measured",
    interrupted: false,
    thresholdDbfs: -50,
    lowVolume: { count: 1 },
  });
  const [pause] = features.lowVolume?.intervals ?? [];
  // After the first words, or what a late start has left of them.
  expect(pause?.startSec).toBeGreaterThan(0.5);
  expect(pause?.startSec).toBeLessThan(3.1);
  expect(Math.abs((pause?.durationSec ?? 0) - 1)).toBeLessThan(0.15);
});

test("a take ends when the page is hidden, and what was said is kept", async ({ page }) => {
  await finishButton(page).waitFor();
  await page.waitForTimeout(2000);
  await page.evaluate(() => {
    Object.defineProperty(document, "hidden", { configurable: true, value: true });
    document.dispatchEvent(new Event("visibilitychange"));
  });
  await page.waitForTimeout(1000);

  await expect(finishButton(page)).toBeHidden();
  const features = await readFeatures(page);
  expect(features).toMatchObject({ reliability: "partial", interrupted: true });
  expect(features.captureDurationSec).toBeGreaterThan(1.5);
  const missingSec = features.captureDurationSec - (await readLength(page));
  expect(missingSec).toBeLessThan(0.1);
});

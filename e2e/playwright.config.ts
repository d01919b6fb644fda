import { defineConfig } from "@playwright/test";
import { findChromium } from "../scripts/chromium.ts";

/** Journeys through the built client; every worker has a local server of its own (see `journey.ts`). */
export default defineConfig({
  testDir: ".",
  testMatch: "*.journey.ts",
  outputDir: "../test-results",
  fullyParallel: true,
  workers: 4,
  // On a machine that does much else a browser sometimes stumbles; a real fault fails every time.
  retries: 2,
  // No journey is about these limits. They must fit a machine that does much else at the same time.
  timeout: 180_000,
  expect: { timeout: 30_000 },
  use: {
    viewport: { width: 390, height: 844 },
    locale: "ru-RU",
    timezoneId: "Europe/Moscow",
    permissions: ["microphone"],
    launchOptions: {
      executablePath: findChromium(),
      args: ["--use-fake-ui-for-media-stream", "--use-fake-device-for-media-stream"],
    },
  },
});

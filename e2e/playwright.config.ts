import { defineConfig } from "@playwright/test";
import { findChromium } from "../scripts/chromium.ts";

/** Journeys through the built client; every worker has a local server of its own (see `journey.ts`). */
export default defineConfig({
  testDir: ".",
  testMatch: "*.journey.ts",
  outputDir: "../test-results",
  fullyParallel: true,
  workers: 4,
  retries: 0,
  timeout: 60_000,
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

import react from "@vitejs/plugin-react";
import { playwright } from "@vitest/browser-playwright";
import { defineConfig } from "vitest/config";
import { blankPictures } from "./scripts/blank-pictures.ts";
import { findChromium } from "./scripts/chromium.ts";
import { mocksInAnyFolder } from "./scripts/mocks-in-any-folder.ts";

/**
 * No test is about these limits: they only end one that hangs. Machines that build and test at once
 * are ten times slower than a desk, so a limit that fits a desk fails there by chance.
 */
const PATIENT = {
  testTimeout: 60_000,
  hookTimeout: 60_000,
  expect: { poll: { timeout: 20_000 } },
  setupFiles: ["scripts/patient-tests.ts"],
  // Frames and timers fall differently each time; a real fault fails every time.
  retry: 2,
};

/** Logic runs in plain Node.js; components run in a phone-sized Chromium that has a fake microphone. */
export default defineConfig({
  test: {
    // Read from here only, not from the project that has the browser.
    browser: { connectTimeout: 300_000 },
    projects: [
      {
        test: {
          ...PATIENT,
          name: "logic",
          include: ["{src,server,standins,art,scripts}/**/*.test.{ts,tsx}"],
          exclude: ["**/*.browser.test.*"],
          restoreMocks: true,
          unstubGlobals: true,
        },
      },
      {
        plugins: [react(), blankPictures(), mocksInAnyFolder()],
        optimizeDeps: {
          include: [
            "react",
            "react-dom",
            "react-dom/client",
            "react/jsx-dev-runtime",
            "valibot",
            "idb",
            "@sentry/browser",
            "pdfjs-dist/legacy/build/pdf.mjs",
            "pdfjs-dist/legacy/build/pdf.worker.mjs",
          ],
        },
        test: {
          ...PATIENT,
          name: "browser",
          setupFiles: [...PATIENT.setupFiles, "scripts/empty-device.ts", "scripts/own-fonts.ts"],
          include: ["src/**/*.browser.test.{ts,tsx}"],
          restoreMocks: true,
          unstubGlobals: true,
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            viewport: { width: 390, height: 844 },
            instances: [{ browser: "chromium" }],
            provider: playwright({
              // A mock replaces its module on the way to the page, so the browser has to hold all requests.
              // With a password to offer it does so from the start. Else that is switched on with a file's
              // first mock, and on a busy machine the page may have loaded the real module by then.
              contextOptions: {
                httpCredentials: { username: "", password: "", origin: "http://nowhere.invalid" },
              },
              launchOptions: {
                executablePath: findChromium(),
                args: ["--use-fake-ui-for-media-stream", "--use-fake-device-for-media-stream"],
              },
            }),
          },
        },
      },
    ],
  },
});

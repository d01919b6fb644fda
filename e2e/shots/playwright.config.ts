/*
 * Takes over the journeys' settings and runs the walks under one project for each entry of SIZES,
 * plus the phone-sized "meanwhile", for which walk() uses the onlooker instead of the inspector.
 */
import { defineConfig } from "@playwright/test";
import { hearing } from "../fake-voice.ts";
import journeys from "../playwright.config.ts";
import { SIZES } from "./sizes.ts";

/**
 * Goes into the pattern as it stands, so `entry|round` picks two walks; unset or empty, it filters
 * nothing.
 */
const wanted = process.env.SHOTS_WALKS;

/** Every file in `walks/`, once for each size. */
export default defineConfig({
  ...journeys,
  testDir: "walks",
  testMatch: "*.walk.ts",
  // A title is "<size> <file> <walk>".
  grep: wanted ? new RegExp(` (${wanted})(\\.walk\\.ts |$)`) : undefined,
  outputDir: "../../test-results",
  timeout: 900_000,
  use: {
    ...journeys.use,
    actionTimeout: 30_000,
    launchOptions: hearing([{ seconds: 60, dbfs: -20 }]),
  },
  projects: [
    ...Object.entries(SIZES).map(([name, use]) => ({ name, use })),
    { name: "meanwhile", use: SIZES.phone },
  ],
});

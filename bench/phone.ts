import type { Browser, BrowserContext, CDPSession, Page } from "playwright";
import { waitUntilPressable } from "./when-pressable.ts";

/** A three-year-old phone on mobile data. */
const NETWORK = {
  offline: false,
  latency: 150,
  downloadThroughput: 1_600_000 / 8,
  uploadThroughput: 1_600_000 / 8,
};
const SLOWED = 4;

/** Set for a run that only has to show that the bench works: on this machine as it is. */
export const IS_QUICK = process.argv.includes("--quick");

export const pause = (page: Page, ms: number) => page.waitForTimeout(IS_QUICK ? ms / 10 : ms);

export interface PhonePage {
  page: Page;
  devtools: CDPSession;
  /** Over the wire since the page was opened, headers included. */
  bytes: () => number;
}

export const PHONE_SCREEN = { width: 390, height: 844 };
export const PIXEL_RATIO = 2;

export const openPhone = (browser: Browser) =>
  browser.newContext({
    viewport: PHONE_SCREEN,
    deviceScaleFactor: PIXEL_RATIO,
    isMobile: true,
    hasTouch: true,
    locale: "ru-RU",
    timezoneId: "Europe/Moscow",
  });

export async function openSlowPage(
  phone: BrowserContext,
  { slowNetwork = true } = {},
): Promise<PhonePage> {
  const page = await phone.newPage();
  // The tool that runs these scripts wraps functions in a helper, which the page lacks.
  await page.addInitScript("globalThis.__name = (made) => made");
  await page.addInitScript(`globalThis.whenPressable = ${waitUntilPressable}`);
  const devtools = await phone.newCDPSession(page);
  await devtools.send("Network.enable");
  if (slowNetwork && !IS_QUICK) await devtools.send("Network.emulateNetworkConditions", NETWORK);
  await devtools.send("Emulation.setCPUThrottlingRate", { rate: IS_QUICK ? 1 : SLOWED });
  let bytes = 0;
  devtools.on("Network.responseReceived", ({ response }) => {
    bytes += response.encodedDataLength;
  });
  devtools.on("Network.dataReceived", ({ encodedDataLength }) => {
    bytes += encodedDataLength;
  });
  return { page, devtools, bytes: () => bytes };
}

/*
 * Measures how a generated book opens, reads and zooms. The same bytes answer the app's request
 * and the bare renderer's, so their first-page times compare like with like. Reading turns every
 * page and compares memory near the start with memory at the end, then counts missed frames during
 * touch gestures. Each measurement opens its own phone page and closes its context when done.
 */
import type { Browser, Locator, Page } from "playwright";
import { writePdf } from "../server/media/pdf.ts";
import { IS_QUICK, openPhone, openSlowPage, PHONE_SCREEN, type PhonePage, pause } from "./phone.ts";
import { FRAME_MS, missedFrames, openHome, tab, touch } from "./smoothness.ts";

const PAGES = IS_QUICK ? 30 : 300;
/** What is kept after this page is kept after all. */
const SETTLED_PAGE = 20;

const book = writePdf(
  "Книга",
  Array.from({ length: PAGES }, (_, index) => {
    const line = `**Вечер ${index + 1}.** Скажите это вслух, как будто рядом сидит человек.`;
    return Array(14).fill(line).join("\n");
  }),
);

const serveBook = (page: Page, path: string) =>
  page.route(path, (route) => route.fulfill({ body: book, contentType: "application/pdf" }));

/** From the press until the page stands. */
const timeToCanvas = (button: Locator) =>
  button.evaluate(
    (element: HTMLElement) =>
      new Promise<number>((resolve) => {
        // The clock runs inside the page, so the time holds no round trips to the test process.
        // The observer watches before the click, and no matching canvas may be there beforehand,
        // since any one would end the wait.
        const pressedAt = performance.now();
        const watch = new MutationObserver(() => {
          if (!document.querySelector("main canvas, .sv-pdf__column canvas")) return;
          watch.disconnect();
          requestAnimationFrame(() => resolve(performance.now() - pressedAt));
        });
        watch.observe(document.body, { childList: true, subtree: true });
        element.click();
      }),
  );

async function openLibrary(browser: Browser, signInUrl: string): Promise<PhonePage> {
  const phone = await openHome(browser, signInUrl);
  await serveBook(phone.page, "**/pdf?disposition=inline");
  await tab(phone.page, "Материалы").click();
  await rowOfBook(phone.page).waitFor();
  await pause(phone.page, 3000);
  return phone;
}

const rowOfBook = (page: Page) => page.getByRole("button", { name: /^Тридцать вечеров вслух/ });

/** How long the first page takes in the app, and how long the renderer alone needs for it. */
export async function measureFirstPage(browser: Browser, signInUrl: string, aloneUrl: string) {
  const { page } = await openLibrary(browser, signInUrl);
  const app = await timeToCanvas(rowOfBook(page));
  await page.context().close();

  const alone = await openSlowPage(await openPhone(browser), { slowNetwork: false });
  await serveBook(alone.page, "**/book.pdf");
  await alone.page.goto(aloneUrl);
  await pause(alone.page, 3000);
  const renderer = await timeToCanvas(alone.page.getByRole("button"));
  await alone.page.context().close();
  return { app, renderer };
}

/** Heap and canvases in bytes, those that nobody sees included. */
async function memoryOf({ page, devtools }: PhonePage): Promise<number> {
  await pause(page, 500);
  // Garbage goes first, so that only what is still held counts.
  await devtools.send("HeapProfiler.collectGarbage");
  const { usedSize } = await devtools.send("Runtime.getHeapUsage");
  const { result } = await devtools.send("Runtime.evaluate", {
    expression: "HTMLCanvasElement.prototype",
  });
  // Finds every canvas by its prototype, including those detached from the document.
  const { objects } = await devtools.send("Runtime.queryObjects", {
    prototypeObjectId: result.objectId ?? "",
  });
  // Four bytes per pixel: a canvas of 1000 by 1500 counts as 6,000,000.
  const canvases = await devtools.send("Runtime.callFunctionOn", {
    objectId: objects.objectId,
    functionDeclaration:
      "function () { return this.reduce((sum, one) => sum + 4 * one.width * one.height, 0); }",
    returnByValue: true,
  });
  // The returned array would otherwise keep its canvases alive and spoil the next measurement.
  await devtools.send("Runtime.releaseObject", { objectId: objects.objectId ?? "" });
  return usedSize + canvases.result.value;
}

/** Reads a book to its end in the reading mode, then zooms into it and moves it about. */
export async function measureReading(browser: Browser, signInUrl: string) {
  const phone = await openLibrary(browser, signInUrl);
  const { page, devtools } = phone;
  await rowOfBook(page).click();
  await page.getByRole("button", { name: "Режим чтения" }).click();

  // Waits for the counter and a drawn canvas before the next press, so no page is skipped.
  const turnTo = async (number: number) => {
    await page.keyboard.press("ArrowRight");
    await page.getByText(`${number} / ${PAGES}`, { exact: true }).waitFor();
    await page.locator(".sv-reading canvas.is-drawn").waitFor();
  };
  await page.getByText(`1 / ${PAGES}`, { exact: true }).waitFor();
  // Rate 1 means no slowdown: the page turns are not timed, only their memory matters.
  await devtools.send("Emulation.setCPUThrottlingRate", { rate: 1 });
  let settled = 0;
  for (let number = 2; number <= PAGES; number += 1) {
    await turnTo(number);
    // PAGES must be at least SETTLED_PAGE, or the growth below divides by zero.
    if (number === SETTLED_PAGE) settled = await memoryOf(phone);
  }
  // In percent: 50 MB at the settled page and 55 MB at the end give 10.
  const growth = 100 * ((await memoryOf(phone)) / settled - 1);

  if (!IS_QUICK) await devtools.send("Emulation.setCPUThrottlingRate", { rate: 4 });
  const zoom = await missedFrames(phone, () => pinchAndPan(phone));
  await page.context().close();
  return { growth, zoom };
}

async function pinchAndPan(phone: PhonePage) {
  const { width, height } = PHONE_SCREEN;
  const [x, y] = [width / 2, height / 2];
  // The gap is half the distance between the fingers: going from 40 to 140 spreads them from 80 to
  // 280 apart, so the screen must be wider than that.
  const fingers = (gap: number) => [
    { x: x - gap, y },
    { x: x + gap, y },
  ];
  const steps = IS_QUICK ? 10 : 60;
  await touch(phone, "touchStart", ...fingers(40));
  for (let step = 1; step <= steps; step += 1) {
    await touch(phone, "touchMove", ...fingers(40 + (100 * step) / steps));
    await phone.page.waitForTimeout(FRAME_MS);
  }
  await touch(phone, "touchEnd");
  await touch(phone, "touchStart", { x, y });
  for (let step = 1; step <= steps; step += 1) {
    // One finger sways up to 80 to either side while it sinks by 1 per step; 60 steps make almost
    // one full sway.
    await touch(phone, "touchMove", { x: x + 80 * Math.sin(step / 10), y: y + step });
    await phone.page.waitForTimeout(FRAME_MS);
  }
  await touch(phone, "touchEnd");
}

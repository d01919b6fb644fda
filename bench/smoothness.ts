import type { Browser, Page } from "playwright";
import { IS_QUICK, openPhone, openSlowPage, type PhonePage, pause } from "./phone.ts";

const FRAME_MS = 1000 / 60;

export interface Smoothness {
  /** Of 100 frames, while … */
  sheet: number;
  reels: number;
  tabs: number;
}

/** The share of frames, in percent, that the page missed while something was done. */
async function missedFrames(page: Page, act: () => Promise<void>): Promise<number> {
  const deltas = await page.evaluateHandle(() => {
    const list: number[] = [];
    let last = performance.now();
    const next = (now: number) => {
      list.push(now - last);
      last = now;
      requestAnimationFrame(next);
    };
    requestAnimationFrame(next);
    return list;
  });
  await act();
  const frames = (await deltas.jsonValue()).slice(1).map((delta) => Math.round(delta / FRAME_MS));
  const missed = frames.reduce((sum, count) => sum + Math.max(0, count - 1), 0);
  return (100 * missed) / (frames.length + missed);
}

const lever = (page: Page) => page.getByRole("button", { name: "Крутить", exact: true }).first();

const openTrainer = async (page: Page) => {
  await page.locator(".bottom-nav").getByRole("button", { name: "Главная" }).click();
  await page.locator("[data-trainer=trainer]").first().click();
  await lever(page).waitFor();
};

const leaveTrainer = async (page: Page) => {
  await page.getByRole("button", { name: "Назад" }).first().click();
  await lever(page).waitFor({ state: "detached" });
};

async function openHome(browser: Browser, signInUrl: string): Promise<PhonePage> {
  const phone = await openPhone(browser);
  // Otherwise every section explains itself when it opens.
  await phone.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  const opened = await openSlowPage(phone, { slowNetwork: false });
  await opened.page.goto(signInUrl);
  await opened.page.locator(".boot-stage").waitFor({ state: "detached", timeout: 120_000 });
  return opened;
}

/** Drags a sheet down and up again with a finger that moves with every frame. */
async function dragSheet({ page, devtools }: PhonePage) {
  const box = await page.getByRole("dialog").last().boundingBox();
  const top = (box?.y ?? 0) + 14;
  const touch = (type: "touchStart" | "touchMove" | "touchEnd", y?: number) =>
    devtools.send("Input.dispatchTouchEvent", {
      type,
      touchPoints: y === undefined ? [] : [{ x: 195, y }],
    });
  await touch("touchStart", top);
  for (let step = 0; step <= (IS_QUICK ? 10 : 120); step += 1) {
    await touch("touchMove", top + 60 * (1 - Math.cos(step / 10)));
    await page.waitForTimeout(FRAME_MS);
  }
  await touch("touchEnd");
}

export async function measureSmoothness(browser: Browser, signInUrl: string): Promise<Smoothness> {
  const opened = await openHome(browser, signInUrl);
  const { page } = opened;
  const changeTabs = async () => {
    for (const name of ["Практика", "Материалы", "Курсы", "Профиль", "Главная"]) {
      await page.locator(".bottom-nav").getByRole("button", { name }).click();
      await pause(page, 500);
    }
  };
  // The first time brings each tab's code; what counts is every later one.
  await changeTabs();
  const tabs = await missedFrames(page, changeTabs);

  await openTrainer(page);
  await pause(page, 1000);
  const reels = await missedFrames(page, async () => {
    await lever(page).click();
    await pause(page, 3000);
  });
  await page.getByRole("button", { name: "Ещё…" }).click();
  await page.getByRole("dialog").last().waitFor();
  await pause(page, 600);
  const sheet = await missedFrames(page, () => dragSheet(opened));
  await page.context().close();
  return { sheet, reels, tabs };
}

/** By how many percent the heap grows from one visit to the impromptu trainer, counted from 1, to another. */
export async function measureHeapGrowth(
  browser: Browser,
  signInUrl: string,
  [from, to]: [from: number, to: number],
): Promise<number> {
  const { page, devtools } = await openHome(browser, signInUrl);
  await devtools.send("Emulation.setCPUThrottlingRate", { rate: 1 });
  const heap = async () => {
    await pause(page, 500);
    await devtools.send("HeapProfiler.collectGarbage");
    return (await devtools.send("Runtime.getHeapUsage")).usedSize;
  };
  let before = 0;
  for (let time = 1; time <= to; time += 1) {
    await openTrainer(page);
    await leaveTrainer(page);
    if (time === from) before = await heap();
  }
  const growth = 100 * ((await heap()) / before - 1);
  await page.context().close();
  return growth;
}

import type { Browser, Locator, Page } from "playwright";
import {
  IS_QUICK,
  openPhone,
  openSlowPage,
  PHONE_SCREEN,
  type PhonePage,
  PIXEL_RATIO,
  pause,
} from "./phone.ts";

export const FRAME_MS = 1000 / 60;
/** In one round, a single frame would be a third of the goal. */
const TAB_ROUNDS = IS_QUICK ? 1 : 3;

/**
 * A phone's graphics chip moves pictures of whole screens; where there is none, the processor does, and
 * even a page of one heading misses every second frame. So the page is laid out in its size and drawn in
 * this part of it, which leaves the page's own work.
 */
const DRAWN_SIZE = 1 / 4;

const drawAt = ({ devtools }: PhonePage, scale: number) =>
  devtools.send("Emulation.setDeviceMetricsOverride", {
    ...PHONE_SCREEN,
    deviceScaleFactor: PIXEL_RATIO,
    mobile: true,
    scale,
  });

export interface Smoothness {
  /** How many of 100 frames are missed while … */
  sheet: number;
  reels: number;
  tabs: number;
}

/**
 * The share of frames, in percent, that the page missed while something was done. With `whileShown`,
 * only those frames count that began with that element in the page.
 */
export async function missedFrames(
  phone: PhonePage,
  act: () => Promise<void>,
  whileShown?: string,
): Promise<number> {
  const { page } = phone;
  await drawAt(phone, DRAWN_SIZE);
  await pause(page, 300);
  const deltas = await page.evaluateHandle((whileShown) => {
    const list: number[] = [];
    let last = performance.now();
    let counts = !whileShown;
    const next = (now: number) => {
      if (counts) list.push(now - last);
      counts = !whileShown || document.querySelector(whileShown) !== null;
      last = now;
      requestAnimationFrame(next);
    };
    requestAnimationFrame(next);
    return list;
  }, whileShown);
  await act();
  const frames = (await deltas.jsonValue()).slice(1).map((delta) => Math.round(delta / FRAME_MS));
  await drawAt(phone, 1);
  const missed = frames.reduce((sum, count) => sum + Math.max(0, count - 1), 0);
  return (100 * missed) / (frames.length + missed);
}

interface Point {
  x: number;
  y: number;
}

export async function middleOf(target: Locator): Promise<Point> {
  const box = await target.boundingBox();
  if (!box) throw new Error("Nothing to touch.");
  return { x: box.x + box.width / 2, y: box.y + box.height / 2 };
}

/** Fingers on the page while its frames are counted. The tool's own clicks would ask the page a lot. */
export function touch(
  { devtools }: PhonePage,
  type: "touchStart" | "touchMove" | "touchEnd",
  ...fingers: Point[]
) {
  const touchPoints = fingers.map(({ x, y }) => ({ x: x * DRAWN_SIZE, y: y * DRAWN_SIZE }));
  return devtools.send("Input.dispatchTouchEvent", { type, touchPoints });
}

export async function tap(phone: PhonePage, at: Point) {
  await touch(phone, "touchStart", at);
  await touch(phone, "touchEnd");
}

export const tab = (page: Page, name: string) =>
  page.locator(".bottom-nav").getByRole("button", { name });

const lever = (page: Page) => page.getByRole("button", { name: "Крутить", exact: true }).first();

const openTrainer = async (page: Page) => {
  await tab(page, "Главная").click();
  await page.locator("[data-trainer=trainer]").first().click();
  await lever(page).waitFor();
};

const leaveTrainer = async (page: Page) => {
  await page.getByRole("button", { name: "Назад" }).first().click();
  await lever(page).waitFor({ state: "detached" });
};

export async function openHome(
  browser: Browser,
  signInUrl: string,
  { slowNetwork = false } = {},
): Promise<PhonePage> {
  const phone = await openPhone(browser);
  // Otherwise every section explains itself when it opens.
  await phone.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  const opened = await openSlowPage(phone, { slowNetwork });
  await opened.page.goto(signInUrl);
  await opened.page.locator(".boot-stage").waitFor({ state: "detached", timeout: 120_000 });
  return opened;
}

/** Drags a sheet down and up again with a finger that moves with every frame. */
async function dragSheet(phone: PhonePage, { x, y }: Point) {
  await touch(phone, "touchStart", { x, y });
  for (let step = 0; step <= (IS_QUICK ? 10 : 120); step += 1) {
    await touch(phone, "touchMove", { x, y: y + 60 * (1 - Math.cos(step / 10)) });
    await phone.page.waitForTimeout(FRAME_MS);
  }
  await touch(phone, "touchEnd");
}

export async function measureSmoothness(browser: Browser, signInUrl: string): Promise<Smoothness> {
  const phone = await openHome(browser, signInUrl);
  const { page } = phone;
  const names = ["Практика", "Материалы", "Курсы", "Профиль", "Главная"];
  const buttons = await Promise.all(names.map((name) => middleOf(tab(page, name))));
  const changeTabs = async () => {
    for (const button of buttons) {
      await tap(phone, button);
      await pause(page, 500);
    }
  };
  // The first time brings each tab's code; what counts is every later one.
  await missedFrames(phone, changeTabs);
  const tabs = await missedFrames(phone, async () => {
    for (let round = 0; round < TAB_ROUNDS; round += 1) await changeTabs();
  });

  await openTrainer(page);
  await pause(page, 1000);
  const leverAt = await middleOf(lever(page));
  const reels = await missedFrames(phone, async () => {
    await tap(phone, leverAt);
    await pause(page, 3000);
  });
  await page.getByRole("button", { name: "Ещё…" }).click();
  await page.getByRole("dialog").last().waitFor();
  await pause(page, 600);
  const box = await page.getByRole("dialog").last().boundingBox();
  const handle = { x: PHONE_SCREEN.width / 2, y: (box?.y ?? 0) + 14 };
  const sheet = await missedFrames(phone, () => dragSheet(phone, handle));
  await page.context().close();
  return { sheet, reels, tabs };
}

/** In bytes, without what is only waiting to be thrown away. */
export async function heapSize({ page, devtools }: PhonePage): Promise<number> {
  await pause(page, 500);
  await devtools.send("HeapProfiler.collectGarbage");
  return (await devtools.send("Runtime.getHeapUsage")).usedSize;
}

/** What runs by itself. */
interface Runs {
  /** Timers and frames that called back so far. */
  ticks: number;
  tracks: MediaStreamTrack[];
}

/** Runs in the page. */
function watchRuns(): Runs {
  const runs: Runs = { ticks: 0, tracks: [] };
  for (const name of ["setTimeout", "setInterval", "requestAnimationFrame"] as const) {
    const start = window[name] as (act: (...args: unknown[]) => void, ...more: unknown[]) => number;
    const counted: typeof start = (act, ...more) =>
      start.call(
        window,
        (...args) => {
          runs.ticks += 1;
          act(...args);
        },
        ...more,
      );
    Object.assign(window, { [name]: counted });
  }
  const { mediaDevices } = navigator;
  const open = mediaDevices.getUserMedia.bind(mediaDevices);
  mediaDevices.getUserMedia = async (wishes) => {
    const stream = await open(wishes);
    runs.tracks.push(...stream.getTracks());
    return stream;
  };
  return runs;
}

export interface Leftovers {
  /** By how many percent the heap grew from one round to the other. */
  growth: number;
  /** On home after the last round: timers that call back, each ten seconds, beyond those before the first. */
  ticks: number;
  microphones: number;
}

/** What stays of many rounds, counted from 1, each of which begins and ends on home. */
export async function measureLeftovers(
  browser: Browser,
  signInUrl: string,
  [from, to]: [from: number, to: number],
  goRound: (page: Page) => Promise<void>,
): Promise<Leftovers> {
  const phone = await openHome(browser, signInUrl);
  const { page, devtools } = phone;
  await devtools.send("Emulation.setCPUThrottlingRate", { rate: 1 });
  const runs = await page.evaluateHandle(watchRuns);
  const countTicks = async () => {
    await pause(page, 5000);
    const before = await runs.evaluate(({ ticks }) => ticks);
    await pause(page, 10_000);
    return (await runs.evaluate(({ ticks }) => ticks)) - before;
  };

  const ticksBefore = await countTicks();
  let settled = 0;
  for (let round = 1; round <= to; round += 1) {
    await goRound(page);
    if (round === from) settled = await heapSize(phone);
  }
  const growth = 100 * ((await heapSize(phone)) / settled - 1);
  const ticks = Math.max(0, (await countTicks()) - ticksBefore);
  const microphones = await runs.evaluate(
    ({ tracks }) => tracks.filter(({ readyState }) => readyState === "live").length,
  );
  await page.context().close();
  return { growth, ticks, microphones };
}

export async function visitImpromptu(page: Page) {
  await openTrainer(page);
  await leaveTrainer(page);
}

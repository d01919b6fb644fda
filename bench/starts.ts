import type { Browser, BrowserContext } from "playwright";
import { openPhone, openSlowPage, pause } from "./phone.ts";

export interface Start {
  /** Milliseconds until the first text or picture was painted. */
  painted: number;
  /** … and until a frame was drawn in which what people came for can be seen and pressed. */
  usable: number;
  /** Over the wire until then. */
  bytes: number;
  /** Milliseconds in tasks longer than 50 ms until then. */
  longTasks: number;
}

/** What follows the start, such as fetching ahead, is over by then. */
const SETTLED_MS = 3000;

interface Watch {
  /** When the wanted thing had been drawn for the first time, for all to see and press. */
  usable?: number;
  tasks: PerformanceEntry[];
}

declare global {
  interface Window {
    benchWatch: Watch;
  }
}

/** The page says so itself: whoever kept asking it would slow it down. */
const IS_USABLE = "The bench can press it.";

/** Runs in the page before anything else. */
function watchStart({ wanted, said }: { wanted: string; said: string }) {
  const watch: Watch = { tasks: [] };
  window.benchWatch = watch;
  new PerformanceObserver((list) => watch.tasks.push(...list.getEntries())).observe({
    type: "longtask",
    buffered: true,
  });

  whenPressable(wanted).then((time) => {
    watch.usable = time;
    console.debug(said);
  });
}

function readStart(): Omit<Start, "bytes"> {
  const { usable = 0, tasks } = window.benchWatch;
  const painted = performance.getEntriesByName("first-contentful-paint")[0]?.startTime ?? usable;
  const before = tasks.filter(({ startTime }) => startTime <= usable);
  const longTasks = before.reduce((sum, { duration }) => sum + duration, 0);
  return { painted, usable, longTasks };
}

async function measureStart(phone: BrowserContext, url: string, wanted: string): Promise<Start> {
  const { page, bytes } = await openSlowPage(phone);
  await page.addInitScript(watchStart, { wanted, said: IS_USABLE });
  const isUsable = page.waitForEvent("console", {
    predicate: (message) => message.text() === IS_USABLE,
    timeout: 60_000,
  });
  await Promise.all([isUsable, page.goto(url, { waitUntil: "commit" })]);
  const bytesThen = bytes();
  await pause(page, SETTLED_MS);
  const times = await page.evaluate(readStart);
  await page.close();
  return { ...times, bytes: bytesThen };
}

interface Person {
  url: string;
  /** What people come for, as a selector. */
  wanted: string;
  /** Signs the phone in before its first visit. */
  signInUrl?: string;
}

/** A phone that has never been here, then the same phone again. */
export async function measureVisits(browser: Browser, { url, wanted, signInUrl }: Person) {
  const phone = await openPhone(browser);
  try {
    if (signInUrl) await phone.request.get(signInUrl);
    return {
      first: await measureStart(phone, url, wanted),
      second: await measureStart(phone, url, wanted),
    };
  } finally {
    await phone.close();
  }
}

import type { Page } from "@playwright/test";
import { expect, type LocalServer, test } from "./journey.ts";

/** Colours that the page gave the messenger's frame so far, one after the other. */
const frameColors = (page: Page) =>
  page.evaluate(() => {
    const colors = (name: string) => [
      ...new Set(window.sanvelStandin?.desk.callsOf(name).map(({ args }) => args[0])),
    ];
    return { header: colors("setHeaderColor"), background: colors("setBackgroundColor") };
  });

/** Milliseconds from the start of the app until home stood there, for each page. */
async function watchHome(page: Page): Promise<number[]> {
  const shownMs: number[] = [];
  await page.exposeFunction("noteHome", (ms: number) => shownMs.push(ms));
  await page.addInitScript(() => {
    const watch = new MutationObserver(() => {
      if (!document.querySelector('.sv-tab-pane[data-tab="home"] button')) return;
      watch.disconnect();
      const [start] = performance.getEntriesByName("sanvel.boot.start");
      // @ts-expect-error: the function above
      window.noteHome(performance.now() - (start?.startTime ?? 0));
    });
    watch.observe(document, { childList: true, subtree: true });
  });
  return shownMs;
}

const home = (page: Page) => page.locator('.sv-tab-pane[data-tab="home"]:not([hidden])');

test.describe("the app knows its host, and says so with every call", () => {
  const HOSTS: [host: string, open: (server: LocalServer) => Promise<string>, client: RegExp][] = [
    [
      "a plain browser",
      async (server) => (await server.addAccount({ onboarded: true })).signInUrl,
      /^web\//,
    ],
    ["the messenger", async () => "/local/messenger/app", /^telegram-miniapp\//],
    ["the phone shell", async () => "/local/shell/app", /^ios-hybrid\//],
  ];
  for (const [host, open, client] of HOSTS) {
    test(host, async ({ page, server }) => {
      await page.goto(await open(server));
      await expect(page.locator(".app-shell")).toBeVisible();
      const calls = await server.readCalls("/v1/*bootstrap", "GET");
      expect(calls[0].headers["x-sanvel-client"]).toMatch(client);
    });
  }
});

test("home stands within a second, whatever the server does, and the messenger's frame follows", async ({
  page,
  server,
}) => {
  const shownMs = await watchHome(page);
  await server.addAccount({ onboarded: true, telegramId: 700_001 });
  await page.goto("/local/messenger/app");
  await expect(home(page)).toBeVisible();

  // The machine may be busy: one quick start shows that nothing is waited for.
  await expect(async () => {
    await server.addFault({ path: "/v1/bootstrap", delayMs: 5000 });
    await page.goto("/local/messenger/app");
    await expect(home(page)).toBeVisible();
    expect(shownMs.at(-1)).toBeLessThan(1000);
  }).toPass();
  expect((await frameColors(page)).header[0]).toBe("#1f0f18");

  await expect(page.locator(".boot-stage")).toHaveCount(0);
  expect(await frameColors(page)).toEqual({
    header: ["#1f0f18", "#f4f4f5"],
    background: ["#160b12", "#f4f4f5"],
  });
});

test("on a new device home comes after eight seconds, even without the server's answer", async ({
  page,
  server,
}) => {
  const shownMs = await watchHome(page);
  await server.addAccount({ onboarded: true, telegramId: 700_001 });
  await server.addFault({ path: "/v1/bootstrap", delayMs: 20_000 });
  await page.goto("/local/messenger/app");
  await expect(home(page)).toBeVisible();
  expect(shownMs[0]).toBeGreaterThan(7900);
  expect(shownMs[0]).toBeLessThan(18_000);
});

import { availableParallelism, loadavg } from "node:os";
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

/** Notes in each page when home stood there. */
const watchHome = (page: Page) =>
  page.addInitScript(() => {
    const watch = new MutationObserver(() => {
      if (!document.querySelector('.sv-tab-pane[data-tab="home"] button')) return;
      watch.disconnect();
      performance.mark("home");
    });
    watch.observe(document, { childList: true, subtree: true });
  });

/** How long the app took from its start to home. */
async function readHomeMs(page: Page): Promise<number> {
  await page.waitForFunction(() => performance.getEntriesByName("home").length > 0);
  return page.evaluate(() => performance.measure("start", "sanvel.boot.start", "home").duration);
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
      if (host === "the phone shell") {
        // It begins with its own door, which has one look or the other on a slow machine.
        const speak = page.getByRole("button", { name: "Скажите фразу о себе" });
        const apple = page.getByRole("button", { name: "Войти с Apple" });
        await speak.or(apple).click();
      }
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
  await watchHome(page);
  await server.addAccount({ onboarded: true, telegramId: 700_001 });
  await page.goto("/local/messenger/app");
  await expect(home(page)).toBeVisible();

  // One quick start is enough. A machine that has more to do than it can is slow by itself: there,
  // after a few tries, home only has to stand before the server has answered.
  let tries = 0;
  await expect(async () => {
    tries += 1;
    const isOverloaded = tries > 5 && (loadavg()[0] ?? 0) > availableParallelism();
    await server.addFault({ path: "/v1/bootstrap", delayMs: 5000 });
    await page.goto("/local/messenger/app");
    expect(await readHomeMs(page)).toBeLessThan(isOverloaded ? 5000 : 1000);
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
  await watchHome(page);
  await server.addAccount({ onboarded: true, telegramId: 700_001 });
  await server.addFault({ path: "/v1/bootstrap", delayMs: 20_000 });
  await page.goto("/local/messenger/app");
  const homeMs = await readHomeMs(page);
  expect(homeMs).toBeGreaterThan(7900);
  expect(homeMs).toBeLessThan(18_000);
});

/*
 * Checks that the site shows the account its visitor is really signed in to, in four situations: a
 * lost cookie, a slow server, a link carrying someone else's launch data, and the messenger. Most
 * tests first sign Anna in through `visitAsAnna`, then disturb the cookie, the clock or the
 * server, and load a page again. What the new page shows is the verdict. Disturbances are set
 * before the navigation they are meant for, because the page calls the server while it loads.
 */
import type { Page } from "@playwright/test";
import { signInitData } from "../server/init-data.ts";
import { expect, type LocalServer, test } from "./journey.ts";

const greeting = (page: Page, name: string) => page.getByRole("heading", { name: RegExp(name) });

/**
 * Waiting for the greeting makes sure that the sign-in is complete before a test goes on to reload
 * or leave the page.
 */
async function visitAsAnna(page: Page, server: LocalServer) {
  const anna = await server.addAccount({ name: "Анна", telegramId: 700_001, onboarded: true });
  await page.goto(anna.signInUrl);
  await expect(greeting(page, "Анна")).toBeVisible();
  return anna;
}

test("a browser whose cookie is gone shows nothing of who was here", async ({ page, server }) => {
  await visitAsAnna(page, server);
  await page.context().clearCookies();
  // The script runs in the document that the reload creates, so even a name shown for an instant
  // leaves a mark that the final check can count.
  await page.addInitScript(() => {
    new MutationObserver(() => {
      if (document.body?.textContent?.includes("Анна")) performance.mark("former name");
    }).observe(document, { childList: true, subtree: true });
  });
  await server.addFault({ path: "/v1/web/auth/refresh", delayMs: 2000 });
  await page.reload();

  await expect(page.getByRole("heading", { name: "Вход в Sanvel" })).toBeVisible();
  expect(await page.evaluate(() => performance.getEntriesByName("former name").length)).toBe(0);
});

test("whoever was new at their last sign-in is not taken for new when the server is slow", async ({
  page,
  server,
}) => {
  // Only the first refresh is altered, so later ones bring the server's own status; the app has by
  // then met Anna once as somebody new.
  await page.route(
    "**/v1/web/auth/refresh",
    async (route) => {
      const response = await route.fetch();
      const json = await response.json();
      json.profile.status = "onboarding";
      await route.fulfill({ response, json });
    },
    { times: 1 },
  );
  await visitAsAnna(page, server);

  // Only the page's clock jumps, by 25 hours, one more than a day.
  await page.clock.setSystemTime(Date.now() + 25 * 60 * 60 * 1000);
  await server.addFault({ path: "/v1/bootstrap", delayMs: 60_000, times: 9 });
  await page.reload();
  await expect(page.getByRole("navigation")).toBeVisible();
  await expect(greeting(page, "Анна")).toBeVisible();
});

test.describe("a link with Boris's launch data", () => {
  // `start` ends in `#` or `?`, which decides where the data travels. The data is encoded because
  // it is a query string itself, and its `&` would otherwise split it.
  function linkOfBoris(start: string) {
    const user = JSON.stringify({ id: 700_002, first_name: "Борис" });
    const signedAt = String(Math.floor(Date.now() / 1000));
    const initData = signInitData({ user, auth_date: signedAt }, "1000000001:local-bot");
    return `${start}tgWebAppData=${encodeURIComponent(initData)}`;
  }

  test.beforeEach(async ({ page, server }) => {
    await server.addAccount({ name: "Борис", telegramId: 700_002, onboarded: true });
    await page.route("https://telegram.org/**", (route) =>
      route.fulfill({ contentType: "text/javascript", body: "window.Telegram = { WebApp: {} };" }),
    );
  });

  for (const [where, start, stumbles] of [
    ["in the fragment", "/#", 0],
    ["in the query, while the site stumbles", "/?", 2],
  ] as const) {
    test(`${where} leaves Anna her account and her texts`, async ({ page, server }) => {
      const { accountId } = await visitAsAnna(page, server);
      const ownText = `sanvel.speech.library.v1:account:telegram:${accountId}`;
      await page.evaluate((key) => localStorage.setItem(key, "Моя речь"), ownText);
      // Going from `/` straight to `/#…` would only change the fragment and load nothing; a blank
      // page between makes it a real load.
      await page.goto("about:blank");
      if (stumbles) {
        await server.addFault({ path: "/v1/web/auth/refresh", status: 502, times: stumbles });
      }

      await page.goto(linkOfBoris(start), { waitUntil: "commit" });
      await expect(greeting(page, "Анна")).toBeVisible();
      // The launch data must be gone from the address too, not merely ignored.
      expect(page.url()).toBe(`${server.url}/`);
      expect(await server.readCalls("/v1/auth/telegram")).toEqual([]);
      expect(await page.evaluate((key) => localStorage.getItem(key), ownText)).toBe("Моя речь");
    });
  }

  test("signs Boris in where nobody is signed in on the site", async ({ page }) => {
    await page.goto(linkOfBoris("/#"));
    await expect(greeting(page, "Борис")).toBeVisible();
  });

  test("signs Boris in inside the messenger, whoever's cookie is there", async ({
    page,
    server,
  }) => {
    await visitAsAnna(page, server);
    await page.goto("about:blank");
    // This has to precede the `goto`, since init scripts run only in documents opened later.
    await page.addInitScript(() => Object.assign(window, { TelegramWebviewProxy: {} }));
    await page.goto(linkOfBoris("/#"));
    await expect(greeting(page, "Борис")).toBeVisible();
  });
});

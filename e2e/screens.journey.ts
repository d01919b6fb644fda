/*
 * Walks through the app's screens in three hosts, each with its own way to open the app and to go
 * back. For every entry of `HOSTS` the same two tests are made: one for an onboarded member, who
 * opens the tabs, links and self-closing screens in turn, and one for somebody new. The walk is a
 * single chain in one page, so each step starts from the screen where the previous one ended.
 * Errors are gathered throughout and must be none at the end.
 */
import type { Page } from "@playwright/test";
import type { ScreenKey } from "../src/core/screen-key.ts";
import { expect, type LocalServer, listErrors, test } from "./journey.ts";
import { reachApp } from "./reach-app.ts";

/**
 * Home stands last on purpose: the walk through the links starts there, and each link's way back
 * is expected to end at home.
 */
const TABS: [name: string, screen: ScreenKey][] = [
  ["Курсы", "courses"],
  ["Практика", "practice_hub"],
  ["Материалы", "knowledge"],
  ["Профиль", "profile"],
  ["Главная", "home"],
];

/**
 * The address and the screen can differ: `coach_history__diagnosis` opens `coach_history`.
 */
const LINKS: [href: string, screen: ScreenKey][] = [
  ["trainer", "trainer"],
  ["situation", "situation"],
  ["speech", "speech"],
  ["speech_diagnosis", "speech_diagnosis"],
  ["tongue_deck", "tongue_deck"],
  ["retell", "retell"],
  ["voice_warmup", "voice_warmup"],
  ["erudition", "erudition"],
  ["ai_mentor", "ai_mentor"],
  ["coach_history__diagnosis", "coach_history"],
  ["support", "support"],
];

/** These close themselves. */
const WITHOUT_BACK: [screen: ScreenKey, wayOut: string][] = [
  ["first_minute", "Выйти"],
  ["program", "На главную"],
];

/**
 * `address` also creates the account, so it is called once per test, before the page opens.
 */
interface Host {
  host: string;
  address: (server: LocalServer, account: { onboarded: boolean }) => Promise<string>;
  back: (page: Page) => Promise<void>;
}

const pressHostBack = (page: Page) => page.evaluate(() => window.sanvelStandin?.pressBack());

const HOSTS: Host[] = [
  {
    host: "a plain browser",
    address: async (server, account) => (await server.addAccount(account)).signInUrl,
    // A trainer's entry has a bar of its own in the header's place.
    back: (page) =>
      page.locator(".app-header, [data-header-bar]").getByRole("button", { name: "Назад" }).click(),
  },
  {
    host: "the messenger",
    // The Telegram id comes after the spread, so it wins over one in `account`; the returned
    // address itself names nobody.
    async address(server, account) {
      await server.addAccount({ ...account, telegramId: 700_001 });
      return "/local/messenger/app";
    },
    back: pressHostBack,
  },
  {
    host: "the phone shell",
    address: async (server, account) =>
      `/local/shell/app?accountId=${(await server.addAccount(account)).accountId}`,
    back: pressHostBack,
  },
];

for (const { host, address, back } of HOSTS) {
  test.describe(host, () => {
    test("every screen opens and leads back, and nothing goes wrong", async ({ page, server }) => {
      // Listening starts before the first `goto`, so that errors during loading count as well.
      const errors = listErrors(page);
      // Otherwise the first section explains itself, and back closes that.
      await page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
      await page.goto(await address(server, { onboarded: true }));
      const app = await reachApp(page);
      await expect(page.locator(".boot-stage")).toHaveCount(0);
      // A locator is looked up anew at each use, so this one serves every screen below.
      const heading = page.locator("main :is(h1, h2)").last();

      for (const [name, screen] of TABS) {
        await page.locator(".bottom-nav").getByRole("button", { name }).click();
        await expect.poll(app.screen).toBe(screen);
        await expect(page.locator(`[data-tab=${screen}]`)).toBeVisible();
      }
      for (const [href, screen] of LINKS) {
        await app.open(href);
        await expect.poll(app.screen).toBe(screen);
        await expect(heading).toBeVisible();
        await back(page);
        await expect.poll(app.screen, `back from ${screen}`).toBe("home");
      }
      // This one is outside the loop over the links because back leads to the practice tab, not
      // home.
      await app.show("dialogs");
      await expect(page.getByRole("heading", { name: "Трудные разговоры" })).toBeVisible();
      await back(page);
      await expect.poll(app.screen).toBe("practice_hub");
      for (const [screen, wayOut] of WITHOUT_BACK) {
        // Each round ends at home, from where the next screen is shown.
        await app.show(screen);
        await expect(heading).toBeVisible();
        // The first minute leaves its cross out where the messenger has a back button.
        if (screen === "first_minute" && host === "the messenger") await back(page);
        else await page.getByRole("button", { name: wayOut, exact: true }).click();
        await expect.poll(app.screen).toBe("home");
      }
      expect(errors).toEqual([]);
    });

    test("somebody new is welcomed", async ({ page, server }) => {
      const errors = listErrors(page);
      await page.goto(await address(server, { onboarded: false }));
      const app = await reachApp(page);
      await expect.poll(app.screen).toBe("first_run_v9");
      await expect(page.getByRole("heading", { name: /^Говорите/ })).toBeVisible();
      expect(errors).toEqual([]);
    });
  });
}

import type { Page } from "@playwright/test";
import type { MessengerStandin } from "../standins/messenger/bridge.ts";
import { openImpromptuFromHub } from "./hub-steps.ts";
import { expect, test } from "./journey.ts";

const APP = "/local/messenger/app";

const readMessenger = (page: Page) =>
  page.evaluate(() => {
    // Missing until the bridge has come; the result is then undefined, and a poll simply tries
    // again.
    const standin = window.sanvelStandin as MessengerStandin | undefined;
    const isTold = Boolean(standin?.desk.callsOf("ready").length);
    return standin && { ...standin.state, isTold, swallowed: standin.swallowed };
  });

const trainer = (page: Page) => page.getByRole("heading", { name: "Экспромт" });

async function openTrainer(page: Page) {
  await openImpromptuFromHub(page);
  await expect(trainer(page)).toBeVisible();
}

/**
 * Waits until the messenger shows its button, since the app asks for it only after the bridge is
 * there.
 */
async function pressMessengerBack(page: Page) {
  await expect.poll(() => readMessenger(page)).toMatchObject({ backVisible: true });
  await page.evaluate(() => (window.sanvelStandin as MessengerStandin).pressBack());
}

/**
 * Hidden buttons with such names may lie in the page too, and a click needs exactly one match.
 */
const pressOwnBack = (page: Page) =>
  page
    .getByRole("button", { name: /^(Назад|Закрыть|Выйти)/ })
    .filter({ visible: true })
    .click();

async function expectHub(page: Page) {
  await expect(trainer(page)).toHaveCount(0);
  await expect(page.locator(".sv-tab-pane[data-tab=practice_hub]")).toBeVisible();
}

/** Holds the bridge's script back until the returned function is called, however slow the machine is. */
async function holdBridge(page: Page): Promise<() => void> {
  // A promise runs its executor at once, so release is already the real resolver when it is
  // returned.
  let release = () => {};
  const released = new Promise<void>((resolve) => {
    release = resolve;
  });
  await page.route("**/telegram-web-app.js*", (route) => released.then(() => route.continue()));
  return release;
}

/**
 * goBack is the way back that this version offers: 6.0 has no back button of its own, later ones
 * do. frame lists what the app should have set in the messenger besides PREPARED.
 */
const MESSENGERS = [
  { look: "newest", version: "6.0", goBack: pressOwnBack, frame: { verticalSwipes: true } },
  { look: "classic", version: "6.0", goBack: pressOwnBack, frame: { verticalSwipes: true } },
  {
    look: "classic",
    version: "6.1",
    goBack: pressMessengerBack,
    frame: { backgroundColor: "#f4f4f5" },
  },
  { look: "newest", version: "6.9", goBack: pressMessengerBack, frame: { headerColor: "#f4f4f5" } },
  {
    look: "newest",
    version: "8.0",
    goBack: pressMessengerBack,
    frame: { headerColor: "#f4f4f5", verticalSwipes: false, fullscreen: true },
  },
] as const;
/**
 * toMatchObject compares arrays whole, so swallowed must really be empty.
 */
const PREPARED = { isTold: true, closingConfirmation: true, swallowed: [] };

for (const { look, version, goBack, frame } of MESSENGERS) {
  test(`messenger ${version}, ${look} look: a trainer has a way back, also when the bridge is 7 s late`, async ({
    page,
    server,
  }) => {
    const errors: Error[] = [];
    page.on("pageerror", (error) => errors.push(error));
    await server.reset(look);
    await server.addAccount({ onboarded: true, telegramId: 700_001 });

    await test.step("in time", async () => {
      await page.goto(`${APP}?version=${version}`);
      await openTrainer(page);
      await goBack(page);
      await expectHub(page);
      await expect.poll(() => readMessenger(page)).toMatchObject({ ...PREPARED, ...frame });
    });

    // Uses the same page as the step before, so the stored session lets the app start without the
    // bridge.
    await test.step("late, with the session of the visit before", async () => {
      // Waiting for the load event would mean waiting for the late script as well.
      await page.goto(`${APP}?version=${version}&lateMs=7000`, { waitUntil: "commit" });
      await openTrainer(page);
      await expect
        .poll(() => readMessenger(page), { timeout: 20_000 })
        .toMatchObject({ ...PREPARED, ...frame });
      await goBack(page);
      await expectHub(page);
    });
    expect(errors).toEqual([]);
  });
}

for (const look of ["newest", "classic"] as const) {
  test(`${look} look: a newcomer's trainer has its own way back until the bridge comes`, async ({
    page,
    server,
  }) => {
    await server.reset(look);
    await server.addAccount({ onboarded: true, telegramId: 700_001 });
    // The route must stand before the page asks for the script.
    const letBridgeCome = await holdBridge(page);
    await page.goto(`${APP}?lateMs=1`, { waitUntil: "commit" });
    // Without a stored session the start waits twelve seconds for it.
    await expect(page.getByRole("button", { name: "Профиль" })).toBeVisible({ timeout: 30_000 });

    await openTrainer(page);
    await pressOwnBack(page);
    await expectHub(page);

    // The trainer is open while the bridge arrives, so the way back has to pass from the app's
    // button to the messenger's in place.
    await openTrainer(page);
    letBridgeCome();
    await expect
      .poll(() => readMessenger(page))
      .toMatchObject({ ...PREPARED, verticalSwipes: false });
    await pressMessengerBack(page);
    await expectHub(page);
  });
}

// Whether the site's own sign-in is open decides at which heading the page stops without launch
// data.
for (const [isSiteOpen, stoppedAt] of [
  [false, "Telegram ещё не передал данные входа"],
  [true, "Вход в Sanvel"],
] as const) {
  test(`a page that stopped at «${stoppedAt}» goes on when the bridge brings the launch data`, async ({
    page,
    server,
  }) => {
    await server.setContent("web-auth", { webApp: isSiteOpen });
    await server.addAccount({ onboarded: true, telegramId: 700_001 });
    const letBridgeCome = await holdBridge(page);
    // Cuts the launch data out of addresses written through replaceState, so the page can't read
    // it there: "#tgWebAppData=abc&v=1" becomes "#v=1". Data at the very end, with no & after it,
    // would stay.
    await page.addInitScript(() => {
      const { replaceState } = history;
      history.replaceState = (state, unused, address) =>
        replaceState.call(
          history,
          state,
          unused,
          String(address).replace(/tgWebAppData=[^&]*&/, ""),
        );
    });
    await page.goto(`${APP}?lateMs=1`, { waitUntil: "commit" });
    await expect(page.getByRole("heading", { name: stoppedAt })).toBeVisible();

    letBridgeCome();
    await expect(page.getByRole("button", { name: "Профиль" })).toBeVisible();
    await expect.poll(() => readMessenger(page)).toMatchObject(PREPARED);
  });
}

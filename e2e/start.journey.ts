/*
 * Checks how the page starts when its files or the server are slow, missing or refused. Requests
 * are held, delayed or failed through routes, so that each stage of the start can be looked at
 * before the next may begin. Several tests also count requests, to show that work is begun early
 * and not done twice, and that the page's own retries end.
 */
import type { Page } from "@playwright/test";
import { expect, test } from "./journey.ts";

const ENTRY = "**/assets/index-*.js";
const DRAWING = "**/assets/draw-*.js";
const HOME = "**/assets/home-*.js";

/** Keeps a file from the page until the returned function is called. */
async function holdBack(page: Page, file: string): Promise<() => void> {
  // The promise's executor runs at once, so deliver is the real resolve by the time it is
  // returned. Every request for the file waits on the same promise, and those made after the call
  // pass straight through.
  let deliver = () => {};
  const delivery = new Promise<void>((resolve) => {
    deliver = resolve;
  });
  await page.route(file, async (route) => {
    await delivery;
    await route.continue();
  });
  return deliver;
}

test("the boot stage stands before any script has come, and goes on when the app takes over", async ({
  page,
  server,
}) => {
  const deliver = await holdBack(page, ENTRY);
  const { signInUrl } = await server.addAccount({ onboarded: true });
  // Held as well, so there is a time when the app runs but has no data yet.
  const answer = await holdBack(page, "**/v1/bootstrap");
  // Waiting for the load event would hang here, because the entry script is still held back.
  await page.goto(signInUrl, { waitUntil: "commit" });

  await expect(page.getByText("Открываем Sanvel")).toBeVisible();
  const boxes = () =>
    Promise.all(
      [".boot-stage", ".launch-mark", ".boot-stage__caption"].map((part) =>
        page.locator(part).boundingBox(),
      ),
    );
  const before = await boxes();
  // The first box is the stage itself, which has to cover the whole viewport from its top left
  // corner.
  expect(before[0]).toEqual({ x: 0, y: 0, ...page.viewportSize() });
  // Marks the element that came with the HTML. If the app put a new one in its place, the mark
  // would be gone and the locator below would find nothing.
  await page
    .locator(".boot-stage")
    .evaluate((stage) => stage.setAttribute("data-painted", "early"));

  deliver();
  await expect(page.locator('[data-painted][data-boot-step="bootstrap"]')).toBeVisible();
  // The stage, its mark and its caption must not have moved by a pixel in the handover.
  expect(await boxes()).toEqual(before);
  answer();
  await expect(page.locator(".boot-stage")).toHaveCount(0);
});

test("a slow start says so after eight seconds and offers another try", async ({
  page,
  server,
}) => {
  const { signInUrl } = await server.addAccount({ onboarded: true });
  // Twelve seconds outlast the eight after which the page speaks up, so the answer can't come
  // first.
  await server.addFault({ path: "/v1/web/auth/refresh", delayMs: 12_000 });
  await page.goto(signInUrl);

  const fill = page.locator(".launch-mark__fill i");
  await expect(fill).toHaveAttribute("style", /translateX\(-66%\)/);
  await expect(page.getByText("Связь медленная. Ещё пробуем…")).toBeVisible();
  // Taken as soon as the sentence is seen and counted from the page's own start mark, or from the
  // page's time origin if there is no mark. The limit of 7900 ms leaves 100 ms of play below eight
  // seconds.
  const sinceStart = page.evaluate(
    () =>
      performance.now() - (performance.getEntriesByName("sanvel.boot.start")[0]?.startTime ?? 0),
  );
  expect(await sinceStart).toBeGreaterThan(7900);
  await expect(page.getByRole("button", { name: "Повторить" })).toBeVisible();
  await expect(page.locator(".boot-stage")).toHaveCount(0);
});

test("only the messenger is asked for its bridge, and twice if need be", async ({
  page,
  server,
}) => {
  const asked: string[] = [];
  // The requests are noted and aborted, so the bridge never arrives and the page has cause to try
  // again.
  await page.route("https://telegram.org/**", async (route) => {
    asked.push(route.request().url());
    await route.abort();
  });
  await page.goto(server.url);
  await expect(page.locator(".boot-stage")).toHaveCount(0);
  expect(asked).toEqual([]);

  // The query matters to the test too: a change of the fragment alone wouldn't load the page anew.
  await page.goto(`${server.url}/?from=bot#tgWebAppVersion=8.0`);
  await expect.poll(() => asked.length).toBe(2);
  await expect(page.locator("script[data-telegram-sdk-retry]")).toHaveCount(1);
});

test("a page whose entry is gone loads itself anew, once", async ({ page, server }) => {
  let requests = 0;
  // Only the first request fails. A count of two then means one failure and one reload that
  // worked.
  await page.route(ENTRY, async (route) => {
    requests += 1;
    if (requests === 1) await route.fulfill({ status: 404 });
    else await route.continue();
  });
  await page.goto(server.url);
  await expect(page.locator(".boot-stage")).toHaveCount(0);
  expect(requests).toBe(2);

  await page.unroute(ENTRY);
  // Now every request fails, and the page has to end with a message instead of reloading for ever.
  await page.route(ENTRY, (route) => route.fulfill({ status: 404 }));
  await page.goto(server.url);
  await expect(page.getByRole("alert")).toHaveText("Не получилось открыть. Проверьте сеть.");
  await page.unroute(ENTRY);
  await page.getByRole("button", { name: "Повторить" }).click();
  await expect(page.locator(".boot-stage")).toHaveCount(0);
});

test("the site is asked who is here before any code has come", async ({ page, server }) => {
  const deliver = await holdBack(page, ENTRY);
  await page.goto(server.url, { waitUntil: "commit" });
  // The entry is still held, so this call can't come from the app's own code.
  await expect.poll(() => server.readCalls("/v1/web/auth/refresh")).toHaveLength(1);
  await expect(page.getByText("Открываем Sanvel")).toBeVisible();

  deliver();
  await expect(page.locator(".sv-web-sign-in__card")).toBeVisible();
  // One more call under this path comes after the entry, and no others.
  expect(await server.readCalls("/v1/web/auth/*")).toHaveLength(2);
});

test("on a new device the server is asked for the day's practice while home's code is on its way", async ({
  page,
  server,
}) => {
  const deliver = await holdBack(page, HOME);
  const needs = ["/v1/me/progress", "/v1/home/layout", "/v1/courses"];
  const counts = () =>
    Promise.all(needs.map(async (path) => (await server.readCalls(path, "GET")).length));
  await page.goto((await server.addAccount({ onboarded: true })).signInUrl, {
    waitUntil: "commit",
  });
  // Home's code is still held back, so these three requests were made without it.
  await expect.poll(counts).toEqual([1, 1, 1]);

  deliver();
  await expect(page.locator(".home-v3-today .sv-button-primary")).toBeVisible();
  // Unchanged counts show that home uses the answers already asked for and doesn't ask again.
  expect(await counts()).toEqual([1, 1, 1]);
});

test("where somebody lives, the page asks for home's code before the entry has come", async ({
  page,
  server,
}) => {
  const { signInUrl } = await server.addAccount({ onboarded: true });
  // The site tells it of a device that is new to them, and later the device knows by itself.
  for (const url of [signInUrl, server.url]) {
    const deliver = await holdBack(page, ENTRY);
    // The wait is set up along with the navigation, or a request made early could be missed. As
    // the entry is held, it can't be the one asking.
    const [request] = await Promise.all([
      page.waitForRequest(HOME),
      page.goto(url, { waitUntil: "commit" }),
    ]);
    expect(request.resourceType()).toBe("script");
    deliver();
    await expect(page.locator(".home-v3-today .sv-button-primary")).toBeVisible();
  }
});

test("when home's file doesn't come, the page tries once by itself and then asks", async ({
  page,
  server,
}) => {
  await page.route(HOME, (route) => route.abort());
  await page.goto((await server.addAccount({ onboarded: true })).signInUrl);
  await expect(page.getByRole("heading", { name: "Связь слабая" })).toBeVisible();
  // The first load ended within goto, so this is the page's own reload. The other heading belongs
  // to the second failure.
  await page.waitForEvent("load");
  await expect(page.getByRole("heading", { name: "Не получилось открыть" })).toBeVisible();

  await page.unroute(HOME);
  await page.getByRole("button", { name: "Повторить" }).click();
  await expect(page.getByRole("navigation")).toBeVisible();
});

test("a page that can't get the code that draws says so, and may try again", async ({
  page,
  server,
}) => {
  // The message has to appear without the drawing code, since that is the very file that fails.
  await page.route(DRAWING, (route) => route.abort());
  await page.goto(server.url);
  await expect(page.getByRole("alert")).toHaveText("Не получилось открыть. Проверьте сеть.");
  await page.unroute(DRAWING);
  await page.getByRole("button", { name: "Повторить" }).click();
  await expect(page.locator(".sv-web-sign-in__card")).toBeVisible();
});

test("a browser that is too old is told so, and the app doesn't begin", async ({
  page,
  server,
}) => {
  // Runs before the page's scripts, so the browser looks like one that doesn't know cascade
  // layers.
  await page.addInitScript(() => Reflect.deleteProperty(window, "CSSLayerBlockRule"));
  const { signInUrl } = await server.addAccount({ onboarded: true });
  const asked: string[] = [];
  page.on("request", (request) => asked.push(new URL(request.url()).pathname));
  // Waits until the network is quiet, so that a late call to the server would be in the list as
  // well.
  await page.goto(signInUrl, { waitUntil: "networkidle" });

  await expect(page.locator("body")).toHaveText(
    "Браузер на этом телефоне слишком старый для Sanvel: обновите его или систему телефона.",
  );
  // The server's endpoints begin with /v1, so an empty list means that none was asked.
  expect(asked.filter((path) => path.startsWith("/v"))).toEqual([]);
});

test("the build brings the licences of its fonts and libraries", async ({ request }) => {
  const licences = await (await request.get("/licences/libraries.txt")).text();
  for (const words of [
    "source-sans-3",
    "source-serif-4",
    "Open Font License",
    "react-dom",
    "MIT",
  ]) {
    expect(licences).toContain(words);
  }
});

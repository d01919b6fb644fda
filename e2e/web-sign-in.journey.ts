/*
 * Signs in to the web app in a real browser in several ways: through the Telegram bot, through a
 * mailed link and through a code read off another device. It also covers keeping and ending the
 * session across tabs. The tests prepare accounts, faults and time on a local server, act on the
 * pages as a person would, then check both the screen and the calls that the server recorded. A
 * helper reads the QR code back from a screenshot, so the picture itself is tested.
 */
import { createHash } from "node:crypto";
import type { Page } from "@playwright/test";
import sharp from "sharp";
import { DAY_MS } from "../src/core/app-day.ts";
import { readQrMatrix } from "../src/shell/web/testing.ts";
import { skipSectionIntro } from "./hub-steps.ts";
import { expect, type LocalServer, test } from "./journey.ts";

const button = (page: Page, name: string) => page.getByRole("button", { name, exact: true });
const home = (page: Page) => page.locator('.sv-tab-pane[data-tab="home"]:not([hidden])');
/**
 * The spread copies the stored entries into a plain object, so one string holds keys and values
 * alike and a single pattern can search both.
 */
const storedTexts = (page: Page) => page.evaluate(() => JSON.stringify({ ...localStorage }));

const bodies = async (server: LocalServer, path: string) =>
  (await server.readCalls(`/v1/web/auth/${path}`, "POST")).map(
    ({ body }: { body: Record<string, string> }) => body,
  );

test("the bot lets a browser in, and a reload on the way loses nothing", async ({
  page,
  server,
}) => {
  await server.setContent("web-auth", { emailSignIn: false });
  await page.goto("/");
  await expect(page.getByRole("heading", { name: "Вход в Sanvel" })).toBeFocused();
  await expect(page.getByText("или", { exact: true })).toBeVisible();
  await expect(page.getByRole("link", { name: "Скачать для iPhone" })).toBeVisible();
  await expect(button(page, "Открыть в Telegram")).toBeVisible();
  await expect(button(page, "Войти по почте")).toHaveCount(0);

  await button(page, "Войти через Telegram").click();
  const link = page.getByRole("link", { name: "Открыть Telegram" });
  const address = (await link.getAttribute("href")) ?? "";
  expect(address).toMatch(/^https:\/\/t\.me\/sanvel_bot\?start=login_[\w-]{32}$/);
  // The pattern leaves out 9:59 and 9:58. The expectation retries, so it passes once the countdown
  // reads between 9:57 and 9:50.
  await expect(page.getByText(/^Ссылка работает 9:5[0-7]$/)).toBeVisible();
  await page.reload();
  await expect(link).toHaveAttribute("href", address);
  await expect(page.getByText(/^Ссылка работает 9:[0-5]\d$/)).toBeVisible();

  // The wait starts before the click, or the popup could open before anyone listens for it.
  const chat = page.waitForEvent("popup");
  await link.click();
  const bot = await chat;
  await expect(bot.getByText("Войти в Sanvel на сайте?")).toBeVisible();
  await button(bot, "Войти").click();
  await expect(bot.getByText("Готово. Вернитесь на сайт.")).toBeVisible();
  await expect(home(page)).toBeVisible();

  // The start call carries the SHA-256 of a secret, and the exchange proves itself with the
  // secret. The link must not contain it, or whoever sees the link could finish the sign-in. The
  // last exchange is taken because the page may have asked more than once.
  const [start] = await bodies(server, "telegram/start");
  const exchange = (await bodies(server, "telegram/exchange")).at(-1);
  const hash = createHash("sha256").update(exchange?.verifier ?? "");
  expect(hash.digest("base64url")).toBe(start?.codeChallenge);
  expect(address).not.toContain(exchange?.verifier);
  expect(await storedTexts(page)).not.toMatch(/local\.\w+\.|accessToken/);
  // The session came along with the last answer.
  expect(await bodies(server, "refresh")).toHaveLength(2);

  await server.setClock({ advanceMs: 5 * DAY_MS });
  await page.reload();
  await expect(home(page)).toBeVisible();
});

test.describe("on a wide screen", () => {
  test.use({ viewport: { width: 1280, height: 800 } });

  test("a phone's camera finds the way to the bot", async ({ page }) => {
    await page.goto("/");
    await button(page, "Войти через Telegram").click();
    const code = page.getByRole("img", { name: "QR-код ссылки на бота Sanvel" });
    const link = page.getByRole("link", { name: "Открыть Telegram" });
    expect(await readPicture(await code.screenshot())).toBe(await link.getAttribute("href"));
  });
});

/** Finds the code in a picture as a camera would: by its edges, and by the corner mark of seven modules. */
async function readPicture(picture: Buffer): Promise<string> {
  const { data, info } = await sharp(picture)
    .greyscale()
    .raw()
    .toBuffer({ resolveWithObject: true });
  // Expects one byte per pixel, row after row. Module centres are fractions, hence the floor; a
  // place past the end of the data counts as light.
  const isDark = (x: number, y: number) =>
    (data[Math.floor(y) * info.width + Math.floor(x)] ?? 255) < 128;
  const columns = [...Array(info.width).keys()];
  const rows = [...Array(info.height).keys()];
  const left = columns.findIndex((x) => rows.some((y) => isDark(x, y)));
  const right = columns.findLastIndex((x) => rows.some((y) => isDark(x, y)));
  const top = rows.findIndex((y) => columns.some((x) => isDark(x, y)));
  // The top row of the corner mark is solid dark, so the first light pixel after it ends a run of
  // seven modules.
  const markEnd = columns.findIndex((x) => x > left && !isDark(x, top));
  const width = right + 1 - left;
  // A QR code's side is 4n + 1 modules, so the estimate is rounded to the nearest such number,
  // which absorbs blurred edges. With a width of 200 pixels and a mark of 42, 200 × 7 / 42 is
  // 33.3; a quarter of that less 0.25 is 8.08, rounded to 8, and the side is 33.
  const side = Math.round((width * 7) / (markEnd - left) / 4 - 0.25) * 4 + 1;
  const module = width / side;
  // Samples the middle of each module, farthest from its blurred edges: at 200 pixels and 33
  // modules, 3.03, 9.09 and so on.
  const places = [...Array(side).keys()].map((place) => (place + 0.5) * module);
  return readQrMatrix(places.map((y) => places.map((x) => isDark(left + x, top + y))));
}

async function askForLetter(page: Page, server: LocalServer) {
  await server.addAccount({ name: "Вера", email: "vera@example.com" });
  await page.goto("/");
  await button(page, "Войти по почте").click();
  // The spaces and the capital differ from the account's address on purpose; the letter must still
  // come, since the tests read it next.
  await page.getByLabel("Почта").fill(" Vera@example.com ");
  await button(page, "Прислать ссылку").click();
  await expect(page.getByText("Vera@example.com")).toBeVisible();
}

test("a letter signs in the tab that asked, also through the tab that opened it", async ({
  context,
  page,
  server,
}) => {
  await askForLetter(page, server);

  const [letter] = await server.readMail();
  const opened = await context.newPage();
  await opened.goto(letter.link);
  await expect(home(opened)).toBeVisible();
  // Whatever the link carried after the # must be gone, so that it isn't copied or reloaded with
  // the address.
  expect(new URL(opened.url()).hash).toBe("");
  await expect(home(page)).toBeVisible();
});

test("a letter opened on another device gives a code, and only the asking page takes it", async ({
  openDevice,
  page,
  server,
}) => {
  await askForLetter(page, server);
  const field = page.getByLabel("Открыли письмо на другом устройстве? Введите код оттуда");
  // Nobody has opened the link yet. Despite the space and the stray letter among the digits, the
  // answer must be about the unopened letter, not the format.
  await field.fill("123 а456");
  await button(page, "Войти по коду").click();
  await expect(page.getByRole("alert")).toHaveText(
    "Сначала откройте ссылку из письма — она покажет код.",
  );

  const [letter] = await server.readMail();
  const phone = await openDevice();
  await phone.goto(letter.link);
  await button(phone, "Да, показать код").click();
  const digits = phone.getByText(/^\d{3} \d{3}$/);
  const code = ((await digits.textContent()) ?? "").replace(" ", "");

  // Picks a code that is sure to be wrong, even if the real one happens to be 123456.
  await field.fill(code === "123456" ? "654321" : "123456");
  await button(page, "Войти по коду").click();
  await expect(page.getByText("Код не подошёл. Осталось попыток: 4.")).toBeVisible();
  await expect(field).toHaveValue("");
  await field.fill(code);
  await button(page, "Войти по коду").click();
  await expect(home(page)).toBeVisible();
  await expect(home(phone)).toHaveCount(0);
});

test("tabs share one refresh, and who leaves one has left them all", async ({
  context,
  page,
  server,
}) => {
  const { signInUrl } = await server.addAccount();
  await page.goto(signInUrl);
  await expect(home(page)).toBeVisible();
  const other = await context.newPage();
  await other.goto("/");
  await expect(home(other)).toBeVisible();

  const signedIn = async () => (await server.readCalls("/v1/bootstrap", "GET")).length;
  await expect.poll(signedIn).toBe(2);
  // Counted after both tabs have made their bootstrap call, so that the refreshes of their first
  // loads are already in the number.
  const before = (await bodies(server, "refresh")).length;
  // Both wait for a third tab that holds the refresh. When it goes, only one of them has to ask.
  const third = await context.newPage();
  // Locks are shared within an origin, so the third tab has to stand on the same server.
  await third.goto("/live");
  await third.evaluate(() => {
    // The promise never settles, so the lock is held until the tab closes; void lets evaluate
    // return without waiting for it.
    void navigator.locks.request("sanvel-web-refresh", () => new Promise(() => {}));
  });
  await Promise.all([page.reload(), other.reload()]);
  const countWaiting = () =>
    third.evaluate(async () => {
      const { pending = [] } = await navigator.locks.query();
      return pending.filter(({ name }) => name === "sanvel-web-refresh").length;
    });
  // Both must be queued before the lock is freed, or one could finish its refresh before the other
  // asks, and nothing would be shared.
  await expect.poll(countWaiting).toBe(2);
  await third.close();
  await expect(home(page)).toBeVisible();
  await expect(home(other)).toBeVisible();
  await expect.poll(signedIn).toBe(4);
  expect(await bodies(server, "refresh")).toHaveLength(before + 1);

  await skipSectionIntro(page);
  await page.getByRole("navigation").getByRole("button", { name: "Профиль" }).click();
  await server.addFault({ path: "/v1/web/auth/logout", status: 500 });
  await button(page, "Выйти из аккаунта").click();
  await expect(page.getByRole("alert")).toHaveText(
    "Не получилось выйти. Проверьте интернет и попробуйте ещё раз.",
  );
  // The failed attempt must leave the person signed in with the button at hand; this second one
  // gets through.
  await button(page, "Выйти из аккаунта").click();
  const door = { name: "Вход в Sanvel" };
  await expect(page.getByRole("heading", door)).toBeVisible();
  await expect(other.getByRole("heading", door)).toBeVisible();
});

test("a refresh that hangs is given up, and the next one brings home", async ({ page, server }) => {
  const { signInUrl } = await server.addAccount({ onboarded: true });
  // Installed before the page loads, so that the app's timers run on the clock that the test
  // moves.
  await page.clock.install();
  await server.addFault({ path: "/v1/web/auth/refresh", delayMs: 600_000, times: 1 });
  await page.goto(signInUrl, { waitUntil: "commit" });
  const asked = async () => (await server.readCalls("/v1/web/auth/refresh")).length;
  await expect.poll(asked).toBe(1);
  await expect(page.getByText("Открываем Sanvel")).toBeVisible();
  // Each retry moves the page's clock five seconds on, until the app gives up the hanging call and
  // asks again. The test needn't know the exact limit, but a third call would fail it.
  await expect(async () => {
    await page.clock.runFor(5000);
    expect(await asked()).toBe(2);
  }).toPass();
  await expect(home(page)).toBeVisible();
});

test("the desk's address for the signed-out shows the door to who was signed in", async ({
  page,
}) => {
  // Signs in first, since without a session the door would show anyway and prove nothing.
  await page.goto("/local/sign-in");
  await expect(home(page)).toBeVisible();
  await page.goto("/local/sign-out");
  await expect(page.getByRole("heading", { name: "Вход в Sanvel" })).toBeVisible();
});

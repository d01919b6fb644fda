/*
 * Holds conversations with the dialog trainer and checks how a turn is sent, repeated and
 * finished. A test enters through openTalk, which signs in and opens a scenario, and speaks
 * through say, which fills the field and sends it. Slow answers are made by faults with status
 * 202, and the page's clock is moved on so that the client asks again. The turn ids in the posts
 * show whether a repeat is still the same turn.
 */
import type { Page } from "@playwright/test";
import { expect, type LocalServer, test } from "./journey.ts";
import { App } from "./shots/app.ts";

/**
 * The star stands for the run's id, which the tests don't know beforehand.
 */
const TURNS = "/v1/dialogs/runs/*/turns";
const fieldOf = (page: Page) => page.getByLabel("Ваш ответ…");

/**
 * Installs the clock before signing in, so the timers the app sets are the steered ones. Either
 * button is accepted, because a scenario may already have been begun, and the talk counts as open
 * when its field is visible.
 */
async function openTalk(page: Page, server: LocalServer, scenario: RegExp) {
  const app = new App(page, server, "browser");
  await page.clock.install();
  await app.asAnna();
  await app.tab("Практика");
  await app.press(/^Влияние и Отношения/, "На работе: руководитель");
  await app.press(scenario);
  await app.press(/^(Начать|Продолжить) разговор$/);
  await expect(fieldOf(page)).toBeVisible();
  return app;
}

async function say(app: App, text: string) {
  await fieldOf(app.page).fill(text);
  await app.press("Отправить");
}

/**
 * The type names only turnId, but the bodies come back whole, so comparing two of them compares
 * everything that was sent.
 */
const sentTurns = async (server: LocalServer) =>
  (await server.readCalls(TURNS, "POST")).map(({ body }: { body: { turnId: string } }) => body);

test("a slow turn is asked for until it is there, and a later one can be sent again", async ({
  page,
  server,
}) => {
  const app = await openTalk(page, server, /^Отчёт в/);
  // An empty 202 means that the reply isn't ready yet. Two of them make the client send three
  // times, and the third send gets the real reply.
  await server.addFault({ path: TURNS, times: 2, status: 202, body: {} });
  await say(app, "Давайте сначала решим, что нужно к понедельнику.");
  for (const count of [1, 2]) {
    // The post is awaited before time moves, so the jump of 1500 ms falls into the pause before
    // the next try.
    await expect.poll(async () => (await sentTurns(server)).length).toBe(count);
    await page.clock.fastForward(1500);
  }
  await expect(page.getByText("Ход 2 из 10").first()).toBeVisible();
  const [first, ...again] = await sentTurns(server);
  // The repeats are equal to the first post, turnId included, which lets the server know them as
  // one turn.
  expect(again).toEqual([first, first]);
  await expect(page.getByText("Давайте сначала решим, что нужно")).toHaveCount(1);

  // Thirteen slow answers use up the client's patience with this turn.
  await server.addFault({ path: TURNS, times: 13, status: 202, body: {} });
  await say(app, "Спасибо за доверие, но выходные заняты");
  // The number of jumps isn't fixed: time moves by 1500 ms until the page says that the answer is
  // late.
  await expect(async () => {
    await page.clock.fastForward(1500);
    await expect(page.getByText(/^Ответ задерживается\./)).toBeVisible({ timeout: 200 });
  }).toPass();
  // Three posts of the first turn and thirteen of the second. With the faults used up, the next
  // press gets its reply.
  expect(await sentTurns(server)).toHaveLength(16);
  await app.press("Отправить ещё раз");
  await expect(page.getByText("Ход 3 из 10").first()).toBeVisible();
  const ids = (await sentTurns(server)).map((turn: { turnId: string }) => turn.turnId);
  // Seventeen posts, but two ids: sending again by hand keeps the id of the late turn.
  expect(new Set(ids).size).toBe(2);
});

test("a talk goes on after a reload, plays its last line, and ends in a score", async ({
  page,
  server,
}) => {
  const app = await openTalk(page, server, /^Скидка/);
  // This talk is already at its third turn when it opens, so the reload has something to lose.
  await expect(page.getByText("Ход 3 из 10").first()).toBeVisible();
  await page.reload();
  await app.tab("Практика");
  await app.press(/^Влияние и Отношения/);
  await app.press(/^Скидка/);
  await app.press("Продолжить разговор");
  await say(app, "Предлагаю решить вместе: что именно нужно?");
  // The reply begins by itself, and a press holds it.
  const playing = page.getByRole("button", { name: /^Прослушать реплику/, pressed: true });
  await playing.click();
  // The locator asks for a pressed button, so none is found once the playback is held.
  await expect(playing).toHaveCount(0);

  // How many turns remain isn't fixed here. While the field is there another line is said, and the
  // loop ends with the message that the talk is over.
  await expect(async () => {
    if (await fieldOf(page).isVisible()) await say(app, "Понимаю. Давайте договоримся о сроке.");
    await expect(page.getByText(/^Разговор окончен/)).toBeVisible({ timeout: 1000 });
  }).toPass();
  await app.press("Что получилось и что нет", "Четыре навыка разговора");
  await app.press("Дальше", "Повторить завтра");
  await app.press("Все разговоры");
  // The finished talk must be counted in the list as well, not only on its own result screen.
  await expect(page.getByRole("button", { name: /^Скидка.*Пройдено: 1/ })).toBeVisible();
  await page.getByRole("button", { name: "Назад" }).first().click();
  await expect(page.getByText("Короткие тренажёры").first()).toBeVisible();
});

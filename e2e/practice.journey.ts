/*
 * Drives the practice tab as a signed-in member: the skills computed from past analyses, a late or
 * lost network, the mark of a trainer done today, a press beside the tab bar and the flight of a
 * tile into its trainer. The tests about history put a route in place of the server's sessions,
 * while the diction test makes a real call and moves the clocks of server and page together.
 * Routes, clocks and init scripts are set before the page asks for what they change, as they don't
 * reach back.
 */
import type { Page } from "@playwright/test";
import { DAY_MS } from "../src/core/app-day.ts";
import { expect, type LocalServer, test } from "./journey.ts";

const CRITERIA = ["goalFit", "clarity", "structure", "specificity", "vocabulary"];

/**
 * Gives a past analysis as the history returns it. The scores are matched to CRITERIA by position,
 * so their order counts.
 */
const analysis = (daysAgo: number, scores: number[]) => ({
  id: crypto.randomUUID(),
  createdAt: new Date(Date.now() - daysAgo * DAY_MS).toISOString(),
  scenarioId: "impromptu",
  scenarioTitle: `Тема ${daysAgo}`,
  mode: "voice",
  score: 63,
  summary: "Мысль понятна.",
  scores: Object.fromEntries(CRITERIA.map((key, index) => [key, scores[index]])),
});
/**
 * Two analyses lie within the last 30 days and one before them. The expected skills follow from
 * the mean of the first two against the third: the structure has (41 + 40) / 2 = 40.5, shown as
 * 41, and 41 - 35 gives the rise of 6. For clarity 62.5 is shown as 63, 7 below the earlier 70.
 */
const items = [
  analysis(2, [72, 64, 41, 80, 58]),
  analysis(9, [75, 61, 40, 77, 59]),
  analysis(40, [70, 70, 35, 79, 59]),
];
const SESSIONS = "**/v1/speech/sessions?*";

const button = (page: Page, name: string | RegExp) => page.getByRole("button", { name });
const tiles = (page: Page) => page.locator(".sv-hub-tiles [data-trainer]");
const tile = (page: Page, id: string) => page.locator(`.sv-hub-tiles [data-trainer=${id}]`);
const openTab = (page: Page) =>
  page.locator(".bottom-nav").getByRole("button", { name: "Практика" }).click();

async function signIn(page: Page, server: LocalServer) {
  // Runs before the page's own scripts on each load, so the mark is there when the app first
  // looks, also after a reload.
  await page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  const account = await server.addAccount({ onboarded: true });
  await page.goto(account.signInUrl);
  await expect(page.locator("[data-tab=home] h1")).toBeVisible();
  return account;
}

test("the tab shows how the criteria have moved, and leads to the weakest one's trainer", async ({
  page,
  server,
}) => {
  await page.route(SESSIONS, (route) => route.fulfill({ json: { items } }));
  await signIn(page, server);
  await openTab(page);

  const skills = page.getByRole("list", { name: "Навыки" }).getByRole("button");
  // The last two have no arrow, as 79 and 59 equal the scores of 40 days ago.
  await expect(skills).toHaveText([
    "Цель74%↑4",
    "Ясность63%↓7",
    "Структура41%↑6",
    "Конкретика79%",
    "Словарь59%",
  ]);
  await expect(page.getByRole("region", { name: "Структура — 41, ниже других" })).toContainText(
    "Соберите тезис, пример и вывод, затем проговорите по суфлёру.",
  );
  // The structure is the weakest with 41, so its trainer must come first, be wide and carry the
  // recommendation in its accessible name.
  await expect(tiles(page).first()).toHaveAccessibleName(/^Выступление.*Рекомендуем$/);
  await expect(tiles(page).first()).toHaveClass(/--wide/);

  await button(page, "Подробнее").click();
  await expect(page.getByRole("dialog")).toContainText("Лучший рост за 30 дней — «Структура», +6.");
  await page.keyboard.press("Escape");

  await button(page, /^Конкретика: 79/).click();
  await button(page, "Тренировать в «Экспромте»").click();
  // Leaving for the trainer must take both the tab and the dialog above it away.
  await expect(page.locator("[data-tab=practice_hub]")).toBeHidden();
  await expect(page.getByRole("dialog", { name: "Конкретика" })).toBeHidden();
});

test("a history that comes late shows by itself, and stays when the network goes", async ({
  page,
  server,
}) => {
  // Holds the history back until the test calls answer(). The promise's executor runs at once, so
  // the empty function is replaced before anybody can call it.
  let answer = () => {};
  const answered = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route(SESSIONS, (route) => answered.then(() => route.fulfill({ json: { items } })));
  // Must come before the app starts, so that its timers are made on the clock that runFor moves.
  await page.clock.install();
  await signIn(page, server);
  // Listens before the tab opens; a request sent earlier than the wait would be missed.
  const asked = page.waitForRequest("**/v1/speech/sessions?limit=50");
  await openTab(page);
  await asked;

  // Five seconds on the page's clock pass without an answer, which is enough for the failure to
  // show. The request itself is still open, and its late answer must replace the failure with the
  // three rows.
  await page.clock.runFor(5000);
  const failure = page.getByText("Не удалось загрузить навыки и историю");
  await expect(failure).toBeVisible();
  answer();
  const rows = button(page, /Открыть разбор$/);
  await expect(rows).toHaveCount(3);
  await expect(failure).toBeHidden();
  // Its code would not come any more.
  await expect(page.getByText("Ваш путь")).toBeVisible();

  // A route answers without the network, so it has to go before being offline can make a request
  // fail.
  await page.unroute(SESSIONS);
  await page.context().setOffline(true);
  await expect(page.getByText("Не удалось обновить историю")).toBeVisible({ timeout: 15_000 });
  const banner = page.locator(".sv-hub").getByText("Нет сети — показываем сохранённое");
  await expect(banner).toBeVisible();
  await expect(rows).toHaveCount(3);
  // One tile of each kind: offline the first is muted and the second is not.
  await expect(tile(page, "trainer")).toHaveClass(/is-muted/);
  await expect(tile(page, "erudition")).not.toHaveClass(/is-muted/);

  await page.context().setOffline(false);
  await expect(banner).toBeHidden();
});

test("yesterday's diction counter marks its tile until five in Moscow, and no longer", async ({
  page,
  server,
}) => {
  // One minute before five the app's day is still that of March 7, though the calendar says March
  // 8. Both clocks must agree, since the server counts the use and the page shows it.
  const before = "2026-03-08T04:59:00+03:00";
  await server.setClock({ now: before });
  await page.clock.setFixedTime(before);
  const { accessToken } = await signIn(page, server);
  await page.route("**/v1/me/achievement-events", (route) =>
    route.fulfill({ json: { events: [] } }),
  );
  // Uses up the quota past the page, which therefore doesn't know of it until it asks again.
  await page.request.post("/v1/me/quotas/consume", {
    headers: { authorization: `Bearer ${accessToken}` },
    data: { key: "tongue", idempotencyKey: "first-card" },
  });
  await openTab(page);
  // The tab has to be there before the event is sent, or nothing would be listening to it.
  await tile(page, "tongue").waitFor();
  // Makes the tab ask past its cache.
  await page.evaluate(() => dispatchEvent(new Event("online")));
  await expect(tile(page, "tongue")).toContainText("Сделано сегодня");

  // Two minutes later a new day has begun, and the same use must not count for it.
  const after = "2026-03-08T05:01:00+03:00";
  await server.setClock({ now: after });
  await page.clock.setFixedTime(after);
  await page.reload();
  await openTab(page);
  await expect(tile(page, "tongue")).toContainText("До ур. 2");
  await expect(tile(page, "tongue")).not.toContainText("Сделано сегодня");
});

test("the lowest part of a tile that the tab bar leaves in sight answers a slow press, too", async ({
  page,
  server,
}) => {
  await signIn(page, server);
  await openTab(page);
  const speech = tile(page, "speech");
  await speech.waitFor();
  // Brings the tile's lower end to the bottom of the view, where the tab bar covers part of it.
  await speech.evaluate((element) => element.scrollIntoView({ block: "end" }));
  const { x } = (await speech.boundingBox()) ?? { x: 0 };
  const bar = (await page.locator(".bottom-nav").boundingBox()) ?? { y: 0 };
  // 4 px above the bar is the lowest strip of the tile that can still be touched.
  await page.mouse.move(x + 20, bar.y - 4);
  await page.mouse.down();
  // Holds the press for 200 ms, longer than a plain click() does, so that a tile which moves or
  // reacts while held is noticed.
  await page.waitForTimeout(200);
  await page.mouse.up();
  await expect(page.getByRole("heading", { name: "Выступление", level: 1 })).toBeVisible();
});

for (const [place, root] of [
  ["home", "[data-tab=home]"],
  ["the practice tab", "[data-tab=practice_hub]"],
] as const) {
  test(`a tile of ${place} flies into its trainer and back`, async ({ page, server }) => {
    await server.reset("classic");
    // Asks for motion explicitly, since the last step of the test compares with reduced motion.
    await page.emulateMedia({ reducedMotion: "no-preference" });
    await signIn(page, server);
    if (place !== "home") await openTab(page);
    // Keeps a list inside the page and gives the test a handle to it. The replaced animate() notes
    // the name of a moving part or tile, then calls the real one with the same arguments, so the
    // flight itself goes on as usual. It holds until the page is loaded anew.
    const moves = await page.evaluateHandle(() => {
      const seen: string[] = [];
      const { animate } = Element.prototype;
      Element.prototype.animate = function (this: HTMLElement, ...call) {
        const moved = this.dataset.tileFlight ?? this.dataset.trainer;
        if (moved) seen.push(moved);
        return animate.apply(this, call);
      };
      return seen;
    });
    const impromptu = page.locator(`${root} [data-trainer=trainer]`);
    // Matches the flying copies and the tile they fly to; none left means that the flight has
    // ended.
    const ghosts = page.locator("[data-tile-flight], .is-flight-target");

    async function thereAndBack() {
      // splice(0) empties the list in the page and returns what was in it, so each direction is
      // counted by itself.
      await moves.evaluate((seen) => seen.splice(0));
      await impromptu.click();
      await expect(page.locator("[data-trainer-hero=trainer]")).toBeVisible();
      // Waits for the end of the flight before reading the list, or late moves would be counted
      // for the way back.
      await expect(ghosts).toHaveCount(0);
      const there = await moves.evaluate((seen) => seen.splice(0));
      await button(page, "Назад").first().click();
      await expect(impromptu).toBeVisible();
      await expect(ghosts).toHaveCount(0);
      return { there, back: await moves.jsonValue() };
    }

    // The first visit brings the trainer's code, and asks how to practise.
    await impromptu.click();
    await button(page, /^Игра/).click();
    await button(page, "Назад").first().click();

    const { there, back } = await thereAndBack();
    expect(there).toEqual(["header", "mascot"]);
    // On the way back the order is left open, and further moves are allowed; on the way there the
    // list must match exactly.
    expect(back).toEqual(expect.arrayContaining(["header", "mascot", "trainer"]));

    await page.emulateMedia({ reducedMotion: "reduce" });
    // With reduced motion the same way must work without a single noted animation.
    expect(await thereAndBack()).toEqual({ there: [], back: [] });
  });
}

/*
 * Plays rounds of the diction deck and checks the cards on screen, the day's quest on the home
 * page and the requests behind them. A test signs in with enter at a chosen hour and host, reaches
 * the deck by the quest, the evening card or the trainer's own button, and opens the first card
 * with startRound. Opening a card is confirmed by the server through the quota call, so those
 * calls are counted, cut off or refused. Swipes are made with real mouse moves, to the pixel.
 */
import type { Page } from "@playwright/test";
import { readAloud, startRound } from "./diction-steps.ts";
import { expect, type LocalServer, test } from "./journey.ts";
import { App, type Host } from "./shots/app.ts";

const cardOf = (page: Page) => page.locator(".sv-diction-card");

/**
 * Flags, hour and the introduction's mark are set before signing in, so the home page is built
 * with them from its first load.
 */
async function enter(page: Page, server: LocalServer, time = "15:00", host: Host = "browser") {
  const app = new App(page, server, host);
  await server.setFlags({ flags: { game_intros_v1: false } });
  await app.setMoscowTime(time);
  await page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  await app.asAnna();
  return app;
}

/** From home by the day's quest. Gives the quest's first step. */
async function followQuest({ page }: App) {
  // Given back as a locator and not as an element, so the caller can look at the step again after
  // returning home.
  const warmUp = page.getByRole("list", { name: "Три шага" }).getByRole("listitem").first();
  // Not done at the start, or the tick checked at the end would prove nothing.
  await expect(warmUp).not.toHaveClass(/is-done/);
  await page
    .getByRole("button", { name: /^Начать/ })
    .first()
    .click();
  return warmUp;
}

/**
 * Moves the card by dx and dy from a point 150 px right and 60 px down from its corner. The hover
 * waits until the card stands still, so the box measured next is its resting place.
 */
async function drag(page: Page, dx: number, dy = 0) {
  await cardOf(page).hover({ position: { x: 150, y: 60 } });
  const { x = 0, y = 0 } = (await cardOf(page).boundingBox()) ?? {};
  // Whole pixels keep the distance exact, as a drag of 71 must be told from one of 72.
  const from = { x: Math.round(x) + 150, y: Math.round(y) + 60 };
  await page.mouse.move(from.x, from.y);
  await page.mouse.down();
  await page.mouse.move(from.x + dx, from.y + dy, { steps: 4 });
  await page.mouse.up();
  // A card on its way out would still be under the mouse of the next drag, so the move ends when
  // it has gone.
  await expect(page.locator(".sv-diction-card.is-leaving")).toHaveCount(0);
}

test("the day's quest leads into a round, whose sound stays on the device", async ({
  page,
  server,
}) => {
  // Wraps the microphone before the app's scripts run and keeps each track it gives out. The
  // original is bound to mediaDevices, because the browser refuses the method without its owner.
  await page.addInitScript(() => {
    const { mediaDevices } = navigator;
    const open = mediaDevices.getUserMedia.bind(mediaDevices);
    const tracks: MediaStreamTrack[] = [];
    mediaDevices.getUserMedia = async (wish) => {
      const stream = await open(wish);
      tracks.push(...stream.getTracks());
      return stream;
    };
    Object.assign(window, { micStates: () => tracks.map(({ readyState }) => readyState) });
  });
  const sentBytes: number[] = [];
  // Listens from before the first load, so the largest body of the whole test is known at the end.
  // A request without a body counts as 0.
  page.on("request", (request) => sentBytes.push(request.postDataBuffer()?.length ?? 0));
  const app = await enter(page, server);
  const warmUp = await followQuest(app);
  // The server's task ends with the levels of its cards, which the deck reads and doesn't show.
  await app.see(/^Задача: карточки в\sтемпе «Обычно»$/);
  await app.see("Начать · Обычно");
  await startRound(app);

  await readAloud(app);
  await app.press("Следующая карточка", "2/3");

  await app.press("Записать и послушать");
  // Waits until the timer has left 0:15 and 0:14 behind, so the recording holds sound worth
  // measuring.
  await expect(page.getByRole("timer")).not.toHaveText(/0:1[45]/);
  await app.press("Остановить запись");
  await app.press("Послушать себя");
  await app.press("Смазан звук");
  await app.press("Следующая карточка", "3/3");

  await app.press("Как это работает");
  // The third card is left without a rating, so the summary shows one card read aloud, one
  // recorded and one skipped.
  await app.press("Закончить разминку", "Разминка закончена");
  await expect(page.locator(".sv-round-tiles li")).toHaveText([
    /Чётко\s*вслух/,
    /Смазан звук\s*с записью/,
    /Пропущено/,
  ]);

  await app.closeSheets();
  await app.press("Назад", "Начать · ");
  await app.press("Назад");
  await expect(warmUp).toHaveClass(/is-done/);
  // One track was opened in all, and it has ended: the microphone isn't held after the round.
  expect(await page.evaluate("micStates()")).toEqual(["ended"]);
  // Two seconds of sound would be ten times as much.
  expect(Math.max(...sentBytes)).toBeLessThan(4000);

  await expect
    .poll(async () => {
      // Leaving the page makes the client send the events it has gathered. The signal is repeated
      // with every poll, as the last event may not be gathered at the first.
      await page.evaluate(() => dispatchEvent(new Event("pagehide")));
      const calls: { body: { events?: { action: string }[] } }[] = await server.readCalls(
        "/v1/user-behaviors",
        "POST",
      );
      return calls
        .flatMap(({ body }) => body.events ?? [])
        .filter(({ action }) => /diction_(card_skip|round_done)/.test(action));
    })
    .toMatchObject([
      { action: "diction_card_skip", metadata: { stage: "card" } },
      { action: "diction_round_done", metadata: { read: "1", recorded: "1", rated: "2" } },
    ]);
});

test("a round that is only read aloud, with the network gone for a while, ticks the quest too", async ({
  page,
  server,
}) => {
  const app = await enter(page, server, "15:00", "messenger");
  const warmUp = await followQuest(app);
  await startRound(app);
  // The first opening must be confirmed before the line is cut, or the failure would hit the wrong
  // card.
  await expect
    .poll(() => server.readCalls("/v1/me/quotas/consume", "POST"))
    .toMatchObject([{ status: 200 }]);

  await page.context().setOffline(true);
  await app.press("Избранное", "Не удалось изменить избранное.");
  // The failed change is taken back, so the button doesn't show a favourite the server never got.
  await expect(app.button("Избранное")).toHaveAttribute("aria-pressed", "false");
  await app.press("Дальше", "Не удалось подтвердить открытие карточки");
  await page.context().setOffline(false);
  // The second argument is left to its default, and only the name of the button to press differs.
  await startRound(app, undefined, "Повторить открытие");

  // Three cards are read, and the button after the last one ends the round instead of turning the
  // card.
  for (const next of ["Следующая карточка", "Следующая карточка", "Завершить разминку"]) {
    await readAloud(app);
    await app.press(next);
  }
  await expect(page.locator(".sv-round-tiles li")).toHaveText(new Array(3).fill(/Чётко\s*вслух/));

  // Goes back screen by screen until home is reached. The check before each press keeps it from
  // leaving home again.
  await expect(async () => {
    if (!(await warmUp.isVisible())) await page.evaluate(() => window.sanvelStandin?.pressBack());
    await expect(warmUp).toBeVisible({ timeout: 1000 });
  }).toPass();
  await expect(warmUp).toHaveClass(/is-done/);
});

test("the evening card leads into the deck, which is leafed by a swipe of 72 px", async ({
  page,
  server,
}) => {
  const app = await enter(page, server, "21:55");
  await app.press(/^Сохранить серию/);
  await startRound(app);
  await expect.poll(() => server.readCalls("/v1/me/quotas/consume", "POST")).toHaveLength(1);

  // One pixel short of the 72 that turn a card.
  await drag(page, 71);
  // Far enough to the side, but with 19 px of drift downwards. Had it counted, the counter would
  // show 2/3, since a drag to the right goes forward.
  await drag(page, 120, 19);
  // Longer than a step waits for the opening before it.
  await page.waitForTimeout(1000);
  await app.see("1/3");
  await drag(page, 72);
  await app.see("2/3");
  await drag(page, -72);
  await app.see("1/3");
  await page.keyboard.press("ArrowRight");
  await app.see("2/3");
  // Three cards were entered by turning, yet only the first visits to card 1 and card 2 are paid
  // for. Going back and forth between them spends nothing more.
  await expect.poll(() => server.readCalls("/v1/me/quotas/consume", "POST")).toHaveLength(2);
});

test("the first opening of the day is refused: the card closes and says why", async ({
  page,
  server,
}) => {
  const app = await enter(page, server);
  // Laid before the deck opens, so the very first card meets the refusal.
  await server.addFault({ path: "/v1/me/quotas/consume", status: 429, code: "QUOTA_HARD_CAP" });
  await app.press(/^Дикция/);
  const gate = page.getByRole("dialog", { name: "Новые карточки на сегодня закончились" });
  // The gate is passed as what startRound waits for, since a refused opening never shows the
  // button for reading aloud.
  await startRound(app, gate);
  await gate.getByRole("button", { name: "Закрыть" }).click();
  // Pressing the closed card asks for the opening again, and this time the card can be read.
  await page.getByLabel(/^Закрытая карточка/).click();
  await app.see("Прочитать вслух");
});

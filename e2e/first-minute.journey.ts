/*
 * Follows the first recorded minute through its good and bad turns: queued, spoken twice, offline,
 * without room on the device, and not heard. Each test steers the server or breaks something in
 * the browser, then speaks through the same helper. Counting the ids of the sent takes shows
 * whether a take was sent anew or merely repeated.
 */
import { DAY_MS } from "../src/core/app-day.ts";
import { FIRST_DAY, openFirstMinute, speakFor } from "./coach-steps.ts";
import { ANALYZE, bodiesOf, comeBackHome, recordSelfIntro, sentIds, test } from "./coach-test.ts";
import { hearing } from "./fake-voice.ts";
import { expect } from "./journey.ts";
import { openProgram } from "./program.ts";
import type { App } from "./shots/app.ts";

const WITH_ADVICE = "Ещё раз с этим советом — бесплатно";

test.use({ launchOptions: hearing([{ seconds: 60, dbfs: -20 }]) });

/**
 * Expects home or a screen ready to record; the text is what must show once the take is finished,
 * which differs with the network and the outcome.
 */
async function sayMinute(app: App, text: string) {
  await app.press("Начать запись");
  await speakFor(app, 10);
  await app.press(/^Готово$/, text);
}

/**
 * Runs inside the page, so it can't use anything from this module. Gives an empty text while no
 * such key exists, which lets the caller go on polling.
 */
const storedAttempt = () =>
  localStorage.getItem(Object.keys(localStorage).find((key) => key.includes(".attempt.")) ?? "") ??
  "";

test("a self-introduction that was queued in the coach is awaited by the first minute", async ({
  app,
}) => {
  // Queued for 600,000 ms; moving the server's clock by 700,000 ms later takes it past that.
  await app.server.steerTakes({ outcome: "ok", queuedMs: 600_000 });
  await app.asNewMember("Первая минута");
  await recordSelfIntro(app);
  // The app is opened anew next, so the attempt must have its session noted by then, or there
  // would be nothing to wait for.
  await expect.poll(() => app.page.evaluate(storedAttempt)).toContain('"sessionId"');

  await app.open("/", "Первая минута");
  await app.press(FIRST_DAY, "Разбираем вашу минуту");
  await app.server.setClock({ advanceMs: 700_000 });
  await app.see(WITH_ADVICE);
  await expect(app.button("Послушать себя")).toBeHidden();
  // One id: the first minute took over the queued take and sent none of its own.
  expect(await sentIds(app)).toHaveLength(1);
});

test("the first minute is spoken twice, becomes a program, and is repeated on its day 7", async ({
  app,
}) => {
  // Two takes on the first day and a third on day 7.
  await app.server.steerTakes({ outcome: "ok", times: 3 });
  await openFirstMinute(app, "Готов к записи");
  await app.press("Начать запись", /с — и можно закончить/);
  await expect(app.button(/^Готово$/)).toBeDisabled();
  // Nobody presses the button to finish: the full minute ends the recording, hence the 60 seconds
  // expected in the first body.
  await app.page.clock.fastForward(60_000);
  await app.see("Программа на 14 дней");

  await app.press(WITH_ADVICE, "Попытка 2 · то же задание");
  await sayMinute(app, "Поделиться прогрессом");
  const [first, second] = await bodiesOf(app, ANALYZE);
  expect(first).toMatchObject({ audioDurationSec: 60, training: { firstMinute: true } });
  expect(second?.training).toHaveProperty("firstSessionId");
  await app.press("Собрать программу", "Сегодня: день 1");
  await app.press("На главную");
  await expect(app.button(/^Серия: 1 день/)).toBeVisible();

  // Day 1 plus six days is day 7. Both clocks have to move, as the server and the page each have
  // their own.
  await app.server.setClock({ advanceMs: 6 * DAY_MS });
  await app.page.clock.setSystemTime(Date.now() + 6 * DAY_MS);
  await app.page.goto("/");
  await openProgram(app.page);
  await app.press("Записать минуту", "Программа · день 7");
  await sayMinute(app, "К программе");
  await expect(app.button("Собрать программу")).toBeHidden();
  await app.press("Сравнить с началом", "Было → стало");
});

test("a minute without a network is kept, and home leads back to its second attempt", async ({
  app,
  context,
}) => {
  await app.server.steerTakes({ outcome: "ok", times: 2 });
  await openFirstMinute(app, "Готов к записи");
  await context.setOffline(true);
  await sayMinute(app, "Запись сохранена — отправим, когда появится сеть");
  await context.setOffline(false);
  await app.see(WITH_ADVICE);

  await comeBackHome(app);
  await app.press(/^Продолжить|[Вв]тор(ая|ую) (попытк|запис)|советом/, "Попытка 2 · то же задание");
  await sayMinute(app, "Поделиться прогрессом");
  // Two attempts, two ids; the set lets a repeated sending of the same take pass.
  expect(new Set(await sentIds(app)).size).toBe(2);
});

test("a minute that the device has no room for isn't promised to wait there, and can be sent again", async ({
  app,
  context,
}) => {
  await openFirstMinute(app, "Готов к записи");
  // Every write to IndexedDB by put now fails as on a full device, so being offline can't be
  // bridged by storing the take.
  await app.page.evaluate(() => {
    IDBObjectStore.prototype.put = () => {
      throw new DOMException("Full", "QuotaExceededError");
    };
  });
  await context.setOffline(true);
  await sayMinute(app, "Не удалось отправить запись");
  await context.setOffline(false);
  await app.press("Отправить ещё раз", WITH_ADVICE);
  // Sending again must reuse the id, so that both tries count as one take.
  expect(new Set(await sentIds(app)).size).toBe(1);
});

test("whoever wasn't heard in the first minute records anew, and doesn't send the silence again", async ({
  app,
}) => {
  await app.server.steerTakes({ outcome: "not_heard" });
  await openFirstMinute(app, "Готов к записи");
  await sayMinute(app, "Не расслышали речь");
  await expect(app.button("Отправить ещё раз")).toBeHidden();
  await app.press("Начать запись", /с — и можно закончить/);
});

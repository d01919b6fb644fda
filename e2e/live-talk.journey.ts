/*
 * Long recordings are sent to the server minute by minute, and these journeys disturb the way
 * there: failing storage, a cut line, an expired address, a reload, a second tab. beginTalk brings
 * a new member to a running recording. Each minute then takes a short real wait, in which the fake
 * microphone gives sound, and a jump of the page's clock, which ends the minute. The server's
 * record of calls shows what arrived, how often and in which order.
 */
import type { Page } from "@playwright/test";
import { hearing } from "./fake-voice.ts";
import { skipSectionIntro } from "./hub-steps.ts";
import { expect, type LocalServer, test } from "./journey.ts";
import { App } from "./shots/app.ts";

test.use({ launchOptions: hearing([{ seconds: 60, dbfs: -20 }]) });

async function beginTalk(page: Page, server: LocalServer) {
  // Has to come before the app opens, so that its timers are made on the clock that the journeys
  // move.
  await page.clock.install();
  const app = new App(page, server, "browser");
  await app.asNewMember("Первая минута");
  await skipSectionIntro(page);
  await app.tab("Практика");
  await app.press(/^Живая речь/);
  await app.press("Принимаю", "Сколько минут записывать");
  await app.press("Начать запись", "Идёт запись");
  return app;
}

test("every minute of a talk arrives once and in order, though the storage fails and its addresses run out", async ({
  page,
  server,
}) => {
  const app = await beginTalk(page, server);

  const failStorage = () => server.addFault({ path: "/v1/uploads/*", method: "PUT", status: 503 });
  const readStored = async () =>
    (await server.readCalls("/v1/uploads/*", "PUT")).filter(
      ({ status }: { status: number }) => status === 200,
    );
  // The browser itself repeats a call whose connection breaks, so the line is cut on its side.
  async function cutLine() {
    // Lets the first two minutes land before the line is cut, so the broken call is the third
    // minute's and not a retry of an earlier one.
    await expect.poll(readStored).toHaveLength(2);
    // The call is ended inside the browser, so the server never counts it.
    await page.route("**/v1/uploads/*", (call) => call.abort(), { times: 1 });
  }
  for (const disturb of [failStorage, failStorage, cutLine]) {
    await disturb();
    // The microphone hears in real time, whatever the page's clock says.
    await page.waitForTimeout(600);
    await app.press("Отметить");
    await page.clock.fastForward(60_000);
  }
  await page.waitForTimeout(600);
  // The third minute waits for the line, and its address runs out meanwhile.
  await server.setClock({ advanceMs: 11 * 60_000 });
  // Ends the fourth piece, the rest after three full minutes.
  await app.press("Стоп", "Разбираем речь");
  await server.setClock({ advanceMs: 10_000 });
  await app.see("Главное сейчас");

  const puts = await server.readCalls("/v1/uploads/*", "PUT");
  const stored = await readStored();
  const slots = await server.readCalls("/v1/live-speech/recordings/*/chunks");
  // One address is asked for per piece, and a second one for index 2, whose first ran out while it
  // waited.
  expect(slots.map(({ body }: { body: { index: number } }) => body.index)).toEqual([0, 1, 2, 2, 3]);
  expect(stored).toHaveLength(4);
  // Four stored pieces and two answers of 503 make six; the aborted call isn't among them.
  expect(puts).toHaveLength(6);
  for (const { headers } of puts) expect(headers).not.toHaveProperty("authorization");
  const lengths = await page.evaluate(
    (sounds) =>
      Promise.all(
        sounds.map(async (sound) => {
          const bytes = await (await fetch(sound)).arrayBuffer();
          // The context is there only to decode, so one channel and one frame are enough.
          const audio = await new OfflineAudioContext(1, 1, 48_000).decodeAudioData(bytes);
          return audio.duration;
        }),
      ),
    stored.map(({ body }: { body: string }) => body) as string[],
  );
  // Each piece had about 0.6 seconds of real sound, whatever length the page's clock gave it; half
  // of that proves that it isn't empty and can be decoded.
  for (const seconds of lengths) expect(seconds).toBeGreaterThan(0.3);
});

test("a talk whose page was loaded anew in the middle is analysed as far as it had come, from any screen", async ({
  page,
  server,
}) => {
  const app = await beginTalk(page, server);
  await page.waitForTimeout(600);
  await page.clock.fastForward(60_000);
  // The reload has to wait until the first minute is with the server, or there would be nothing to
  // analyse.
  await expect
    .poll(() => server.readCalls("/v1/live-speech/recordings/*/chunks/0/transcribe"))
    .toHaveLength(1);
  await page.reload();
  await app.see("Первая минута");
  // Asked before the talk's own screen is opened again: the start of the app is enough to finish
  // it.
  await expect.poll(() => server.readCalls("/v1/live-speech/recordings/*/finish")).toHaveLength(1);
  await server.setClock({ advanceMs: 10_000 });
  // Its first practice is worth an award.
  await app.press("Продолжить");
  await app.tab("Практика");
  await app.press(/^Живая речь/, "Сколько минут записывать");
  await app.press("Мои разговоры", "Готово");
});

test("another tab doesn't end a talk that is still recorded, nor one whose last minute is on its way", async ({
  page,
  server,
}) => {
  const app = await beginTalk(page, server);
  await page.waitForTimeout(600);
  await page.clock.fastForward(60_000);
  // A page of the same context, so it shares the storage in which the first tab works.
  const otherTab = new App(await page.context().newPage(), server, "browser");
  await otherTab.open("/", "Первая минута");
  await otherTab.tab("Практика");
  await otherTab.press(/^Живая речь/, "Сколько минут записывать");

  let letThrough = () => {};
  const isOpen = new Promise<void>((resolve) => {
    // The promise runs this function at once, so letThrough is the real resolver before any upload
    // can wait for it.
    letThrough = resolve;
  });
  // Set after the first minute, this holds back the last piece, so the other tab looks in while it
  // is still on its way.
  await page.route("**/v1/uploads/*", async (route) => {
    await isOpen;
    await route.continue();
  });
  await app.press("Стоп", "Отправляем запись");
  await otherTab.open("/", "Первая минута");
  await otherTab.tab("Практика");
  await otherTab.press(/^Живая речь/, "Сколько минут записывать");
  letThrough();
  const finishes = () => server.readCalls("/v1/live-speech/recordings/*/finish");
  await expect.poll(finishes).not.toEqual([]);
  // One finish in all, and it counts both pieces: the full minute and the rest that was held back.
  expect(await finishes()).toMatchObject([{ body: { chunkCount: 2 } }]);
  const stored = { status: 200 };
  // Arrays must match in length too, so this also says that neither piece was sent twice.
  expect(await server.readCalls("/v1/uploads/*", "PUT")).toMatchObject([stored, stored]);
});

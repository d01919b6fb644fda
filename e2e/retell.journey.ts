/*
 * Goes through a retelling in one run: a recording that is too short, then a round where the clock
 * ends both reading and speaking, then a sending that waits for the network. The page's clock is
 * moved by the test, while the microphone hears a prepared sound. In the end the server's log must
 * hold a single round.
 */
import { hearing } from "./fake-voice.ts";
import { expect, test } from "./journey.ts";
import { App } from "./shots/app.ts";

// 90 seconds of sound outlast the 30 seconds for speaking, so the recording isn't silent at its
// end.
test.use({ launchOptions: hearing([{ seconds: 90, dbfs: -20 }]) });

test("a text is read against the clock, retold, and counts once, however often it is sent", async ({
  page,
  server,
}) => {
  const app = new App(page, server, "browser");
  const phase = (name: string) => page.locator(`[data-retell-phase=${name}]`).waitFor();
  await server.reset("classic");
  await server.setFlags({ flags: { retell_v1: true } });
  await page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  // Installed before the app starts, so that the countdowns run on the clock that the test can
  // move.
  await page.clock.install();
  await app.asNewMember("Слово дня");
  await app.press(/^Пересказ/, "Как хотите заниматься?");
  await app.press(/^Игра/, "60 слов · чтение 20 с");

  await app.press("Начать");
  await phase("read");
  await app.press("Пересказать");
  await phase("record");
  // Leaves a recording of about a second and a half, which is refused as too short and offers no
  // repeated sending.
  await page.waitForTimeout(1500);
  await app.press("Готово", /^Запись слишком короткая\. Скажите хотя бы одно предложение\.$/);
  await expect(app.button("Повторить отправку")).toBeHidden();

  // Nobody presses anything: the time to read ends, then the time to speak.
  await app.press("Другой текст");
  await phase("read");
  // Half a second more than the 20 seconds for reading, so the change to recording is surely due.
  await page.clock.runFor(20_500);
  await phase("record");
  await page.waitForTimeout(1500);
  // The network goes before the time to speak ends, so the first sending already fails and the
  // recording has to be kept.
  await page.context().setOffline(true);
  await page.clock.runFor(30_500);
  await app.see(/^Нет сети\. Запись сохранена — проверим её здесь/);
  // What was said isn't thrown away by one press.
  await app.press("Другой текст", "Удалить пересказ?");
  await app.press("Оставить");

  const judged = { verdict: "incomplete", factsCount: 2, factsConveyed: [true, false, true] };
  // Lets the server answer and then replaces the judgement, so the rest of the answer stays real.
  // Two of the three facts are conveyed, and 28.2 seconds appear as 28.
  await page.route("**/v1/retell/analyze", async (route) => {
    const answer = await (await route.fetch()).json();
    await route.fulfill({ json: { ...answer, ...judged, wordCount: 47, durationSec: 28.2 } });
  });
  // It goes by itself.
  await page.context().setOffline(false);
  await app.see(/^Суть передана: 2 из 3 · 47 слов · 28 с$/);
  const calls = await server.readCalls("/v1/trainer/rounds", "POST");
  // Neither the short recording nor the failed sending may have counted as a round.
  expect(calls).toHaveLength(1);
});

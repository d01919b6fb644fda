/*
 * Plays one round of synonyms as a signed-in user, with the page's clock driven by hand. The drawn
 * word is read from the heading, then looked for in the entry and in the topic id of the posted
 * round, before the way back out is walked.
 */
import { expect, test } from "./journey.ts";
import { App } from "./shots/app.ts";

test("a minute of synonyms is counted, and its entry remembers it", async ({ page, server }) => {
  const app = new App(page, server, "browser");
  await server.setFlags({ flags: { game_intros_v1: false } });
  await page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  await page.clock.install();
  await app.asAnna();
  await app.press(/^Словарный запас/, /^Выпало: /);

  // The reels ignore a press until they are still.
  const start = app.button("Начать минуту");
  // A pass that finds the button gone doesn't press again, it just waits longer for the recording.
  await expect(async () => {
    if (await start.isVisible()) await start.click({ timeout: 2000 });
    await expect(page.getByText(/^идёт запись/i).first()).toBeVisible({ timeout: 3000 });
  }).toPass();
  // Cuts off the quotation marks: «дом» becomes дом, the bare form that the topic id carries.
  const task = (await page.getByRole("heading", { name: /^«.+»$/ }).innerText()).slice(1, -1);
  await page.waitForTimeout(1500); // the microphone hears in real time
  await page.clock.runFor(12_000);
  await app.press("Готово", "Ещё слово");
  await expect(page.getByText(`к слову «${task}»`)).toBeVisible();

  const [round] = await server.readCalls("/v1/trainer/rounds", "POST");
  expect(round.body).toMatchObject({ mode: "voice", resultHits: expect.any(Number) });
  expect(round.body.topicId).toContain(`erudition-synonyms:${task}:`);

  await app.press("Ещё слово", /^Минута на синонимы к слову/);
  await app.press("Выйти", /^Выпало: /);
  await app.press("Назад", "Слово дня");
});

import { expect, test } from "./journey.ts";
import { App } from "./shots/app.ts";

test("a minute of synonyms is counted, and its entry remembers it", async ({ page, server }) => {
  const app = new App(page, server, "browser");
  await server.setFlags({ flags: { game_intros_v1: false } });
  await page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  await app.asAnna();
  await app.press(/^Словарный запас/, /^Выпало: /);

  // What was drawn stands under the button, once the reels are still.
  const drawn = page.getByText(/^Выпало: . · /).filter({ visible: true });
  await expect(async () => {
    await app.button("Начать минуту").click({ timeout: 2000 });
    await expect(drawn).toBeHidden({ timeout: 1500 });
  }).toPass();
  const task = (await page.getByRole("heading", { name: /^«.+»$/ }).innerText()).slice(1, -1);
  await app.see("идёт запись");
  await page.waitForTimeout(3500); // a shorter take is not sent
  await app.finish("Ещё слово");
  await expect(page.getByText(`к слову «${task}»`)).toBeVisible();

  const [round] = await server.readCalls("/v1/trainer/rounds", "POST");
  expect(round.body).toMatchObject({ mode: "voice", resultHits: expect.any(Number) });
  expect(round.body.topicId).toContain(`erudition-synonyms:${task}:`);

  await app.press("Ещё слово", /^Минута на синонимы к слову/);
  await app.press("Выйти", /^Выпало: /);
  await app.press("Назад", "Слово дня");
});

import type { Page } from "@playwright/test";
import speeches from "../src/trainers/prompter/texts/speeches.json" with { type: "json" };
import type { ShellStandin } from "../standins/shell/plugins.ts";
import { expect, type LocalServer, test } from "./journey.ts";
import { App, type Host } from "./shots/app.ts";

async function openPractice(page: Page, server: LocalServer, host: Host) {
  const app = new App(page, server, host);
  await app.asAnna();
  await app.press(/^Выступление/);
  await page.getByRole("radio", { name: "Практика" }).click();
  return app;
}

test("in the shell the spoken words lead a role to its end", async ({ page, server }) => {
  const app = await openPractice(page, server, "shell");
  await app.press(/^Командир корабля/);
  await app.press("Выбрать сцену");
  await app.press(/^Шторм по курсу/);
  await app.press(/^Начать$/);
  // Prepares three answers to the start of listening that leave it idle, so the app finds that it
  // can't listen. The later press then shows that following the speech can be tried again.
  await page.evaluate(() => {
    for (const _ of [1, 2, 3])
      window.sanvelStandin?.desk.answerNext("SanvelNativeSpeech.start", {
        value: { state: "idle" },
      });
  });
  await app.press("Идти за речью", "Не получилось слушать");
  await app.press("Иду за речью");
  await app.press("Идти за речью", "говорите — текст пойдёт за вами");
  // While the text follows the voice nobody touches the screen, so it must be kept awake.
  expect(await page.evaluate(() => (window.sanvelStandin as ShellStandin).state.keepAwake)).toBe(
    true,
  );

  // Waits from before the first words, since the report is sent by the app itself when the text
  // ends.
  const report = page.waitForRequest(/trainer\/rounds$/);
  // Paragraphs are divided by an empty line. The first is said alone, to see the place move to
  // part 2, and the rest in one go.
  const [first = "", ...rest] = speeches[0]?.scenes[0]?.text.split("\n\n") ?? [];
  const say = (text: string) =>
    page.evaluate((words) => (window.sanvelStandin as ShellStandin).say(words), text);
  await say(first);
  await app.see(/^2\/\d · /);
  // The scrolling takes time, so its position is asked for until it has passed 100 px.
  await expect
    .poll(() => page.locator(".sv-prompter__scroller").evaluate((box) => box.scrollTop))
    .toBeGreaterThan(100);
  await say(rest.join(" "));
  expect((await report).postDataJSON()).toMatchObject({
    topicId: "Командир корабля: Шторм по курсу",
    speechFormat: "role",
    roleId: "captain",
    readToEnd: true,
  });
  await app.see("Текст прочитан");
});

test("an own text outlasts a reload, failed reviews and a full storage", async ({
  page,
  server,
}) => {
  // One sentence 20 times over; trim() takes the last space away, so that the field's value can be
  // compared exactly.
  const text = "Завтра я расскажу о нашем плане. ".repeat(20).trim();
  const app = await openPractice(page, server, "browser");
  await app.press(/^Свой текст/);
  await page.getByRole("textbox").fill(text);
  // Comes in again without having saved anything by a button; the typed text must be there all the
  // same.
  await app.asAnna();
  await app.press(/^Выступление/);
  await app.press(/^Свой текст/);
  await expect(page.getByRole("textbox")).toHaveValue(text);
  await app.press("Дальше");
  // Two kinds of failure follow each other: first no network, then a server whose analysis fails.
  // Both must leave the text usable.
  await page.context().setOffline(true);
  await app.press("Разобрать структуру", "Текст на месте.");
  await page.context().setOffline(false);
  await server.steerTakes({ outcome: "failed" });
  await app.press("Попробовать ещё раз", "Ничего не списано.");
  await app.press("Читать как есть");
  await app.press("Начать телесуфлёр", "Пауза");
  // Reading has to last past the first second before it is ended.
  await expect(page.getByRole("timer")).not.toHaveText(/^0:00/);
  await app.press("Завершить чтение", "Прочитано");
  // From now on each write to the page's storage throws, as it does when the space is used up. The
  // app must say so and keep the text in sight.
  await page.evaluate(() => {
    Storage.prototype.setItem = () => {
      throw new Error("full");
    };
  });
  await app.press("Сохранить текст", "Текст не сохранился");
  await app.see(text);
});

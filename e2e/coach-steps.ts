import { expect } from "./journey.ts";
import type { App } from "./shots/app.ts";

/* What the journeys and the pictures of the text coach both do. */

/** 24 words, none of them a training word. */
export const ANSWER =
  "Я вообще-то не согласен. Почему опять ночью выкатываем? Каждый раз одно и то же: мы сидим, всё падает, все злые. Можно делать днём, коллеги.";

export const openPersuasion = (app: App, text = "Как отвечать") => app.press(/^Убеждение/, text);

export async function openWriting(app: App) {
  await app.press(/^Как отвечать/);
  await app.page.getByRole("dialog").getByText("Текстом").click();
  await app.press("Написать ответ");
}

/** The microphone hears in real time; the seconds are counted one by one. */
export async function speakFor(app: App, seconds: number, text: string | RegExp = /^идёт запись/i) {
  const skip = app.button("Пропустить");
  await expect(async () => {
    if (await skip.isVisible()) await skip.click({ timeout: 2000 });
    await expect(app.page.getByText(text).first()).toBeVisible({ timeout: 1000 });
  }).toPass({ timeout: 30_000 });
  await app.page.waitForTimeout(1500);
  await app.page.clock.runFor(seconds * 1000);
}

/** Past the wait game's offer, and whatever was earned. */
export async function readResult(app: App, text: string | RegExp) {
  await expect(async () => {
    const offer = app.button(/^Смотреть/);
    if (await offer.isVisible()) await offer.click({ timeout: 3000 });
    await expect(app.page.getByText(text).first()).toBeVisible({ timeout: 1000 });
  }).toPass({ timeout: 40_000 });
}

export async function writeWithFirstWord(app: App) {
  const word = app.page.locator(".sv-train-words button").first();
  await word.click();
  const text = await word.locator("b").innerText();
  const editor = app.page.getByLabel("Ваша новая версия");
  await editor.fill(`${ANSWER} Поэтому я предлагаю: ${text}.`);
  await editor.blur();
}

export const FIRST_DAY = /^Начать день 1/;

/** As a newcomer, to whom home offers it. */
export async function openFirstMinute(app: App, text: string) {
  const account = await app.asNewMember("Первая минута");
  await app.press(FIRST_DAY, text);
  return account;
}

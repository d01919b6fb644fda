import { expect } from "./journey.ts";
import type { App, Name } from "./shots/app.ts";

/** The reels ignore a press while they turn, and the counter one while it settles. */
export async function startRound(
  app: App,
  shown = app.button("Прочитать вслух"),
  name: Name = /^Начать ·/,
) {
  await expect(async () => {
    const start = app.button(name);
    if (await start.isVisible()) await start.click({ timeout: 2000 });
    await expect(shown).toBeVisible({ timeout: 1500 });
  }).toPass();
}

export async function readAloud(app: App) {
  await app.press("Прочитать вслух");
  await expect(async () => {
    await app.button("Готово").click({ timeout: 1000 });
    await expect(app.button("Чётко")).toBeVisible({ timeout: 500 });
  }).toPass();
  await app.press("Чётко");
}

import type { App } from "./shots/app.ts";

/** For twelve seconds by the page's clock, which doesn't wait for them. */
export async function speak(app: App) {
  await app.see("Идёт запись");
  await app.page.clock.fastForward(12_000);
  await app.press("Готово");
}

/** From the welcome through both takes of the first run to home. */
export async function speakTwice(app: App) {
  await app.press("Начать");
  await app.page.getByRole("textbox").fill("Вера");
  await app.press("Дальше", "Кто вы");
  for (const next of ["Что мешает", "Где хотите", "Две попытки"])
    await app.press("Пропустить", next);
  await app.press("Дальше");
  await app.press("Начать запись");
  await app.press("Пропустить");
  await speak(app);
  await app.press("Сказать сильнее");
  await app.press(/^Записать: /);
  await app.press(/^Записать$/);
  await speak(app);
  await app.press("Лучше");
  await app.press("Смотреть", "Стало сильнее");
  await app.press("Дальше", "День 1 из 7 засчитан");
  await app.press("Дальше", "Первая неделя готова");
  await app.press("Начать неделю", "Первая неделя · день 1");
}

import { speakFor } from "./coach-steps.ts";
import { awardOf, test as base, expect, listKeptTakes } from "./journey.ts";
import { App } from "./shots/app.ts";

export const ANALYZE = "/v1/speech/analyze";
export const AGAIN = /^(Ещё раз|Записать вторую)/;

/** The clock is steered, and news that would cover the coach is closed as it comes. */
export const test = base.extend<{ app: App }>({
  app: async ({ page, server }, use) => {
    await page.clock.install();
    // Awards, a new level, and the stories by which a trainer explains itself to a newcomer.
    const dialogs = page.getByRole("dialog");
    const news = awardOf(page)
      .or(dialogs.filter({ hasText: "Новый уровень" }))
      .or(dialogs.filter({ has: page.getByRole("region", { name: "Содержание истории" }) }));
    await page.addLocatorHandler(news.first(), () => page.keyboard.press("Escape"), {
      noWaitAfter: true,
    });
    await use(new App(page, server, "browser"));
  },
});

export async function bodiesOf(app: App, path: string, method = "POST") {
  const calls: { body: Record<string, unknown> }[] = await app.server.readCalls(path, method);
  return calls.map(({ body }) => body);
}

export const sentIds = async (app: App) =>
  (await bodiesOf(app, ANALYZE)).map((one) => one.clientSessionId);

export async function recordSelfIntro(app: App) {
  await app.press(/^Самопрезентация/, "Как отвечать");
  await app.press("Говорить");
  await speakFor(app, 3);
  await app.press(/^Готово$/);
}

/** A result may show before the device has let go of its take, which the next visit would send again. */
export async function comeBackHome(app: App) {
  await expect.poll(() => app.page.evaluate(listKeptTakes)).toEqual([]);
  await app.open("/", "Тренажёры");
}

import type { App } from "../app.ts";
import { walk } from "../walk.ts";

const FIXED_NAMES = [/Путь уровней$/, /^Выбрать самому/, /^Текст: /, /^(Режим|Темп|Карточка \d): /];

/** Every challenge is open, from these levels on. */
const openChallenges = (app: App, from: Record<string, number> = {}) =>
  fetch(`${app.server.url}/local/content/levels`, {
    method: "PUT",
    body: JSON.stringify({ from, tasksFirst: false }),
  });

const card = (app: App) => app.page.locator("[data-challenge-card]");

async function readCard(app: App, next: string) {
  await app.press("Записать", /^Стоп/);
  await app.page.waitForTimeout(1500);
  await app.press(/^Стоп/, next);
}

walk(
  "challenges",
  { fixedNames: FIXED_NAMES },
  {
    async entry(app) {
      await openChallenges(app);
      await app.page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
      await app.asNewMember("Слово дня");
      await app.press(/^Дикция/);
      await card(app).waitFor();
    },
    async sheet(app) {
      await card(app).click();
      await app.see("Чтобы пройти");
    },
    cards: (app) => app.press("Начать испытание", "Карточка 1 из 3"),
    measured: (app) => readCard(app, "Следующая карточка"),
    async raised(app) {
      for (const next of ["Следующая карточка", "Итог"]) {
        await app.press("Следующая карточка", "Записать");
        await readCard(app, next);
      }
      await app.press("Итог", "Новый уровень");
      await app.see("Уверенно");
      await app.page.waitForTimeout(3000);
    },
  },
);

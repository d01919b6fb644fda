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

async function openSheet(app: App, trainer: RegExp) {
  await app.asNewMember("Слово дня");
  await app.press(trainer);
  await card(app).click();
  await app.see("Чтобы пройти");
}

/** The microphone hears in real time, whatever the page's clock says. */
async function answer(app: App, record: string, next?: string) {
  await app.press(record, /^Стоп/);
  await app.page.waitForTimeout(1500);
  await app.page.clock.runFor(16_000);
  await app.press(/^Стоп/, next);
}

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

walk(
  "challenge-runs",
  { fixedNames: FIXED_NAMES },
  {
    async reading(app) {
      await openChallenges(app, { trainer: 2, erudition: 3 });
      await app.page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
      await openSheet(app, /^Выступление/);
      await app.press("Начать испытание", /^Прочитайте вслух/);
    },
    async story(app) {
      await openSheet(app, /^(Словарный запас|Эрудиция)/);
      await app.press("Начать испытание", /^Скажите вслух/);
    },
    async question(app) {
      await openSheet(app, /^Экспромт/);
      await app.press("Начать испытание", "Запись 1 из 2");
      await answer(app, "Записать", "Слушатель придумывает вопрос по вашему ответу");
      await app.server.setClock({ advanceMs: 10_000 });
      await app.page.clock.runFor(4000);
      await app.see("Вопрос слушателя");
      await app.see(/^Ответьте слушателю/);
    },
    async verdict(app) {
      await answer(app, "Записать ответ");
      await app.server.setClock({ advanceMs: 20_000 });
      await app.see("Что поможет");
    },
  },
);

/*
 * Walks the level challenges of several trainers from the entry card to the verdict. openEntry()
 * sets the levels on the server and opens a trainer, begin() goes on from there into the run,
 * record() makes a take and verdict() waits for the outcome. The states of a walk build on each
 * other in one page, so their order matters.
 */
import type { App } from "../app.ts";
import { walk } from "../walk.ts";

const FIXED_NAMES = [
  /Путь уровней$/,
  /^Выбрать самому/,
  /^(Текст|Режим|Темп|Карточка \d|Роль|Сцена|Слово|Буква|Тема|Сфера|Раздел): /,
];

/** Every challenge is open, from these levels on. */
async function openEntry(app: App, trainer: RegExp, from: Record<string, number> = {}) {
  await app.server.setContent("levels", { from, tasksFirst: false });
  // An init script works from the next page load on, so it has to be added before asNewMember()
  // opens the app.
  await app.page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  await app.asNewMember("Слово дня");
  await app.press(trainer);
  await card(app).waitFor();
}

const card = (app: App) => app.page.locator("[data-challenge-card]");

/**
 * Expects "Записать" in view and leaves the card measured, with the button `next` showing.
 */
async function readCard(app: App, next: string) {
  await app.press("Записать", /^Стоп/);
  await app.page.waitForTimeout(1500);
  await app.press(/^Стоп/, next);
}

walk(
  "challenges",
  { fixedNames: FIXED_NAMES },
  {
    entry: (app) => openEntry(app, /^Дикция/),
    async sheet(app) {
      await card(app).click();
      await app.see("Чтобы пройти");
    },
    cards: (app) => app.press("Начать испытание", "Карточка 1 из 3"),
    measured: (app) => readCard(app, "Следующая карточка"),
    async raised(app) {
      // `measured` has read the first of three cards. The second ends with "Следующая карточка"
      // again, which the next turn presses; the third ends with "Итог".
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

/** From a trainer's entry into the challenge itself. */
async function begin(app: App, ...entry: [trainer: RegExp, from?: Record<string, number>]) {
  await openEntry(app, ...entry);
  await card(app).click();
  await app.press("Начать испытание");
  await app.page.locator("[data-run-step]").waitFor();
}

async function record(app: App, button: string, next?: string) {
  await app.press(button, /^(Стоп|Готово) · /);
  await app.page.waitForTimeout(1500);
  // The real wait gives the microphone something to hear; this moves the page's timers on by
  // another fifteen seconds without waiting for them.
  await app.page.clock.runFor(15_000);
  await app.press(/^(Стоп|Готово) · /, next);
}

const verdict = async (app: App) => {
  // The result gets up to thirty real seconds to come, then three more to finish moving.
  await app.page.locator("[data-challenge-result]").waitFor({ timeout: 30_000 });
  await app.page.waitForTimeout(3000);
};

walk(
  "challenge-reading",
  { fixedNames: FIXED_NAMES },
  {
    text: (app) => begin(app, /^Выступление/),
    measured: (app) => record(app, "Начать запись", "Итог"),
    async raised(app) {
      await app.press("Итог");
      await verdict(app);
    },
  },
);

walk(
  "challenge-keywords",
  { fixedNames: FIXED_NAMES },
  {
    async text(app) {
      // Read to the end and mostly heard, but with a keyword share of 0.3: the measure behind
      // `failed`.
      const measure = { heardShare: 0.9, wordsPerSec: 2, readToEnd: true, keywordsShare: 0.3 };
      await app.server.setContent("level-challenges", { measure });
      await begin(app, /^Выступление/, { speech: 2 });
    },
    async failed(app) {
      await record(app, "Начать запись", "Итог");
      await app.press("Итог");
      await verdict(app);
    },
  },
);

walk(
  "challenge-story",
  { fixedNames: FIXED_NAMES },
  {
    rule: (app) => begin(app, /^Словарный запас/, { erudition: 3 }),
    cue: {
      async reach(app) {
        await app.page.locator("[data-run-step]").getByRole("button").click();
        await app.see("Буква");
        // Stops the time so that the cue stays for its picture. The next state must resume it
        // before going on.
        await app.holdTime();
      },
      movesOn: true,
    },
    async verdict(app) {
      await app.page.clock.resume();
      for (let count = 1; count <= 8; count += 1) {
        // Waits for each cue by its number, so that a press can't fall on the one before.
        await app.page.locator(`[data-run-cue="${count}"]`).waitFor();
        await app.press("Сказал");
      }
      await verdict(app);
    },
  },
);

walk(
  "challenge-question",
  { fixedNames: FIXED_NAMES },
  {
    async topic(app) {
      await begin(app, /^Экспромт/, { trainer: 2 });
      await app.see("Крутить ещё");
    },
    thinking: {
      reach: (app) => record(app, "Записать", "Слушатель придумывает вопрос по вашему ответу"),
      movesOn: true,
    },
    async question(app) {
      // Moves the server's clock, which is apart from the page's, so that the listener's question
      // comes without a ten-second wait.
      await app.server.setClock({ advanceMs: 10_000 });
      await app.see("Ответьте слушателю");
    },
    async verdict(app) {
      await record(app, "Записать ответ");
      await verdict(app);
    },
  },
);

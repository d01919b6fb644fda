/*
 * Photographs the diction trainer in its current, older and classic forms, each walk choosing its
 * form by flags, preset, host or server config. Shared helpers open the trainer, start a round,
 * record and listen back, while the states of a walk continue from the screen left before. Two
 * things set the pace: the reels need real time to settle, and a take must be heard before it can
 * be rated. States that hold the clock rely on a later one to resume it or on the walk being over.
 */
import type { App } from "../app.ts";
import { walk } from "../walk.ts";

/** Their names say more than the words on them. */
const fixedNames = [
  /^Карточка \d: /,
  /^Выбрать самому/,
  /^Темп: /,
  /^Настройки: /,
  /^Отметить повтор/,
  /^Остановить запись/,
  /^Записать/,
  /, \d+$/,
];

/**
 * The text to wait for differs by form: the current one shows its start button, the older ones ask
 * how to practise.
 */
async function openDiction(app: App, text: string) {
  await app.asAnna();
  await app.press(/^Дикция/, text);
}

async function startRound(app: App, text = "Прочитать вслух") {
  const start = app.button(/^Начать/);
  // The reels ignore a press while they turn, and for a moment after it.
  await app.page.waitForTimeout(3500);
  // The locator is resolved at the click, so it finds the button as it is after the wait, not as
  // it was before the reels settled.
  await start.click();
  await app.see(text);
}

async function fromMore(app: App, name: string, text: string) {
  // The same pause as in startRound, since this too may come while the reels are turning.
  await app.page.waitForTimeout(3500);
  await app.sheet("Ещё…");
  await app.press(name, text);
}

/**
 * Leaves the recording running after about two or three seconds. The timer pattern fits both
 * directions: counting down from 15 it shows 0:13 and 0:12, counting up it shows 0:02 and 0:03.
 */
async function record(app: App, button: string) {
  await app.press(button);
  await app.page
    .getByRole("timer")
    .filter({ hasText: /0:1[23]|0:0[23]/ })
    .waitFor();
}

async function listen(app: App, button = "Послушать себя") {
  await app.press(button);
  // The rating button can be on the page while still disabled, so the wait is for an enabled one;
  // rating earlier would have no effect.
  await app.page.getByRole("button", { name: /^Чётко/, disabled: false }).waitFor();
}

walk(
  "diction-round",
  { fixedNames },
  {
    entry: (app) => openDiction(app, "Начать · "),
    card: startRound,
    reading: (app) => app.press("Прочитать вслух", "Готово"),
    rate: (app) => app.press("Готово", "Как прозвучало?"),
    rated: (app) => app.press("Смазан звук", "Следующая карточка"),
    recording: {
      async reach(app) {
        await app.press("Следующая карточка", "Прочитать вслух");
        // The take goes on when this returns, and holding time keeps its count still for the
        // picture.
        await record(app, "Записать и послушать");
        await app.holdTime();
      },
      main: "Остановить запись",
    },
    recorded: async (app) => {
      // The recording held by the state before is ended here, and the screen asks to listen before
      // rating, which listen then does.
      await app.finish("Сначала послушайте", "Остановить запись");
      await listen(app);
    },
    "take-rated": (app) => app.press("Чётко", "Следующая карточка"),
    help: (app) => app.sheet("Как это работает"),
    stamp: {
      async reach(app) {
        // The stamp shows only briefly before the closing screen, so time is held before the press
        // that brings it; held afterwards, it could already be gone.
        await app.holdTime();
        await app.press("Закончить разминку", "Разминка готова");
      },
      main: /Разминка готова/,
      movesOn: true,
    },
    done: async (app) => {
      // With time running again the stamp gives way to the closing screen.
      await app.page.clock.resume();
      await app.see("Разминка закончена");
    },
    gate: {
      main: "Закрыть",
      async reach(app) {
        // The refusal must be in place before three more cards are asked for, because that press
        // is what uses up the quota.
        await app.server.addFault({
          path: "/v1/me/quotas/consume",
          status: 429,
          code: "QUOTA_HARD_CAP",
        });
        await app.closeSheets();
        await app.press(/^Ещё 3/, "Новые карточки на сегодня закончились");
      },
    },
  },
);

walk(
  "diction-practice",
  { fixedNames },
  {
    browse: {
      async reach(app) {
        await openDiction(app, "Начать · ");
        await app.page.getByRole("radio", { name: "Выбрать карточки" }).click();
        await app.see("Прочитать вслух");
      },
      main: null,
    },
    picker: async (app) => {
      await app.press(/^Сложные тексты/);
      await app.sheet(/^Все карточки/);
    },
    longest: {
      async reach(app) {
        // The last card of the list opened by the state before is taken, then shown in parts.
        await app.page.getByRole("dialog").getByRole("listitem").last().click();
        await app.press("По частям", "Часть 1 из");
      },
      main: null,
    },
    // Marks the card already open, then a tongue twister picked from the full list, and returns to
    // the warm-up to open the favourites from its menu. The sheet has to be closed before the
    // second mark, as the button lies behind it.
    favorites: async (app) => {
      await app.press("Избранное");
      await app.press(/^Скороговорки/);
      await app.sheet(/^Все карточки/);
      await app.press(/Шла Саша/);
      await app.closeSheets();
      await app.press("Избранное");
      await app.page.getByRole("radio", { name: "Разминка" }).click();
      await fromMore(app, "Избранное", "Убрать из избранного");
    },
    "longest-round": (app) => app.press(/Сложные тексты$/, "Прочитать вслух"),
    "with-example": async (app) => {
      // The round is left through its help sheet, which holds the way back to the list.
      await app.sheet("Как это работает");
      await app.press("Вернуться к списку");
      await app.press(/^Шла Саша/, "Прочитать вслух");
    },
    today: async (app) => {
      await app.sheet("Как это работает");
      await app.press("Сегодняшние", "открыта сегодня");
    },
    example: async (app) => {
      await app.press("К упражнениям");
      await fromMore(app, "Показать на примере", "Это пример");
    },
  },
);

// Three flags are turned off together, which brings back the choice between ways to practise
// before the reels.
walk(
  "diction-older",
  { fixedNames, flags: { diction_v6: false, trainer_entry_v3: false, trainer_result_v2: false } },
  {
    choice: (app) => openDiction(app, "Как хотите заниматься?"),
    reels: (app) => app.press(/^Игра/, "Первая карточка"),
    card: (app) => startRound(app, "Карточка 1 из 3"),
    recorded: async (app) => {
      await record(app, "Записать 15 секунд");
      // Here the recording is stopped by hand before listening, and the rating is left for another
      // form to show.
      await app.press("Остановить запись");
      await listen(app);
    },
    guide: async (app) => {
      await app.sheet("Как читать");
      await app.press("Показать по шагам", "Произнесите эту часть");
    },
    end: async (app) => {
      await app.sheet("Ещё…");
      await app.press("Закончить разминку", "Разминка закончена");
    },
  },
);

// The classic preset has its own labels for stopping and listening, so listen is given the
// button's name instead of its default.
walk(
  "diction-classic",
  { fixedNames, preset: "classic" },
  {
    modes: {
      async reach(app) {
        await openDiction(app, "Как хотите заниматься?");
        await app.press(/^Игра/, "Выберите режим.");
      },
      main: null,
    },
    deck: { reach: (app) => app.press("Начать", "Как заниматься"), main: null },
    recorded: {
      async reach(app) {
        await record(app, "Записать 15 секунд");
        await app.press("Стоп");
        await listen(app, "Прослушать запись");
        await app.press("Чётко", "Сохранено");
      },
      main: null,
    },
    browse: {
      async reach(app) {
        await app.press("Игра · сменить режим");
        await app.press(/^Практика Листайте/, "Карточка 1 из");
      },
      main: null,
    },
  },
);

walk(
  "diction-layout-b",
  { fixedNames },
  {
    card: async (app) => {
      // The layout is set on the server before signing in, so the app has it from its first
      // screen.
      await app.server.setFlags({ config: { diction_v6: { layout: "b", helpInHeader: false } } });
      await openDiction(app, "Начать · ");
      await startRound(app);
    },
    settings: (app) => app.sheet(/^Настройки: /),
  },
);

walk(
  "diction-library",
  { fixedNames, host: "shell", flags: { trainer_entry_v3: false } },
  {
    async modes(app) {
      await openDiction(app, "Как хотите заниматься?");
      await app.press(/^Игра/, "Первая карточка");
      await app.press("Все режимы и темпы", "Освоено");
    },
    cards: {
      async reach(app) {
        // A reload leaves the list of modes and returns to the start page; the member stays signed
        // in, so the trainer can be opened again without asAnna.
        await app.page.reload();
        await app.press(/^Дикция/, "Первая карточка");
        await app.press(/^Карточки$/, "Выберите режим.");
        await app.press(/^Сложные тексты/, "Как заниматься");
      },
      main: null,
    },
    async framed(app) {
      await app.press("Игра · сменить режим");
      await app.press(/^Практика Листайте/, /^1 из \d+ · уровень/);
    },
  },
);

walk(
  "diction-older-practice",
  { fixedNames, host: "messenger", flags: { diction_v6: false } },
  {
    recorded: {
      async reach(app) {
        await openDiction(app, "Начать · ");
        // Cards are chosen by hand here, so there is no round to start and no reels to wait for.
        await app.page.getByRole("radio", { name: "Выбрать карточки" }).click();
        await record(app, "Записать 15 секунд");
        await app.press("Остановить запись", "Себя · ");
      },
      main: null,
    },
  },
);

/*
 * Covers the weekly league, its older sheet form behind a switched-off flag, and duels against a
 * bot. The league walk moves from the table through the tabs and the name form, leaves the league,
 * and ends inside a challenge. States share one page, so some begin by going back from what the
 * state before opened.
 */
import type { App } from "../app.ts";
import { walk } from "../walk.ts";

async function openLeague(app: App) {
  await app.asAnna();
  await app.tab("Практика", "Найти соперника");
  await app.page.getByRole("region", { name: "Лига недели" }).getByRole("button").first().click();
  // The line of the promotion zone comes later: on a Monday morning all of them share a place.
  await app.see("Вниз не опускают: дивизион остаётся до конца сезона.");
}

/**
 * Returns a state instead of running one, so it can stand directly in the list or be called with
 * the app, as `season` does.
 */
const tab = (name: string, text: string) => async (app: App) => {
  await app.page.getByRole("tab", { name }).click();
  await app.see(text);
};

const fixedNames = [/^Действия: /, /^Эта неделя: /, /^Все достижения: /];

async function leaveLeague(app: App) {
  await app.press("Назад");
  await app.press("Выйти из лиги", "Вернуться можно в любой момент.");
  // Anchored at both ends, as «Выйти из лиги» begins with the same word.
  await app.press(/^Выйти$/);
}

walk(
  "league",
  { fixedNames },
  {
    week: openLeague,
    async report(app) {
      await app.press(/^Действия: /, "Скрыть");
      await app.press("Пожаловаться", "Нечестная игра");
    },
    async season(app) {
      // Leaves the complaint that `report` opened; the tabs are on the page behind it.
      await app.press("Назад");
      await tab("Сезон", "Награда сезона")(app);
    },
    friends: tab("Друзья", "Последние дуэли"),
    points: tab("Баллы", "Как начисляются баллы"),
    async name(app) {
      await app.press(/^Имя в лиге/, "Без ссылок");
      // The exclamation mark is what the form objects to: saving shows «Только буквы».
      await app.page.getByRole("textbox").fill("Иван!");
      await app.press("Сохранить", "Только буквы");
    },
    async entry(app) {
      await leaveLeague(app);
      await app.page.getByText("Мне есть 18 лет").click();
    },
    games: (app) => app.press(/^Вызвать|^Дуэль$/, "Во что играем?"),
    challenge: (app) => app.press(/^Распознай приём/, "Таймер пойдёт сразу."),
    round: { reach: (app) => app.press("Начать", "Какой это приём?"), main: null, movesOn: true },
  },
);

walk(
  "league-sheet",
  { fixedNames, flags: { league_v11: false } },
  {
    async week(app) {
      await app.asAnna();
      await app.tab("Практика", "Найти соперника");
      await app.page
        .getByRole("region", { name: "Лига недели" })
        .getByRole("button")
        .first()
        .click();
      await app.see("Ваша группа");
    },
    name: (app) => app.press(/^Имя в лиге/, "Без ссылок"),
    // One reads the rules on the way to its button.
    join: {
      async reach(app) {
        await leaveLeague(app);
        await app.press("Участвовать", "Мне есть 18 лет");
      },
      main: null,
    },
  },
);

walk(
  "duels",
  { fixedNames },
  {
    async search(app) {
      await app.asAnna();
      await app.tab("Практика");
      await app.press("Найти соперника", "Сложность бота");
    },
    seeking: {
      async reach(app) {
        await app.page.getByRole("combobox").selectOption("device");
        const dialog = app.page.getByRole("dialog");
        // The button that opened this dialog has the same name, hence the search inside the
        // dialog.
        await dialog.getByRole("button", { name: "Найти соперника" }).click();
        await app.see("Ищем участника");
      },
      movesOn: true,
    },
    bot: {
      async reach(app) {
        // Jumps 31 seconds on the server instead of waiting them out.
        await app.server.setClock({ advanceMs: 31_000 });
        await app.see("Бот готов.");
      },
      // Whoever leaves the page has stopped looking.
      movesOn: true,
    },
    async result(app) {
      const options = app.page.getByRole("group", { name: "Какой это приём?" });
      await app.press("Начать раунд");
      for (let line = 1; line <= 5; line++) {
        // Waiting for the counter, from 1 / 5 to 5 / 5, keeps a click from landing on the line
        // before.
        await app.see(`${line} / 5`);
        await options.getByRole("button").first().click();
      }
      // The first option is picked blindly five times, so the score is open and any of the three
      // endings is accepted.
      await app.see(/Победа бота|Вы выиграли|Ничья/);
    },
  },
);

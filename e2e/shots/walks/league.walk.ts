import type { App } from "../app.ts";
import { walk } from "../walk.ts";

async function openLeague(app: App) {
  await app.asAnna();
  await app.tab("Практика", "Найти соперника");
  await app.page.getByRole("region", { name: "Лига недели" }).getByRole("button").first().click();
  await app.see("Зона повышения — выше этой линии");
}

const tab = (name: string, text: string) => async (app: App) => {
  await app.page.getByRole("tab", { name }).click();
  await app.see(text);
};

walk(
  "league",
  { fixedNames: [/^Действия: /, /^Эта неделя: /, /^Все достижения: /] },
  {
    week: openLeague,
    season: tab("Сезон", "Награда сезона"),
    friends: tab("Друзья", "Последние дуэли"),
    points: tab("Баллы", "Как начисляются баллы"),
    games: (app) => app.press(/^Вызвать|^Дуэль$/, "Во что играем?"),
    challenge: (app) => app.press(/^Распознай приём/, "Таймер пойдёт сразу."),
    round: { reach: (app) => app.press("Начать", "Какой это приём?"), main: null },
  },
);

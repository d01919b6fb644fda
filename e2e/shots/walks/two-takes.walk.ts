/*
 * Three walks cover the first run. One speaks both takes, one writes them because the microphone
 * is refused, and one shows the older quiz. Scores and outcomes are steered on the server before a
 * take is sent, so the screens that follow are settled in advance. Steps depend on the ones
 * before: many leave their choice on the screen, and the next step presses on from there.
 */
import type { MessengerStandin } from "../../../standins/messenger/bridge.ts";
import { refuseMicrophone } from "../../fake-voice.ts";
import { reachApp } from "../../reach-app.ts";
import type { App } from "../app.ts";
import { walk } from "../walk.ts";

/**
 * Spreads one score so that the mean stays put: even(46) gives clarity 55, specificity 37 and 46
 * for the other three, which still average 46.
 */
const even = (score: number) => ({
  scores: {
    goalFit: score,
    clarity: score + 9,
    structure: score,
    specificity: score - 9,
    vocabulary: score,
  },
});

const next = (app: App, text: string) => app.press("Дальше", text);

/**
 * Both written takes send this same text; what sets them apart is the steered answer.
 */
async function write(app: App, action: string, text: string) {
  await app.page
    .getByRole("textbox")
    .fill("Ну, меня зовут Анна, я, в общем, веду курсы по дизайну.");
  await app.press(action, text);
}

walk(
  "two-takes",
  { fixedNames: [/^\d\. /] },
  {
    welcome: (app) => app.open("/local/sign-in?new", "Говорите увереннее."),
    name: async (app) => {
      await app.press("Начать", "Как к вам обращаться?");
      await app.page.getByRole("textbox").fill("Александра-Мария Владимировна");
    },
    role: (app) => next(app, "Кто вы"),
    problems: async (app) => {
      await app.press("Специалист в компании", "Что мешает");
      // The four marked problems stay on the screen, and the goal step presses "Дальше".
      for (const name of ["Много «э-э»", "Теряюсь", "Не нахожу", "Голос тихий"])
        await app.press(name);
    },
    goal: async (app) => {
      await next(app, "Где хотите");
      await app.page.getByRole("radio", { name: "Новые знакомства" }).click();
      await app.press("5 дней");
    },
    howto: (app) => next(app, "Две попытки"),
    situation: (app) => next(app, "Давайте познакомимся"),
    record: {
      async reach(app) {
        // Steered before the recording starts, so the first take is sure to get these marks. The
        // second gets 71 against this 46, which leads to "Стало сильнее".
        await app.server.steerTakes({ ...even(46), stages: [] });
        await app.press("Начать запись");
        await app.press("Пропустить");
        await app.speak();
      },
      movesOn: true,
    },
    result: (app) => app.finish("Как вы звучите"),
    variants: (app) => app.press("Сказать сильнее", "Как сказать сильнее"),
    "record-2": async (app) => {
      await app.page.getByRole("radio", { name: /^С примером/ }).click();
      await app.press(/^Записать: /, "Готов к записи");
    },
    guess: {
      async reach(app) {
        // Queued for 600 seconds, the comparison can't be ready before the server's clock is
        // moved, which leaves time for the guess and the long wait.
        await app.server.steerTakes({ ...even(71), queuedMs: 600_000 });
        await app.press("Записать");
        await app.speak();
        await app.finish("Как получилось");
        await app.press("Так же");
      },
      movesOn: true,
    },
    "guess-long": async (app) => {
      // Only the page's clock moves here. The page finds the wait long while the server still has
      // the take in its queue.
      await app.page.clock.fastForward(61_000);
      await app.see("Сравнение идёт дольше");
    },
    "guess-ready": async (app) => {
      // Two clocks have to move: 700 seconds on the server outlast the 600 in the queue, then 20
      // seconds on the page bring it to ask again.
      await app.server.setClock({ advanceMs: 700_000 });
      await app.page.clock.fastForward(20_000);
      await app.see("Сравнение готово");
    },
    outcome: (app) => app.press("Смотреть", "Стало сильнее"),
    week: async (app) => {
      await next(app, "Первая награда");
      await next(app, "Первая неделя готова");
    },
    home: (app) => app.press("Начать неделю", "Первая неделя"),
  },
);

walk(
  "two-takes-written",
  { host: "messenger" },
  {
    welcome: async (app) => {
      await refuseMicrophone(app.page);
      await app.asNewMember("Говорите увереннее.", { onboarded: false });
    },
    "mic-off": async (app) => {
      await pressMain(app, "Как к вам обращаться?");
      await next(app, "Кто вы");
      // Each turn waits for the next screen's words before pressing the same button again, so no
      // press lands on a screen that is about to go.
      for (const text of ["Что мешает", "Где хотите", "Две попытки"])
        await app.press("Пропустить", text);
      await next(app, "Давайте познакомимся");
      await app.press("Начать запись");
      await app.press("Пропустить", "Написать текстом");
    },
    text: (app) => app.press("Написать текстом", "Напишите о себе"),
    "text-2": async (app) => {
      await app.server.steerTakes({ ...even(60), stages: [] });
      await write(app, "Разобрать", "Как вы звучите");
      await pressMain(app, "Выберите");
      await pressMain(app, "Ваш вариант");
    },
    failure: {
      async reach(app) {
        await app.server.steerTakes({ outcome: "failed" });
        await write(app, "Сравнить", "Отправить ещё раз");
      },
      // Its answer is still asked for.
      movesOn: true,
    },
    worse: async (app) => {
      // Replaces the steered failure before the take is sent again. 50 against the first take's 60
      // gives the outcome for a weaker second take.
      await app.server.steerTakes({ ...even(50), stages: [] });
      await app.press("Отправить ещё раз");
      await app.press("Хуже");
      await app.press("Смотреть", "В этот раз сложнее");
    },
  },
);

async function pressMain(app: App, text: string) {
  await app.page.evaluate(() => (window.sanvelStandin as MessengerStandin).pressMainButton());
  await app.page.getByText(text).first().waitFor({ state: "attached" });
}

walk(
  "older-quiz",
  {},
  {
    welcome: async (app) => {
      // Outside a first run, the root leads home from these screens.
      await app.asNewMember("Говорите увереннее.", { onboarded: false });
      await (await reachApp(app.page)).show("welcome");
      await app.see("Подобрать практику");
    },
    question: async (app) => {
      await app.press("Подобрать практику", "Шаг 1");
      // The answer is left checked for the next step, which presses "Продолжить".
      await app.page.getByRole("radio").first().check();
    },
    "question-2": async (app) => {
      await app.press("Продолжить", "Шаг 2");
      await app.page.locator(".sv-choice input").first().check();
    },
    trajectory: async (app) => {
      // Shown directly, without answering the rest of the quiz.
      await (await reachApp(app.page)).show("trajectory");
      await app.see("Ваш маршрут");
    },
  },
);

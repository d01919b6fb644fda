/*
 * Plays the whole first run against a local server, from the name to the home screen, with takes
 * that are written, spoken, made without a network or given inside a messenger. A test that sends
 * takes first queues their results with `steerTakes`, in the order in which the takes will go out.
 * It then walks through the screens by the names of their buttons. What was really sent is read
 * from the calls that the server has received, since a screen alone wouldn't show that a take went
 * out twice. The page and the server have separate clocks, and each is moved on by itself.
 */
import type { Page } from "@playwright/test";
import type { MessengerStandin } from "../standins/messenger/bridge.ts";
import { hearing, refuseMicrophone } from "./fake-voice.ts";
import { expect, handOverTake, type LocalServer, test } from "./journey.ts";

// The results come from `steerTakes`, so the voice only has to be there, with no pause to be
// measured.
test.use({ launchOptions: hearing([{ seconds: 60, dbfs: -20 }]) });

// Each walks through a dozen screens.
test.slow();

/**
 * Far longer than the twenty characters from which a text can be sent.
 */
const PHRASE = "Меня зовут Анна, я веду курсы по дизайну для взрослых.";

/**
 * `exact` holds for strings; Playwright ignores it for a pattern, which therefore needs its own
 * `^` or `$`.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true });
const heading = (page: Page, name: string) => page.getByRole("heading", { name });
/**
 * The pane must not be hidden: a home that merely stays in the document behind another tab doesn't
 * match.
 */
const home = (page: Page) => page.locator('.sv-tab-pane[data-tab="home"]:not([hidden])');

/**
 * A click waits for its button, so one list of names can lead through several screens. It doesn't
 * wait for the screen to change: where the same name stands on two screens in a row, the second
 * click may still hit the first one.
 */
async function press(page: Page, ...names: (string | RegExp)[]) {
  for (const name of names) await button(page, name).click();
}

/**
 * Starts on the name, which stays as it is, and ends where the first take can be begun.
 */
async function skipQuestions(page: Page) {
  await press(page, "Дальше");
  for (const title of ["Кто вы", "Что мешает", "Где хотите"]) {
    // All three questions have a button of the same name, so the heading has to show that the next
    // one is there before it is pressed again.
    await expect(heading(page, title)).toBeVisible();
    await press(page, "Пропустить");
  }
  await press(page, "Дальше");
}

async function write(page: Page, action: string) {
  await page.getByRole("textbox").fill(PHRASE);
  await press(page, action);
}

/**
 * The test must have installed the page's clock before it opened the page. The recording has to be
 * running before the twelve seconds are skipped, or they would pass without belonging to the take.
 */
async function speak(page: Page) {
  await expect(page.getByText("Идёт запись")).toBeVisible({ timeout: 20_000 });
  await page.clock.fastForward(12_000);
  await press(page, "Готово");
}

/**
 * Callers lean on the order of the calls: `.at(-1)` is taken as the newest, and index 1 as the
 * second take.
 */
const bodiesOf = async (server: LocalServer, path: string, method: string) =>
  (await server.readCalls(path, method)).map((call: { body: unknown }) => call.body);
/**
 * The number is missing from a first take; the ones after it carry 2 and 3.
 */
type SentTake = { clientSessionId: string; firstRunAttempt?: number };
const takesOf = (server: LocalServer) => bodiesOf(server, "*analyze*", "POST");

/**
 * The five numbers go by position. The total on the screen is their mean: 40, 44, 45, 80 and 41
 * add up to 250 and show as 50 points.
 */
const scores = ([goalFit, clarity, structure, specificity, vocabulary]: number[]) => ({
  scores: { goalFit, clarity, structure, specificity, vocabulary },
  stages: [],
});

test("the questions keep their answers over a reload, and tell the server only what has changed", async ({
  page,
  server,
}) => {
  await page.goto("/local/sign-in?new");
  await press(page, "Начать");
  // The spaces at the ends go and those in the middle become one, as the next heading and the
  // saved answers show.
  await page.getByRole("textbox").fill("  Анна   Мария ");
  await press(page, "Дальше");
  await expect(heading(page, "Кто вы, Анна Мария?")).toBeVisible();
  // A chosen hindrance adds its place in the order to its name. The last press takes the first one
  // back under its new name, so the second moves up from 2 to 1. The role needs no «Дальше»:
  // choosing it leads on.
  await press(
    page,
    "Руководитель",
    "Много «э-э» и «ну»",
    "Мысль уходит в сторону",
    "Много «э-э» и «ну», 1",
  );
  await page.reload();
  await expect(page.getByRole("button", { pressed: true })).toHaveAccessibleName(
    "Мысль уходит в сторону, 1",
  );

  await press(page, "Дальше", "5 дней");
  // The days alone aren't enough; this screen also wants a situation.
  await expect(button(page, "Дальше")).toBeDisabled();
  await page.getByRole("radio", { name: "Переговоры и продажи" }).click();
  await press(page, "Дальше");
  const saved = () => bodiesOf(server, "/v1/onboarding/quiz", "PUT");
  const answers = {
    name: "Анна Мария",
    role: "manager",
    improve: ["structure"],
    situation: "deal",
    week_days: "5",
  };
  // The save goes out some time after the press, so it is polled for, and only the newest body has
  // to hold all the answers.
  await expect
    .poll(async () => (await saved()).at(-1))
    .toEqual({ quizVersion: "first-run-t10", answers });

  // Counted before going back and forth through unchanged answers. The text awaited below shows
  // that the way is finished before the calls are counted again.
  const { length } = await saved();
  await press(page, "Назад", "Назад", "Дальше", "Дальше", "Дальше");
  await expect(page.getByText("Первая встреча с клиентом.")).toBeVisible();
  expect(await saved()).toHaveLength(length);
});

test("three written takes follow the first, and a reload in the wait sends none twice", async ({
  page,
  server,
}) => {
  await server.steerTakes(scores([40, 44, 45, 80, 41]));
  // Its analysis stays in the queue for ten minutes of the server's clock, so the reload below
  // falls into the wait. Moving that clock on by the same 600,000 ms lets it out.
  await server.steerTakes({ ...scores([47, 47, 47, 47, 47]), queuedMs: 600_000 });
  await server.steerTakes(scores([48, 48, 48, 48, 48]));
  await page.goto("/local/sign-in?new");
  await press(page, "Начать");
  await skipQuestions(page);
  await press(page, "Не могу говорить — напишу");
  // That makes 29 characters, but the ten spaces at the end don't count, and 19 is one too few.
  await page.getByRole("textbox").fill("я".repeat(19) + " ".repeat(10));
  await expect(button(page, "Разобрать")).toBeDisabled();
  await page.getByRole("textbox").fill("я".repeat(20));
  await press(page, "Разобрать");

  const result = page.getByRole("region", { name: "Как вы звучите" });
  await expect(result).toContainText("50 баллов из 100 Почти у цели");
  // Of the five scores just 80 is above the goal of 70, so one criterion is left that isn't weak.
  await expect(result.locator("li:not(.is-weak).sv-t10-criterion")).toHaveText("Примеры 80");
  await expect(page.getByRole("region", { name: "Главное, что даст рост" })).toContainText(
    "По делу 40 из 70",
  );
  await page.reload();
  await press(page, "Сказать сильнее", /^Написать: /);
  await write(page, "Сравнить");
  await press(page, "Лучше");
  // Without this, the reload could come before the second take has left, and the test would no
  // longer be about the wait.
  await expect.poll(() => takesOf(server)).toHaveLength(2);
  await page.reload();
  await expect(page.getByText("Ваш ответ: «Лучше». Сверим с баллами.")).toBeVisible();
  await server.setClock({ advanceMs: 600_000 });
  await press(page, "Смотреть");

  const outcome = page.getByRole("region", { name: "Было и стало" });
  // 47 after 50 is three points less, written with a real minus sign and not a hyphen. So small a
  // loss counts as almost the same.
  await expect(outcome).toContainText("\u22123");
  await expect(outcome).toContainText("Вам показалось лучше — по баллам почти так же.");
  await expect(outcome.locator(".sv-button")).toHaveText("Дальше");
  await press(page, "Ещё попытка");
  await write(page, "Сравнить");
  await press(page, "Смотреть");
  // After the third take there is no «Ещё попытка» any more: the way on is the single button left.
  await expect(outcome.getByRole("button")).toHaveText(["Дальше"]);

  // `more` would catch a fourth call, such as a take sent again after the reload, and must stay
  // empty.
  const [first, second, third, ...more] = await takesOf(server);
  expect(first.firstRunFlow).toBe("t10");
  expect(first).not.toHaveProperty("firstRunAttempt");
  expect([second.firstRunAttempt, third.firstRunAttempt, more]).toEqual([2, 3, []]);
  // Both later takes name the same earlier session, so the third isn't chained to the second.
  expect(third.previousSessionId).toBe(second.previousSessionId);

  await press(page, "Дальше", "Изменить", "Учусь");
  await expect(heading(page, "Что мешает")).toBeVisible();
  await press(page, "Пропустить", "Каждый день", "Пропустить");
  await expect(page.getByText("Ответы обновлены. Попытки и результат сохранены.")).toBeVisible();
  await expect(page.getByText("Фраза о себе · 3 попытки")).toBeVisible();
});

test("a stranger speaks twice, and home's first week begins with what was answered", async ({
  page,
  server,
}) => {
  await server.steerTakes(scores([50, 50, 50, 50, 50]));
  // 71 after 50 gives the 21 points that the result speaks of below.
  await server.steerTakes(scores([71, 71, 71, 71, 71]));
  // Installed before the first page opens, so that the app's timers run on it from the start.
  await page.clock.install();
  await page.goto("/local/sign-in?new");
  await press(page, "Начать", "Дальше", "Своё дело", "Трудно убедить", "Дальше");
  await page.getByRole("radio", { name: "Выступление" }).click();
  await press(page, "Дальше", "Дальше", "Начать запись", "Пропустить");
  await speak(page);
  await press(page, "Сказать сильнее");
  await page.getByRole("radio", { name: /^Сильное — первым/ }).click();
  await press(page, "Записать: «Сильное — первым»", "Записать");
  await speak(page);
  await press(page, "Так же", "Смотреть");
  await expect(page.getByText("Вы скромничаете: стало сильнее на 21 балл.")).toBeVisible();
  await press(page, "Дальше");
  await expect(page.getByText("День 1 из 7 засчитан")).toBeVisible();
  await press(page, "Дальше", "Начать неделю");

  await expect(home(page).getByRole("heading", { name: "Убеждение" }).first()).toBeVisible();
  expect((await takesOf(server))[1]).toMatchObject({
    mode: "voice",
    firstRunVariant: "strengthFirst",
  });
  // Once this has arrived, a reload has to lead home and not into the first run again.
  await expect.poll(() => bodiesOf(server, "/v1/onboarding/complete", "POST")).toHaveLength(1);
  await page.reload();
  await expect(home(page)).toBeVisible();
});

/**
 * For screens that have to outlive a reload. The text may stand there more than once, so the first
 * match is enough.
 */
async function reloadTo(page: Page, text: string) {
  await page.reload();
  await expect(page.getByText(text).first()).toBeVisible();
}

test("a take from before a reload is not sent again, and its analysis leaves the next recording alone", async ({
  page,
  server,
}) => {
  // Held back for ten minutes of the server's time, the first analysis is still unfinished when
  // the page is reloaded.
  await server.steerTakes({ ...scores([30, 30, 30, 30, 30]), queuedMs: 600_000 });
  await server.steerTakes(scores([50, 50, 50, 50, 50]));
  await page.clock.install();
  await page.goto("/local/sign-in?new");
  await press(page, "Начать");
  await skipQuestions(page);
  await press(page, "Начать запись", "Пропустить");
  await handOverTake(page, () => speak(page));
  await reloadTo(page, "Давайте познакомимся");

  await press(page, "Начать запись", "Пропустить");
  await expect(page.getByText("Идёт запись")).toBeVisible({ timeout: 20_000 });
  // The wait is set up before the cause, or a quick request could slip by unseen.
  const reported = page.waitForRequest("**/coach-progress");
  // The first take's analysis comes due while the second recording runs. The event then gives the
  // page a reason to ask, though it was never hidden.
  await server.setClock({ advanceMs: 600_000 });
  await page.evaluate(() => document.dispatchEvent(new Event("visibilitychange")));
  await reported;
  await speak(page);
  // 50 belongs to the second take; 30 would mean that the first one's result had pushed in.
  await expect(page.getByRole("region", { name: "Как вы звучите" })).toContainText("50 баллов");
  const ids = (await takesOf(server)).map((take: SentTake) => take.clientSessionId);
  // Two calls with two different ids: neither take went out twice.
  expect([ids.length, new Set(ids).size]).toEqual([2, 2]);
});

test("takes spoken without a network wait on the phone, also over a reload", async ({
  page,
  context,
  server,
}) => {
  async function speakOffline() {
    await expect(page.getByText("Идёт запись")).toBeVisible({ timeout: 20_000 });
    // The network goes once the recording runs, so the take itself has no way out when it ends.
    await context.setOffline(true);
    await speak(page);
    const saved = page.getByText("Запись сохранена — отправим, когда появится сеть");
    // The app's waits run on the page's clock, so each try moves it on by five seconds and looks
    // again, until the message is there.
    await expect
      .poll(() => page.clock.fastForward(5000).then(() => saved.isVisible()), { intervals: [200] })
      .toBe(true);
  }
  await server.steerTakes(scores([50, 50, 50, 50, 50]));
  await server.steerTakes(scores([71, 71, 71, 71, 71]));
  await page.clock.install();
  await page.goto("/local/sign-in?new");
  await press(page, "Начать");
  await skipQuestions(page);
  await press(page, "Начать запись", "Пропустить");
  await speakOffline();
  await context.setOffline(false);

  await press(page, "Сказать сильнее", /^Записать: /, "Записать");
  await reloadTo(page, "Как сказать сильнее");
  await press(page, /^Записать: /, "Записать");
  await speakOffline();
  // The network comes back while no page of the app is open, so the take has to come from what the
  // phone has kept, and not from the memory of a page.
  await page.goto("about:blank");
  await context.setOffline(false);
  await page.goto("/");
  await press(page, "Смотреть");
  await reloadTo(page, "Стало сильнее");
  await press(page, "Дальше");
  await reloadTo(page, "Фраза о себе · 2 попытки");
  // One call for each take, in order, in spite of the lost network and the reloads.
  const attempts = (await takesOf(server)).map((take: SentTake) => take.firstRunAttempt);
  expect(attempts).toEqual([undefined, 2]);
});

test("in the messenger, with the microphone refused, its own buttons lead home", async ({
  page,
  server,
}) => {
  async function pressMain(text: string) {
    const shown = () =>
      page.evaluate(
        () => window.sanvelStandin?.desk.callsOf("MainButton.setParams").at(-1)?.args[0],
      );
    await expect.poll(shown).toMatchObject({ text });
    await expect(button(page, text)).toHaveCount(0);
    await page.evaluate(() => (window.sanvelStandin as MessengerStandin).pressMainButton());
  }
  // Refused before the app opens, so that no recording can begin at first.
  await refuseMicrophone(page);
  await server.steerTakes(scores([50, 50, 50, 50, 50]));
  await server.steerTakes(scores([40, 40, 40, 40, 40]));
  await server.addAccount({ onboarded: false, telegramId: 700_002 });
  await page.goto("/local/messenger/app?telegramId=700002&name=Вера");
  await pressMain("Начать");
  await expect(page.getByRole("textbox")).toHaveValue("Вера");
  await page.getByRole("textbox").fill("Вера Павловна");
  await skipQuestions(page);
  await press(page, "Начать запись", "Пропустить", "Написать текстом", "Назад");
  await expect(button(page, "Позже")).toBeVisible();
  await press(page, "Начать запись", "Написать текстом");
  await write(page, "Разобрать");

  await pressMain("Сказать сильнее");
  await pressMain("Написать: «Сразу к сути»");
  await write(page, "Сравнить");
  await press(page, "Смотреть");
  await pressMain("Ещё попытка");
  await press(page, "Назад", "Дальше");
  // Looked for inside the dialog, because the button that has opened it bears the same name.
  await page.getByRole("dialog").getByRole("button", { name: "Дальше" }).click();
  await pressMain("Начать неделю");
  await expect(home(page)).toContainText("Вера Павловна");
});

import {
  ANSWER,
  FIRST_DAY,
  openFirstMinute,
  openPersuasion,
  openWriting,
  readResult,
  speakFor,
  writeWithFirstWord,
} from "./coach-steps.ts";
import { hearing } from "./fake-voice.ts";
import { awardOf, test as base, expect } from "./journey.ts";
import { App } from "./shots/app.ts";

const ANALYZE = "/v1/speech/analyze";
const AGAIN = /^(Ещё раз|Записать вторую)/;

const test = base.extend<{ app: App }>({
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
test.use({ launchOptions: hearing([{ seconds: 60, dbfs: -20 }]) });

async function bodiesOf(app: App, path: string, method = "POST") {
  const calls: { body: Record<string, unknown> }[] = await app.server.readCalls(path, method);
  return calls.map(({ body }) => body);
}
const sentIds = async (app: App) =>
  (await bodiesOf(app, ANALYZE)).map((one) => one.clientSessionId);

async function writeAnswer(app: App) {
  await app.asAnna();
  await openPersuasion(app);
  await openWriting(app);
  await app.page.getByLabel("Ваш первый ответ").fill(ANSWER);
}

async function recordSelfIntro(app: App) {
  await app.press(/^Самопрезентация/, "Как отвечать");
  await app.press("Говорить");
  await speakFor(app, 3);
  await app.press(/^Готово$/);
}

test("a written answer goes through its rewrite, its rehearsal and its outcome", async ({
  app,
}) => {
  await writeAnswer(app);
  await app.press("Получить разбор");
  await readResult(app, "Текст для второй записи");
  await app.press(/^Текст для второй записи/);
  await writeWithFirstWord(app);
  await app.press("Сравнить и произнести", "Ответ стал точнее");
  await app.press("Скрыть текст и начать", "Говорите без текста");
  await app.page.clock.runFor(60_000);
  await app.see("Репетиция завершена");
  await app.page.getByLabel("4 из 5").click();

  await expect.poll(() => bodiesOf(app, "/v1/trainer/rounds/rating", "PATCH")).toHaveLength(1);
  const [round, ...more] = await bodiesOf(app, "/v1/trainer/rounds");
  expect(round).toMatchObject({ mode: "text", speakElapsedSec: 60 });
  expect(more).toEqual([]);
  const [id] = await sentIds(app);
  const spent = await bodiesOf(app, "/v1/me/quotas/consume");
  expect(JSON.stringify(spent)).toContain(`coach:${id}`);
  await app.press("Ещё ситуация", "Как отвечать");
});

test("without the coach the local check stands in, and the hint says what is missing", async ({
  app,
}) => {
  await app.server.addFault({ path: ANALYZE, status: 500 });
  await writeAnswer(app);
  await app.press("Получить разбор", "Короткий разбор");
  await app.see("Подробный разбор сейчас недоступен. Показываем короткий.");
  const editor = app.page.getByLabel("Ваша новая версия");
  const onward = app.button("Сравнить и произнести");

  await app.see(/^24 слова$/);
  await app.see("Измените текст, чтобы создать новую версию.");
  await editor.fill(`${ANSWER} Давайте.`);
  await app.see("Выберите хотя бы одно слово для тренировки.");
  const word = app.page.locator(".sv-train-words b").first();
  await word.click();
  await app.see("Используйте все выбранные слова в новой версии.");
  await expect(onward).toBeDisabled();
  await editor.fill(`${ANSWER} ${await word.innerText()}`);
  await app.see("Готово: новую версию можно сравнить и произнести.");
  await expect(onward).toBeEnabled();
  await editor.fill(await word.innerText());
  await app.see("Добавьте в новую версию хотя бы 20 слов.");
});

test("a typed answer outlasts a reload, and another account never sees it", async ({ app }) => {
  const answer = app.page.getByLabel("Ваш первый ответ");
  await writeAnswer(app);
  await app.open("/", "Слово дня");
  await openPersuasion(app);
  await app.press("Написать ответ");
  await expect(answer).toHaveValue(ANSWER);

  await app.asNewMember("Первая минута");
  await openPersuasion(app);
  await openWriting(app);
  await expect(answer).toHaveValue("");
});

test("a spoken answer gets its question, and its second attempt is compared", async ({ app }) => {
  await app.server.steerTakes({ outcome: "ok", times: 2 });
  await app.asAnna();
  await openPersuasion(app);
  await app.press("Говорить");
  await speakFor(app, 3);
  await app.press(/^Готово$/, "Разбор будет один на обе части.");
  await app.press("Ответить", "осталось");
  // The answer ends by itself.
  await app.page.clock.runFor(30_000);
  await readResult(app, /с уточняющим вопросом/);

  await app.press(AGAIN, "Вторая запись");
  await app.press("Говорить");
  await speakFor(app, 3);
  await app.press(/^Готово$/);
  await app.press("Разобрать без ответа");
  await readResult(app, "Поделиться ситуацией");

  const [first, second] = await bodiesOf(app, ANALYZE);
  expect(first?.scenarioPrompt).toContain("задан уточняющий вопрос");
  expect(first?.audioDurationSec).toBeGreaterThanOrEqual(33);
  expect(first?.audioFeatures).toBeDefined();
  expect(second?.scenarioPrompt).not.toContain("уточняющий");
  expect(second?.training).toHaveProperty("firstSessionId");
  await app.press("Завершить", "Слово дня");
});

test("a refused take is sent again under its id, and an unheard one makes way for a new one", async ({
  app,
}) => {
  await app.server.addFault({ path: ANALYZE, status: 400, code: "INVALID_COACH_REQUEST" });
  await app.asAnna();
  await recordSelfIntro(app);
  await app.see("Не удалось отправить запись на разбор. Попробуйте ещё раз.");

  await app.server.addFault({ path: ANALYZE, status: 503 });
  await app.press("Получить разбор");
  await expect.poll(() => sentIds(app)).toHaveLength(2);
  await app.page.clock.fastForward(100_000);
  await expect(app.button("Получить разбор")).toBeHidden();
  await app.server.addFault({ path: ANALYZE, status: 422, code: "COACH_SPEECH_NOT_HEARD" });
  await app.page.clock.fastForward(21_000);
  await app.press("Получить разбор", "Не расслышали");

  await app.server.steerTakes({ outcome: "ok" });
  await app.press("Записать снова");
  await speakFor(app, 3);
  await app.press(/^Готово$/);
  await readResult(app, "Совет будет на экране записи.");
  const ids = await sentIds(app);
  expect(new Set(ids.slice(0, -1)).size).toBe(1);
  expect(ids.at(-1)).not.toBe(ids[0]);
});

test("a self-introduction that was queued in the coach is awaited by the first minute", async ({
  app,
}) => {
  await app.server.steerTakes({ outcome: "ok", queuedMs: 600_000 });
  await app.asNewMember("Первая минута");
  await recordSelfIntro(app);
  await expect.poll(() => app.page.evaluate(storedAttempt)).toContain('"sessionId"');

  // The local server counts a take as analysed from the moment it has it.
  const json = { eligible: true, reason: "ok" };
  await app.page.route("**/v1/me/first-minute", (route) => route.fulfill({ json }));
  await app.open("/", "Первая минута");
  await app.press(FIRST_DAY, "Разбираем вашу минуту");
  await app.server.setClock({ advanceMs: 700_000 });
  await app.see("Ещё раз с этим советом — бесплатно");
  await expect(app.button("Послушать себя")).toBeHidden();
  expect(await sentIds(app)).toHaveLength(1);
});

const storedAttempt = () =>
  localStorage.getItem(Object.keys(localStorage).find((key) => key.includes(".attempt.")) ?? "") ??
  "";

test("the first minute is spoken twice, and offers the program", async ({ app }) => {
  await app.server.steerTakes({ outcome: "ok", times: 2 });
  await openFirstMinute(app, "Готов к записи");
  await app.press("Начать запись", /с — и можно закончить/);
  await expect(app.button(/^Готово$/)).toBeDisabled();
  await app.page.clock.fastForward(60_000);
  await app.see("Программа на 14 дней");

  await app.press("Ещё раз с этим советом", "Попытка 2 · то же задание");
  await app.press("Начать запись");
  await speakFor(app, 10);
  await app.press(/^Готово$/, "Поделиться прогрессом");
  const [first, second] = await bodiesOf(app, ANALYZE);
  expect(first).toMatchObject({ audioDurationSec: 60, training: { firstMinute: true } });
  expect(second?.training).toHaveProperty("firstSessionId");

  await app.press("Собрать программу");
  await expect(app.page.getByRole("region", { name: "Первая минута" })).toBeHidden();
});

test("the history goes on with a first attempt, and repeats it", async ({ app }) => {
  async function openLastTraining() {
    await app.press(/^Самопрезентация/, "Как отвечать");
    await app.press("Ещё…");
    await app.press(/^История тренировок/);
    await app.press(/Минута о себе/, "Повторить эту тренировку");
  }
  await app.server.steerTakes({ outcome: "ok" });
  await app.asNewMember("Первая минута");
  await recordSelfIntro(app);
  await readResult(app, "Совет будет на экране записи.");

  await app.open("/", "Тренажёры");
  await openLastTraining();
  await app.press("Перейти ко второй записи", "Совет будет на экране записи.");
  await app.press(AGAIN, "Попытка 2 · то же задание");

  await app.open("/", "Тренажёры");
  await openLastTraining();
  await app.press("Повторить эту тренировку", "Повтор: Минута о себе");
  await expect(app.page.getByLabel("Опора для новой записи")).not.toHaveValue("");
  await app.press("Отменить повтор", "Как отвечать");
});

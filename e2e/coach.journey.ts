/*
 * Takes an answer through the coach, written or spoken, and holds what the screen says against
 * what the server was sent. A test signs in through the app fixture, lays its faults or take
 * outcomes on the server, and only then makes the press that meets them. The bodies of the analyze
 * calls are the main evidence: their ids show which sends carry the same take, and their training
 * fields tie a later attempt to the first. Waits that would be long are jumped with the page's
 * clock, which the fixture has installed.
 */
import {
  ANSWER,
  openPersuasion,
  openWriting,
  readResult,
  speakFor,
  writeWithFirstWord,
} from "./coach-steps.ts";
import {
  AGAIN,
  ANALYZE,
  bodiesOf,
  comeBackHome,
  recordSelfIntro,
  sentIds,
  test,
} from "./coach-test.ts";
import { hearing } from "./fake-voice.ts";
import { expect } from "./journey.ts";
import type { App } from "./shots/app.ts";

// Launch options belong to the worker's browser, so Playwright takes them at the top level of a
// file and refuses them inside a describe group.
test.use({ launchOptions: hearing([{ seconds: 60, dbfs: -20 }]) });

/**
 * Signs in, opens the writing screen and leaves ANSWER in the field without sending it. The caller
 * makes the press that asks for the analysis, so a fault for that request may be laid before or
 * after this call.
 */
async function writeAnswer(app: App) {
  await app.asAnna();
  await openPersuasion(app);
  await openWriting(app);
  await app.page.getByLabel("Ваш первый ответ").fill(ANSWER);
}

// Follows one written answer to the end of its rehearsal, then reads from the server's calls what
// was saved and what was spent.
test("a written answer goes through its rewrite, its rehearsal and its outcome", async ({
  app,
}) => {
  await writeAnswer(app);
  await app.press("Получить разбор");
  await readResult(app, "Текст для репетиции");
  await app.press(/^Текст для репетиции/);
  await writeWithFirstWord(app);
  await app.press("Сравнить и произнести", "Ответ стал точнее");
  await app.press("Скрыть текст и начать", "Говорите без текста");
  // runFor fires the timers due on the way, as a ticking counter needs, where fastForward would
  // fire each at most once. These 60,000 ms are the 60 seconds the saved round must report below.
  await app.page.clock.runFor(60_000);
  await app.see("Репетиция завершена");
  await app.page.getByLabel("4 из 5").click();

  // The click returns before its request has arrived, so the rating is polled for. The round is
  // read just once after that, with this wait standing for both.
  await expect.poll(() => bodiesOf(app, "/v1/trainer/rounds/rating", "PATCH")).toHaveLength(1);
  const [round, ...more] = await bodiesOf(app, "/v1/trainer/rounds");
  expect(round).toMatchObject({ mode: "text", speakElapsedSec: 60 });
  // Exactly one round may be saved, so a rehearsal saved twice fails here.
  expect(more).toEqual([]);
  const [id] = await sentIds(app);
  const spent = await bodiesOf(app, "/v1/me/quotas/consume");
  // The spending has to name the id under which the answer was analysed. Searching the serialised
  // bodies finds that reference in whichever field it sits.
  expect(JSON.stringify(spent)).toContain(`coach:${id}`);
  await app.press("Ещё ситуация", "Как отвечать");
});

// Goes through the editor's hints one by one. Each fill replaces the whole text, so a step states
// the complete version and not an addition to the last one.
test("without the coach the local check stands in, and the hint says what is missing", async ({
  app,
}) => {
  // Laid before the press, since the analysis is asked for as soon as the button is used.
  await app.server.addFault({ path: ANALYZE, status: 500 });
  await writeAnswer(app);
  await app.press("Получить разбор", "Короткий разбор");
  await app.see("Подробный разбор сейчас недоступен. Показываем короткий.");
  const editor = app.page.getByLabel("Ваша новая версия");
  const onward = app.button("Сравнить и произнести");

  await app.see(/^24 слова$/);
  await app.see("Измените текст, чтобы создать новую версию.");
  // One more word makes the text differ from the first answer, which moves the hint on from
  // "change the text" to "choose a word".
  await editor.fill(`${ANSWER} Давайте.`);
  await app.see("Выберите хотя бы одно слово для тренировки.");
  const word = app.page.locator(".sv-train-words b").first();
  await word.click();
  await app.see("Используйте все выбранные слова в новой версии.");
  await expect(onward).toBeDisabled();
  // The added "Давайте." is gone again, and the chosen word now makes the difference. The text is
  // long enough, changed and holds the word, so the way on opens.
  await editor.fill(`${ANSWER} ${await word.innerText()}`);
  await app.see("Готово: новую версию можно сравнить и произнести.");
  await expect(onward).toBeEnabled();
  // The word alone still differs from the answer and still holds the chosen word. Only the length
  // rule, at least 20 words, is left to fail.
  await editor.fill(await word.innerText());
  await app.see("Добавьте в новую версию хотя бы 20 слов.");
});

test("a typed answer outlasts a reload, and another account never sees it", async ({ app }) => {
  // A locator is looked up anew at each use, so this one serves before and after the reload and
  // for both accounts.
  const answer = app.page.getByLabel("Ваш первый ответ");
  await writeAnswer(app);
  // Opening the address loads the app afresh, so the text can't come from the memory of the page
  // that was left.
  await app.open("/", "Слово дня");
  await openPersuasion(app);
  await app.press("Написать ответ");
  await expect(answer).toHaveValue(ANSWER);

  // The same page goes on under another account and opens the same trainer. The empty field shows
  // that the draft belongs to its account and not to the device as a whole.
  await app.asNewMember("Первая минута");
  await openPersuasion(app);
  await openWriting(app);
  await expect(answer).toHaveValue("");
});

test("the reels come back on the situation whose answer was left half written", async ({ app }) => {
  const answer = app.page.getByLabel("Ваш первый ответ");
  await app.asAnna();
  await openPersuasion(app);
  await openWriting(app);
  await app.press(/^Ситуация/);
  // The last situation is chosen by hand, so the return has to restore a choice and not just show
  // whatever the reels offer.
  await app.page.getByRole("group", { name: "Ситуация" }).getByRole("button").last().click();
  await answer.fill(ANSWER);
  // Leaves with the answer typed but not sent. The way back goes straight to writing without
  // touching the reels, so the field can hold ANSWER only if the situation came back too.
  await app.press("Назад", "Слово дня");
  await openPersuasion(app);
  await app.press("Написать ответ");
  await expect(answer).toHaveValue(ANSWER);
});

test("a spoken answer gets its question, and its second attempt is compared", async ({ app }) => {
  // Two takes will be analysed, the first answer and the second attempt, so the outcome is steered
  // for both.
  await app.server.steerTakes({ outcome: "ok", times: 2 });
  await app.asAnna();
  await openPersuasion(app);
  await app.press("Говорить");
  await speakFor(app, 3);
  // The first part isn't analysed yet at this point: the coach asks its question, and both parts
  // go out in one request.
  await app.press(/^Готово$/, "Разбор будет один на обе части.");
  await app.press("Ответить", "осталось");
  // The answer ends by itself.
  await app.page.clock.runFor(30_000);
  await readResult(app, /с уточняющим вопросом/);

  await app.press(AGAIN, "Вторая запись");
  await app.press("Говорить");
  await speakFor(app, 3);
  await app.press(/^Готово$/);
  // Declines the question this time, so the second request carries a single part.
  await app.press("Разобрать без ответа");
  await readResult(app, "Поделиться ситуацией");

  // One request stands for each attempt. The first lasts at least 33 seconds, 3 spoken before the
  // question and 30 run off the clock in the answer to it.
  const [first, second] = await bodiesOf(app, ANALYZE);
  expect(first?.scenarioPrompt).toContain("задан уточняющий вопрос");
  expect(first?.audioDurationSec).toBeGreaterThanOrEqual(33);
  expect(first?.audioFeatures).toBeDefined();
  expect(second?.scenarioPrompt).not.toContain("уточняющий");
  // The second attempt must name the session it follows, or there would be nothing to compare it
  // with.
  expect(second?.training).toHaveProperty("firstSessionId");
  await app.press("Завершить", "Слово дня");
});

// Sends one take through a refusal, a failing server and a verdict of silence, and then records
// another. The ids sent tell the two takes apart.
test("a refused take is sent again under its id, and an unheard one makes way for a new one", async ({
  app,
}) => {
  await app.server.addFault({ path: ANALYZE, status: 400, code: "INVALID_COACH_REQUEST" });
  await app.asAnna();
  await recordSelfIntro(app);
  await app.see("Не удалось отправить запись на разбор. Попробуйте ещё раз.");

  await app.server.addFault({ path: ANALYZE, status: 503 });
  // Waiting begins before the press. Begun after it, a quick 503 could pass unnoticed and the wait
  // would never end.
  const stumble = app.page.waitForResponse((answer) => answer.status() === 503);
  await app.press("Отправить на разбор");
  await (await stumble).finished();
  // Time jumps only when the sender has planned its next try.
  await app.page.waitForTimeout(500);
  await app.page.clock.fastForward(100_000);
  // Three sends so far: the one refused with 400, the one pressed by hand that met the 503, and
  // the one the sender made by itself after the jump.
  await expect.poll(() => sentIds(app)).toHaveLength(3);
  await expect(app.button("Получить разбор")).toBeHidden();
  // The button is still hidden here and is offered only after the next jump, so the fault is in
  // place before the press that meets it.
  await app.server.addFault({ path: ANALYZE, status: 422, code: "COACH_SPEECH_NOT_HEARD" });
  await app.page.clock.fastForward(21_000);
  await app.press("Получить разбор", "Не расслышали");

  await app.server.steerTakes({ outcome: "ok" });
  await app.press("Записать снова");
  await speakFor(app, 3);
  await app.press(/^Готово$/);
  await readResult(app, "Совет будет на экране записи.");
  const ids = await sentIds(app);
  // Whatever was sent before the new recording bears one id, and the last send bears another: a,
  // a, a, a, b would pass. A new id on a retry would make the set larger than 1.
  expect(new Set(ids.slice(0, -1)).size).toBe(1);
  expect(ids.at(-1)).not.toBe(ids[0]);
});

test("the history goes on with a first attempt, and repeats it", async ({ app }) => {
  // Starts from the home screen and ends on the newest training's page, which is why comeBackHome
  // goes before each use.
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

  await comeBackHome(app);
  await openLastTraining();
  await app.press("Перейти ко второй записи", "Совет будет на экране записи.");
  await app.press(AGAIN, "Попытка 2 · то же задание");

  await comeBackHome(app);
  await openLastTraining();
  await app.press("Повторить эту тренировку", "Повтор: Минута о себе");
  // The repeat brings a text along to lean on. Its wording isn't fixed here, only that the field
  // isn't empty.
  await expect(app.page.getByLabel("Опора для новой записи")).not.toHaveValue("");
  await app.press("Отменить повтор", "Как отвечать");
});

test("the practice tab's history opens the coach, to repeat a training or to finish it", async ({
  app,
}) => {
  // The entry may go by either name, but it must show a score, so a training without its result
  // yet isn't opened.
  async function openLastTraining() {
    await app.tab("Практика");
    await app.press(/^(Самопрезентация|Минута о себе).*Балл \d/, "Повторить эту тренировку");
  }
  // An init script runs before the page's own scripts on every load, so the tab's introduction
  // counts as seen from the first visit.
  await app.page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  // One outcome each for the first attempt, the second and the repeat.
  await app.server.steerTakes({ outcome: "ok", times: 3 });
  await app.asNewMember("Первая минута");
  await recordSelfIntro(app);
  await readResult(app, "Совет будет на экране записи.");

  await comeBackHome(app);
  await openLastTraining();
  await app.press("Перейти ко второй записи", "Совет будет на экране записи.");
  await app.press(AGAIN, "Попытка 2 · то же задание");
  await app.press("Начать запись");
  await speakFor(app, 3);
  // A double click on "Готово" must still send one take. The empty rest of the analyze calls at
  // the end proves it.
  await app.button(/^Готово$/).dblclick();
  await readResult(app, "Поделиться ситуацией");

  await comeBackHome(app);
  await openLastTraining();
  await app.press("Повторить эту тренировку", "Повтор: Минута о себе");
  await app.press("Начать запись");
  await speakFor(app, 3);
  await app.press(/^Готово$/);
  await readResult(app, "Совет будет на экране записи.");
  // The first body is skipped on purpose. The second names its first session, the repeat names the
  // session it repeats, and nothing else may have been sent.
  const [, second, repeat, ...more] = await bodiesOf(app, ANALYZE);
  expect(second?.training).toHaveProperty("firstSessionId");
  expect(repeat).toHaveProperty("repeatOfSessionId");
  expect(more).toEqual([]);
});

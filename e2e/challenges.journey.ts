/*
 * Takes level challenges from the trainer's card to the verdict, and covers what may happen on the
 * way: leaving, a take that is too short, a closed sheet, a day's wait. Two clocks matter
 * throughout. The page's clock is installed and moved by hand, while the fake microphone runs in
 * real time, so recordings combine waitForTimeout with clock.runFor. The server has a clock of its
 * own, which some tests advance separately. WAYS describes how single trainers are recorded, and
 * one loop makes a test of each entry.
 */
import { speakFor } from "./coach-steps.ts";
import { hearing } from "./fake-voice.ts";
import { awardOf, expect, test } from "./journey.ts";
import { App } from "./shots/app.ts";

test.use({ launchOptions: hearing([{ seconds: 90, dbfs: -20 }]) });

/** Every challenge can be begun, from these levels on. */
async function openApp(app: App, from: Record<string, number> = {}) {
  // The content, the init script and the clock must be in place before asNewMember opens the app,
  // or its first requests and timers would miss them.
  await app.server.setContent("levels", { from, tasksFirst: false });
  await app.page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  // Playwright calls this whenever an award shows up before an action, so awards can't cover the
  // buttons at unforeseen moments.
  await app.page.addLocatorHandler(awardOf(app.page), (award) => award.press("Escape"));
  await app.page.clock.install();
  await app.asNewMember("Слово дня");
}

async function openCard(app: App, trainer: RegExp) {
  await app.press(trainer);
  await app.page.locator("[data-challenge-card]").click();
  await app.see("Чтобы пройти");
}

/**
 * Waits 1.5 s of real time between start and stop, because the microphone needs actual sound,
 * which the page's clock can't supply.
 */
async function readCard(app: App, record: string, stop: RegExp) {
  await app.press(record, stop);
  await app.page.waitForTimeout(1500);
  await app.press(stop);
}

/** Whoever leaves finds the trainer's entry again, and goes on from the card when they want to. */
async function leaveAndGoOn(app: App, trainer: RegExp) {
  const { page } = app;
  await page.waitForTimeout(1000);
  await app.closeSheets();
  // The word games have a menu on the way.
  const home = page.getByText("Слово дня").first();
  // Presses back as often as it takes to see home, since the number of screens differs between
  // trainers.
  while (!(await home.isVisible())) {
    await app.press(/^(Выйти|Назад|Закрыть)/);
    await page.waitForTimeout(1000);
  }
  await app.press(trainer);
  const card = page.locator("[data-challenge-card]");
  await expect(card).toContainText("Начато");
  // Lets three seconds of page time pass to show that a begun challenge doesn't open its sheet
  // unasked.
  await page.clock.runFor(3000);
  await expect(page.getByRole("dialog")).toHaveCount(0);
  await card.click();
  await app.press("Записать");
}

/**
 * from gives the levels where challenges begin, start the button that begins one when it isn't
 * "Начать испытание". record takes over after "Записать" was pressed and must end where the
 * verdict is being fetched.
 */
interface Way {
  trainer: RegExp;
  from?: Record<string, number>;
  start?: string;
  record: (app: App) => Promise<void>;
}

/** One challenge of each trainer, by the way that leads through it. */
const WAYS: Record<string, Way> = {
  impromptu: {
    trainer: /^Экспромт/,
    start: "Крутить барабан",
    async record(app) {
      await app.press(/^Начать · /);
      await speakFor(app, 52);
      await app.press("Готово");
    },
  },
  "a self-introduction": {
    trainer: /^Самопрезентация/,
    async record(app) {
      await speakFor(app, 30);
      await app.press("Готово");
    },
  },
  persuasion: {
    trainer: /^Убеждение/,
    // Has two recordings: the speech, then an answer, with a single verdict on both.
    async record(app) {
      await speakFor(app, 20);
      await app.press(/^Готово$/, "Разбор будет один на обе части.");
      await app.press("Ответить");
      await speakFor(app, 5);
      await app.press(/^Готово$/);
    },
  },
  "a speech": {
    trainer: /^Выступление/,
    async record(app) {
      await readCard(app, "Начать запись", /^Готово · /);
      await app.press("Итог");
    },
  },
  "the warm-up": {
    trainer: /^Голос и\sдыхание/,
    from: { voice_warmup: 2 },
    async record(app) {
      await app.see(/^Вдох 4/);
      // Sixteen seconds of page time go into the breathing before the steps are skipped one after
      // another.
      await app.page.clock.runFor(16_000);
      for (const next of ["Шаг 2 из 3", "Шаг 3 из 3"]) {
        await app.press("Пропустить шаг", new RegExp(next));
        await app.page.waitForTimeout(3000);
      }
      await app.press("Пропустить шаг");
    },
  },
  "the synonyms": {
    trainer: /^Словарный запас/,
    async record(app) {
      await speakFor(app, 12);
      await app.press(/^Готово/);
    },
  },
};

for (const [name, { trainer, from, start = "Начать испытание", record }] of Object.entries(WAYS)) {
  test(`a challenge of ${name} is begun, left, and leads from its card to the verdict`, async ({
    page,
    server,
  }) => {
    const app = new App(page, server, "browser");
    await openApp(app, from);
    await openCard(app, trainer);
    await app.press(start);
    // Leaves right after the start, so record always continues from the card and not from the
    // first opening.
    await leaveAndGoOn(app, trainer);
    await record(app);
    await expect(page.locator("[data-challenge-result]")).toBeVisible({ timeout: 30_000 });
    await app.press("Дальше");
    await expect(page.locator("[data-challenge-result]")).toBeHidden();
  });
}

test("two words follow each other, and a take that was too short can be said again", async ({
  page,
  server,
}) => {
  const app = new App(page, server, "browser");
  // Gives two ids that differ in the last digit, 1 and 2, so the order of the rounds can be read
  // from the calls.
  const takeIds = ["1", "2"].map((end) => `7a1b7a5e-00aa-4000-8000-00000000000${end}`);
  await page.route("**/level-challenges/erudition/start", async (route) => {
    // Keeps the server's real attempt and replaces only the ids and the words, which makes them
    // known in advance.
    const { attempt } = await (await route.fetch()).json();
    const issued = ["большой:В", "быстрый:С"];
    await route.fulfill({ json: { attempt: { ...attempt, takeIds, issued } } });
  });
  await openApp(app);
  await openCard(app, /^Словарный запас/);
  await app.press("Начать испытание", "Слово 1 из 2");
  await app.see("идёт запись");
  // Pressed as soon as the recording runs, so the take is too short on purpose.
  await app.press(/^Готово/, /^Запись слишком короткая/);
  await app.press("Попробовать снова");
  await app.press(/^Начать/);
  await speakFor(app, 12);
  await app.press(/^Готово/, "Слово 2 из 2");
  await speakFor(app, 12);
  await app.press(/^Готово/);
  const sentIds = async () =>
    (await server.readCalls("/v1/trainer/rounds", "POST")).map(
      ({ body }: { body: { clientRoundId: string } }) => body.clientRoundId,
    );
  // Exactly these two ids in this order: the short take must send no round, and its repeat must
  // use the first id.
  await expect.poll(sentIds, { timeout: 20_000 }).toEqual(takeIds);
  await expect.poll(() => server.readCalls("*/erudition/finish")).not.toHaveLength(0);
});

test("three cards are read from the first on, also after the sheet was closed", async ({
  page,
  server,
}) => {
  const app = new App(page, server, "browser");
  // Fixes the measures to test their display: 0.85 is 8.5 of 10 and shows as 8, and 2.54 shows as
  // 2,5.
  await server.setContent("level-challenges", {
    measure: { heardShare: 0.85, wordsPerSec: 2.54 },
  });
  await openApp(app);
  await openCard(app, /^Дикция/);
  await app.press("Начать испытание", "Карточка 1 из 3");
  await readCard(app, "Записать", /^Стоп/);
  await app.see(/^Разборчиво 8 из 10 · 2,5 слова\/с$/);
  await app.press("Следующая карточка", "Карточка 2 из 3");
  // Closing at card 2 loses the progress: the next recording starts at card 1, so all three are
  // read again below.
  await app.closeSheets();
  await page.locator("[data-challenge-card]").click();
  await app.press("Записать", "Карточка 1 из 3");
  for (const next of ["Следующая карточка", "Следующая карточка", "Итог"]) {
    await readCard(app, "Записать", /^Стоп/);
    await app.press(next);
  }
  await app.see("Новый уровень");
});

test("a question to the first answer waits for whoever closes the sheet", async ({
  page,
  server,
}) => {
  const app = new App(page, server, "browser");
  await openApp(app, { trainer: 2 });
  await openCard(app, /^Экспромт/);
  await app.press("Начать испытание", "Запись 1 из 2");
  await app.press("Записать", /^Стоп/);
  await page.waitForTimeout(1500);
  await page.clock.runFor(15_000);
  await app.press(/^Стоп/, "Слушатель придумывает вопрос по вашему ответу");
  // The question is still being made when the sheet closes; the server's clock then moves ten
  // seconds, and the card must lead to the second recording, not the first.
  await app.closeSheets();
  await server.setClock({ advanceMs: 10_000 });
  await page.locator("[data-challenge-card]").click();
  await app.press("Записать", "Запись 2 из 2");
  await app.see("Вопрос слушателя");
  await app.see(/^Ответьте слушателю\. На\sответ до\s30\sсекунд\.$/);
});

test("a retold text wins a level, which then stands on the tile", async ({ page, server }) => {
  const app = new App(page, server, "browser");
  await openApp(app);
  await openCard(app, /^Пересказ/);
  await app.press("Начать испытание");
  // Zero seconds: this only waits until the text to read is on the screen.
  await speakFor(app, 0, "Читайте");
  await app.press("Пересказать");
  await speakFor(app, 14);
  await app.press("Готово");
  await app.see("Новый уровень");
  await expect(page.locator("[data-ritual-level='2']")).toBeVisible();
  await app.press("Дальше");
  await app.press(/^(Выйти|Назад)/);
  await expect(page.getByRole("button", { name: /^Пересказ/ }).first()).toContainText("Ур. 2");
});

// Sets up by hand what openApp does, since it also needs the member's token to call the server
// directly.
test("a challenge that waits for tomorrow can be begun in the morning, on an entry that stayed open", async ({
  page,
  server,
}) => {
  const app = new App(page, server, "browser");
  await server.setContent("levels", { from: { voice_warmup: 2 }, tasksFirst: false });
  await page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  await page.clock.install();
  const { accessToken } = await app.asNewMember("Слово дня");
  const post = async (path: string, data: object) => {
    const headers = { authorization: `Bearer ${accessToken}` };
    return (await page.request.post(`/v1/me/${path}`, { headers, data })).json();
  };
  const challenge = "level-challenges/voice_warmup";
  // The attempt has to be started before the exercise is sent and finished after it. These calls
  // use up today's try without going through the pages, so the card says "Завтра".
  const { attempt } = await post(`${challenge}/start`, { requestId: "lc-of-today" });
  const measures = { rangeSemitones: 3, steadinessPercent: 60, breathingCycles: 4 };
  await post("voice-warmup", { ...measures, elapsedSec: 180 });
  await post(`${challenge}/finish`, { attemptId: attempt.id });

  await app.press(/^Голос и\sдыхание/);
  const card = page.locator("[data-challenge-card]");
  await expect(card).toContainText("Завтра");
  const dayMs = 24 * 3600_000;
  // The server moves to the next day first, so that whatever the page asks once its own clock
  // jumps is answered for the new day.
  await server.setClock({ advanceMs: dayMs });
  await page.clock.fastForward(dayMs);
  // fastForward fires a due timer at most once; running 61 s more gives a timer of up to a minute
  // another turn on the new day.
  await page.clock.runFor(61_000);
  await expect(card).toContainText("Пройти");
});

/*
 * Crosses each recording screen in SCREENS with each way of losing the line in MOMENTS, one
 * browser test per pair. A test starts a take through the screen's own steps, then hands the step
 * that ends it to the moment, which decides whether the line drops before, during or after it.
 * Once the line is back, the test keeps moving the page's time on until the screen shows its
 * result or words that tell of the failure. Either one passes; only silence fails.
 */
import type { Request } from "@playwright/test";
import { FIRST_DAY, openPersuasion, speakFor } from "./coach-steps.ts";
import { hearing } from "./fake-voice.ts";
import { awardOf, expect, test } from "./journey.ts";
import { App, type Name } from "./shots/app.ts";

// Launch options belong to the worker's browser, so they are set for the whole file and one voice
// serves every take.
test.use({ launchOptions: hearing([{ seconds: 60, dbfs: -20 }]), actionTimeout: 30_000 });

/**
 * One row of the table. A row without an end of its own gets a press on "Готово", and preset and
 * flags are applied to the server only where given.
 */
interface Screen {
  preset?: "classic";
  flags?: Record<string, boolean>;
  /** Until a take runs that is long enough. */
  speak: (app: App) => Promise<unknown>;
  /** Ends the take, and sends it where that is a press of its own. */
  end?: (app: App) => Promise<unknown>;
  /** What one reads once the answer has come. */
  result: Name;
}

/**
 * Builds a step instead of running one: nothing is pressed until an app is handed in. So a row can
 * name it as its end, or call it at once inside speak. Names go to app.press one by one, in order,
 * each awaited before the next.
 */
const press =
  (...names: Name[]) =>
  async (app: App) => {
    for (const name of names) await app.press(name);
  };

/** Its own "skip" leads past the take. */
async function speakInFirstRun({ page, see }: App) {
  // The clock may only be pushed once the recording is announced, or the seconds would be spent
  // before the take has begun. The 1.5 s are real time, in which sound can come in; the 8 s after
  // them only run the page's timers and cost next to no waiting.
  await see(/^идёт запись/i);
  await page.waitForTimeout(1500);
  await page.clock.runFor(8000);
}

const firstRun =
  (text: string, ...toRecording: Name[]) =>
  async (app: App) => {
    // The config reaches the server before the member is made, so the app meets it from the first
    // load on.
    await app.server.setFlags({ config: { firstrun_t10_v1: { percent: 0 } } });
    await app.asNewMember(text, { onboarded: false });
    await press(...toRecording)(app);
    await speakInFirstRun(app);
  };

/**
 * The key becomes part of the test's title, and a new row adds one test for each moment. A result
 * given as a string matches as a part of the text, in any case of letters, so "главных мыслей
 * передано" is found behind a figure too.
 */
const SCREENS: Record<string, Screen> = {
  impromptu: {
    async speak(app) {
      await app.asAnna();
      await press(/^Экспромт\./, "Начать · 1 минута", "Пропустить")(app);
      await speakFor(app, 12);
    },
    result: "Главная точка роста",
  },
  "a self-introduction": {
    async speak(app) {
      await app.asAnna();
      await press(/^Самопрезентация/, "Говорить")(app);
      await speakFor(app, 12);
    },
    result: "Совет будет на экране записи.",
  },
  persuasion: {
    async speak(app) {
      await app.asAnna();
      await openPersuasion(app);
      await app.press("Говорить");
      await speakFor(app, 12);
    },
    end: press("Готово", "Разобрать без ответа"),
    result: "Совет будет на экране записи.",
  },
  "persuasion in its first look": {
    preset: "classic",
    async speak(app) {
      await app.asAnna();
      await openPersuasion(app, "Как хотите заниматься?");
      await press(/^Практика Выберите/, "Подготовить ответ", "Говорить")(app);
      // Other words than speakFor's default are named here, as this look has its own while it
      // records.
      await speakFor(app, 12, "Говорите — как в живом разговоре");
    },
    end: press("Готово — разобрать", "Разобрать без ответа"),
    result: "Совет будет на экране записи.",
  },
  "the first minute": {
    async speak(app) {
      await app.asNewMember("Первая минута");
      await press(FIRST_DAY, "Начать запись")(app);
      await speakFor(app, 22);
    },
    result: "Послушать себя",
  },
  "the first minute in its plain look": {
    flags: { self_intro_b10_v1: false },
    async speak(app) {
      await app.asNewMember("Первая минута");
      await press(FIRST_DAY, /^Записать$/)(app);
      await speakFor(app, 22);
    },
    end: press(/^Закончить запись/),
    result: "Послушать себя",
  },
  "the first run": {
    speak: firstRun("Проверим за 20 секунд.", "Записать фразу о себе"),
    result: "Как вы звучите",
  },
  "the first run of two takes": {
    async speak(app) {
      await app.open("/local/sign-in?new", "Говорите увереннее.");
      await app.press("Начать");
      await app.press("Дальше", "Кто вы");
      // The same button leads through three steps, so each press names the words of the step that
      // follows; otherwise two presses could fall on one step.
      for (const next of ["Что мешает", "Где хотите", "Две попытки"]) {
        await app.press("Пропустить", next);
      }
      await press("Дальше", "Начать запись", "Пропустить")(app);
      await speakInFirstRun(app);
    },
    result: "Как вы звучите",
  },
  "the first run in its first look": {
    preset: "classic",
    flags: { first_run_v9: true },
    speak: firstRun("Проверим прямо сейчас.", "Скажите фразу о себе", /^Записать$/),
    result: "Как вы звучите",
  },
  retelling: {
    async speak(app) {
      await app.asAnna();
      await app.press(/^Пересказ/, "Выпало: ");
      await app.page.clock.runFor(1000);
      await app.press("Начать", "Чтение 20 с");
      await app.press("Пересказать");
      await speakFor(app, 5);
    },
    result: "главных мыслей передано",
  },
  "retelling in its first look": {
    preset: "classic",
    flags: { retell_v1: true },
    async speak(app) {
      await app.asAnna();
      await press(/^Пересказ/, /^Игра/, "Начать", "Пересказать")(app);
      await speakFor(app, 5, "Текст скрыт");
    },
    result: "Суть передана",
  },
  synonyms: {
    flags: { game_intros_v1: false },
    async speak(app) {
      await app.asAnna();
      await app.press(/^Словарный запас/, /^Выпало: /);
      await app.page.clock.runFor(1000);
      await app.press("Начать минуту");
      await speakFor(app, 12);
    },
    result: "Ещё слово",
  },
  "a tall tale": {
    flags: { trainer_entry_v2: false, trainer_entry_v3: false, trainer_entry_v11: false },
    async speak(app) {
      await app.asAnna();
      await press(/^Словарный запас/, /^Игра/, /^Небылица из обрывков/, "Начать")(app);
      // No press ends this take, so it only has to be under way when speak returns. Its end lets
      // 97 s pass, a little over 12 s for each of the eight turns.
      await app.see("Подсказка 1 из 8");
      await app.page.waitForTimeout(1500);
    },
    // Its eight turns end by themselves.
    end: (app) => app.letPass(97),
    result: "Ещё раз",
  },
  "the mentor": {
    async speak(app) {
      await app.asAnna();
      await app.tab("Практика");
      await app.press(/наставник/i, "Изменить");
      await app.press("Начать диалог", "Говорю — можно перебить");
      // The mouse button goes down where the pointer is, so the hover has to come first. It is
      // still down when speak returns: in the middle of a take the line is lost during the hold,
      // and only the row's end lets go.
      await app.page.locator(".sv-mentor-hold").hover();
      await app.page.mouse.down();
      await app.page.waitForTimeout(1500);
    },
    end: (app) => app.page.mouse.up(),
    result: "Весь разговор",
  },
  "a dialog": {
    async speak(app) {
      await app.asAnna();
      await app.tab("Практика");
      // The last name fits a dialog that is new as well as one that was begun before.
      await press(/^Влияние и Отношения/, /^Отчёт в/, /^(Начать|Продолжить) разговор$/)(app);
      await app.press("Ответить голосом");
      await app.page.waitForTimeout(1500);
      await app.page.clock.runFor(4000);
    },
    result: "Ход 2 из 10",
  },
  "a live talk": {
    async speak(app) {
      await app.asNewMember("Первая минута");
      await app.tab("Практика");
      await press(/^Живая речь/, "Принимаю", "Начать запись")(app);
      await speakFor(app, 70);
    },
    end: press("Стоп"),
    result: "Главное сейчас",
  },
  "a duel of tongue twisters": {
    async speak(app) {
      await app.asAnna();
      await app.tab("Практика", "Найти соперника");
      const league = app.page.getByRole("region", { name: "Лига недели" });
      // The rival is whoever stands first in the league, so the row does not depend on a name.
      await league.getByRole("button").first().click();
      await press(/^Вызвать|^Дуэль$/, /^Темп скороговорки/, "Начать")(app);
      await app.page.waitForTimeout(1500);
      await app.page.clock.runFor(8000);
    },
    result: "Отправьте ссылку другу",
  },
  "a challenge": {
    async speak(app) {
      await app.server.setContent("levels", { from: {}, tasksFirst: false });
      await app.asNewMember("Слово дня");
      await app.press(/^Самопрезентация/);
      await app.page.locator("[data-challenge-card]").click();
      await app.press("Начать испытание");
      await speakFor(app, 30);
    },
    result: "Новый уровень",
  },
};

/**
 * Going offline twice does no harm, so a moment may cut the line earlier and call this to keep it
 * cut for the given seconds. It leaves the line up again.
 */
async function loseLine(app: App, seconds: number) {
  await app.page.context().setOffline(true);
  await app.letPass(seconds);
  await app.page.context().setOffline(false);
}

/**
 * Knows a take by its upload address or by a body that holds the audio itself. A request without a
 * body counts as an empty text and does not match. The route and the wait for the failed request
 * share this test, so both mean the same request.
 */
const carriesTake = (request: Request) =>
  request.url().includes("/v1/uploads/") || /"audioBase64"/.test(request.postData() ?? "");

type End = (app: App) => Promise<unknown>;
/**
 * Each moment has to call end itself, once, and to leave the line up, since the test waits for the
 * outcome right afterwards.
 */
const MOMENTS: Record<string, (app: App, end: End) => Promise<unknown>> = {
  async "in the middle of a take"(app, end) {
    await loseLine(app, 3);
    await end(app);
  },
  async "at the end of a take"(app, end) {
    // The line is cut before the first press of end, so where the end takes two presses both
    // happen offline. The outage then lasts 15 s more.
    await app.page.context().setOffline(true);
    await end(app);
    await loseLine(app, 15);
  },
  /** The server has the take, and the device doesn't hear of it. */
  async "while the answer is on its way"(app, end) {
    // Only the first request with a take is lost. Later ones pass, so a repeated send can succeed.
    let isLost = false;
    await app.page.route("**/v1/**", async (route) => {
      if (isLost || !carriesTake(route.request())) return route.fallback();
      // Set before the first await, so that a second request arriving meanwhile is let through.
      isLost = true;
      // The fetch delivers the take to the server; its answer is dropped, and the page is told
      // that the connection broke.
      await route.fetch();
      await route.abort("internetdisconnected");
    });
    // The wait is set up before end runs, as the failure could otherwise come before anyone
    // listens. The longer outage starts only after it, when the server already has the take.
    await Promise.all([app.page.waitForEvent("requestfailed", carriesTake), end(app)]);
    await loseLine(app, 15);
  },
};

/**
 * Fits "Нет сети" and "без связи" by the first half, "Не удалось" and "Не отправлено" by the
 * second.
 */
const TOLD = /(нет|без) (сети|связи)|не (удалось|получилось|успел|отправ)/i;

for (const [name, { preset, flags, speak, end, result }] of Object.entries(SCREENS)) {
  for (const [moment, lose] of Object.entries(MOMENTS)) {
    test(`${name}: the line goes ${moment}, and the take arrives or one reads why not`, async ({
      page,
      server,
    }) => {
      const app = new App(page, server, "browser");
      // The preset comes first, so that the flags of the row are set on top of it.
      if (preset) await server.reset(preset);
      if (flags) await server.setFlags({ flags });
      await page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
      // An award can cover the page at any step; Playwright runs this handler when one is in the
      // way of an action, then goes on with that action.
      await page.addLocatorHandler(awardOf(page), (award) => award.press("Escape"));
      // Has to come before speak opens the app, so that the app's timers are the ones the test can
      // move.
      await page.clock.install();
      await speak(app);
      await lose(app, end ?? press("Готово"));

      const told = page.getByText(TOLD).or(page.getByText(result));
      // Each round moves the page 5 s on, so the app may live through far more than the 20 s of
      // real time allowed here.
      await expect(async () => {
        await app.letPass(5);
        const offer = app.button(/^Смотреть/);
        // The short limit lets an offer that vanishes under the click fail this round only, where
        // the usual 30 s would use up the whole wait.
        if (await offer.isVisible()) await offer.click({ timeout: 3000 });
        // Both texts may be there, or one of them several times, and an assertion on more than one
        // element would fail; hence the first visible one.
        await expect(told.filter({ visible: true }).first()).toBeVisible({ timeout: 500 });
      }).toPass({ timeout: 20_000 });
    });
  }
}

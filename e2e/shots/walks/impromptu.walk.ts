/*
 * Drives the impromptu trainer from its entry through recording, waiting and result to a second
 * take, with further walks for a refused microphone, failed takes, preparation, research and
 * switched-off flags. In the longer walks a state picks up the page where the one before left it,
 * so states can't be reordered alone. Time comes from three places: runFor moves the page's clock,
 * setClock the server's, and waitForTimeout spends real seconds. Queue times and outcomes are
 * steered before the take they concern.
 */
import { awardOf, expect } from "../../journey.ts";
import type { App } from "../app.ts";
import { walk } from "../walk.ts";

/**
 * Needs someone signed in and the home screen in front; it waits for the start button's text,
 * which the older entry in the last walk does not show first.
 */
const openImpromptu = (app: App) => app.press(/^Экспромт\./, "Начать · 1 минута");

/**
 * Polls for up to a minute, because the result may appear by itself or behind an offer to look at
 * it. One pass presses the offer if it is there and then gives the heading a second to show. The
 * veil has to be gone before the result counts as read.
 */
async function readResult(app: App) {
  const point = app.page.getByText("Главная точка роста");
  await expect(async () => {
    const offer = app.button(/^Смотреть/);
    // The offer can vanish between the check and the click. The click then fails after 3 seconds
    // instead of hanging, and toPass starts another pass.
    if (await offer.isVisible()) await offer.click({ timeout: 3000 });
    await expect(point).toBeVisible({ timeout: 1000 });
  }).toPass({ timeout: 60_000 });
  await expect(app.page.locator(".sv-ready-veil")).toHaveCount(0);
  // The score counts up.
  await app.page.waitForTimeout(1500);
}

/** The browser's question for the microphone is refused, or stays open. */
const answerMicrophone = (app: App, answer: "no" | "never" | "yes") =>
  app.page.evaluate((answer) => {
    const { mediaDevices } = navigator;
    // The stub below is an own property that hides the method on the prototype. Deleting it brings
    // the browser's real getUserMedia back.
    if (answer === "yes") return void Reflect.deleteProperty(mediaDevices, "getUserMedia");
    // With "no" the promise is rejected with NotAllowedError, the name browsers use for a refusal.
    // With "never" it is neither resolved nor rejected, so the page stays at the question.
    mediaDevices.getUserMedia = () =>
      new Promise(
        (_, refuse) => answer === "no" && refuse(new DOMException("", "NotAllowedError")),
      );
  }, answer);

/**
 * Has to start from a result, where the retry button is. The microphone is stubbed before the
 * retry, so the second round stops at «Включаем микрофон» and nothing is recorded.
 */
async function beginSecondAtGate(app: App) {
  await answerMicrophone(app, "never");
  await app.sheet(/^Ещё раз/);
  await app.press("Хороший пример", "Включаем микрофон");
}

/** A round that has not begun yet goes back to its topic. */
const leavePage = (app: App) => app.page.evaluate(() => dispatchEvent(new Event("pagehide")));

/**
 * The mode is picked inside the sheet, which is closed again so that the caller can press the
 * buttons of the entry underneath.
 */
async function chooseMode(app: App, mode: string) {
  await app.asAnna();
  await openImpromptu(app);
  await app.sheet("Ещё…");
  await app.press(mode);
  await app.closeSheets();
}

/**
 * Expects a signed-in member on the home screen. The take is steered first, since its outcome must
 * be known to the server by the time the recording arrives.
 */
async function takeWith(app: App, take: Record<string, unknown>) {
  await app.server.steerTakes(take);
  await openImpromptu(app);
  await app.press("Начать · 1 минута");
  await app.press("Пропустить");
  await app.speak();
  await app.finish();
  // No text is awaited here, so these 8 real seconds are all the time the outcome has to show.
  await app.page.waitForTimeout(8000);
}

walk(
  "entry",
  {},
  {
    entry: async (app) => {
      await app.asAnna();
      await openImpromptu(app);
    },
    "entry-help": (app) => app.sheet("Как это работает"),
    "entry-spheres": (app) => app.sheet("Выбрать…"),
    "entry-more": (app) => app.sheet("Ещё…"),
    // Its button comes after the reading.
    "entry-sample": { reach: (app) => app.press("Посмотреть пример разбора"), main: "Закрыть" },
    practice: async (app) => {
      // The radio belongs to the page under the sample's sheet.
      await app.closeSheets();
      await app.page.getByRole("radio", { name: "Выбрать тему" }).click();
    },
    "practice-section": (app) => app.press(/Работа и карьера/),
  },
);

walk(
  "round",
  {
    fixedNames: [/Путь уровней$/],
    passing: [/(Мысль|Почему|Пример|Вывод)(:|, )/, /^Рисуем карточку/, /^# → #$/],
  },
  {
    intro: {
      async reach(app) {
        await app.asAnna();
        await openImpromptu(app);
        // Ten minutes in the queue hold the analysis back until `result` moves the server's clock
        // on by the same 600 000 ms. Without this the waiting screen could be over before it is
        // reached.
        await app.server.steerTakes({ queuedMs: 600_000 });
        // Held before the start, so the intro can be entered by exactly 1200 ms and, after the
        // skip, the countdown by 600 ms.
        await app.holdTime();
        await app.press("Начать · 1 минута");
        await app.page.clock.runFor(1200);
      },
      movesOn: true,
    },
    countdown: {
      reach: async (app) => {
        await app.press("Пропустить");
        await app.page.clock.runFor(600);
      },
      main: /^Начнём через/,
      movesOn: true,
    },
    recording: (app) => app.speak(),
    "recording-leave": (app) => app.press("Выйти"),
    waiting: {
      async reach(app) {
        await app.closeSheets();
        await app.finish("Разбираем запись");
        await app.page.clock.runFor(4000);
      },
      movesOn: true,
    },
    result: async (app) => {
      // Matches the queue time set in `intro`; a longer queue there needs a larger step here.
      await app.server.setClock({ advanceMs: 600_000 });
      await readResult(app);
    },
    "result-opened": async (app) => {
      for (const row of [/^Цифры речи/, /^Ваша речь/, /^Подробный разбор/, /^Как сказать/]) {
        // count() doesn't wait, so a row that this result lacks is passed over instead of failing
        // the walk.
        if (await app.button(row).count()) await app.press(row);
      }
    },
    "result-level": {
      reach: async (app) => {
        const line = app.page.getByText(/^Экспромт · уровень \d/);
        // The line is clicked only while the path's button is hidden, because that click is what
        // brings it out.
        if (!(await app.button(/Путь уровней$/).isVisible())) await line.click();
        await app
          .button(/Путь уровней$/)
          .evaluate((level) => level.scrollIntoView({ block: "center" }));
      },
      main: null,
    },
    "result-player": {
      reach: async (app) => {
        await app.press(/^Слушать$/);
        await app.page.waitForTimeout(1000);
      },
      main: null,
    },
    share: async (app) => {
      await app.sheet(/^Поделиться/);
      await app.see("Такую карточку увидят друзья");
    },
    "retry-choice": (app) => app.sheet(/^Ещё раз/),
    "second-recording": async (app) => {
      // Unlike the first round, there is no intro to skip between the choice and speaking.
      await app.press("Хороший пример");
      await app.speak();
    },
    "second-result": async (app) => {
      await app.finish();
      await readResult(app);
    },
    "share-progress": (app) => app.sheet("Поделиться прогрессом"),
    "result-leave": (app) => app.sheet("Выйти"),
    "day-counted": async (app) => {
      const day = app.button("На главную");
      // The page has its own «Выйти», the one that opened this dialog, so the search is limited to
      // the dialog.
      await app.page.getByRole("dialog").getByRole("button", { name: "Выйти" }).click();
      await expect(async () => {
        // An award or a page with a back button may stand in the way, in no fixed order. One pass
        // removes at most one of them, then gives the home button 8 seconds; 40 seconds in all
        // leave room for about five full passes.
        if (await awardOf(app.page).isVisible()) await app.pressKey("Escape");
        else if (await app.button("Назад").isVisible()) await app.press("Назад");
        await expect(day).toBeVisible({ timeout: 8000 });
      }).toPass({ timeout: 40_000 });
    },
    "home-done": async (app) => {
      await app.press("На главную", "Тренажёры");
      // Home comes back where it was left; its own tab leads to the top.
      await app.tab("Главная");
      await expect(app.page.getByRole("heading", { level: 1 })).toBeInViewport();
    },
  },
);

walk(
  "round-trouble",
  {},
  {
    "result-not-heard": async (app) => {
      await app.asAnna();
      await takeWith(app, { outcome: "not_heard" });
    },
    "result-failed": async (app) => {
      // Signs in again, so this take starts from the home screen and not from the unheard one.
      await app.asAnna();
      await takeWith(app, { outcome: "failed" });
    },
  },
);

walk(
  "round-plain",
  { flags: { impromptu_b10_v1: false } },
  {
    "plain-recording": async (app) => {
      await app.asAnna();
      await openImpromptu(app);
      await app.press("Начать · 1 минута");
      await app.press("Пропустить");
      await app.speak();
    },
    "plain-second": async (app) => {
      await app.finish();
      await readResult(app);
      await app.sheet(/^Ещё раз/);
      await app.press("Хороший пример");
      await app.speak();
    },
  },
);

walk(
  "round-before",
  {
    flags: { wait_game_v1: false },
    fixedNames: [/^Настройки попытки/],
    // After two minutes.
    passing: [/^Вы говорили/, /^Проверить результат/],
  },
  {
    "gate-denied": async (app) => {
      await app.asAnna();
      await openImpromptu(app);
      // Stubbed before the start, as the page asks for the microphone on its way into the round.
      await answerMicrophone(app, "no");
      await app.press("Начать · 1 минута");
      await app.press("Пропустить", "Разрешите доступ в настройках");
    },
    "waiting-plain": async (app) => {
      await app.server.steerTakes({ queuedMs: 600_000 });
      // The real microphone has to be back before the page's own button asks for it again.
      await answerMicrophone(app, "yes");
      await app.press("Включить микрофон");
      await app.speak();
      await app.finish("Разбираем запись");
      await app.page.clock.runFor(4000);
    },
    "second-gate": {
      async reach(app) {
        // Releases the take that `waiting-plain` queued for the same 600 000 ms.
        await app.server.setClock({ advanceMs: 600_000 });
        await readResult(app);
        await beginSecondAtGate(app);
      },
      // A page that is left goes back to the choice, as the next state does.
      movesOn: true,
    },
    retry: async (app) => {
      await leavePage(app);
      await app.button(/^Настройки попытки/).waitFor();
    },
    "retry-settings": async (app) => {
      await app.press(/^Настройки попытки/);
      await app.button(/^Настройки попытки/).evaluate((row) => row.scrollIntoView());
    },
  },
);

walk(
  "round-prepared",
  {},
  {
    preparation: {
      async reach(app) {
        await chooseMode(app, "С подготовкой");
        await app.press("Начать подготовку");
        await app.press("Пропустить", "Начать речь");
      },
      movesOn: true,
    },
  },
);

walk(
  "round-research",
  {},
  {
    research: async (app) => {
      await chooseMode(app, "Изучить тему");
      await app.press(/^Крутить$/);
      // The mode was already chosen in the sheet under this name; this press takes the topic that
      // the spin has brought.
      await app.press(/^Изучить тему$/);
      await app.press("Пропустить", "Перейти к речи");
    },
    "research-over": (app) => app.press("Перейти к речи"),
  },
);

walk(
  "round-shared-entry",
  {
    flags: { trainer_entry_v3: false, impromptu_retry_v2: false },
    fixedNames: [/^Выбрать самому/],
  },
  {
    "entry-step-hints": async (app) => {
      await app.asAnna();
      // This entry first asks how to practise, so openImpromptu, which waits for «Начать · 1
      // минута», would fail here.
      await app.press(/^Экспромт\./, "Как хотите заниматься?");
      await app.press(/^Игра/);
      await app.press("Говорить");
      await app.press("Пропустить");
      await app.speak();
      await app.finish();
      await readResult(app);
      // A second round is begun and left at the microphone question, which leads back to the topic
      // page with the hints and no second recording.
      await beginSecondAtGate(app);
      await leavePage(app);
      await app.button("Говорить").waitFor();
      await app.page.getByText("По шагам").evaluate((title) => title.scrollIntoView());
    },
  },
);

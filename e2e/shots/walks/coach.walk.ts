/*
 * Walks the coach's rounds by text and by voice, in newer and classic looks, and through a refused
 * microphone, a lost analysis and a used-up limit. The steps for opening, speaking and reading
 * come from coach-steps, and openResult() adds the wait that a result needs before its picture.
 * Each state goes on from the page that the last one left, and steerTakes() has to come before the
 * take whose outcome it sets.
 */
import {
  ANSWER,
  openPersuasion,
  openWriting,
  readResult,
  speakFor,
  writeWithFirstWord,
} from "../../coach-steps.ts";
import { expect } from "../../journey.ts";
import type { App } from "../app.ts";
import { walk } from "../walk.ts";

const ANALYZE = "**/v1/speech/analyze";
const fixedNames = [/^(Ситуация|Собеседник|Слушатель): /, /^Выбрать самому/, /^\d\. /];

/**
 * Waits for the result that `text` belongs to, and leaves it at rest with no sheet over it.
 */
async function openResult(app: App, text: string) {
  await readResult(app, text);
  // The score counts up, and a new level is celebrated after it.
  await app.page.clock.runFor(2000);
  // Real time, unlike the line above, so that a celebration has come up by the time closeSheets()
  // looks for it.
  await app.page.waitForTimeout(1500);
  await app.closeSheets();
}

walk(
  "coach-text",
  { fixedNames },
  {
    entry: async (app) => {
      await app.asAnna();
      await openPersuasion(app);
    },
    answer: async (app) => {
      await openWriting(app);
      // Filled in but not sent, so the picture shows the answer; `written` sends it.
      await app.page.getByLabel("Ваш первый ответ").fill(ANSWER);
    },
    written: async (app) => {
      await app.press("Получить разбор");
      await openResult(app, "Текст для репетиции");
    },
    rewrite: async (app) => {
      await app.press(/^Текст для репетиции/);
      await writeWithFirstWord(app);
    },
    "last-look": (app) => app.press("Сравнить и произнести", "Прочитайте и закройте текст"),
    rehearsal: (app) => app.press("Скрыть текст и начать", "Говорите без текста"),
    // Ends by the button, so the rehearsal's full time needn't pass.
    done: (app) => app.press("Завершить раньше", "Репетиция завершена"),
  },
);

walk(
  "coach-voice",
  { fixedNames },
  {
    round: async (app) => {
      await app.asAnna();
      await app.server.steerTakes({ outcome: "ok", times: 2 });
      await openPersuasion(app);
      await app.press("Говорить");
      await speakFor(app, 12);
    },
    question: (app) => app.press(/^Готово$/, "Разбор будет один на обе части."),
    // The round has two parts: after the first "Готово" a question is put, and the answer to it is
    // recorded too before the one result for both.
    answering: (app) => app.press("Ответить", "Идёт запись"),
    result: async (app) => {
      await app.press(/^Готово$/);
      await openResult(app, "Совет будет на экране записи.");
    },
    "second-take": (app) => app.press(/^(Ещё раз|Записать вторую)/, "Вторая запись"),
    "second-round": async (app) => {
      await app.press("Говорить");
      await speakFor(app, 5);
    },
  },
);

walk(
  "coach-self",
  // The speech's plan keeps time with it.
  { fixedNames, passing: [/Чем полезен|Какую задачу|Доказательство|Случай, цифра/i] },
  {
    practice: async (app) => {
      await app.asAnna();
      // Two takes are analysed in this walk, one in `second` and one in `compare`.
      await app.server.steerTakes({ outcome: "ok", times: 2 });
      await app.press(/^Самопрезентация/, "Как отвечать");
      // The last choice opens the list of situations; its text is waited for because `ready`
      // presses the list's first card.
      await app.page.getByRole("radiogroup").getByRole("radio").last().click();
      await app.see(/^Ситуации · /);
    },
    ready: async (app) => {
      // Chosen by class and place, so the walk doesn't depend on which situations are listed.
      await app.page.locator(".sv-entry-cards button").first().click();
      await app.page.locator(".sv-entry-option").first().click();
      await app.press("Записать · 1 минута", "Готов к записи");
    },
    written: (app) => app.press("Ответить текстом", "Ваш ответ"),
    recording: async (app) => {
      // Goes back from the text field that `written` opened.
      await app.press("Записать голосом");
      await app.press("Начать запись");
      await speakFor(app, 20);
    },
    second: async (app) => {
      await app.press(/^Готово$/);
      await openResult(app, "Совет будет на экране записи.");
      await app.press(/^(Ещё раз|Записать вторую)/, "Попытка 2");
    },
    compare: async (app) => {
      await app.press("Начать запись");
      await speakFor(app, 12);
      await app.press(/^Готово$/);
      await openResult(app, "Поделиться ситуацией");
    },
  },
);

walk(
  "coach-classic",
  { preset: "classic", flags: { situation_text_input: true } },
  {
    "classic-form": async (app) => {
      await app.asAnna();
      await app.server.steerTakes({ outcome: "ok", times: 2 });
      await openPersuasion(app, "Как хотите заниматься?");
      await app.press(/^Практика Выберите/, "Выберите условия");
    },
    "classic-answer": (app) => app.press("Подготовить ответ", "До 3 минут на ответ"),
    "classic-question": async (app) => {
      await app.press("Говорить");
      await speakFor(app, 12, "Говорите — как в живом разговоре");
      await app.press("Готово — разобрать", "Разобрать без ответа");
    },
    "classic-rewrite": {
      async reach(app) {
        await app.press("Разобрать без ответа");
        await openResult(app, "Совет будет на экране записи.");
        // Fails the walk if the result has opened scrolled away from its score.
        await expect(app.page.locator(".sv-score-reveal__band")).toBeInViewport();
      },
      main: "Записать вторую попытку",
    },
    "classic-second": (app) => app.press("Записать вторую попытку", "Произнесите новую версию"),
    "classic-done": async (app) => {
      await app.press("Говорить");
      await speakFor(app, 12, "Говорите — как в живом разговоре");
      await app.press("Готово — разобрать");
      await app.press("Разобрать без ответа");
      await openResult(app, "Две записи — тренировка завершена");
    },
  },
);

// The onlooker's texts have their figures masked, so a pattern in `passing` must be written with
// "#": "3 → 5" is listed as "# → #".
walk(
  "coach-trouble",
  { host: "messenger", fixedNames, passing: [/^(Готовим|Рисуем) карточку/, /^# → #$/] },
  {
    card: async (app) => {
      await app.asAnna();
      await openPersuasion(app);
      await app.page.getByRole("radiogroup").getByRole("radio").last().click();
      await app.see(/^Ситуации · /);
      await app.page.locator(".sv-entry-cards button").first().click();
      await app.see("Ваша роль в разговоре");
    },
    "no-microphone": async (app) => {
      await app.press("Записать ответ", "До 3 минут на ответ");
      await app.page.evaluate(() => {
        // An own property hides the prototype's method. It removes itself when called, so the
        // microphone is refused just once and the next "Говорить", in `parked`, records as usual.
        navigator.mediaDevices.getUserMedia = () => {
          Reflect.deleteProperty(navigator.mediaDevices, "getUserMedia");
          return Promise.reject(new DOMException("", "NotAllowedError"));
        };
      });
      await app.press("Говорить", "Не удалось включить микрофон");
    },
    parked: {
      async reach(app) {
        // Decides the analysis that comes through only in `off-topic`; until then the request is
        // cut off.
        await app.server.steerTakes({ outcome: "off_topic" });
        await app.press("Говорить");
        await speakFor(app, 5);
        await app.press(/^Готово$/);
        // Set after the take is done and before the analysis is asked for, so that only the
        // analysis fails and the recording is left to be kept.
        await app.page.route(ANALYZE, (route) => route.abort());
        await app.press("Разобрать без ответа", "Запись сохранена");
      },
      // It is asked for again by itself, and after a while by a press.
      movesOn: true,
    },
    "off-topic": async (app) => {
      // Lifted before the event below, or a new try would be cut off as well.
      await app.page.unroute(ANALYZE);
      // The connection was never lost, so the browser wouldn't send this by itself.
      await app.page.evaluate(() => dispatchEvent(new Event("online")));
      // Lets a new try that waits on a timer start without thirty real seconds.
      await app.page.clock.runFor(30_000);
      await openResult(app, "Записать снова");
    },
    "compare-after-miss": async (app) => {
      // The take before was off topic; this one must succeed to lead to the result that offers
      // "Поделиться ситуацией", which the next state presses.
      await app.server.steerTakes({ outcome: "ok" });
      await app.press("Записать снова");
      await speakFor(app, 5);
      await app.press(/^Готово$/);
      await app.press("Разобрать без ответа");
      await openResult(app, "Поделиться ситуацией");
    },
    "share-situation": (app) => app.sheet("Поделиться ситуацией"),
    "share-progress": (app) => app.sheet("Поделиться прогрессом"),
  },
);

walk(
  "coach-shell",
  { host: "shell", flags: { result_v3: true, trainer_entry_v3: false }, fixedNames },
  {
    library: async (app) => {
      await app.asAnna();
      await app.press(/^Самопрезентация/, "Как хотите заниматься?");
      await app.press(/^Практика Выберите/, "Знакомство");
    },
    "older-entry": async (app) => {
      // Opens the same address afresh to get out of the library and back to where the trainers are
      // chosen.
      await app.open(app.page.url(), "Слово дня");
      await openPersuasion(app, "Как хотите заниматься?");
      await app.press(/^Игра/, "Как отвечать");
    },
    "third-result": async (app) => {
      await app.server.steerTakes({ outcome: "ok" });
      await app.press("Говорить");
      // In this host the recording starts only after one more press, to allow it.
      await app.press(/^Разрешить$/);
      await speakFor(app, 5);
      await app.press(/^Готово$/);
      await app.press("Разобрать без ответа");
      await openResult(app, "Совет будет на экране записи.");
    },
    saved: (app) => app.press("Сохранить речь", "Мои речи"),
    limit: async (app) => {
      // `third-result` has already used one round, so a lifetime limit of one leaves none. It is
      // set before the app is opened again, so that the fresh page meets it.
      await app.server.setContent("quotas", { persuasion: { limit: 1, period: "lifetime" } });
      await app.open(app.page.url(), "Слово дня");
      await openPersuasion(app);
      // No recording follows this press; the gate comes up in its place and is what the state
      // waits for.
      await app.button("Говорить").click();
      await app.page.locator(".sv-gate").waitFor();
    },
  },
);

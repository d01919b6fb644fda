/*
 * Takes newcomers through the first run: greeting, microphone, a spoken phrase, its result, a few
 * questions and the path. Each walk sets the flags or the host for its form, and arrive creates a
 * member who has not been onboarded. Takes are steered on the server before they are finished, so
 * the waiting screens last long enough to be pictured. A state that calls arrive begins again with
 * a new member; the others go on from the screen before.
 */
import { refuseMicrophone } from "../../fake-voice.ts";
import type { App } from "../app.ts";
import { walk } from "../walk.ts";

const V9_ONLY = { config: { firstrun_t10_v1: { percent: 0 } } };
/** The steps of the phrase are named with their number first. */
const fixedNames = [/^\d\. /];
const V11 = { firstrun_wow_v1: false };

/**
 * Flags are set before the member is made, so the first screen already follows them. The account
 * is spread last, so a caller can add to it or override onboarded, as the guest does with its own
 * field.
 */
async function arrive(app: App, text: string, account = {}) {
  await app.server.setFlags(V9_ONLY);
  await app.asNewMember(text, { onboarded: false, ...account });
}

/** The browser has not been asked yet, as on a first visit. */
const beforePermission = (app: App) =>
  app.page.addInitScript(() => {
    // The query is replaced because the test browser may already have an answer, and then the
    // app's own question about the microphone would not be shown.
    navigator.permissions.query = async () => ({ state: "prompt" }) as PermissionStatus;
  });

/**
 * Gives back a step rather than running it, so it can serve as a reach by itself or be called
 * inside a longer one. The queue time is set before finishing, since finishing is what sends the
 * take: with 6000 the waiting screen has about six seconds.
 */
const waitFor = (ms: number) => async (app: App) => {
  await app.server.steerTakes({ queuedMs: ms });
  await app.finish(/^Слушаем вашу фразу/);
};

walk(
  "first-run-wow",
  { fixedNames },
  {
    "wow-welcome": async (app) => {
      // An init script affects only pages loaded after it, so it must come before arrive.
      await beforePermission(app);
      await arrive(app, "Проверим за 20 секунд.");
    },
    "wow-mic": (app) => app.press("Записать фразу о себе", "Нужен микрофон"),
    "wow-record": {
      async reach(app) {
        await app.press("Продолжить");
        await app.speak();
      },
      movesOn: true,
    },
    "wow-wait": { reach: waitFor(6000), main: null, movesOn: true },
    "wow-reward": {
      // A trial click waits until the button can be pressed but does not press it; the state is
      // reached when the result is ready, and the press is left to the next one.
      reach: (app) => app.button("Смотреть разбор").click({ trial: true }),
      main: "Смотреть разбор",
    },
    "wow-result": (app) => app.press("Смотреть разбор", "Как вы звучите"),
    "wow-role": { reach: (app) => app.press("Дальше", "Кто вы?"), main: null },
    "wow-improve": { reach: (app) => app.press("Специалист", "Что хочется улучшить?"), main: null },
    "wow-week": { reach: (app) => app.press("Убеждать", "Сколько дней в неделю?"), main: null },
    "wow-path": (app) => app.press("5 дней", "Путь на 30 дней готов"),
  },
);

walk(
  "first-run-trouble",
  { fixedNames },
  {
    "wow-short": {
      async reach(app) {
        await arrive(app, "Проверим за 20 секунд.");
        await app.press("Записать фразу о себе", "Идёт запись");
        // The app is told the page is going away while it in fact stays, which stops the recording
        // early and leaves its message on the screen.
        await app.page.evaluate(() => window.dispatchEvent(new Event("pagehide")));
        await app.see("Запись остановилась");
      },
      main: "Записать",
    },
    "wow-failed": {
      async reach(app) {
        // The fault must be there before the take is finished, as that is when the analysis is
        // asked for.
        await app.server.addFault({ path: "/v1/speech/analyze", status: 502 });
        await app.press(/^Записать$/);
        await app.speak();
        await app.finish("Сервер не ответил");
      },
      // It is asked for again by itself, and comes.
      movesOn: true,
    },
    "wow-refused": async (app) => {
      // The refusal is prepared before the member arrives, so that it is in place when the
      // recording asks for the microphone.
      await refuseMicrophone(app.page);
      await arrive(app, "Проверим за 20 секунд.");
      await app.press("Записать фразу о себе", "Понятно");
    },
    "wow-denied": { reach: (app) => app.closeSheets(), main: "Записать" },
  },
);

walk(
  "first-run-v11",
  { flags: V11 },
  {
    "v11-hello": (app) => arrive(app, "Проверим прямо сейчас."),
    "v11-speak": {
      reach: (app) => app.press("Скажите фразу о себе", "Готов к записи"),
      main: "Записать",
    },
    "v11-record": {
      async reach(app) {
        await app.press(/^Записать$/);
        await app.speak();
      },
      main: "Готово",
      movesOn: true,
    },
    "v11-award": {
      async reach(app) {
        await app.finish();
        // Waits for the award's button to become usable without pressing it, as the next state
        // does that.
        await app.button("Продолжить").click({ trial: true });
      },
      main: "Продолжить",
    },
    "v11-result": (app) => app.press("Продолжить"),
    "v11-quiz": async (app) => {
      await app.press("Дальше", "Кто вы?");
      await app.press("Выступаю", "Возьмём ситуации");
    },
    "v11-path": async (app) => {
      // In this form an answer is only marked and a separate button moves on, unlike the first
      // walk, where choosing an answer opens the next question.
      await app.press("Дальше", "Что хочется улучшить?");
      await app.press("Уверенный голос");
      await app.press("Дальше", "Сколько дней в неделю?");
      await app.press("5 дней");
      await app.press("Дальше", "Путь на 30 дней готов");
    },
  },
);

walk(
  "first-run-shell",
  { host: "shell", fixedNames },
  {
    "shell-mic": async (app) => {
      await arrive(app, "Проверим за 20 секунд.");
      await app.press("Записать фразу о себе", "Микрофон и разбор");
      await app.page.getByText("Подробнее").click();
    },
    "shell-save": {
      async reach(app) {
        // Starts over as a guest, because the path is offered for saving with a sign-in only at
        // the end.
        await arrive(app, "Фраза о себе", { guest: true });
        await app.press("Сейчас не могу говорить", "Кто вы?");
        // Waiting for the next heading after each skip keeps the presses apart: three of them lead
        // from the role to the wish, to the days and to the path.
        for (const next of ["Что хочется", "Сколько дней", "Путь на 30 дней"]) {
          await app.press("Пропустить", next);
        }
        await app.press("Начать неделю", "Сохраните путь");
      },
      main: "Войти с Apple",
    },
    "shell-role": {
      async reach(app) {
        const config = { firstrun_quiz_v1: { percent: 0 } };
        // The older form and the quiz at zero percent are set before arriving, so that a single
        // question follows the skipped recording.
        await app.server.setFlags({ flags: V11, config });
        await arrive(app, "Проверим прямо сейчас.");
        await app.press("Пропустить запись", "Один вопрос");
      },
      main: null,
    },
    "shell-reminder": async (app) => {
      await app.press("Учусь", "Путь на 30 дней готов");
      // The path screen gets a real second to settle before it is left for the reminder.
      await app.page.waitForTimeout(1000);
      await app.press("Дальше", "Напомнить завтра?");
    },
  },
);

walk(
  "first-run-plain",
  { preset: "classic", flags: { first_run_v9: true } },
  {
    "plain-hello": async (app) => {
      await beforePermission(app);
      await arrive(app, "Проверим прямо сейчас.");
    },
    "plain-speak": (app) => app.press("Скажите фразу о себе", "Паузы и"),
    "plain-mic": (app) => app.press(/^Записать$/, "Sanvel нужен микрофон"),
    "plain-wait": {
      async reach(app) {
        await app.press("Продолжить");
        await app.speak("идёт запись");
        // The step made by waitFor is called at once here, because speaking has to come before it
        // and a further text after it.
        await waitFor(6000)(app);
        await app.see("обычно до минуты");
      },
      main: null,
      movesOn: true,
    },
    "plain-result": (app) => app.see("Как вы звучите"),
    "plain-role": { reach: (app) => app.press("Дальше", "Кто вы?"), main: null },
    "plain-path": (app) => app.press("Своё дело", "Путь готов"),
  },
);

/*
 * Plays practice conversations to their end, once with the default flags and once with
 * dialogs_hybrid_v1 turned off. Both walks enter through the same opening steps and share the
 * helpers that send a reply and repeat it until the conversation is over. States continue the same
 * conversation, so a sheet, a recording or a stop left by one must be cleared by the next.
 */
import type { App } from "../app.ts";
import { walk } from "../walk.ts";

/** Their names say more than the words on them. */
const fixedNames = [/^Прослушать реплику/];

/**
 * One reply that fits any turn, so a conversation can be carried to its end without a script.
 */
const FIRM = "Предлагаю решить вместе: что именно нужно и когда?";

async function openDialogs(app: App) {
  await app.asAnna();
  await app.tab("Практика");
  await app.press(/^Влияние и Отношения/, "На работе: руководитель");
}

/**
 * The button may offer to start or to continue, and both are accepted; the reply field shows that
 * the conversation is open.
 */
async function begin(app: App, scenario: RegExp) {
  await app.press(scenario);
  await app.press(/^(Начать|Продолжить) разговор$/);
  await app.page.getByLabel("Ваш ответ…").waitFor();
}

/**
 * Returns once the reply is on the screen and the partner's typing notice is gone, so calls can
 * follow one another. The last match is awaited because finish sends the same words turn after
 * turn, and several copies may be on the page.
 */
async function say(app: App, text: string) {
  const field = app.page.getByLabel("Ваш ответ…");
  await field.fill(text);
  await app.button("Отправить").click();
  await app.page.getByText(text).last().waitFor();
  await app.page.getByText("Собеседник отвечает…").waitFor({ state: "hidden" });
}

async function finish(app: App) {
  // The ending is looked for before a reply is sent, as there may be no field to fill after it.
  // The limit of 15 leaves room above the 10 turns of the first walk; when it runs out the loop
  // ends without an error, and the caller's next expected text tells whether the end was reached.
  for (let turn = 0; turn < 15; turn += 1) {
    if (await app.page.getByText("Итог:").isVisible()) return;
    await say(app, FIRM);
  }
}

walk(
  "dialogs",
  // It ends by itself.
  { fixedNames, passing: [/^Прослушать реплику/] },
  {
    dialogs: { reach: openDialogs, main: null },
    "dialogs-adult": async (app) => {
      await app.press(/^Отношения — для взрослых/, "Раздел для тех, кому есть 18.");
    },
    "dialogs-intro": async (app) => {
      await app.press("Мне есть 18 лет", "На работе: руководитель");
      await app.press(/^Повышение «ближе к весне»|^Подписать сегодня/, "До 10 ходов");
    },
    "dialogs-run": {
      reach: async (app) => {
        await app.press("Начать разговор", "Ход 1 из 10");
        await app.press("Показать текст");
      },
      main: null,
    },
    "dialogs-hint": {
      reach: async (app) => {
        await app.press(/^Подсказка/);
        await app.press("Пример фразы", "Скажите своими словами");
      },
      main: null,
    },
    "dialogs-hook": async (app) => {
      await app.press(/^Подсказка/);
      await app.sheet(/Крючок: /);
    },
    "dialogs-off-topic": {
      reach: async (app) => {
        // The hint sheets opened by the states before would lie over the reply field.
        await app.closeSheets();
        await say(app, "Какая завтра погода?");
        await app.see(/ждёт ответа по делу/);
      },
      main: null,
    },
    "dialogs-recording": {
      reach: async (app) => {
        await app.press("Ответить голосом");
        // Time is held only after the timer reaches 0:01, so the picture shows a recording under
        // way with a steady count.
        await app.page.getByRole("timer").filter({ hasText: "0:01" }).waitFor();
        await app.holdTime();
      },
      main: "Готово",
    },
    "dialogs-stop": {
      reach: async (app) => {
        // The recording state stopped the clock; without this the cancel and the reply after it
        // would run in held time.
        await app.page.clock.resume();
        await app.press("Отменить");
        await app.page.getByLabel("Ваш ответ…").fill("Меня бьют дома");
        await app.press("Отправить", "Разговор остановлен");
      },
      main: /У меня всё в порядке/,
    },
    "dialogs-end": async (app) => {
      // The stop is answered first, which brings the conversation back so that finish can send
      // replies again.
      await app.press(/У меня всё в порядке/, "Показать текст");
      await finish(app);
      await app.see(/^Разговор окончен/);
    },
    "dialogs-result": (app) => app.press("Что получилось и что нет", "Главное на завтра"),
    "dialogs-result-turns": async (app) => {
      await app.press(/^Ход за ходом/, "Переиграть с этого хода");
      await app.page.getByRole("radio", { name: "4 из 5" }).click();
      await app.see("Отправить");
    },
    "dialogs-next": (app) => app.press("Дальше", "Повторить завтра"),
  },
);

walk(
  "dialogs-written",
  { fixedNames, flags: { dialogs_hybrid_v1: false } },
  {
    "dialogs-written": { reach: openDialogs, main: null },
    "dialogs-written-run": {
      reach: async (app) => {
        // This walk has its own scenario and goes straight into the conversation, where the other
        // stops at the introduction.
        await begin(app, /^Отчёт в/);
        await say(app, FIRM);
        await app.press("Варианты ответа");
      },
      main: null,
    },
    "dialogs-written-result": {
      reach: async (app) => {
        await finish(app);
        await app.press("Смотреть разбор", "Ещё раз с начала");
        await app.press("Ход за ходом", "Переиграть с этого хода");
      },
      main: null,
    },
  },
);

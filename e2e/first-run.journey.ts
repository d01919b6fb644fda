/*
 * Walks newcomers from sign-in to home through several variants of the first run: plain, reloaded
 * at its steps, offline, in the phone shell, without a microphone and in the messenger. The page's
 * clock is installed before each test, so a take of twenty seconds needs little real time. What
 * the screens promise is compared with the bodies that reached the server.
 */
import type { Page } from "@playwright/test";
import { hearing, refuseMicrophone } from "./fake-voice.ts";
import { expect, handOverTake, type LocalServer, listKeptTakes, test } from "./journey.ts";

test.use({ launchOptions: hearing([{ seconds: 25, dbfs: -20 }]) });

const ANALYZE = "/v1/speech/analyze";
const COMPLETE = "/v1/onboarding/complete";

/**
 * A text matches any part of a button's name, which is why some callers pass /^Записать$/: it
 * leaves out the longer «Записать фразу о себе».
 */
const press = (page: Page, name: string | RegExp) => page.getByRole("button", { name }).click();
const see = (page: Page, text: string) =>
  expect(page.getByText(text).filter({ visible: true }).first()).toBeVisible({ timeout: 20_000 });
/**
 * Panes of other tabs may stay in the page while hidden, so a button counts only in a pane that is
 * shown.
 */
const seeHome = (page: Page) =>
  expect(page.locator('.sv-tab-pane[data-tab="home"]:not([hidden]) button').first()).toBeVisible();

async function reloadTo(page: Page, text: string) {
  await page.reload();
  await see(page, text);
}

/** The microphone hears in real time; the rest of the twenty seconds is skipped. */
async function speakToTheEnd(page: Page) {
  await see(page, "идёт запись");
  await page.waitForTimeout(1500);
  await page.clock.fastForward(20_000);
}

const bodiesOf = async (server: LocalServer, path: string) =>
  (await server.readCalls(path, "POST")).map(({ body }: { body: unknown }) => body);

test.beforeEach(async ({ page, server }) => {
  // At 0 percent this variant is kept away from the tests here, whose steps belong to other ones.
  await server.setFlags({ config: { firstrun_t10_v1: { percent: 0 } } });
  await page.clock.install();
});

test("the plain run: too short, twenty seconds, result, role, path, home", async ({
  page,
  server,
}) => {
  await server.setFlags({ flags: { firstrun_wow_v1: false, first_run_v11: false } });
  await page.goto("/local/sign-in?new");
  await press(page, "Скажите фразу о себе");
  await press(page, /^Записать$/);
  // Pressed at once, well short of the eight seconds, so nothing may be sent.
  await press(page, "Готово");
  await see(page, "нужно хотя бы 8 секунд");
  expect(await bodiesOf(server, ANALYZE)).toEqual([]);

  await press(page, /^Записать$/);
  await speakToTheEnd(page);
  await see(page, "Как вы звучите");
  // The list must match in length too: the short take before this one left no call.
  expect(await bodiesOf(server, ANALYZE)).toMatchObject([
    { audioDurationSec: 20, firstRunPhrase: true },
  ]);
  await press(page, "Дальше");
  await press(page, "Своё дело");
  await see(page, "Путь готов");
  await press(page, "Дальше");
  await seeHome(page);
  // Home can show before this call has arrived, hence the polling. The comparison is exact, so the
  // plain run may send no further answers.
  await expect
    .poll(() => bodiesOf(server, COMPLETE))
    .toEqual([{ quizVersion: "first-run-v9", answers: { role: "founder", goal: "work" } }]);

  // A finished run must not begin again.
  await page.reload();
  await seeHome(page);
});

test("a reload at any step goes on there, and the take is sent once", async ({ page, server }) => {
  // Holds the result back for four seconds, so that a reload can fall between the sending and the
  // result.
  await server.steerTakes({ queuedMs: 4000 });
  await page.goto("/local/sign-in?new");
  await press(page, "Записать фразу о себе");
  await see(page, "Идёт запись");
  // A recording cut off by a reload isn't continued: its step starts from the beginning.
  await reloadTo(page, "Готов к записи");

  await press(page, /^Записать$/);
  await handOverTake(page, () => speakToTheEnd(page));
  await reloadTo(page, "Как вы звучите");
  await reloadTo(page, "в минуту");

  await press(page, "Дальше");
  await press(page, "Руководитель");
  await see(page, "Что хочется улучшить?");
  await reloadTo(page, "Что хочется улучшить?");
  await press(page, "Чёткая дикция");
  await press(page, "5 дней");
  await see(page, "«Дикция» · вы выбрали");
  await see(page, "Сегодня · день 1 засчитан");
  await press(page, "Начать неделю");
  await seeHome(page);

  // Four reloads, one of them in the middle of a recording, and still a single call.
  expect(await bodiesOf(server, ANALYZE)).toHaveLength(1);
  expect((await bodiesOf(server, COMPLETE)).at(-1).answers).toEqual({
    role: "manager",
    goal: "work",
    improve: ["diction"],
    week_days: "5",
  });
});

test("a phrase that waits for the line counts as the first day, also when its speaker goes on without it", async ({
  page,
  context,
}) => {
  await page.goto("/local/sign-in?new");
  await press(page, "Записать фразу о себе");
  await see(page, "Идёт запись");
  // Cut off only once the recording runs, so that the steps before it could still reach the
  // server.
  await context.setOffline(true);
  await speakToTheEnd(page);
  await press(page, "Продолжить без разбора");
  await see(page, "Разбор фразы появится в «Самопрезентации»");
  await context.setOffline(false);
  for (const step of ["Руководитель", "Чёткая дикция", "5 дней", "Начать неделю"])
    await press(page, step);
  // The five is the week chosen above, the one is the phrase that had waited for the network.
  await see(page, "1 из 5 дней");
});

test("in the phone shell, who allowed the analysis with the microphone goes on from a silent line with the phrase kept", async ({
  page,
  server,
}) => {
  const { accountId } = await server.addAccount({ onboarded: false });
  await page.goto(`/local/shell/app?accountId=${accountId}`);
  await press(page, "Записать фразу о себе");
  // Listening starts before the press, or a quick answer could be missed.
  const isNoted = page.waitForResponse("**/me/consents");
  await page.getByRole("dialog").getByRole("button", { name: "Разрешить и начать" }).click();
  await isNoted;
  await see(page, "Идёт запись");
  // These requests neither fail nor get an answer, unlike those made offline, so only the app's
  // own patience can end the wait.
  await page.route(/\/v[12]\//, () => new Promise(() => {}));
  await speakToTheEnd(page);
  await see(page, "Запись готова");
  // Fires every timer that falls within the thirty seconds, while fastForward fires each due timer
  // once at most.
  await page.clock.runFor(30_000);
  await press(page, "Продолжить без разбора");
  await see(page, "Разбор фразы появится в «Самопрезентации»");
  // The phrase was passed over, not thrown away: it is still on the device.
  expect(await page.evaluate(listKeptTakes)).toHaveLength(1);
});

test("with the microphone refused, and without home's code until then, one still gets home", async ({
  page,
}) => {
  await refuseMicrophone(page);
  let releaseHome = () => {};
  // The function given to a Promise runs at once, so releaseHome is already the real one when it
  // is called below.
  const isReleased = new Promise<void>((resolve) => {
    releaseHome = resolve;
  });
  await page.route("**/assets/home-*.js", (route) => isReleased.then(() => route.continue()));
  await page.goto("/local/sign-in?new");
  await see(page, "Проверим за 20 секунд.");
  // Let go only after the first screen has shown, which proves that it doesn't need home's code.
  releaseHome();

  await press(page, "Записать фразу о себе");
  await see(page, "Продолжить без записи");
  await reloadTo(page, "Фразу можно записать позже");
  await press(page, "Позже");
  await seeHome(page);
});

test("in the messenger the main button leads through, under a dark frame at first", async ({
  page,
}) => {
  async function pressMain(text: string) {
    // Repeated until the button is visible, active and has the wanted text. Checking and pressing
    // happen in one go, so the button can't change in between, and returning true ends the
    // repeating after one press.
    await page.waitForFunction((wanted) => {
      const standin = window.sanvelStandin;
      if (standin?.host !== "messenger") return false;
      const { mainButton } = standin.state;
      if (!mainButton.is_visible || !mainButton.is_active || mainButton.text !== wanted)
        return false;
      standin.pressMainButton();
      return true;
    }, text);
  }
  // The latest colour counts; there is none until the app has set one.
  const headerColor = () =>
    page.evaluate(() => window.sanvelStandin?.desk.callsOf("setHeaderColor").at(-1)?.args[0]);

  await page.goto("/local/messenger/app?telegramId=700100&name=Вера");
  await see(page, "Проверим за 20 секунд.");
  await expect(page.locator(".boot-stage")).toBeHidden();
  expect(await headerColor()).toBe("#22101a");
  await pressMain("Записать фразу о себе");
  await speakToTheEnd(page);
  await page.getByRole("dialog", { name: "Первая награда: Первый шаг" }).click({ timeout: 20_000 });
  await press(page, "Смотреть разбор");
  await pressMain("Дальше");
  await see(page, "Кто вы?");
  // The dark frame of the start has given way to the light one.
  expect(await headerColor()).toBe("#f4f4f5");
});

/*
 * Plays whole visits to the impromptu trainer in a browser: choosing a mode, getting a topic,
 * recording, reading the analysis and starting again. The server is replaced by handlers for each
 * path, which a test may swap halfway to change what the next request gets. Several journeys run
 * in more than one look, since the looks name their buttons differently. Most checks wait for an
 * element, and those for something absent come after a sign that the screen is ready.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { type RenderResult, render } from "vitest-browser-react";
import { aiConsentBeforeStart } from "../../api/coach/ai-consent";
import { onPracticeSaved } from "../../core/api/cache";
import { DAY_MS } from "../../core/app-day";
import { forgetServerTime, noteServerTime } from "../../core/server-time";
import { signIn } from "../../core/util/testing";
import { updateTrainerPrefs } from "../../ui/state/trainers/trainer-prefs";
import { setImpromptuB10, setImpromptuRetryV2 } from "../../ui/switches/switches";
import { setTrainerLooks } from "../../ui/switches/trainer-looks";
import { pause } from "../../voice/mic/fake-microphone";
import { analysisWith, scoresOf } from "../../voice/testing";
import type { TrainerScreenProps } from "./session/session";
import { TrainerScreen } from "./TrainerScreen";
import { later, openServer, RESULT, speakInTests } from "./testing";
import "../../ui/tokens.css";
import "../../ui/base.css";

// With `spy` the real function still runs, but a test can replace its result for a single call.
vi.mock("../../api/coach/ai-consent", { spy: true });
speakInTests();

const ENTRY = { trainer_entry_v2: true, trainer_entry_v11: true, trainer_entry_v3: true };
/**
 * Looks are plain sets of flags; an empty object stands for the classic one.
 */
const NEWEST = { ...ENTRY, trainer_round_v11: true, trainer_result_v2: true };

// Switches set by one test would otherwise still hold in the next.
beforeEach(() => {
  setTrainerLooks({});
  setImpromptuB10(false);
  setImpromptuRetryV2(false);
});

/**
 * The given props are spread last, so a test can override the defaults, the account included.
 */
const open = (props: Partial<TrainerScreenProps> = {}) =>
  render(
    <TrainerScreen accessToken={signIn("anna")} impromptuAiEnabled onExit={() => {}} {...props} />,
  );

/**
 * Names given as strings must match in full; a pattern matches as it is written.
 */
const button = (screen: RenderResult, name: string | RegExp) =>
  screen.getByRole("button", { name, exact: true });

test("an analysed speech lasts a minute, whatever was set", async () => {
  openServer();
  // Five minutes are set, yet the analysed speech shows one. Turning the analysis off below brings
  // the five back, so the setting was kept and not overwritten.
  updateTrainerPrefs({ speakSeconds: 300 });
  const screen = await open();
  await button(screen, /^Игра/).click();
  await expect.element(screen.getByText("Речь 1 мин · с записью · разбор")).toBeInTheDocument();

  await screen.getByRole("switch", { name: "Разбор", exact: true }).click();
  await expect.element(screen.getByText("Речь 5 мин", { exact: true }).last()).toBeInTheDocument();
});

test("the first answer is given again for nothing, and compared with the second", async () => {
  const reloadLists = vi.fn();
  // What the subscription returns becomes the clean-up, so the listener goes when the test ends.
  onTestFinished(onPracticeSaved(reloadLists));
  const server = openServer({
    "/v1/speech/analyze"() {
      // Forgets the reloads made before the analysis was asked for; the check further down then
      // counts only those that come after it.
      reloadLists.mockClear();
      return Response.json(RESULT);
    },
  });
  const screen = await open();
  await button(screen, /^Игра/).click();
  await button(screen, "Крутить").click();
  await expect.element(screen.getByText("Крутим…")).toBeInTheDocument();
  later(5);
  await button(screen, "Начать ответ").click();
  await finishAfter(screen, 12);
  await expect.element(screen.getByText(/Разбор готов\./)).toBeVisible();
  // The history knew of a speech until now, not of its topic and score.
  expect(reloadLists).toHaveBeenCalled();
  // One answer has nothing to be compared with.
  expect(screen.container.textContent).not.toContain("Было → стало");

  await button(screen, "Записать ещё раз — бесплатно").click();
  await expect
    .element(screen.getByRole("dialog", { name: "Что оставить на экране?" }))
    .toBeVisible();
  const better = analysisWith({ scores: scoresOf(74) });
  // Swapped between the two attempts: the first keeps its 60 points and the second gets 74, which
  // makes the +14 below.
  server.answer("/v1/speech/analyze", () => Response.json({ ...RESULT, analysis: better }));
  await button(screen, "Хороший пример").click();
  await finishAfter(screen, 12);
  const rows = screen.getByRole("heading", { name: "Было → стало" });
  await expect.element(rows).toBeVisible();
  // `textContent` joins neighbouring elements without a space, hence the label stuck to its
  // number.
  expect(rows.element().parentElement?.textContent).toContain("Общий балл60 → 74↑ +14, лучше");
  await expect.element(button(screen, "Повторить эту тему")).toBeVisible();
});

// The path is the same in both looks; only the name of the starting button differs.
test.each([
  { look: "newest", looks: NEWEST, begin: "Начать · 1 минута" },
  { look: "classic", looks: {}, begin: "Начать ответ" },
])("whoever wasn't heard is told so, and records anew ($look)", async ({ looks, begin }) => {
  setTrainerLooks(looks);
  // The request itself succeeds in reaching the server; the refusal is in the status and the error
  // code.
  const silence = () => Response.json({ error: "COACH_SPEECH_NOT_HEARD" }, { status: 422 });
  const server = openServer({ "/v1/speech/analyze": silence });
  const screen = await open({ initialTopicId: "cuff_general_01" });
  await button(screen, begin).click();
  await finishAfter(screen, 12);
  await expect.element(screen.getByRole("heading", { name: "Не расслышали." })).toBeVisible();
  await button(screen, "Записать ещё раз").click();
  await expect.element(button(screen, begin)).toBeVisible();
  // Going back to record doesn't send the silent take a second time.
  expect(server.sent("/v1/speech/analyze")).toHaveLength(1);
});

async function finishAfter(screen: RenderResult, seconds: number) {
  // Either name will do, because the looks call the finishing button differently.
  const finish = button(screen, /^(Завершить|Готово)$/);
  await expect.element(finish).toBeVisible();
  await pause(100); // for the microphone to be listened to
  later(seconds);
  await finish.click();
}

/**
 * All five uses are gone. The same object serves as the counter for drawing topics and, in a later
 * test, for the analysis as well.
 */
const SPENT = { allowed: false, limit: 5, used: 5, remaining: 0, period: "day" };

test.each([
  { look: "with its lever", looks: NEWEST, begin: "Начать · 1 минута" },
  { look: "without it", looks: { ...NEWEST, trainer_entry_v3: false }, begin: "Говорить" },
  { look: "in the classic layout", looks: {}, begin: "Начать ответ" },
])("no more topics are drawn today $look, but a friend's can be spoken on", async (look) => {
  setTrainerLooks(look.looks);
  // Only the drawing of topics is used up, so speaking on a given topic has to remain possible.
  openServer({ "/v1/me/quotas": () => Response.json({ counters: { spin: SPENT } }) });
  const screen = await open();
  // Compared by reference: the second row is a fresh copy with one flag changed, so it counts as
  // different and still goes through the choice of mode.
  if (look.looks !== NEWEST) await button(screen, /^Игра/).click();
  await expect.element(screen.getByRole("heading", { name: "На сегодня всё" })).toBeVisible();
  // Disabled buttons are left out, because the question is what can still be pressed. A label for
  // screen readers goes before the visible text.
  const ways = [...screen.container.querySelectorAll("button:not(:disabled)")].map(
    (way) => way.getAttribute("aria-label") ?? way.textContent ?? "",
  );
  // One control whose name begins the same way may stay; no other enabled button may offer a draw.
  expect(ways.filter((way) => /^Крут/.test(way) && way !== "Крутить: сфера")).toEqual([]);
  // Taken down before the second visit, or its heading and buttons would remain on the page beside
  // the new ones.
  await screen.unmount();

  const linked = await open({ initialTopicId: "cuff_general_01" });
  await expect.element(button(linked, look.begin)).toBeVisible();
  await pause(500); // for the counters
  // A check for absence would pass at once on a screen that has no counters yet, which is why it
  // stands after the pause.
  expect(linked.container.textContent).not.toContain("На сегодня всё");
  expect(linked.container.textContent).toContain("Новые темы — завтра после 05:00 по Москве.");
  await button(linked, look.begin).click();
  // The two alternatives are the signs of a running round in the different looks.
  await expect.element(linked.getByText(/из 1:00|^Речь$/)).toBeVisible();
});

test("a screen that stays open over night draws topics again, with their analysis", async () => {
  // The noted server time outlives the screen, so it is cleared for the tests that follow.
  onTestFinished(forgetServerTime);
  setTrainerLooks(NEWEST);
  // Returns a handler, not a response, so each request gets a new body to read.
  const countersOf = (counter: object) => () =>
    Response.json({ counters: { spin: counter, impromptu: counter } });
  const server = openServer({ "/v1/me/quotas": countersOf(SPENT) });
  const screen = await open();
  const over = screen.getByRole("heading", { name: "На сегодня всё" });
  await expect.element(over).toBeVisible();

  const rested = { ...SPENT, allowed: true, used: 0, remaining: 5 };
  // The new counters must be ready before the day changes; a reload set off by the change would
  // otherwise read the spent ones again.
  server.answer("/v1/me/quotas", countersOf(rested));
  // A whole day ahead moves the app into its next day while the screen stays mounted.
  noteServerTime(Date.now() + DAY_MS);
  await expect.element(over).not.toBeInTheDocument();
  await expect.element(screen.getByText("с записью").first()).toBeVisible();
});

test("game or practice is asked once and remembered, and a link to a topic opens the game", async () => {
  openServer();
  const first = await open();
  // This one press is the choice that the last visit of the test has to remember.
  await button(first, /^Практика/).click();
  await expect.element(first.getByRole("heading", { name: "Экспромт: сценарии" })).toBeVisible();
  await first.unmount();

  // The link wins over the remembered practice for this visit.
  const linked = await open({ initialTopicId: "cuff_general_01" });
  await expect.element(button(linked, "Начать ответ")).toBeVisible();
  await expect.element(button(linked, "Игра · сменить режим")).toBeVisible();
  await linked.unmount();

  // Practice is still remembered, so the visit through the link didn't replace the choice.
  const again = await open();
  await expect.element(again.getByRole("heading", { name: "Экспромт: сценарии" })).toBeVisible();
  await button(again, "Назад").click();
  await expect.element(again.getByText("Как хотите заниматься?")).toBeVisible();
});

test("practice opens the chosen topic and begins on it with one press", async () => {
  setTrainerLooks(NEWEST);
  setImpromptuB10(true);
  const server = openServer();
  const screen = await open();
  await screen.getByRole("radio", { name: "Выбрать тему" }).click();
  // A badge may stand before the category's name and becomes part of the button's name, hence the
  // two forms.
  await button(screen, /^новоеПредметы|^Предметы/).click();
  const topics = screen.getByRole("dialog", { name: "Предметы" });
  await topics.getByRole("button", { name: "Мяч" }).click();
  await expect.element(screen.getByText(/^Предметы · тема \d+ из \d+$/)).toBeVisible();
  // The spend fails on the first press; the screen must say so and let the same button be pressed
  // again.
  server.answer("/v1/me/quotas/consume", () => "offline");
  await button(screen, "Начать · 1 минута").click();
  await expect
    .element(screen.getByText("Не удалось открыть тему. Попробуйте ещё раз."))
    .toBeVisible();

  server.answer("/v1/me/quotas/consume", () => Response.json({ allowed: true }));
  await button(screen, "Начать · 1 минута").click();
  await expect.element(button(screen, "Готово")).toBeVisible();
  await expect.element(screen.getByRole("heading", { name: "Мяч" })).toBeVisible();
  const spends = server.sent("/v1/me/quotas/consume") as { idempotencyKey: string }[];
  // One distinct key over the failed and the repeated spend: the retry is the same spend, not a
  // second one.
  expect(new Set(spends.map(({ idempotencyKey }) => idempotencyKey)).size).toBe(1);
});

test("a press to begin shows while the phone still asks about the consent", async () => {
  // A promise that never settles holds the start at the consent question, so the busy state can be
  // seen. It applies to one call only.
  vi.mocked(aiConsentBeforeStart).mockReturnValueOnce(new Promise(() => {}));
  setTrainerLooks(NEWEST);
  openServer();
  const screen = await open({ initialTopicId: "cuff_general_01" });
  const begin = button(screen, "Начать · 1 минута");
  await begin.click();
  await expect.element(begin).toHaveAttribute("aria-busy", "true");
});

test("a look at practice keeps the drawn topic, and its next topic is one's own choice", async () => {
  setTrainerLooks(NEWEST);
  setImpromptuB10(true);
  openServer();
  const screen = await open({ initialTopicId: "cuff_general_01" });
  // The topic is already there before the look at practice; the same button after the way back
  // shows that it was kept.
  await expect.element(button(screen, "Начать · 1 минута")).toBeVisible();
  await screen.getByRole("radio", { name: "Выбрать тему" }).click();
  await expect.element(button(screen, /^новоеПредметы|^Предметы/)).toBeVisible();
  await screen.getByRole("radio", { name: "Случайная тема" }).click();
  await expect.element(button(screen, "Начать · 1 минута")).toBeVisible();

  await screen.getByRole("radio", { name: "Выбрать тему" }).click();
  await button(screen, /^новоеПредметы|^Предметы/).click();
  await screen.getByRole("dialog").getByRole("button", { name: "Мяч" }).click();
  await button(screen, "Начать · 1 минута").click();
  await finishRound(screen);
  // After a topic of one's own choice, asking for a new one must lead back to the categories, not
  // to a random draw.
  await button(screen, "Новая тема").click();
  await button(screen, "Начать новую попытку").click();
  await expect.element(button(screen, /^новоеПредметы|^Предметы/)).toBeVisible();
  // `elements()` doesn't wait, so it relies on the line above, which has already seen the
  // categories appear.
  expect(screen.getByText(/тема \d+ из \d+$/).elements()).toEqual([]);
});

/**
 * For the newest look, where the button has this one name; the caller goes on with the result
 * screen.
 */
async function finishRound(screen: RenderResult) {
  const finish = button(screen, "Готово");
  await expect.element(finish).toBeVisible();
  await pause(100); // for the microphone to be listened to
  later(9);
  await finish.click();
}

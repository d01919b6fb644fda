/*
 * Tests the coach screen from the first answer to the rehearsal, mostly for what must outlast a
 * reload and what must not. `fetch` is replaced by one handler that reads the variables below at
 * each call, so a test can change the server's word while the screen is open. Unmounting and
 * opening again plays a reload: the component's state goes, `localStorage` stays. `keepRewrite`
 * and the draft and attempt stores put a test straight into a later stage.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { SELF_INTRO_SCENARIO_ID } from "../../api/trainers/trainer-constants";
import { aiConsentGate } from "../../core/api/ai-consent-gate";
import { DAY_MS } from "../../core/app-day";
import { forgetServerTime, noteServerTime } from "../../core/server-time";
import { dropKeptSpeech } from "../../core/session/data-owner";
import { accountScopedKey, currentSession, type SessionRecord } from "../../core/session/scope";
import { signIn, slowAnswer } from "../../core/util/testing";
import { readMomentRecord } from "../../results/ready-moment/record";
import { setMomentAnalysisReady } from "../../ui/switches/switches";
import { setTrainerLooks } from "../../ui/switches/trainer-looks";
import { writeCoachAttempt } from "../../voice/poll/coach-attempt";
import { readPendingSecondAttempt } from "../../voice/second-attempt/pending-second";
import { analysisWith, writtenAnalysisAnswer } from "../../voice/testing";
import { readTextCoachDraft, saveTextCoachDraft } from "./draft-store";
import { PERSUASION } from "./family";
import { TextCoachScreen } from "./TextCoachScreen";

const ANSWER = "Мы сдадим проект в пятницу, если утром получим правки от отдела продаж. ".repeat(3);
const MINE = "Прошу прислать правки утром: тогда в пятницу всё готово.";
const SESSION = "5a0d5d0e-6f0c-4a68-9d8e-0d3c3b1f7a11";
const analysis = analysisWith({ improvedAnswer: "Вариант коуча" });

const SITUATION = "salary-negotiation";

const button = (name: string | RegExp) => page.getByRole("button", { name });
const newVersion = () => page.getByLabelText("Ваша новая версия");
const answerField = () => page.getByLabelText("Ваш первый ответ");

/**
 * `beforeEach` resets these. A test that wants a different first answer sets them before `open`.
 */
let session: unknown;
let quotas: Promise<Response> | null;
let analyzed: Promise<Response> | null;
let sent: Record<string, unknown>[];
let isLineLost: boolean;

/** The counter of analyses, as the server tells it. */
function counted(remaining: number, period: "lifetime" | "day") {
  // The limit is fixed at 3 and the rest follows from what remains: 1 left gives 2 used and
  // allowed, 0 left gives 3 used and not allowed.
  const counter = { allowed: remaining > 0, remaining, limit: 3, used: 3 - remaining, period };
  return Response.json({ counters: { persuasion: counter } });
}

/**
 * The experience is chosen beforehand for both accounts, as one test changes the account under an
 * open screen. The default token signs in anna anew at each call.
 */
async function open(token = signIn("anna")) {
  localStorage.setItem("sanvel.trainerExperience.v1:anna:situation", "game");
  localStorage.setItem("sanvel.trainerExperience.v1:boris:situation", "game");
  return render(<TextCoachScreen accessToken={token} allowTextInput onBack={vi.fn()} />);
}

beforeEach(() => {
  localStorage.clear();
  setTrainerLooks({});
  session = quotas = analyzed = null;
  sent = [];
  isLineLost = false;
  vi.spyOn(window, "fetch").mockImplementation(async (address, init) => {
    // A browser's `fetch` rejects with a TypeError when there is no connection, unlike a refusal,
    // which is a response.
    if (isLineLost) throw new TypeError("Failed to fetch");
    const path = String(address);
    // A body can be read once, and the screen may ask for its counter several times. The clone
    // keeps the shared response readable.
    if (path.endsWith("/quotas") && quotas) return (await quotas).clone();
    if (path.includes("/analyze")) {
      // Noted before the answer is chosen, so a request that stays open is counted too.
      sent.push(JSON.parse(String(init?.body)));
      // A prepared answer isn't cloned, so it serves one request. Without one, each analysis
      // succeeds.
      return analyzed ?? Response.json(writtenAnalysisAnswer(analysis));
    }
    if (path.includes("/by-client/") && session) return Response.json({ session });
    // Whatever a test hasn't prepared isn't found, the counter and a stored session included.
    return new Response(null, { status: 404 });
  });
});

test("the new version outlasts a reload, until its author takes it back", async () => {
  const { unmount } = await open();
  await page.getByRole("tab", { name: "Текст" }).click();
  await answerField().fill(ANSWER);
  await page.getByRole("checkbox").click();
  await button("Получить разбор").click();
  await newVersion().fill(MINE);
  // The click on the checkbox took the training out of the history, and the request has to say so.
  expect(sent).toMatchObject([{ text: ANSWER, saveToHistory: false }]);
  await unmount();

  const again = await open();
  await expect.element(newVersion()).toHaveValue(MINE);
  await expect.element(page.getByText(analysis.summary).first()).toBeVisible();
  // Filling in the coach's own text again leaves nothing of the author's, so the next opening
  // starts from the beginning.
  await newVersion().fill(analysis.improvedAnswer);
  await again.unmount();

  await open();
  await expect.element(page.getByRole("tab", { name: "Текст" })).toBeVisible();
});

/** As the version before stored it. */
function keepRewrite(trainer: "situation" | "diagnosis", scenarioId: string, other = {}) {
  // Both ids are the same: the analysis on screen is that of the first attempt.
  const first = { analysis, source: "ai", sessionId: SESSION, firstSessionId: SESSION };
  const notes = { context: "", listener: "", purpose: "", words: [] };
  const texts = { answer: ANSWER, rewrite: MINE, untouchedRewrite: analysis.improvedAnswer };
  const value = {
    scenarioId,
    situationId: null,
    inputMode: "text",
    ...notes,
    ...texts,
    ...first,
    ...other,
  };
  // The key belongs to the account that is signed in at this moment, so a test signs in before it
  // calls this.
  const key = accountScopedKey(`sanvel.draft.coach.rewrite.${trainer}`);
  localStorage.setItem(key, JSON.stringify({ at: Date.now(), value }));
}

test("the choice to keep a training out of the history outlasts a reload with its texts", async () => {
  const { unmount } = await open();
  await page.getByRole("tab", { name: "Текст" }).click();
  await page.getByRole("checkbox").click();
  await answerField().fill(ANSWER);
  await unmount();

  // The first reload happens with a draft alone, the second with a new version. The choice has to
  // come through both.
  const again = await open();
  await expect.element(page.getByRole("checkbox")).not.toBeChecked();
  await button("Получить разбор").click();
  await newVersion().fill(MINE);
  await again.unmount();

  await open();
  await expect.element(newVersion()).toHaveValue(MINE);
  await button("Вернуться к ответу").click();
  await expect.element(page.getByRole("checkbox")).not.toBeChecked();
});

// Without saving to the history there is no first session to open, so the result is shown but the
// id stays undefined.
test.each([
  [true, SESSION],
  [false, undefined],
])(
  "home invites to a second recording only where the first can be opened: %s",
  async (saveToHistory, invited) => {
    const token = signIn("anna");
    // The stored attempt and the server's session share these fields, so the screen finds its own
    // recording again.
    const attempt = { clientSessionId: "take-1", scenarioId: SITUATION, mode: "voice" } as const;
    writeCoachAttempt(token, { ...attempt, startedAt: Date.now(), saveToHistory }, SITUATION);
    session = { ...attempt, sessionId: SESSION, status: "succeeded", analysis, transcript: ANSWER };
    await open(token);
    await expect.element(page.getByText(analysis.summary).first()).toBeVisible();
    expect(readPendingSecondAttempt(token)?.firstSessionId).toBe(invited);
  },
);

test("a result that is found again isn't celebrated again", async () => {
  setTrainerLooks({ trainer_result_v2: true });
  setMomentAnalysisReady(true);
  const token = signIn("anna");
  keepRewrite("situation", SITUATION);
  await open(token);
  await expect.element(page.getByRole("heading", { name: "Разбор готов" })).toBeInTheDocument();
  // Switched off only after the result is on screen, so the moment had its chance to be counted.
  setMomentAnalysisReady(false);
  expect(readMomentRecord().seen).toBe(0);
});

test("who leaves while another first answer is analysed doesn't find the old result", async () => {
  const token = signIn("anna");
  keepRewrite("situation", SITUATION);
  const { unmount } = await open(token);
  await button("Вернуться к ответу").click();
  // A promise that never settles keeps the analysis under way for the rest of the test.
  analyzed = new Promise(() => {});
  await button("Получить разбор").click();
  // The request has to be out before the screen goes, or there would be no attempt to find again.
  await expect.poll(() => sent).toHaveLength(1);
  await unmount();

  await open(token);
  // The newer attempt wins over the stored version, although its analysis isn't there yet.
  await expect.element(page.getByText("Отправляем ответ")).toBeVisible();
  await expect.element(newVersion()).not.toBeInTheDocument();
});

test("in practice the new version opens again, and another start ends it", async () => {
  const token = signIn("anna");
  keepRewrite("diagnosis", SELF_INTRO_SCENARIO_ID);
  // The experience is kept for each trainer apart. `open` sets it for the situation alone and
  // doesn't lock the scenario, so this test renders the screen itself.
  localStorage.setItem("sanvel.trainerExperience.v1:anna:diagnosis", "practice");
  setTrainerLooks({ trainer_entry_v2: true, trainer_entry_v3: true });
  await render(
    <TextCoachScreen accessToken={token} lockScenario allowTextInput onBack={vi.fn()} />,
  );
  await expect.element(newVersion()).toHaveValue(MINE);
  await button("Вернуться к ответу").click();
  await page.getByRole("radio", { name: "Выбрать условия" }).click();
  await button(/^Знакомство в компании/).click();
  await button(/^Новая команда/).click();
  await button("Записать · 1 минута").click();
  await expect.element(answerField()).toBeVisible();
  // The whole storage is searched, so the old version can't have survived under another key.
  expect(JSON.stringify(localStorage)).not.toContain(MINE);
});

test("what the cleared history took along isn't stored again by an open screen", async () => {
  const token = signIn("anna");
  keepRewrite("situation", SITUATION);
  const { unmount } = await open(token);
  // An edit before the clearing shows the screen at work. The edit after it is the one that could
  // bring the record back.
  await newVersion().fill(`${MINE} И ещё.`);
  dropKeptSpeech(currentSession() as SessionRecord);
  await newVersion().fill(`${MINE} И снова.`);
  await unmount();
  // The summary is stored along with the version, so its absence shows that the record as a whole
  // stayed away.
  expect(JSON.stringify(localStorage)).not.toContain(analysis.summary);
  await open(token);
  await expect.element(page.getByRole("tab", { name: "Текст" })).toBeVisible();
});

test("analyses for a lifetime that were used up elsewhere are not promised for tomorrow", async () => {
  quotas = Promise.resolve(counted(1, "lifetime"));
  await open();
  await page.getByRole("tab", { name: "Текст" }).click();
  await answerField().fill(ANSWER);
  // Changed after the screen has opened with one analysis left, as if it had been used on another
  // device.
  quotas = Promise.resolve(counted(0, "lifetime"));
  analyzed = Promise.resolve(Response.json({ error: "COACH_LIMIT_REACHED" }, { status: 429 }));
  await button("Получить разбор").click();
  await expect.element(page.getByText("Разборы закончились").first()).toBeVisible();
  // `elements` looks once and doesn't wait, which is enough here because the message above is
  // already visible.
  expect(page.getByText(/завтра|сегодня/i).elements()).toEqual([]);
});

test("a day's analyses that were used up are there again in a screen that stays open over night", async () => {
  // The server's time is kept outside the screen, so the day that is added below would reach into
  // later tests.
  onTestFinished(forgetServerTime);
  setTrainerLooks({ trainer_entry_v2: true });
  quotas = Promise.resolve(counted(0, "day"));
  await open();
  await button("Говорить").click();
  const over = page.getByRole("heading", { name: "На сегодня всё" });
  await expect.element(over).toBeVisible();
  await expect.element(button("Говорить")).not.toBeInTheDocument();

  // The new counter is ready before the clock moves on, since the change of day makes the screen
  // ask again.
  quotas = Promise.resolve(counted(3, "day"));
  noteServerTime(Date.now() + DAY_MS);
  await expect.element(button("Говорить")).toBeVisible();
  await expect.element(over).not.toBeInTheDocument();
});

test("what was begun isn't filed under the next account", async () => {
  await open();
  await page.getByRole("tab", { name: "Текст" }).click();
  await answerField().fill(ANSWER);
  expect(readTextCoachDraft("situation")?.draft).toBe(ANSWER);
  // The account changes while anna's screen is still mounted, and the next edit comes from that
  // screen.
  signIn("boris");
  await answerField().fill(`${ANSWER} И ещё.`);
  // The draft is looked up for boris now. Null shows that anna's words weren't written under his
  // key.
  expect(readTextCoachDraft("situation")).toBeNull();
});

test("an analysis that is gone for good is told once", async () => {
  const token = signIn("anna");
  const scenarioId = PERSUASION.scenarios[0]?.id ?? "";
  const attempt = { clientSessionId: "c1", scenarioId, startedAt: Date.now(), mode: "voice" };
  writeCoachAttempt(token, attempt as Parameters<typeof writeCoachAttempt>[1], scenarioId);
  // The analysis succeeded, but neither its text nor its result was kept, so there is nothing to
  // wait for or to show.
  session = {
    sessionId: SESSION,
    scenarioId,
    status: "succeeded",
    transcript: null,
    analysis: null,
  };
  setTrainerLooks({ trainer_entry_v2: true });

  const { unmount } = await open(token);
  await expect.element(page.getByText(/текст и разбор не сохранены/)).toBeVisible();
  await expect.element(button("Говорить")).toBeVisible();
  await unmount();
  // The server still gives the same answer. Silence this time means that the attempt was forgotten
  // after it was told.
  await open(token);
  await expect.element(button("Говорить")).toBeVisible();
  await expect.element(page.getByText(/текст и разбор не сохранены/)).not.toBeInTheDocument();
});

test("who leaves while a recording is about to begin isn't recorded", async () => {
  const acquire = vi.spyOn(navigator.mediaDevices, "getUserMedia");
  // The press waits for the counter, which leaves a gap between the tap and the microphone in
  // which the screen can go.
  const slow = slowAnswer<Response>();
  quotas = slow.answer;
  const { unmount } = await open();
  await button("Говорить").click();
  await unmount();
  slow.give(Response.json({ counters: {} }));
  // A recording that wrongly began would need a moment to reach the microphone, so the check waits
  // for it.
  await new Promise((settle) => setTimeout(settle, 50));
  expect(acquire).not.toHaveBeenCalled();
});

test("a press doesn't wait for a server that stays silent: the counter that is known decides", async () => {
  const over = page.getByRole("heading", { name: "На сегодня всё" });
  const counter = page.getByText(/завтра снова/);
  quotas = Promise.resolve(counted(0, "day"));
  await open();
  await expect.element(counter).toBeVisible();
  // The new request stays open, so the heading can come only from the counter of 0 that was read
  // on opening.
  let slow = slowAnswer<Response>();
  quotas = slow.answer;
  await button("Говорить").click();
  await expect.element(over).toBeVisible();

  // An answer that comes later still opens the gate, and stops no recording.
  slow.give(counted(1, "day"));
  await expect.element(over).not.toBeInTheDocument();
  slow = slowAnswer<Response>();
  quotas = slow.answer;
  // The counter known by now is 1, so the recording starts although this request is still open.
  await button("Говорить").click();
  await expect.element(button("Готово — разобрать")).toBeVisible();
  // The late 0 reaches the counter on the screen, but the recording that has begun goes on.
  slow.give(counted(0, "day"));
  await expect.element(counter).toBeVisible();
  await expect.element(button("Готово — разобрать")).toBeVisible();
});

test("with a counter that was never known, a recording begins without a line", async () => {
  // Set before the screen opens, so even the first counter fails and there is nothing to decide
  // by.
  isLineLost = true;
  await open();
  await button("Говорить").click();
  await expect.element(button("Готово — разобрать")).toBeVisible();
});

test("the button moves while the phone looks for the consent", async () => {
  const consent = slowAnswer<void>();
  aiConsentGate.plugIn(async () => ({ ensureAiConsent: () => consent.answer }));
  // The gate is shared between tests. The one put in its place rejects, so a later test can't pass
  // with this consent by accident.
  onTestFinished(() => aiConsentGate.plugIn(() => Promise.reject(new Error("no gate"))));
  setTrainerLooks({ trainer_entry_v2: true });
  await open(signIn("anna", { provider: "native" }));
  await button("Говорить").click();
  await expect.element(button("Говорить")).toHaveAttribute("aria-busy", "true");
  // A declined consent has to free the button, or it would stay busy for good.
  consent.fail(new Error("declined"));
  await expect.element(button("Говорить")).toBeEnabled();
});

test("a recording doesn't begin when the server refuses", async () => {
  // A refusal is an answer, unlike a lost line: there a recording may begin, here it may not.
  quotas = Promise.resolve(Response.json({ error: "ACCOUNT_BLOCKED" }, { status: 403 }));
  await open();
  await button("Говорить").click();
  await expect.element(page.getByText("Не получилось начать. Попробуйте снова.")).toBeVisible();
});

test("a written answer that got no analysis is there again, until it got one", async () => {
  isLineLost = true;
  const { unmount } = await open();
  await page.getByRole("tab", { name: "Текст" }).click();
  await answerField().fill(ANSWER);
  await button("Получить разбор").click();
  // Without a connection a short review is shown all the same. It doesn't count as an analysis, so
  // the draft stays.
  await expect.element(page.getByRole("heading", { name: "Короткий разбор" })).toBeVisible();
  await unmount();

  const again = await open();
  // Nothing is being sent now, so nothing is waited for.
  await expect.element(answerField()).toHaveValue(ANSWER);
  // The line is still lost. This second failure checks the way back inside the open screen, after
  // the first checked it over a reload.
  await button("Получить разбор").click();
  await button("Вернуться к ответу").click();
  await expect.element(answerField()).toHaveValue(ANSWER);
  isLineLost = false;
  await button("Получить разбор").click();
  await expect.element(page.getByText(analysis.summary).first()).toBeVisible();
  // The draft goes once an analysis has arrived, so the next opening won't offer an answer that is
  // dealt with.
  expect(readTextCoachDraft("situation")).toBeNull();
  await again.unmount();
});

test("a written answer without an analysis is over with its rehearsal", async () => {
  const token = signIn("anna");
  const notes = { context: "", listener: "", purpose: "", saveToHistory: true };
  const written = { scenarioId: SITUATION, inputMode: "text", ...notes } as const;
  // The draft and the new version are stored side by side, as after an answer whose analysis
  // failed.
  saveTextCoachDraft("situation", { ...written, draft: ANSWER, isTranscript: false });
  // Spread last in `keepRewrite`, these replace the finished analysis with a version that has
  // none.
  const unseen = { analysis: null, source: "local", sessionId: null, firstSessionId: null };
  const mine = { rewrite: `${ANSWER} ${MINE}`, words: ["проект"] };
  keepRewrite("situation", SITUATION, { ...unseen, ...mine });
  await open(token);
  await button("Сравнить и произнести").click();
  await button("Скрыть текст и начать").click();
  // Starting the rehearsal isn't enough to give up the draft: who leaves now would still find the
  // answer.
  expect(readTextCoachDraft("situation")?.draft).toBe(ANSWER);
  // Ending early counts as an end too, and the draft goes with it.
  await button("Завершить раньше").click();
  await expect.element(page.getByText("Репетиция завершена")).toBeVisible();
  expect(readTextCoachDraft("situation")).toBeNull();
});

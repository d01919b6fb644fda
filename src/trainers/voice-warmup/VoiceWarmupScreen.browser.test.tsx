/*
 * Runs the whole warm-up screen in a browser, with the server and the microphone replaced.
 * Requests to the warm-up address are answered by the two functions in "answers", which a test may
 * swap midway, and posted bodies are gathered in "saves". The clock moves by setting the date,
 * while timers stay real. As the microphone is refused in each test, the figures on screen come
 * from the mocked server answer and not from a measurement.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render, renderHook } from "vitest-browser-react";
import { reportUnsentPractice } from "../../api/trainers/rounds";
import { countUnsentReports } from "../../api/trainers/unsent-reports";
import { DAY_MS } from "../../core/app-day";
import { forgetServerTime, noteServerTime } from "../../core/server-time";
import { currentSession } from "../../core/session/scope";
import { signIn, slowAnswer } from "../../core/util/testing";
import {
  type ChallengeLaunch,
  setLevelChallengesEnabled,
  startChallengeLaunch,
  useChallengeLaunch,
} from "../../ui/state/levels/challenge";
import { launchOf } from "../../ui/state/testing";
import { setTrainerLooks } from "../../ui/switches/trainer-looks";
import { VoiceWarmupScreen } from "./VoiceWarmupScreen";

const dayOf = (dayKey: string, rangeSemitones: number, steadinessPercent: number) => ({
  dayKey,
  rangeSemitones,
  steadinessPercent,
  breathingCycles: 4,
  completedAt: "",
});
const TODAY = dayOf("2026-03-15", 7.5, 62);
const YESTERDAY = dayOf("2026-03-14", 5.25, 70);
/**
 * The day before a warm-up: yesterday is known and today is null. The saved state below differs in
 * today, the streak and the history.
 */
const NOT_YET = { today: null, yesterday: YESTERDAY, streakDays: 2, tip: null, history: null };
const SAVED = { ...NOT_YET, today: TODAY, streakDays: 3, history: [TODAY, YESTERDAY] };

let saves: Record<string, unknown>[];
let answers: { load: () => unknown; save: () => unknown };

const button = (name: string | RegExp) => page.getByRole("button", { name });
/**
 * Polls until the text is visible, so it also serves as the wait between steps. The first match is
 * taken because a text may stand on the page more than once.
 */
const see = (text: string | RegExp) => expect.element(page.getByText(text).first()).toBeVisible();

/**
 * Without a format the screen stays at whatever it shows first, which the test with the trainer
 * looks needs.
 */
async function open(format?: RegExp) {
  const token = signIn("anna");
  await render(<VoiceWarmupScreen accessToken={token} onBack={vi.fn()} onOpenCourses={vi.fn()} />);
  if (format) await button(format).click();
}

/** Breathes for so long, and skips the two other steps at once. */
async function goThrough(breathSec: number) {
  await see("Вдох 4 — задержка 4 — выдох 6");
  // Sixty seconds or more end the breathing step by the clock, so it needs no skip. With 14 the
  // timer must show 46 first, which proves that the jump was noticed before the step is skipped.
  vi.setSystemTime(Date.now() + breathSec * 1000);
  if (breathSec < 60) {
    await expect.element(page.getByRole("timer")).toHaveTextContent(`${60 - breathSec}`);
    await button("Пропустить шаг").click();
  }
  await see("слушайте вибрацию в губах");
  await button("Пропустить шаг").click();
  await see("Без микрофона диапазон не измерить");
  await button("Пропустить шаг").click();
}

beforeEach(() => {
  // Faking the date alone leaves setTimeout running, which the polling assertions depend on.
  vi.useFakeTimers({ toFake: ["Date"] });
  localStorage.clear();
  setTrainerLooks({});
  setLevelChallengesEnabled(false);
  saves = [];
  answers = { load: () => NOT_YET, save: () => SAVED };
  const refusal = new DOMException("", "NotAllowedError");
  // NotAllowedError is what a browser gives when the permission is denied.
  vi.spyOn(navigator.mediaDevices, "getUserMedia").mockRejectedValue(refusal);
  vi.spyOn(window, "fetch").mockImplementation(async (address, init) => {
    if (!String(address).endsWith("/voice-warmup")) return new Response(null, { status: 404 });
    if (init?.method !== "POST") return Response.json(await answers.load());
    // Recorded before the answer is made, so a save whose answer throws is counted too. A throw in
    // here rejects the fetch, like a lost connection.
    saves.push(JSON.parse(String(init.body)));
    return Response.json(answers.save());
  });
});
afterEach(() => vi.useRealTimers());

test("an answer with 31 days is no save; the retry sends the same numbers and shows the day", async () => {
  // The status is still 200: it is the content of the answer that makes the screen report a failed
  // save.
  answers.save = () => ({ ...SAVED, history: new Array(31).fill(TODAY) });
  await open(/^Практика/);
  await button("Начать разминку").click();
  await goThrough(60);
  await see("Не удалось сохранить результат. Попробуйте ещё раз.");

  answers.save = () => SAVED;
  await button("Повторить сохранение").click();
  const figures = page.getByRole("list", { name: "Итог дня" }).getByRole("listitem");
  // 7.5 less yesterday's 5.25 is 2.25, shown with one decimal as 2,3. Steadiness goes from 70 to
  // 62, hence -8.
  await expect.element(figures.nth(0)).toHaveTextContent("7,5полутона+2,3 к вчера");
  await expect.element(figures.nth(1)).toHaveTextContent("62%ровность-8 к вчера");
  await see("Дней подряд: 3");
  // One breath takes 4 + 4 + 6 = 14 seconds, so 60 seconds hold 4 whole ones. Range and steadiness
  // are null because nothing was measured.
  const sent = {
    rangeSemitones: null,
    steadinessPercent: null,
    breathingCycles: 4,
    elapsedSec: 60,
  };
  expect(saves).toEqual([sent, sent]);
});

test("a day whose warm-ups are over ends, also on a screen that stays open over night", async () => {
  // The noted server time outlives a test and would shift the day for those after it.
  onTestFinished(forgetServerTime);
  answers.load = () => ({ ...SAVED, launch: { daily: 1, remaining: 0 } });
  await open(/^Практика/);
  await see("На сегодня всё");
  answers.load = () => ({ ...NOT_YET, launch: { daily: 1, remaining: 1 } });
  // The new day comes from the server's time alone; the device's date stays where it was. The
  // answer has to be swapped before this, as the screen loads again on the change.
  noteServerTime(Date.now() + DAY_MS);
  await expect.element(button("Начать разминку")).toBeEnabled();
});

test("a result that stays open over night is there in the morning, and the new day's warm-up may begin", async () => {
  onTestFinished(forgetServerTime);
  answers.save = () => ({ ...SAVED, launch: { daily: 1, remaining: 0 } });
  await open(/^Практика/);
  await button("Начать разминку").click();
  // Fourteen seconds are exactly one whole breath, the least that gets a warm-up saved without a
  // microphone.
  await goThrough(14);
  await see("Дней подряд: 3");
  await expect.element(button("Повторить разминку")).not.toBeInTheDocument();

  answers.load = () => ({ ...NOT_YET, launch: { daily: 1, remaining: 1 } });
  noteServerTime(Date.now() + DAY_MS);
  // The repeat button was absent while no warm-up was left; clicking waits until the reloaded day
  // brings it back.
  await button("Повторить разминку").click();
  await expect.element(button("Начать разминку")).toBeEnabled();
  // The new day has no warm-up yet, so the note about today's earlier one must be gone.
  await expect.element(page.getByText("Сегодня уже была разминка")).not.toBeInTheDocument();
});

test("a warm-up without a line waits on the device, and its day is shown once it was sent", async () => {
  answers.save = () => {
    throw new TypeError("Failed to fetch");
  };
  const isOnline = vi.spyOn(navigator, "onLine", "get").mockReturnValue(false);
  await open(/^Практика/);
  await button("Начать разминку").click();
  await goThrough(60);
  await see("Разминка сохранена — отправим, когда появится сеть.");
  const token = currentSession()?.accessToken ?? "";
  // The warm-up is held as exactly one unsent report under this token.
  expect(countUnsentReports(token)).toBe(1);

  answers.save = () => SAVED;
  answers.load = () => SAVED;
  isOnline.mockReturnValue(true);
  // Earlier posts may be in the list already, failed ones included, so the difference is what
  // counts.
  const before = saves.length;
  // The resend is started from outside the screen, which must still pick up the saved day.
  await reportUnsentPractice(token);
  await see("Дней подряд: 3");
  expect(saves.length - before).toBe(1);
});

test("without a whole breath and without a microphone nothing is sent", async () => {
  await open(/^Испытание/);
  await button("Начать испытание").click();
  // One second short of a whole breath: 13 seconds give no cycle, and with no voice figures either
  // there is nothing to save.
  await goThrough(13);
  await see("Разминка не сохранена");
  await button("Начать снова").click();
  await expect.element(button("Начать испытание")).toBeEnabled();
  expect(saves).toEqual([]);
});

test("the state of before the warm-up, when it comes late, doesn't take the result away", async () => {
  const late = slowAnswer<unknown>();
  answers.load = () => late.answer;
  await open(/^Практика/);
  await button("Начать разминку").click();
  await goThrough(14);
  await see("Дней подряд: 3");
  // This answer says that today has no warm-up, and it arrives after the save. Letting it win
  // would lose the day just shown.
  late.give(NOT_YET);
  await button("Повторить разминку").click();
  await see("Сегодня уже была разминка");
});

test("a challenge starts past the day's limit, waits for a running warm-up, and counts only its own time", async () => {
  answers.load = () => ({ ...NOT_YET, launch: { daily: 1, remaining: 0 } });
  const launch = (attemptId: string) =>
    startChallengeLaunch({ trainer: "voice_warmup", attemptId } as ChallengeLaunch);
  await open(/^Испытание/);
  // With nothing remaining, the person's own start is barred; the launch below gets past that
  // limit.
  await expect.element(button("Начать испытание")).toBeDisabled();

  setLevelChallengesEnabled(true);
  launch("first");
  await see("Вдох 4 — задержка 4 — выдох 6");
  // Launched while the first is still breathing. The first run through the steps belongs to the
  // first challenge, and the second follows without a press on start.
  launch("second");
  await goThrough(60);
  await goThrough(30);
  await see("Как ощущается голос?");
  // The second save says 30 and not 90, so its time is counted from its own beginning.
  expect(saves.map(({ elapsedSec }) => elapsedSec)).toEqual([60, 30]);
});

test("a challenge that was begun and left has its verdict with the next warm-up", async () => {
  setLevelChallengesEnabled(true);
  // Watches the shared challenge state from outside, so it can be read after the screen is
  // unmounted.
  const { result } = await renderHook(useChallengeLaunch);
  startChallengeLaunch(launchOf("voice_warmup", "a"));
  const token = signIn("anna");
  const props = { accessToken: token, onBack: vi.fn(), onOpenCourses: vi.fn() };
  const first = await render(<VoiceWarmupScreen {...props} />);
  await button(/^Практика/).click();
  await see("Вдох 4 — задержка 4 — выдох 6");
  // Leaves in the middle of breathing, before anything is saved. The launch has to survive this
  // for the second screen to find it.
  await first.unmount();

  await render(<VoiceWarmupScreen {...props} />);
  await button("Начать разминку").click();
  // Starting again is not enough to mark the challenge as sent; that comes with the saved result.
  expect(result.current.sent).toBe(false);
  await goThrough(14);
  await see("Дней подряд: 3");
  expect(result.current).toMatchObject({ launch: { attemptId: "a" }, sent: true });
});

test.each([
  [true, "nasal-n"],
  [false, undefined],
])(
  "a picked exercise shapes the second step; with the library %s the save names %s",
  async (trainer_entry_v11, resonanceId) => {
    setTrainerLooks({ trainer_entry_v2: true, trainer_entry_v3: true, trainer_entry_v11 });
    await open();
    await page.getByRole("radio").last().click();
    await button(/^Первый звук/).click();
    await button(/переносицу/).click();
    await see(/Первый звук · 2 из \d/);
    await button("Начать разминку").click();
    await see("Вдох 4 — задержка 4 — выдох 6");
    // The shared walk through the steps doesn't fit here, since it waits for the standard words of
    // the second step. A full minute ends the breathing by itself.
    vi.setSystemTime(Date.now() + 60_000);
    await see("Направьте «н-н-н» в переносицу");
    await button("Пропустить шаг").click();
    await button("Пропустить шаг").click();
    await see("Дней подряд: 3");
    // With the library off, the posted JSON has no such key, which reads as undefined.
    expect(saves[0]?.resonanceId).toBe(resonanceId);
  },
);

test("a share that fails says so, and the next one tells the day's range", async () => {
  // Just the first call rejects. Later ones return undefined, which counts as a share that went
  // through.
  const share = vi.fn().mockRejectedValueOnce(new TypeError());
  // Configurable, so that the property can be deleted again when the test ends.
  Object.defineProperty(navigator, "share", { value: share, configurable: true });
  onTestFinished(() => void Reflect.deleteProperty(navigator, "share"));
  await open(/^Практика/);
  await button("Начать разминку").click();
  await goThrough(14);
  await button("Поделиться диапазоном").click();
  await see("Не удалось поделиться. Попробуйте ещё раз.");
  await button("Поделиться диапазоном").click();
  await see("Отправлено");
  expect(share.mock.lastCall?.[0].text).toContain("диапазон сегодня: 7,5 полутона.");
});

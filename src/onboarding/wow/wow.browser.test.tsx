/*
 * Renders the wait, the reward, the result and the quiz in a browser page and checks what they
 * show and when they call back. Time is faked before each test, so a test moves the clock itself
 * and then rerenders to see the outcome; those that need the browser's own time switch back first.
 * The stage of the take comes from a mocked hook that reads the shared `take`, so a test sets it
 * before rendering and puts it back to null.
 */
import { useState } from "react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import {
  readQuizTrainerChoice,
  writeQuizTrainerChoice,
} from "../../ui/state/home/quiz-trainer-choice";
import { analysisWith } from "../../voice/testing";
import { measuredTake } from "../first-take/testing";
import { V9AnalysisWait } from "../first-take/V9AnalysisWait";
import { WowAnalysis } from "./WowAnalysis";
import { WowQuiz } from "./WowQuiz";
import { WowResult } from "./WowResult";
import { WowReward } from "./WowReward";

/**
 * Hoisted, because the mock's factory below is lifted above the imports and needs it there.
 */
const take = vi.hoisted(() => ({ stage: null as string | null }));
vi.mock("../first-take/use-first-take", () => ({ useFirstTakeStage: () => take.stage }));

const AWARD = { code: "practice_first", title: "Первая практика" };
const noop = () => {};

// Intervals and animation frames stay real under this; a test that turns on setInterval has to
// fake it for itself.
beforeEach(() => void vi.useFakeTimers({ toFake: ["Date", "setTimeout", "clearTimeout"] }));
afterEach(() => void vi.useRealTimers());

/**
 * Clicks the DOM element directly, without awaiting anything, so two calls in a row act as two
 * taps with no pause between them.
 */
const click = (name: string | RegExp, role: "button" | "dialog" = "button") =>
  (page.getByRole(role, { name }).element() as HTMLElement).click();

// In the first three rows the end comes 600 ms after the result is ready, with or without motion.
// In the last the clock is set back ten minutes at 300 ms, and the wait must still end, 900 ms
// later, instead of lasting until the clock has caught up.
test.each([
  { readyAt: 300, still: false, doneAt: 900 },
  { readyAt: 2000, still: false, doneAt: 2600 },
  { readyAt: 300, still: true, doneAt: 900 },
  { readyAt: 300, still: true, doneAt: 1200, setBackMs: 600_000 },
])("ready at $readyAt ms, the wait ends at $doneAt ms", async (times) => {
  const { readyAt, still, doneAt, setBackMs = 0 } = times;
  const onDone = vi.fn();
  const ways = { onResend: noop, onRetake: noop, onSkip: noop, onLeave: noop, onDone };
  const wait = { ...ways, still, startedAt: null, isUnkept: false, failure: null };
  const screen = await render(<WowAnalysis {...wait} ready={false} reward={undefined} />);
  vi.advanceTimersByTime(readyAt);
  // Changes what Date says and fires no timers.
  vi.setSystemTime(Date.now() - setBackMs);
  await screen.rerender(<WowAnalysis {...wait} ready reward={AWARD} />);

  // Stops one millisecond short and then takes it, which pins the moment exactly: for 300 and 900
  // it is 599 ms and then 1.
  vi.advanceTimersByTime(doneAt - readyAt - 1);
  expect(onDone).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(onDone).toHaveBeenCalledOnce();
});

// Being offline decides the heading even for a typed phrase. Online, a recording is listened to at
// 1 s and being sent at 7 s, while a typed phrase is called a text.
test.each([
  [false, true, 0, "Ждём связь…"],
  [true, false, 1000, "Слушаем вашу фразу…"],
  [true, false, 7000, "Отправляем запись…"],
  [true, true, 7000, "Отправляем ваш текст…"],
])(
  "what the wait says of a take that is still here: online %s, typed %s, after %i ms",
  async (...of) => {
    const [online, isWritten, afterMs, title] = of;
    vi.spyOn(navigator, "onLine", "get").mockReturnValue(online);
    take.stage = "uploading";
    const ways = { onResend: noop, onRetake: noop, onSkip: noop, onLeave: noop, onDone: noop };
    const startedAt = Date.now() - afterMs;
    const wait = { ...ways, still: true, startedAt, isWritten, isUnkept: false, failure: null };
    await render(<WowAnalysis {...wait} ready={false} reward={undefined} />);
    // Put back before the expectations, so that one that fails doesn't leave the stage to later
    // tests.
    take.stage = null;
    expect(page.getByRole("heading", { name: title }).elements()).toHaveLength(1);
    expect(document.body).not.toHaveTextContent(/паразиты.*— сейчас/);
  },
);

// A start of 0 is the epoch, so by the clock this wait is decades old. The failure must still
// decide the heading, and no timer may show.
test("a failed sending is no listening, and a typed phrase is typed again", async () => {
  const ways = { onResend: noop, onRetake: noop, onSkip: noop, onLeave: noop, onDone: noop };
  const failure = { message: "Сервер не ответил.", canResend: true };
  const wait = { ...ways, still: true, startedAt: 0, isWritten: true, isUnkept: false, failure };
  await render(<WowAnalysis {...wait} ready={false} reward={undefined} />);
  expect(page.getByRole("heading", { name: "Разбора пока нет" }).elements()).toHaveLength(1);
  expect(page.getByRole("button", { name: "Написать заново" }).elements()).toHaveLength(1);
  expect(page.getByRole("timer").elements()).toEqual([]);
});

test("while its speaker is asked whether it may be sent, the take isn't on its way; one may go on after a minute", async () => {
  take.stage = "uploading";
  const ways = { onResend: noop, onRetake: noop, onSkip: noop, onLeave: noop, onDone: noop };
  const asked = { ...ways, still: true, isAsked: true, isUnkept: false, failure: null };
  // At 10 s there is no way on, at 60 s there is one.
  for (const [afterMs, exits] of [
    [10_000, 0],
    [60_000, 1],
  ] as const) {
    const wait = { ...asked, startedAt: Date.now() - afterMs };
    const screen = await render(<WowAnalysis {...wait} ready={false} reward={undefined} />);
    // Null stands for the WowAnalysis already rendered. The second look puts V9AnalysisWait in its
    // place with the same props, so both waits have to agree.
    for (const look of [null, <V9AnalysisWait key="plain" {...wait} />]) {
      if (look) await screen.rerender(look);
      expect(page.getByRole("heading", { name: "Запись готова" }).elements()).toHaveLength(1);
      expect(page.getByRole("timer").elements()).toEqual([]);
      expect(page.getByText("Продолжить без разбора").elements()).toHaveLength(exits);
    }
    // Without this the first round's elements would be counted in the second.
    await screen.unmount();
  }
  take.stage = null;
});

// 28 s of uploading bring the exit, 28 s of analysing don't. In the last row the take was sent 28
// s ago but the page has waited only 500 ms, so the age of the take alone must not bring the exit.
test.each([
  { stage: "uploading", passedMs: 10_000, exits: 0 },
  { stage: "uploading", passedMs: 28_000, exits: 1 },
  { stage: "analyzing", passedMs: 28_000, exits: 0 },
  // The page was loaded anew, and the server hasn't been asked yet.
  { stage: "uploading", sentBeforeMs: 28_000, passedMs: 500, exits: 0 },
])(
  "whoever has waited $passedMs ms for a take that is $stage may go on: $exits",
  async ({ stage, sentBeforeMs = 0, passedMs, exits }) => {
    vi.useRealTimers();
    // Intervals are faked here and setTimeout is left real, which the 50 ms pause below relies on
    // to let React draw.
    vi.useFakeTimers({ toFake: ["Date", "setInterval", "clearInterval"] });
    take.stage = stage;
    const ways = { onResend: noop, onRetake: noop, onSkip: noop, onLeave: noop, onDone: noop };
    const startedAt = Date.now() - sentBeforeMs;
    const wait = { ...ways, still: true, startedAt, isUnkept: false, failure: null };
    await render(<WowAnalysis {...wait} ready={false} reward={undefined} />);
    await render(<V9AnalysisWait {...wait} />);
    vi.advanceTimersByTime(passedMs);
    await new Promise((resolve) => setTimeout(resolve, 50));
    take.stage = null;
    const exit = page.getByRole("button", { name: "Продолжить без разбора" });
    // Twice, since both waits are on the page side by side.
    expect(exit.elements()).toHaveLength(exits * 2);
    expect(page.getByText(/Разбор идёт дольше обычного/).elements()).toEqual([]);
  },
);

// The second item lists the buttons expected ahead of the exit, which stays in each case. A
// failure marked isOver leaves the exit alone.
test.each([
  [{ message: "Говорите громче.", canResend: false, notHeard: true as const }, ["Записать заново"]],
  [{ message: "Запишите ещё раз.", canResend: false }, ["Записать заново"]],
  [{ message: "Продолжим без разбора.", canResend: false, isOver: true as const }, []],
])(
  "what can't be sent again is recorded anew, unless that is no use: %o",
  async (failure, names) => {
    const ways = { onResend: noop, onRetake: noop, onSkip: noop, onLeave: noop, onDone: noop };
    const wait = { ...ways, still: true, startedAt: 0, isUnkept: false, failure };
    await render(<WowAnalysis {...wait} ready={false} reward={undefined} />);
    const buttons = page.getByRole("button").elements();
    expect(buttons.map(({ textContent }) => textContent)).toEqual([
      ...names,
      "Продолжить без разбора",
    ]);
  },
);

/**
 * Looks for an inert part inside the dialog, so it is also true when there is no dialog at all.
 */
const isButtonLive = () => document.querySelector("[role=dialog] [inert]") === null;

async function showCeremony(still: boolean) {
  const onDone = vi.fn();
  const draw = () => (
    <WowReward platform="telegram" reward={AWARD} still={still} sound={false} onDone={onDone} />
  );
  const screen = await render(draw());
  // The rerender after the timers lets React commit what they changed before the test looks. With
  // 0 ms it serves to commit a tap.
  async function pass(ms: number) {
    vi.advanceTimersByTime(ms);
    await screen.rerender(draw());
  }
  return { onDone, pass };
}

// At 300 ms the button is still inert; the tap on the dialog is what frees it. The second click on
// it must not call onDone again.
test("a tap at 300 ms makes the ceremony's button live, and it leads on once", async () => {
  const { onDone, pass } = await showCeremony(false);
  await pass(300);
  expect(isButtonLive()).toBe(false);
  click("Первая награда: Первая практика", "dialog");
  await pass(0);
  expect(isButtonLive()).toBe(true);

  click("Смотреть разбор");
  click("Смотреть разбор");
  expect(onDone).toHaveBeenCalledOnce();
});

// One value answers both checks: with reduced motion the button is live by 800 ms and there is no
// canvas, otherwise the button is inert and the canvas is there.
test.each([false, true])("with reduced motion %s, 800 ms into the ceremony", async (still) => {
  await (await showCeremony(still)).pass(800);
  expect(isButtonLive()).toBe(still);
  expect(document.querySelector("canvas") === null).toBe(still);
});

test.each([false, true])("the result's figures, with reduced motion %s", async (still) => {
  vi.useRealTimers();
  const analysis = analysisWith({
    highlights: ["э-э", "ну", "как бы"].map((phrase) => ({ kind: "filler", phrase })),
    speechMetrics: {
      wordCount: 47,
      durationSec: 20,
      wordsPerMinute: 142,
      paceSource: "transcript_recording_duration",
      audioFeatures: measuredTake([1, 2.5]),
    },
  });
  const { container } = await render(
    <WowResult
      {...{ still, platform: "ios", reward: null, sessionId: "s", elapsedMs: null, canPlay: false }}
      take={{ analysis, transcript: "Я Анна." }}
      fetchSession={async () => null}
      onPlay={noop}
      onContinue={noop}
    />,
  );
  // With motion the final figure isn't there at once, so it is polled for, which takes real
  // timers.
  if (!still) await expect.element(page.getByText("142")).toBeVisible();
  // textContent joins neighbouring elements without a space, hence «142слова». The three different
  // fillers are counted together under the first of them, «э-э».
  expect(container.textContent).toContain("142слова в минуту спокойноэ-э: 3 · паузы: 1");
});

/**
 * Moves to the next question on a skip, as a parent would, so the second of two quick presses
 * meets a new question and could skip that as well.
 */
function SkippedQuiz({ onSkip }: { onSkip: () => void }) {
  const [step, setStep] = useState<1 | 2 | 3>(1);
  const place = { step, role: null, improve: null, weekDays: null, note: null, still: true };
  function skip() {
    onSkip();
    setStep(step === 1 ? 2 : 3);
  }
  return <WowQuiz {...place} platform="ios" onPick={noop} onNext={noop} onSkip={skip} />;
}

test("two quick presses on «Пропустить» skip one question", async () => {
  vi.useRealTimers();
  const onSkip = vi.fn();
  const screen = await render(<SkippedQuiz onSkip={onSkip} />);
  await screen.getByRole("button", { name: "Пропустить" }).dblClick();
  expect(onSkip).toHaveBeenCalledOnce();
});

// Outside a replay the same tap stores "tongue", as the next test shows; here "retell" has to
// survive it.
test("who only looks at the run leaves home's first trainer as it was", async () => {
  writeQuizTrainerChoice("retell");
  const quiz = { role: null, improve: null, weekDays: null, note: null, still: true };
  const calls = { onPick: noop, onNext: noop, onSkip: noop };
  await render(<WowQuiz {...quiz} {...calls} replay platform="ios" step={2} />);
  click(/Чёткая дикция/);
  expect(readQuizTrainerChoice()).toBe("retell");
});

test("of two quick taps in the quiz the first counts, and going back calls its advance off", async () => {
  const calls = { onPick: vi.fn(), onNext: vi.fn(), onBack: vi.fn(), onSkip: noop };
  const quiz = { ...calls, role: null, improve: null, weekDays: null, note: null, still: true };
  const screen = await render(<WowQuiz {...quiz} platform="ios" step={2} />);
  // The rerender comes before the clock moves, so that whatever the tap has set going is in place
  // when the time passes.
  async function tap(name: RegExp, step: 2 | 3, waitMs: number) {
    click(name);
    await screen.rerender(<WowQuiz {...quiz} platform="ios" step={step} />);
    vi.advanceTimersByTime(waitMs);
  }
  await tap(/Чёткая дикция/, 2, 100);
  // Comes 100 ms after the first tap and must change nothing. By 650 ms after that first tap the
  // quiz has moved on once, with "diction" as the pick.
  await tap(/Убеждать/, 2, 550);
  expect(calls.onPick).toHaveBeenCalledExactlyOnceWith({ step: 2, improve: "diction" });
  expect(calls.onNext).toHaveBeenCalledOnce();
  expect(readQuizTrainerChoice()).toBe("tongue");

  await screen.rerender(<WowQuiz {...quiz} platform="ios" step={3} />);
  // After 600 ms this advance is still pending. Going back must drop it: a second later onNext
  // still has its one call, from step 2.
  await tap(/5 дней/, 3, 600);
  await tap(/Назад/, 3, 1000);
  expect(calls.onBack).toHaveBeenCalledOnce();
  expect(calls.onNext).toHaveBeenCalledOnce();
});

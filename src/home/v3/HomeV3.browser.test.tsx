/*
 * Mounts the whole of home in a browser and follows it through a streak about to end, the first
 * week, the training of the day, hidden advice and a guest's presses. The fake network answers
 * from progress, rounds, sessions and recordedToday, read at the moment of a request. A test
 * therefore fills them before it opens home, and clears the cache when it changes them later.
 * homeProps gives working defaults with mocked handlers; openHome renders them and returns what
 * the tests press and inspect.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { DICTION_CONTRACT_MODES } from "../../api/schemas/diction";
import type { PracticeProgress } from "../../api/schemas/progress";
import { invalidateCache } from "../../core/api/cache";
import { fakeNetwork } from "../../core/api/testing";
import { setApiErrorCodeListener } from "../../core/util/api-error-code";
import { signIn } from "../../core/util/testing";
import { markNetworkOk, reportNetworkOutcome } from "../../practice/loading/network-state";
import { ToastHost } from "../../ui/toast/ToastHost";
import { writePendingSecondAttempt } from "../../voice/second-attempt/pending-second";
import type { HomeHandlers } from "../home-model";
import type { HomeV11Options } from "../home-props";
import { progressWith } from "../sample-progress";
import HomeV3 from "./HomeV3";
import type { HomeV3Props } from "./home-v3-props";
import { ALL_TRAINERS, nameOf } from "./testing";

/**
 * From here to 05:00 is 7 hours, 5 minutes and 30 seconds, which home rounds down to 7 hours 5
 * minutes.
 */
const EVENING = "2026-03-13T21:54:30+03:00";
const MORNING = "2026-03-13T10:00:00+03:00";
const TODAY = "2026-03-13";

/**
 * Gives each test its own account, so nothing kept under one token reaches the next test.
 */
let people = 0;
let token = "";
let progress: PracticeProgress;
let rounds: object[];
let sessions: object[];
let recordedToday: number;

beforeEach(() => {
  people += 1;
  localStorage.clear();
  invalidateCache();
  markNetworkOk();
  token = signIn(`home ${people}`);
  progress = progressWith();
  rounds = [];
  sessions = [];
  recordedToday = 0;
  // Date alone is faked. Timeouts stay real, so home's own waiting and the polling of expectations
  // go on as usual.
  vi.useFakeTimers({ toFake: ["Date"], now: new Date(MORNING) });
  // The first match wins, and an address that isn't listed gets a 404.
  fakeNetwork(({ url }) => {
    if (url.includes("/me/progress")) return Response.json(progress);
    if (url.includes("/first-minute")) return Response.json({ eligible: false });
    if (url.includes("/speech/sessions")) return Response.json({ items: sessions });
    if (url.includes("/trainer-rounds")) return Response.json({ items: rounds });
    if (url.includes("/diction/attempts/summary")) {
      // The modes answer alike, with one recording and none clean; recordedToday is what the tests
      // vary.
      const modes = DICTION_CONTRACT_MODES.map((mode) => ({
        mode,
        clean: 0,
        recorded: 1,
        fastUnlocked: false,
      }));
      return Response.json({ days: 14, modes, recommendation: null, recordedToday });
    }
    return 404;
  });
});
// The clock and the listener are shared by the whole page and would otherwise reach the next test.
afterEach(() => {
  vi.useRealTimers();
  setApiErrorCodeListener(null);
});

/**
 * One analysis from 09:00 in Moscow today. The scores start level at 80, so a lower one that a
 * test passes, such as specificity 41, becomes the weakest.
 */
const analysed = (scores: object) => ({
  id: "8a1b7a5e-0000-4000-8000-000000000001",
  createdAt: `${TODAY}T06:00:00Z`,
  scenarioTitle: "Экспромт",
  mode: "voice",
  score: 66,
  summary: "Мысль понятна.",
  scores: { goalFit: 80, clarity: 80, structure: 80, specificity: 80, vocabulary: 80, ...scores },
});

/**
 * Makes new mocks on every call, so what one home reports to onFirstWeek isn't counted for
 * another.
 */
const newest = (): HomeV11Options => ({
  levels: false,
  league: true,
  year: false,
  accountCreatedAt: null,
  notifyPrivacy: false,
  courseSlot: false,
  newsInvite: true,
  firstrunWow: true,
  onFirstWeek: vi.fn(),
  weekStepLaunch: false,
  onWeekStepLaunched: vi.fn(),
});

function homeProps(change: Partial<HomeV3Props> = {}) {
  // satisfies checks the handlers without widening them, so tests keep the mock types when they
  // inspect calls.
  const handlers = {
    onTongueDeck: vi.fn(),
    onTrainer: vi.fn(),
    onSpeechDiagnosis: vi.fn(),
    onSituation: vi.fn(),
    onSpeech: vi.fn(),
    onOpenPracticeHub: vi.fn(),
    onContinueSecondAttempt: vi.fn(),
    onRepeatLast: vi.fn(),
    onOpenCourse: vi.fn(),
    onSupport: vi.fn(),
    onOpenLink: vi.fn(),
    onSelectEvent: vi.fn(),
    onSelectHighlight: vi.fn(),
  } satisfies HomeHandlers;
  // The change is spread last and replaces whole fields: a test that passes flags has to pass the
  // full set.
  const props: HomeV3Props = {
    firstName: "Анна",
    accessToken: token,
    tabActive: true,
    refreshNonce: 0,
    flags: { firstMinute: false, impromptuAi: false, retell: false, erudition: false },
    handlers,
    coachSessionsCount: 3,
    trainerRoundsCount: 3,
    practiceDoneToday: false,
    goalChosen: false,
    goalReached: false,
    quotas: null,
    quotasReady: true,
    homeLayout: [
      {
        key: "start_now",
        title: "",
        position: 0,
        config: { actions: ALL_TRAINERS.map((id) => ({ id, title: nameOf(id), enabled: true })) },
      },
    ],
    homeLayoutReady: true,
    hiddenWidgets: ["calendar"],
    bell: null,
    railHighlights: [],
    railLoading: false,
    wordOfDay: null,
    wordOfDayLoading: false,
    wordLabel: "Слово дня",
    cohortRanges: [],
    socialLinks: [],
    socialTitle: "",
    onOverlayChange: vi.fn(),
    supportChat: true,
    supportAnswer: null,
    ...change,
  };
  return { props, handlers };
}

/**
 * The token is read at the time of the call, so a test can still replace the one from the setup.
 */
const openHome = async (change?: Partial<HomeV3Props>) => {
  const { props, handlers } = homeProps(change);
  const screen = await render(<HomeV3 {...props} />);
  return { screen, handlers, props, today: screen.getByRole("region", { name: "Сегодня" }) };
};

test("a streak that ends tonight is saved with one card of diction", async () => {
  // Moves the clock from the morning of the setup to the evening of the same day, when the streak
  // is about to end.
  vi.setSystemTime(new Date(EVENING));
  progress = progressWith({ streak: { current: 5 } });
  const { today, handlers } = await openHome();

  await expect.element(today.getByRole("heading")).toBeVisible();
  // textContent is read once, which is why the line above waits for the heading. It is compared as
  // it stands, so the non-breaking space has to match, too.
  expect(today.getByRole("heading").element().textContent).toBe(
    "Серия 5 дней\u00a0— продолжим сегодня?",
  );
  await expect.element(today.getByText("Серия ждёт")).toBeVisible();
  expect(today.getByText("До 05:00 по Москве").element().textContent).toBe(
    "До 05:00 по Москве осталось 7\u00a0ч\u00a05\u00a0мин",
  );
  const button = today.getByRole("button", { name: "Сохранить серию" });
  expect(button.element().textContent).toBe("Сохранить серию — 1\u00a0минута");
  await button.click();
  expect(handlers.onTongueDeck).toHaveBeenCalledOnce();
});

test("a second attempt that waits saves the streak, too", async () => {
  vi.setSystemTime(new Date(EVENING));
  progress = progressWith({ streak: { current: 5 } });
  const pending = {
    trainer: "trainer",
    topic: "Отпуск",
    freeAnalysis: true,
    savedAt: Date.now(),
  } as const;
  // Has to come before rendering: home reads the stored attempt on its first render, and again
  // when the token, the tab or refreshNonce changes.
  writePendingSecondAttempt(token, pending);
  const { today, handlers } = await openHome();

  await expect.element(today.getByRole("heading")).toHaveTextContent("Экспромт: «Отпуск»");
  // The deadline of the streak still shows, though the heading and the button now belong to the
  // attempt.
  expect(today.getByText("До 05:00 по Москве").element().textContent).toBe(
    "До 05:00 по Москве осталось 7\u00a0ч\u00a05\u00a0мин",
  );
  await today.getByRole("button", { name: "Продолжить" }).click();
  expect(handlers.onContinueSecondAttempt).toHaveBeenCalledWith(pending);
});

const withFirstWeek = (days: string[], trainers: Record<string, string[]> = {}) => {
  // The streak is set to the number of days given, whether or not they follow one another.
  progress = progressWith({ practiced: [3], streak: { current: days.length } });
  progress.firstWeek = { days, trainers };
};

test("a newcomer's day has one step, and its trainer opens with one press", async () => {
  // Days with practice are counted, not calendar days: after the 10th and the 12th, the 13th is
  // day 3.
  withFirstWeek(["2026-03-10", "2026-03-12"]);
  const v11 = newest();
  const { screen, handlers } = await openHome({ v11 });

  await expect.element(screen.getByRole("heading", { name: "Экспромт" })).toBeVisible();
  await screen.getByRole("button", { name: "Начать день 3 · 1 минута" }).click();
  expect(handlers.onTrainer).toHaveBeenCalledOnce();
  expect(v11.onFirstWeek).toHaveBeenLastCalledWith(true);

  await screen.getByRole("button", { name: "Вся неделя" }).click();
  const week = screen.getByRole("dialog", { name: "Первая неделя" });
  // Positions start at 0, so 2 is the third day.
  expect(week.getByRole("listitem").nth(2).element().ariaCurrent).toBe("step");
});

test("a lost line doesn't end somebody's first week", async () => {
  withFirstWeek(["2026-03-12"]);
  const v11 = newest();
  const { screen } = await openHome({ v11 });
  await expect.element(screen.getByText("Первая неделя · день 2")).toBeVisible();
  // fetch rejects with a TypeError when the network fails. Reporting one by hand takes home
  // offline while the fake answers stay as they were.
  reportNetworkOutcome(new TypeError("Failed to fetch"));
  await expect.element(screen.getByText("Можно без интернета")).toBeVisible();
  // Checked after the offline text has appeared, when home has already drawn itself without a
  // network.
  expect(v11.onFirstWeek).not.toHaveBeenCalledWith(false);
});

test("a link starts the day's step once home knows it, and only on a day without practice", async () => {
  withFirstWeek(["2026-03-12"]);
  const v11 = { ...newest(), weekStepLaunch: true };
  // Home counts as loading until its layout is ready, so the link has to wait although the week is
  // known.
  const { screen, handlers, props } = await openHome({ v11, homeLayoutReady: false });
  expect(v11.onWeekStepLaunched).not.toHaveBeenCalled();

  await screen.rerender(<HomeV3 {...props} homeLayoutReady />);
  // With one day behind, this is the step of day 2, which opens the tongue deck.
  await vi.waitFor(() => expect(handlers.onTongueDeck).toHaveBeenCalledOnce());
  expect(v11.onWeekStepLaunched).toHaveBeenCalledOnce();

  // Today now has its practice, so day 2 is done and the link has nothing left to start.
  withFirstWeek(["2026-03-12", TODAY]);
  // Otherwise the second home could show the progress that the first one cached.
  invalidateCache();
  const later = await openHome({ v11: { ...newest(), weekStepLaunch: true }, refreshNonce: 1 });
  await expect.element(later.screen.getByText("День 2 засчитан").first()).toBeVisible();
  // A launch by mistake would now be that of day 3, whose step opens through onTrainer.
  expect(later.handlers.onTrainer).not.toHaveBeenCalled();
});

test("the training of the day goes on where today's takes have brought it", async () => {
  // One recording here and one round below make two steps done, so the third is the current one.
  recordedToday = 1;
  const round = { id: "1", mode: "cuff", clientRoundId: "1", completedAt: `${TODAY}T06:00:00Z` };
  rounds = [{ ...round, topicId: "pauses", topicTitle: "Паузы" }];
  const { today, handlers } = await openHome({ v11: newest() });

  const steps = today.getByRole("list", { name: "Три шага" }).getByRole("listitem");
  await expect.element(steps.nth(2)).toHaveAttribute("aria-current", "step");
  await today.getByRole("button", { name: "Дальше: с советом" }).click();
  // The round was stored with the mode "cuff"; the handler gets it as the trainer "trainer", with
  // the topic of the round kept.
  expect(handlers.onRepeatLast).toHaveBeenCalledWith(
    expect.objectContaining({ trainer: "trainer", topicId: "pauses", topicTitle: "Паузы" }),
  );
});

test("a training that was done stays done, whatever its last analysis calls weak", async () => {
  sessions = [analysed({ specificity: 41 })];
  const before = await openHome({ v11: newest() });
  await expect.element(before.today.getByText("Тема дня")).toBeVisible();
  // Two homes on the page would give two matches for the same region and texts.
  await before.screen.unmount();

  recordedToday = 1;
  const round = { mode: "cuff", topicId: "pauses", completedAt: `${TODAY}T06:00:00Z` };
  // Two rounds with ids of their own, together with the one recording, cover the three steps.
  rounds = ["1", "2"].map((id) => ({ ...round, id, clientRoundId: id }));
  // The weakest score moves from specificity to clarity. That could point to another training, but
  // the finished one has to hold.
  sessions = [analysed({ clarity: 41 })];
  invalidateCache();
  for (const key of Object.keys(localStorage)) {
    // So that home knows the new analysis before it shows anything.
    if (key.startsWith("sanvel.home.weakest")) localStorage.removeItem(key);
  }
  const after = await openHome({ v11: newest(), practiceDoneToday: true });
  await expect.element(after.today.getByText("Три шага сделаны")).toBeVisible();
});

test("advice that was hidden leaves the training of the day, until that is undone", async () => {
  sessions = [analysed({ specificity: 41, vocabulary: 85 })];
  const { today, screen } = await openHome({ v11: newest() });
  // Home is rendered alone, so the host of toasts, which offers the undo, is mounted beside it.
  await render(<ToastHost />);
  // A locator looks the element up anew at each use, so the same two constants serve before and
  // after the change.
  const heading = today.getByRole("heading");
  const hide = today.getByRole("button", { name: "Не показывать этот совет" });
  await expect.element(heading).toHaveTextContent("Главное сейчас — примеры");

  await hide.click();
  await expect.element(heading).toHaveTextContent("Тренировка дня");
  await expect.element(hide).not.toBeInTheDocument();
  await screen.getByRole("button", { name: "Отменить" }).click();
  await expect.element(heading).toHaveTextContent("Главное сейчас — примеры");
});

test("home explains its advice, and back closes the explanation", async () => {
  const { screen, today, props } = await openHome();
  await today.getByRole("button", { name: "Почему это?" }).click();
  const sheet = screen.getByRole("dialog", { name: "Почему это?" });
  await expect.element(sheet.getByText(/^Цель пока не выбрана/)).toBeVisible();

  // While the sheet is open, the last call carries the function that closes it, and calling it
  // stands for going back. Were there none, the sheet would stay and the check below would fail.
  const close = vi.mocked(props.onOverlayChange).mock.lastCall?.[0];
  close?.();
  await expect.element(sheet).not.toBeInTheDocument();
});

test("a guest is asked to sign in, whatever they press", async () => {
  // Replaces the token from the setup before home is opened.
  token = signIn(`guest ${people}`, { provider: "native", guest: true });
  const onCode = vi.fn();
  setApiErrorCodeListener(onCode);
  const { screen, handlers } = await openHome({ v11: newest() });

  await screen.getByRole("button", { name: "Войти" }).click();
  await screen.getByRole("button", { name: /^Экспромт/ }).click();
  // Two presses give two codes: the trainer's card asks for the sign-in as well and doesn't reach
  // its handler.
  expect(onCode.mock.calls).toEqual([["GUEST_SIGN_IN_REQUIRED"], ["GUEST_SIGN_IN_REQUIRED"]]);
  expect(handlers.onTrainer).not.toHaveBeenCalled();
  await expect.element(screen.getByRole("contentinfo")).not.toBeInTheDocument();
});

test("a name with a comma is greeted whole", async () => {
  await openHome({ firstName: "Анна, тренер" });
  // The greeting before the comma is left open, while the end of the pattern demands the full
  // name. A name cut at its own comma would end in "Анна" and fail.
  await expect.poll(() => document.querySelector("h1")?.textContent).toMatch(/, Анна, тренер$/);
});

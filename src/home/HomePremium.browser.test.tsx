/*
 * Renders the whole home screen in a browser over a faked network and checks what a person sees
 * and which props get called. `beforeEach` signs in a new person, empties storage and cache and
 * fills `answers`; a test then replaces single answers and calls `openHome`, which supplies a full
 * set of props. The network handler looks into `answers` at each request, so a change in the
 * middle of a test counts from the next request on.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import type { PracticeProgress } from "../api/schemas/progress";
import { normalizeUsageCounters } from "../api/trainers/usage";
import { invalidateCache, notifyPracticeSaved } from "../core/api/cache";
import { fakeNetwork, type Outcome } from "../core/api/testing";
import { moscowDayKey } from "../core/app-day";
import { signIn, slowAnswer } from "../core/util/testing";
import { markNetworkOk } from "../practice/loading/network-state";
import "../ui/base.css";
import "../ui/tokens.css";
import { ToastHost } from "../ui/toast/ToastHost";
import { HomePremium } from "./HomePremium";
import type { HomePremiumProps } from "./home-props";
import { progressWith } from "./sample-progress";
import { addDaysToDayKey } from "./weekly/model";

type Answer = Outcome | Promise<Outcome>;

/** What the server says, by a part of the path; "nothing of that kind" for the rest. */
let answers: Record<string, () => Answer> = {};
/**
 * Goes up before each test and is never set back, so that nothing kept under one person's name
 * reaches the next test.
 */
let people = 0;
let token = "";

/**
 * Gives back a function because the body of a `Response` can be read only once: each request needs
 * a new one.
 */
const json = (answer: unknown) => () => Response.json(answer);

const today = moscowDayKey();
/**
 * Days since Monday, from 0 to 6. `getUTCDay` has Sunday as 0, so a Wednesday gives (3 + 6) % 7 =
 * 2 and a Sunday (0 + 6) % 7 = 6. Reading the key as midnight UTC keeps the browser's time zone
 * from moving it to another day.
 */
const weekday = (new Date(`${today}T00:00:00Z`).getUTCDay() + 6) % 7;
/**
 * `practiced` counts weekdays from Monday as 0, just as `weekday` does, so `[weekday]` means
 * "practised today". Monday is found by going back `weekday` days: 3 on a Thursday, none on a
 * Monday.
 */
const thisWeek = (practiced: number[], streak = 0): PracticeProgress =>
  progressWith({
    monday: addDaysToDayKey(today, -weekday),
    practiced,
    streak: { current: streak, longest: streak },
  });

beforeEach(() => {
  people += 1;
  token = signIn(`home ${people}`);
  localStorage.clear();
  invalidateCache();
  markNetworkOk();
  answers = {
    "/home/layout": json({ items: [{ key: "start_now", config: {} }] }),
    "/me/progress": json(thisWeek([])),
    "/me/first-minute": json({ eligible: false }),
    "/speech/sessions": json({ items: [] }),
    "/me/quotas": json({ counters: {} }),
    "/stories": json({ stories: [] }),
    "/courses": json({ items: [] }),
  };
  // The first key that is part of the URL wins, in the order in which keys were added. Replacing
  // the answer of a known key keeps its place in that order.
  fakeNetwork(({ url }) => {
    const path = Object.keys(answers).find((part) => url.includes(part)) ?? "";
    return answers[path]?.() ?? 404;
  });
});

/**
 * Somebody signed in who hasn't practised yet, on the classic layout. The mocks are made anew with
 * each call, so their counts start at zero. `change` is spread last and wins even with
 * `undefined`, which is how a test takes a default list away.
 */
function homeProps(change: Partial<HomePremiumProps> = {}) {
  return {
    accessToken: token,
    tabActive: true,
    refreshNonce: 0,
    firstName: "Анна",
    goalChosen: false,
    practice: null,
    loading: false,
    introMode: false,
    introLead: false,
    initialQuotas: null,
    recentSessions: [],
    recentRounds: [],
    trainerRoundsCount: 0,
    coachSessionsCount: 0,
    homeV3: false,
    firstMinuteAi: true,
    showXp: false,
    retellEnabled: false,
    eruditionEnabled: false,
    impromptuAiEnabled: true,
    autoOpenLeadStories: false,
    pauseFeedbackPrompt: true,
    pausePracticeRefresh: false,
    supportChat: null,
    onTrainer: vi.fn(),
    onSituation: vi.fn(),
    onSpeech: vi.fn(),
    onTongueDeck: vi.fn(),
    onSpeechDiagnosis: vi.fn(),
    onFirstMinute: vi.fn(),
    onOpenRetell: vi.fn(),
    onOpenVoiceWarmup: vi.fn(),
    onOpenErudition: vi.fn(),
    onOpenPracticeHub: vi.fn(),
    onOpenCourse: vi.fn(),
    onContinueSecondAttempt: vi.fn(),
    onRepeatLast: vi.fn(),
    onContinueHref: vi.fn(),
    onSupport: vi.fn(),
    onOpenSupport: vi.fn(),
    onRefreshPractice: vi.fn(async () => {}),
    onLeadStoriesFinished: vi.fn(),
    onFocusChange: vi.fn(),
    onRequizAnswers: vi.fn(),
    onRegisterBackHandler: vi.fn(),
    onOverlayActiveChange: vi.fn(),
    ...change,
  } satisfies HomePremiumProps;
}

async function openHome(change?: Partial<HomePremiumProps>) {
  const props = homeProps(change);
  const screen = await render(<HomePremium {...props} />);
  // A locator searches anew each time it is used, so it may be made before the card is on screen.
  const card = screen.getByRole("region", { name: "Сегодня" });
  return {
    ...screen,
    props,
    card,
    // Builds on the props home was opened with, not on the change before: whatever a later change
    // doesn't name returns to its first value.
    change: (next: Partial<HomePremiumProps>) =>
      screen.rerender(<HomePremium {...props} {...next} />),
    // The order of the tiles as it is at this moment, so a test that expects a new order has to
    // poll. Buttons without `data-trainer` drop out, because `flatMap` flattens the empty array
    // that replaces their null.
    tiles: () =>
      screen
        .getByRole("region", { name: "Тренажёры" })
        .getByRole("button")
        .elements()
        .flatMap((tile) => tile.getAttribute("data-trainer") ?? []),
  };
}

const spentImpromptu = normalizeUsageCounters({
  counters: {
    impromptu: { allowed: false, reason: "free_limit", remaining: 0, used: 3, limit: 3 },
  },
});

// The spent counter changes what is offered but not the way in: the button still ends in
// `onTrainer`.
test("with the day's analyses spent, somebody new begins without one", async () => {
  const { card, props } = await openHome({ initialQuotas: spentImpromptu });
  await expect.element(card.getByRole("heading")).toHaveTextContent("Экспромт без разбора");
  await card.getByRole("button", { name: "Начать без разбора" }).click();
  expect(props.onTrainer).toHaveBeenCalledOnce();
});

// Only the flag differs from the test above, so a spent limit must not show where there is no
// analysis to spend it on. `exact` matters, since the name would otherwise also match the longer
// label of the button without analysis.
test("where impromptu takes get no analysis, the same person takes a first step", async () => {
  const { card } = await openHome({ initialQuotas: spentImpromptu, impromptuAiEnabled: false });
  await expect.element(card.getByText("Первый шаг")).toBeVisible();
  await expect.element(card.getByRole("button", { name: "Начать", exact: true })).toBeVisible();
});

/** All that the card has ever said. */
function watchAdvice() {
  // A set, so a title that is drawn again counts once, while a wrong one that showed only briefly
  // stays in it. A check at the end alone would miss that.
  const said = new Set<string>();
  const look = () => {
    const title = document.querySelector("[data-today-kind] h2")?.textContent;
    if (title) said.add(title);
  };
  const observer = new MutationObserver(look);
  // `characterData` is there for titles whose text changes in place, with no node added or
  // removed. Start watching before `openHome`, or the first titles are missed, and call `stop` at
  // the end, because the observer sits on the body and outlives a rendered screen.
  observer.observe(document.body, { childList: true, subtree: true, characterData: true });
  return { said, stop: () => observer.disconnect() };
}

// Holds back one of the requests at a time while the others answer at once. The card may name no
// advice until the last one is there, since each of them could still change it.
test.each(["/home/layout", "/me/progress", "/me/first-minute", "/speech/sessions", "/me/quotas"])(
  "no wrong advice flashes up while %s is late",
  async (late) => {
    const { said, stop } = watchAdvice();
    answers["/me/progress"] = json(thisWeek([], 4));
    // Read after the week has been set: when progress is the late request, the answer given in the
    // end must be the week with the streak of 4.
    const answerNow = answers[late];
    const { answer, give } = slowAnswer<Outcome>();
    answers[late] = () => answer;

    const { card } = await openHome();
    // A fixed wait, because the test shows that nothing appears, and there is no event for that.
    await new Promise((done) => setTimeout(done, 700));
    expect([...said]).toEqual([]);

    give((await answerNow?.()) ?? 404);
    await expect.element(card.getByRole("heading")).toHaveTextContent("Дикция");
    expect([...said]).toEqual(["Дикция"]);
    stop();
  },
);

test("after today's practice home advises a trainer that wasn't practised today", async () => {
  answers["/me/progress"] = json(thisWeek([weekday], 1));
  const { said, stop } = watchAdvice();
  // `undefined` means that the sessions aren't known yet, unlike an empty list. The single title
  // in `said` at the end proves that the card kept silent during the 500 ms before they came.
  const { card, change } = await openHome({ recentSessions: undefined });
  await new Promise((done) => setTimeout(done, 500));
  // Today's practice is told in two ways, by a round completed just now and by a counter with one
  // use. The advice has to take both into account.
  await change({
    recentSessions: [],
    recentRounds: [
      {
        id: "1",
        topicId: "cuff-1",
        mode: "cuff",
        clientRoundId: "1",
        completedAt: new Date().toISOString(),
        speakElapsedSec: 60,
        topicTitle: null,
        selfRating: null,
        resultHits: null,
        resultTotal: null,
      },
    ],
    initialQuotas: normalizeUsageCounters({
      today,
      counters: { tongue: { allowed: true, used: 1, limit: null } },
    }),
  });
  await expect.element(card.getByRole("heading")).toHaveTextContent("Можно ещё: Выступление");
  expect([...said]).toEqual(["Можно ещё: Выступление"]);
  stop();
});

test("tiles stay where they are when other advice comes, until home is left", async () => {
  answers["/me/progress"] = json(thisWeek([], 4));
  const home = await openHome({ goalChosen: true, goalKey: "work", firstMinuteAi: false });
  await expect
    .poll(home.tiles)
    .toEqual(["situation", "tongue", "trainer", "diagnosis", "speech", "voice_warmup"]);
  const before = home.tiles();

  answers["/me/progress"] = json(thisWeek([weekday], 5));
  // The new week is fetched because of this call. The test then waits for the new heading before
  // it compares the tiles; without that wait the old order would pass simply because nothing had
  // changed yet.
  notifyPracticeSaved();
  await expect.element(home.card.getByRole("heading")).toHaveTextContent("Можно ещё: Дикция");
  expect(home.tiles()).toEqual(before);

  // Leaving and coming back lets the order follow the advice: `tongue` moves from second place to
  // first.
  await home.change({ tabActive: false });
  await home.change({ tabActive: true });
  expect(home.tiles()[0]).toBe("tongue");
});

test("a tip that was hidden gives way to another, and comes back when that is undone", async () => {
  answers["/me/progress"] = json(thisWeek([], 4));
  const { card, getByRole } = await openHome();
  // The button that undoes the hiding is in a toast, which home doesn't draw itself. `getByRole`
  // searches the whole page, so it finds the button although the host is rendered apart.
  await render(<ToastHost />);
  await card.getByRole("button", { name: "Не показывать этот совет" }).click();
  await expect.element(card.getByRole("heading")).toHaveTextContent("Экспромт");
  await getByRole("button", { name: "Отменить" }).click();
  await expect.element(card.getByRole("heading")).toHaveTextContent("Дикция");
});

test("a tile that is held can be pinned, and back closes its menu first", async () => {
  const home = await openHome();
  const speech = home.getByRole("button", { name: /^Выступление/ });
  // Imitates a long press by its two events, without waiting. They must bubble, because React
  // listens at the root of the tree and not at the tile.
  const hold = () => {
    for (const event of ["pointerdown", "contextmenu"]) {
      speech.element().dispatchEvent(new PointerEvent(event, { bubbles: true }));
    }
  };
  await expect.element(speech).toBeInTheDocument();

  hold();
  const menu = home.getByRole("dialog", { name: "Выступление" });
  await expect.element(menu).toBeVisible();
  // Waits until home has reported the overlay and only then takes the back handler registered
  // last, as an earlier one may date from before the menu opened. The handler returns true when it
  // has closed something; with nothing left open, null is registered in its place.
  await vi.waitFor(() => expect(home.props.onOverlayActiveChange).toHaveBeenCalledWith(true));
  const back = vi.mocked(home.props.onRegisterBackHandler).mock.lastCall?.[0];
  expect(back?.()).toBe(true);
  await expect.element(menu).not.toBeInTheDocument();
  await vi.waitFor(() => expect(home.props.onRegisterBackHandler).toHaveBeenLastCalledWith(null));

  hold();
  await menu.getByRole("button", { name: "Закрепить первым" }).click();
  await expect.poll(() => home.tiles()[0]).toBe("speech");
});

test("a week that didn't load can be asked for again, and the button stays where it is", async () => {
  answers["/me/progress"] = () => 500;
  const { card, getByRole } = await openHome();
  const notice = getByRole("alert").filter({ hasText: "Серия и неделя не загрузились" });
  await expect.element(notice).toBeVisible();
  const button = card.getByRole("button", { name: "Начать" }).element();
  // Equality is stricter than it looks: the notice must come after the button and not inside it,
  // which would add another bit to the result. So its coming and going can't push the button down.
  expect(button.compareDocumentPosition(notice.element())).toBe(Node.DOCUMENT_POSITION_FOLLOWING);

  answers["/me/progress"] = json(thisWeek([], 4));
  await notice.getByRole("button", { name: "Повторить" }).click();
  await expect.element(card).toHaveTextContent("серия 4 дня");
  await expect.element(notice).not.toBeInTheDocument();
});

test("the goal of a week is celebrated once", async () => {
  const animate = vi.spyOn(Element.prototype, "animate");
  // All seven days are practised, so the goal is reached on whatever weekday the test runs.
  answers["/me/progress"] = json(thisWeek([0, 1, 2, 3, 4, 5, 6], 7));
  const first = await openHome();
  await vi.waitFor(() => expect(animate).toHaveBeenCalled());
  await first.unmount();
  // Clears the calls of the first visit, so that the check at the end counts the second alone.
  // Person and storage stay the same between the two, and the text is awaited first, so that a
  // celebration would have had its chance.
  animate.mockClear();

  const { card } = await openHome();
  await expect.element(card).toHaveTextContent("цель недели выполнена");
  expect(animate).not.toHaveBeenCalled();
});

test("after a night in the background home begins a new day", async () => {
  const { card, props } = await openHome();
  await expect.element(card).toHaveTextContent("Цель: 3 дня в неделю");
  const comeBack = () => document.dispatchEvent(new Event("visibilitychange"));
  // Coming back on the same day must not refresh anything.
  comeBack();
  expect(props.onRefreshPractice).not.toHaveBeenCalled();

  // Only `Date` is faked, so timers, rendering and requests go on as usual. The real clock returns
  // right after the event, which means that the new day has to be noticed while the event is being
  // handled.
  vi.useFakeTimers({ toFake: ["Date"], now: Date.now() + 24 * 60 * 60 * 1000 });
  answers["/me/progress"] = json(thisWeek([], 4));
  comeBack();
  vi.useRealTimers();
  expect(props.onRefreshPractice).toHaveBeenCalledOnce();
  await expect.element(card).toHaveTextContent("серия 4 дня");
});

test("a practice that was done elsewhere may be followed by a question", async () => {
  answers["/me/feedback-prompt"] = json({ shouldAsk: true, reason: "due", dayAge: 3 });
  const home = await openHome({ pauseFeedbackPrompt: false });
  const question = home.getByRole("dialog", { name: "Как вам Sanvel?" });
  await home.change({ pauseFeedbackPrompt: false, tabActive: false });
  // Holds just the fields that `HomePremium` reads, hence the cast.
  const practice = {
    completedToday: true,
    progress: { streak: 1 },
  } as HomePremiumProps["practice"];
  // Also brings `tabActive` back to true, since it starts from the first props: the person returns
  // to home with a practice done.
  await home.change({ pauseFeedbackPrompt: false, practice });
  await expect.element(question).toBeVisible();
});

test("without a network home offers diction and what it remembers", async () => {
  const first = await openHome();
  await expect.element(first.card).toHaveTextContent("Цель: 3 дня в неделю");
  await first.unmount();
  // The visit before this has left something to remember. With the cache emptied, the second visit
  // has to ask the network again and fails.
  invalidateCache();

  // Replaces the whole table, so that no answer from the visit with a network is left.
  answers = { "": () => "offline" };
  const { card, getByRole, props } = await openHome({
    initialQuotas: normalizeUsageCounters({}),
  });
  await expect.element(card).toHaveTextContent("Нет сети — показываем сохранённое");
  await expect.element(card).toHaveTextContent("сохранено только что");
  await expect.element(getByRole("button", { name: /^Экспромт.*Нужен интернет/ })).toBeVisible();
  await card.getByRole("button", { name: "Начать" }).click();
  expect(props.onTongueDeck).toHaveBeenCalledOnce();
});

// A layout that fails must not hold the advice back, though one that is only late does, as the
// test with the late requests shows.
test("when the layout doesn't come, home still has its trainers and names one", async () => {
  answers["/home/layout"] = () => 500;
  answers["/me/progress"] = json(thisWeek([], 4));
  const { card, tiles } = await openHome();
  await expect.element(card.getByRole("heading")).toHaveTextContent("Дикция");
  expect(tiles()).toHaveLength(6);
});

test("newcomers get the guide, and nobody waits for stories that don't exist", async () => {
  const home = await openHome({ introMode: true, autoOpenLeadStories: true });
  // The name with its comma comes from the heading's `aria-label`; the visible text has no comma.
  await expect.element(home.getByRole("heading", { name: /^Анна, / })).toBeVisible();
  // The list of stories is empty, so none can open and be finished. The callback must come all the
  // same, and once, or whoever waits for it would be stuck.
  await vi.waitFor(() => expect(home.props.onLeadStoriesFinished).toHaveBeenCalledOnce());
});

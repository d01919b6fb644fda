/*
 * Runs a whole deck on a fake clock, a fake network and storage in memory. A test opens the deck
 * through `openDeck`, steers it with the deck's own functions, and moves time with `pass`. It then
 * compares the open card, the state and the keys sent to the counter. The server's answers are
 * looked up at each request, so a test can change them halfway.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { readDictionV6Config } from "../../../api/start/diction-v6-config";
import { fakeNetwork, type Outcome } from "../../../core/api/testing";
import { moscowDayKey } from "../../../core/app-day";
import { forgetServerTime, noteServerTime } from "../../../core/server-time";
import { memoryStorage, signIn, slowAnswer } from "../../../core/util/testing";
import { itemWith } from "../testing";
import { loadDeck, refreshDeckDay, watchDeckDay } from "./deck-day";
import { navigateDeck } from "./deck-navigation";
import { enterDeckMode, goBackInDeck, openList, retryCardOpen } from "./deck-places";
import { continueRound, moreCardsLabel, noteOutcome, repeatRound, roundNext } from "./deck-round";
import { changeDeck, roundStepOf } from "./deck-state";
import { createDeck, runDeck } from "./run-deck";

const DAY = "2026-03-09";
const items = ["a", "b", "c", "d"].map((id, index) => itemWith({ id, dictionOrder: index + 1 }));
/**
 * Gives a function, so that each request gets a Response of its own; a body can be read only once.
 */
const refusal = (status: number, error: string) => () => Response.json({ error }, { status });

/**
 * A new account for each deck keeps what is held under a token or its subject out of the next
 * test.
 */
let accounts = 0;
let stop = () => {};
beforeEach(() => {
  vi.useFakeTimers({ now: new Date(`${DAY}T12:00:00Z`) });
  vi.stubGlobal("localStorage", memoryStorage());
});
afterEach(() => {
  // The deck stops before the real timers return, while the clock it ran on is still there.
  stop();
  vi.useRealTimers();
});

/**
 * Even with 0 ms this lets promises that are ready settle, so answers arrive without the clock
 * moving.
 */
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

type Server = Record<"counters" | "consume", () => Outcome | Promise<Outcome>>;

/** A deck that a link has opened on card "a". Change `server` to change its answers. */
async function openDeck({ opened = [], ...answers }: Partial<Server> & { opened?: string[] }) {
  const server: Server = {
    // The day is worked out per request, so a refresh after the clock has moved answers with the
    // new day.
    counters: () => Response.json({ today: moscowDayKey(), openedTongueIds: opened }),
    consume: () => Response.json({ allowed: true }),
    ...answers,
  };
  const calls = fakeNetwork(({ url }) => {
    if (url.includes("/knowledge/items")) return Response.json({ items });
    if (url.endsWith("/quotas")) return server.counters();
    return url.endsWith("/consume") ? server.consume() : 404;
  });
  accounts += 1;
  const host = { accessToken: signIn(`member-${accounts}`), onFirstValue: vi.fn() };
  const v6Config = readDictionV6Config({});
  const looks = { hasRoundFrame: true, hasGameEntry: false, hasLibrary: false, v6Config };
  const deck = createDeck(() => host, looks, "a");
  // The deck runs before it loads, so that it can react when cards and counters arrive.
  stop = runDeck(deck);
  loadDeck(deck);
  await pass();
  return {
    deck,
    server,
    host,
    now: deck.state.get,
    shown: () => deck.state.get().openCard?.id,
    uses: () =>
      calls
        .filter(({ url }) => url.endsWith("/consume"))
        .map(({ body }) => (body as { idempotencyKey: string }).idempotencyKey),
  };
}

const OPENED_ALL = { opened: ["a", "b", "c", "d"] };

test("a step to a new card waits for the opening before it, and for the counter to settle", async () => {
  const first = slowAnswer<Outcome>();
  const { deck, server, shown, uses, host } = await openDeck({ consume: () => first.answer });
  navigateDeck(deck, 1);
  // The second step replaces the first one's timer, so two taps move one card. Checks come every
  // 401 ms: those at 401 and 802 find the opening unanswered, the one at 1203 finds the counter
  // still settling after the answer at 1000, and the one at 1604 opens "b".
  navigateDeck(deck, 1);
  await pass(1000);
  expect([shown(), uses()]).toEqual(["a", [`tongue:a:${DAY}`]]);

  server.consume = () => Response.json({ allowed: true });
  first.give(Response.json({ allowed: true }));
  await pass(399);
  expect(shown()).toBe("a");
  await pass(2000);
  expect([shown(), uses()]).toEqual(["b", [`tongue:a:${DAY}`, `tongue:b:${DAY}`]]);

  // "a" is in `openedToday` by now, so going back costs no use, and `onFirstValue` isn't told
  // again.
  navigateDeck(deck, -1);
  await pass(1000);
  expect([shown(), uses().length]).toEqual(["a", 2]);
  expect(host.onFirstValue.mock.calls).toEqual([["attempt"]]);
});

test("a card that was opened before the counters came is recorded when they do", async () => {
  const counters = slowAnswer<Outcome>();
  const { shown, uses } = await openDeck({ counters: () => counters.answer });
  // Without a day `showCard` leaves `openedPlace` null. That lets "a" open once more when the day
  // is known, and this second opening is the one recorded.
  expect([shown(), uses()]).toEqual(["a", []]);
  counters.give(Response.json({ today: DAY }));
  await pass();
  expect([shown(), uses()]).toEqual(["a", [`tongue:a:${DAY}`]]);
});

test("an opening that failed closes the card, holds the others, and is retried as the same use", async () => {
  const { deck, server, now, shown, uses } = await openDeck({ consume: refusal(400, "BROKEN") });
  // This error maps to no gate, so the opening becomes `pendingOpen`, and the step to "b" is held
  // instead of deferred.
  navigateDeck(deck, 1);
  await pass(2000);
  expect([shown(), now().cursor, now().pendingOpen?.card.id]).toEqual([undefined, 0, "a"]);

  server.consume = () => Response.json({ allowed: true });
  retryCardOpen(deck);
  // The first retry has set `chargingId`, so this one returns at once. One failed attempt and one
  // retry make two requests, with the same key.
  retryCardOpen(deck);
  await pass();
  expect([shown(), now().pendingOpen]).toEqual(["a", null]);
  expect(uses()).toEqual([`tongue:a:${DAY}`, `tongue:a:${DAY}`]);
});

test("a new day drops the opening that waited, and counts cards anew", async () => {
  const { deck, server, now, uses } = await openDeck({ consume: refusal(400, "BROKEN") });
  // A refresh within the same day must keep the waiting opening.
  await refreshDeckDay(deck);
  expect(now().pendingOpen).not.toBeNull();

  server.consume = () => Response.json({ allowed: true });
  // The app day changes at five in Moscow, 02:00 UTC. Just after it `openDeckCard` refreshes the
  // day instead of sending the old key, and "a" is then recorded under the new one.
  vi.setSystemTime(new Date("2026-03-10T02:00:00.050Z"));
  retryCardOpen(deck);
  await pass(1000);
  expect(now().pendingOpen).toBeNull();
  expect(uses()).toEqual([`tongue:a:${DAY}`, "tongue:a:2026-03-10"]);
});

function stubPage() {
  vi.stubGlobal("window", new EventTarget());
  vi.stubGlobal("document", new EventTarget());
  // The stub never calls its callback, so no animation frame runs in these tests.
  vi.stubGlobal("requestAnimationFrame", vi.fn());
  vi.stubGlobal("cancelAnimationFrame", vi.fn());
}

test("a deck that stays open past five in the morning takes the new day by itself", async () => {
  vi.setSystemTime(new Date("2026-03-10T01:59:00Z"));
  stubPage();
  const { deck, now } = await openDeck({});
  onTestFinished(watchDeckDay(deck));
  // The change of day is 60 000 ms away and is taken 50 ms after it: at 60 049 the old day still
  // stands, with "a" as its one opened card.
  await pass(60_049);
  expect([now().todayKey, now().openedToday.size]).toEqual([DAY, 1]);
  await pass(1);
  expect([now().todayKey, now().openedToday.size]).toEqual(["2026-03-10", 0]);
  // One more day shows that the watch goes on after its first change.
  await pass(86_400_000);
  expect(now().todayKey).toBe("2026-03-11");
});

test("after a night in which the phone slept, the first answer brings the new day", async () => {
  stubPage();
  noteServerTime(Date.now());
  // The noted server time outlives a deck, so it is cleared for the tests that follow.
  onTestFinished(forgetServerTime);
  const { deck, now } = await openDeck({ opened: ["a"] });
  onTestFinished(watchDeckDay(deck));
  // The page's steady clock stood still.
  vi.setSystemTime(new Date("2026-03-10T06:00:00Z"));
  // Setting the clock fires no timers, so the new day has to come from this event or from the
  // server time noted after it.
  document.dispatchEvent(new Event("visibilitychange"));
  noteServerTime(Date.now());
  await pass();
  expect(now().todayKey).toBe("2026-03-10");
});

test.each([
  { opened: [], left: undefined },
  { opened: ["c"], left: "c" },
])(
  "a refused opening shows the gate over $left, and isn't tried again",
  async ({ opened, left }) => {
    const { now, shown, uses } = await openDeck({
      opened,
      consume: refusal(429, "QUOTA_HARD_CAP"),
    });
    await pass(5000);
    // `refuseOpening` goes back to the last card opened today, here "c", or closes the card if
    // there is none. One use after five seconds shows that "a" doesn't open by itself again.
    expect([shown(), now().gateKind, uses().length]).toEqual([left, "hard_cap", 1]);
  },
);

test("without the counters no new card opens, and no more are offered", async () => {
  const { deck, now, uses } = await openDeck({ counters: refusal(400, "BROKEN") });
  navigateDeck(deck, 1);
  await pass(2000);
  expect([now().cursor, uses(), moreCardsLabel(deck)]).toEqual([0, [], null]);
});

test("a round ends after three cards; the hard one is repeated with those after it", async () => {
  const { deck, now, shown, host } = await openDeck(OPENED_ALL);
  // Two calls step to "b" and "c", the third finishes the round, and the fourth does nothing
  // because the round no longer runs.
  for (const _ of [1, 2, 3, 4]) roundNext(deck);
  expect([shown(), now().roundStage]).toEqual(["c", "stamped"]);
  changeDeck(deck, { roundStage: "completed" });
  expect(host.onFirstValue.mock.calls).toEqual([["done"]]);

  // The round stands at cursor 2, so repeating from position 1 gives a length of 2 - 1 + 1 = 2:
  // "b" and "c". Only "d" is left after them, which makes the next round one card long.
  repeatRound(deck, 1);
  expect([shown(), roundStepOf(now())]).toEqual(["b", { step: 0, total: 2, last: false }]);
  roundNext(deck);
  expect(moreCardsLabel(deck)).toBe("Ещё 1 карточка");
  continueRound(deck);
  expect([shown(), roundStepOf(now())]).toEqual(["d", { step: 0, total: 1, last: true }]);
});

test("a repeat without a rating keeps the card's earlier rating", async () => {
  const { deck, now } = await openDeck(OPENED_ALL);
  noteOutcome(deck, "a", { source: "record", rating: "clean", stored: true });
  // The stored outcome wins over a new one without a rating.
  noteOutcome(deck, "a", { source: "read", rating: null, stored: false });
  expect(now().roundOutcomes.a?.rating).toBe("clean");
});

test("a card picked from a list opens, also in the order that the lever drew", async () => {
  const { deck, shown } = await openDeck(OPENED_ALL);
  changeDeck(deck, { roundOrder: ["d", "c", "b", "a"] });
  openList(deck, "opened");
  // The card is found by its id, so "b" opens whether it stands second in the dictionary's order
  // or third in the drawn one.
  enterDeckMode(deck, "tongue_twisters", "b");
  expect(shown()).toBe("b");
});

test("back undoes one thing at a time, and then leaves", async () => {
  const { deck, now } = await openDeck(OPENED_ALL);
  changeDeck(deck, { gateKind: "hard_cap", partStep: 1, listView: "opened" });
  // The keys are listed innermost first. Checking each for null before its turn proves that the
  // earlier steps back left it alone.
  for (const undone of ["gateKind", "partStep", "listView", "activeMode"] as const) {
    expect(now()[undone]).not.toBeNull();
    expect([goBackInDeck(deck), now()[undone]]).toEqual([true, null]);
  }
  expect(goBackInDeck(deck)).toBe(false);
});

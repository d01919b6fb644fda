import { quotasCacheKey } from "../../../api/keys";
import { getKnowledgeItems } from "../../../api/learn/knowledge";
import { getDictionSummary } from "../../../api/trainers/rounds";
import { getQuotas, type UsageCounters } from "../../../api/trainers/usage";
import { invalidateCache, peekCached } from "../../../core/api/cache";
import { moscowDayKey, msUntilDayBoundary } from "../../../core/app-day";
import { onServerTimeCorrected } from "../../../core/server-time";
import { type Settled, settleInSession } from "../../../core/session/hold-session";
import { tokenSubject } from "../../../core/token-subject";
import { onReturn } from "../../../core/util/on-return";
import { CARD_TYPE, readDictionDeck } from "../diction-card";
import { changeDeck, type Deck } from "./deck-state";
import { writeOpenedToday } from "./deck-storage";

/** Lets the server's day turn first. */
const PAST_BOUNDARY_MS = 50;

/** The counters in the cache, unless they are of another day. */
export function peekTodaysCounters(token: string): UsageCounters | null {
  const counters = peekCached<UsageCounters>(quotasCacheKey(token));
  return counters?.today === moscowDayKey() ? counters : null;
}

/** Asks for cards, counters and summary. Call the result, and their answers change nothing. */
export function loadDeck(deck: Deck): () => void {
  const { accessToken: token } = deck.host();
  let isAwaited = true;
  async function load<T>(ask: () => Promise<T>, take: (answer: Settled<T>) => void) {
    const answer = await settleInSession(token, ask);
    if (answer && isAwaited) take(answer);
  }

  const isLoading = deck.state.get().cards.length === 0;
  changeDeck(deck, { isLoading, cardsFailed: false, countersFailed: false });
  if (peekCached(quotasCacheKey(token)) && !peekTodaysCounters(token)) {
    invalidateCache(quotasCacheKey(token));
  }

  void load(
    () => getKnowledgeItems(token, { type: CARD_TYPE }),
    (answer) =>
      changeDeck(deck, {
        isLoading: false,
        ...(answer.stage === "ready"
          ? { cards: readDictionDeck(answer.data) }
          : { cardsFailed: true }),
      }),
  );
  void load(
    () => getQuotas(token),
    (answer) => takeCounters(deck, answer),
  );
  void load(
    () => getDictionSummary(token),
    (answer) => answer.stage === "ready" && changeDeck(deck, { summary: answer.data }),
  );
  return () => {
    isAwaited = false;
  };
}

function takeCounters(deck: Deck, answer: Settled<UsageCounters>) {
  if (answer.stage === "ready") applyUsageCounters(deck, answer.data);
  else changeDeck(deck, { countersFailed: true });
}

function applyUsageCounters(deck: Deck, { today, openedTongueIds }: UsageCounters) {
  const { todayKey } = deck.state.get();
  const openedToday = new Set(openedTongueIds);
  const isNewDay = todayKey !== "" && todayKey !== today;
  deck.notes.loadedDay = moscowDayKey();
  writeOpenedToday(tokenSubject(deck.host().accessToken), openedToday, today);
  changeDeck(deck, {
    openedToday,
    todayKey: today,
    countersFailed: false,
    ...(isNewDay && { pendingOpen: null, gateKind: null }),
  });
}

export const isDayOver = ({ notes }: Deck) => notes.loadedDay !== moscowDayKey();

/** Loads the counters anew once the app day has changed. */
export async function refreshDeckDay(deck: Deck): Promise<void> {
  if (deck.state.get().isRefreshing || !isDayOver(deck)) return;
  const { accessToken: token } = deck.host();
  changeDeck(deck, { isRefreshing: true });
  invalidateCache(quotasCacheKey(token));
  const answer = await settleInSession(token, () => getQuotas(token));
  // The account has left, and its deck must not ask again.
  if (!answer) return;
  takeCounters(deck, answer);
  changeDeck(deck, { isRefreshing: false });
}

/** A sleeping phone runs no timers, so coming back to the page looks at the day too. */
export function watchDeckDay(deck: Deck): () => void {
  const refresh = () => void refreshDeckDay(deck);
  let timer: ReturnType<typeof setTimeout>;
  function awaitBoundary() {
    const waitMs = msUntilDayBoundary(new Date(Date.now() - PAST_BOUNDARY_MS));
    timer = setTimeout(() => {
      refresh();
      awaitBoundary();
    }, waitMs);
  }

  awaitBoundary();
  window.addEventListener("focus", refresh);
  const forgetPage = onReturn(refresh);
  // After a sleep the page learns the day only from the next answer.
  const forgetClock = onServerTimeCorrected(refresh);
  return () => {
    clearTimeout(timer);
    window.removeEventListener("focus", refresh);
    forgetPage();
    forgetClock();
  };
}

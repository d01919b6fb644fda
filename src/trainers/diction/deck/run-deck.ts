/*
 * Builds a deck's store from cached cards, today's counters and stored choices, then runs what has
 * to follow when that store changes. createDeck sets up the state together with mutable notes,
 * which hold what the effects must remember between changes without being part of the state.
 * runDeck subscribes to the store and passes each change through follow, which ends by trying to
 * open the card on show. Opening may be held back by loading or a pending open, and a later change
 * tries again. The function that runDeck returns must be called to end the subscriptions and the
 * retry timer.
 */
import { peekKnowledgeItems } from "../../../api/learn/knowledge";
import { moscowDayKey } from "../../../core/app-day";
import { createStore } from "../../../core/store";
import { tokenSubject } from "../../../core/token-subject";
import { readTrainerLevelRecord, subscribeTrainerLevels } from "../../levels/store";
import { CARD_TYPE, type DictionCard, readDictionDeck } from "../diction-card";
import { type EntryMode, normalizeDictionMode } from "../diction-modes";
import { peekTodaysCounters } from "./deck-day";
import { dropDeferredStep } from "./deck-navigation";
import { isRecordingOpening, OPENING_RETRY_MS, openDeckCard } from "./deck-opening";
import { enterDeckMode } from "./deck-places";
import { reportCardSkip } from "./deck-round";
import {
  changeDeck,
  type Deck,
  type DeckFields,
  type DeckHost,
  type DeckLooks,
  type DeckState,
  modeMemoryOf,
  placeOf,
  settleDeck,
} from "./deck-state";
import { readDeckCursor, readEntryMode, readOpenedToday } from "./deck-storage";

/** Begins with what the cache still holds, so that a deck of a moment ago shows at once. */
export function createDeck(host: () => DeckHost, looks: DeckLooks, initialItemId?: string): Deck {
  const { accessToken: token } = host();
  // A cache with nothing in it and a cached empty list both give an empty deck here, and both
  // start with isLoading true.
  const cards = readDictionDeck(peekKnowledgeItems(token, { type: CARD_TYPE }) ?? []);
  const counters = peekTodaysCounters(token);
  const fields: DeckFields = {
    cards,
    isLoading: cards.length === 0,
    cardsFailed: false,
    countersFailed: false,
    isRefreshing: false,
    todayKey: counters?.today ?? "",
    openedToday: new Set(
      counters && [
        ...readOpenedToday(tokenSubject(token), counters.today),
        ...counters.openedTongueIds,
      ],
    ),
    summary: null,
    levelRecord: levelRecordOf(token, looks),

    surface: "practice",
    entryMode: readEntryMode() ?? modeOfLastCard(cards),
    activeMode: null,
    roundOrder: null,
    cursor: 0,
    openCardId: null,
    listView: null,
    listToReturn: null,
    isExampleOpen: false,
    format: "whole",
    partStep: null,
    isHelpOpen: false,
    tempoOverrides: {},

    chargingId: null,
    pendingOpen: null,
    gateKind: null,

    roundStart: 0,
    roundLength: undefined,
    roundRatings: {},
    roundOutcomes: {},
    takeStage: "card",
    roundStage: "running",
  };
  return {
    state: createStore(settleDeck(fields, looks)),
    looks,
    host,
    notes: {
      loadedDay: moscowDayKey(),
      awaitedCardId: initialItemId,
      openedPlace: null,
      modes: {},
      skipped: new Set(),
      exemptId: null,
      hasToldOpening: false,
    },
  };
}

/**
 * Without the game entry the record isn't read at all, and the state holds null.
 */
const levelRecordOf = (token: string, { hasGameEntry }: DeckLooks) =>
  hasGameEntry ? readTrainerLevelRecord(token, "tongue") : null;

/**
 * A stored id whose card isn't among these cards gives "tongue_twisters", since
 * normalizeDictionMode gets undefined. Only a missing id gives "all".
 */
function modeOfLastCard(cards: readonly DictionCard[]): EntryMode {
  const cardId = readDeckCursor();
  return cardId ? normalizeDictionMode(cards.find(({ id }) => id === cardId)?.mode) : "all";
}

/** Does what follows from the deck's changes by itself, until the result is called. */
export function runDeck(deck: Deck): () => void {
  let seen = deck.state.get();
  let openingTimer: ReturnType<typeof setTimeout> | undefined;
  let hasToldDone = false;

  function follow() {
    const [before, state] = [seen, deck.state.get()];
    // Moved on before the effects below. If one of them changes the deck and brings follow in
    // again, that run compares with this state and doesn't repeat the same difference.
    seen = state;
    const differs = (...names: (keyof DeckState)[]) =>
      names.some((name) => before[name] !== state[name]);

    // Gets the earlier state, because the present one already shows another card or none.
    if (before.openCard?.id !== state.openCard?.id) reportCardSkip(deck, before);
    if (differs("activeMode", "listView", "roundStage", "cursor")) dropDeferredStep(deck);
    if (state.activeMode) {
      const { activeMode, format, isHelpOpen } = state;
      deck.notes.modes[activeMode] = { ...modeMemoryOf(deck, activeMode), format, isHelpOpen };
    }
    // The flag lives as long as this run of the deck, so "done" is told at most once, however many
    // rounds are completed.
    if (state.roundStage === "completed" && state.isRoundMode && !hasToldDone) {
      hasToldDone = true;
      deck.host().onFirstValue?.("done");
    }
    enterAwaitedCard(deck);
    // Comes after the awaited card, whose entering may change the mode and cursor; the state is
    // read afresh inside.
    openCurrentCard();
  }

  // Clears the timer first, so that at most one retry is waiting. The retry calls this same
  // function and checks everything again, as the deck may have moved meanwhile.
  function openCurrentCard() {
    clearTimeout(openingTimer);
    const state = deck.state.get();
    const { currentCard, openCard, todayKey, openedToday } = state;
    const isHeld =
      state.isLoading || state.isRefreshing || state.countersFailed || state.pendingOpen !== null;
    if (!state.isDeckShown || !currentCard || isHeld) return;
    // With a known day, a place that is already noted as opened isn't opened again. While todayKey
    // is empty, any open card is enough to stop here.
    if (todayKey ? deck.notes.openedPlace === placeOf(state) : openCard) return;

    if (!openedToday.has(currentCard.id) && isRecordingOpening(deck)) {
      openingTimer = setTimeout(openCurrentCard, OPENING_RETRY_MS);
    } else openDeckCard(deck, state.cursor);
  }

  const stopFollowing = deck.state.subscribe(follow);
  const stopLevels = subscribeTrainerLevels(() =>
    changeDeck(deck, { levelRecord: levelRecordOf(deck.host().accessToken, deck.looks) }),
  );
  // Nothing differs on this first call, but an awaited card or the current one can be entered from
  // cached data without waiting for a change.
  follow();
  // Unsubscribes first, so that changes made by the last two calls don't come back into follow.
  // The final report takes the present state, as no later change will hand over this card.
  return () => {
    stopFollowing();
    stopLevels();
    clearTimeout(openingTimer);
    dropDeferredStep(deck);
    reportCardSkip(deck, deck.state.get());
  };
}

function enterAwaitedCard(deck: Deck) {
  const { cards, isLoading, activeMode } = deck.state.get();
  const card = !isLoading && !activeMode && cards.find(({ id }) => id === deck.notes.awaitedCardId);
  if (!card) return;
  // Forgotten before the mode is entered, so the change that follows can't enter it a second time.
  // An id that isn't found stays awaited for cards that load later.
  deck.notes.awaitedCardId = undefined;
  enterDeckMode(deck, card.mode, card.id);
}

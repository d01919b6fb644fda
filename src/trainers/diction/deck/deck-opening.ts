import { tongueOpenIdempotencyKey } from "../../../api/schemas/diction";
import { consumeQuota, isUsageConsumeBusy } from "../../../api/trainers/usage";
import { hapticNotify } from "../../../core/bridge/haptics";
import { settleInSession } from "../../../core/session/hold-session";
import { tokenSubject } from "../../../core/token-subject";
import { rememberEntryDraw } from "../../framework/entry/draw-memory";
import { type GateKind, gateKindFromError } from "../../framework/quota";
import type { DictionCard } from "../diction-card";
import { dictionReelModel, LIBRARY_REEL_KEY } from "../entry/reel-model";
import { isDayOver, refreshDeckDay } from "./deck-day";
import { changeDeck, type Deck, type DeckFields, modeMemoryOf, placeOf } from "./deck-state";
import { writeDeckCursor, writeOpenedToday } from "./deck-storage";

/*
 * The first opening of a card on a day is one use of the server's counter. The card shows at once,
 * and closes again if the server doesn't take it. One opening is recorded at a time.
 */

/** Just past the time that the counter needs to settle after a use. */
export const OPENING_RETRY_MS = 401;

export const isRecordingOpening = (deck: Deck) =>
  deck.state.get().chargingId !== null || isUsageConsumeBusy(deck.host().accessToken, "tongue");

export function openDeckCard(deck: Deck, index: number, { isRetry = false } = {}): void {
  const { visibleDeck, openedToday, todayKey, pendingOpen, countersFailed, chargingId } =
    deck.state.get();
  const card = visibleDeck[index];
  if (!card) return;
  if (isDayOver(deck)) {
    void refreshDeckDay(deck);
    return;
  }
  if (openedToday.has(card.id) || chargingId === card.id) {
    showCard(deck, index, { gateKind: null });
    return;
  }

  const retried = isRetry && pendingOpen?.card.id === card.id ? pendingOpen : null;
  if (countersFailed || (pendingOpen && !retried) || isRecordingOpening(deck)) return;
  // A retry is the same use, so it carries the day of the first attempt.
  const day = retried?.day ?? todayKey;
  showCard(deck, index, { gateKind: null, chargingId: day ? card.id : null });
  if (day) void recordOpening(deck, card, day);
}

/** Turns the card face up, whatever the counter says. */
export function showCard(deck: Deck, index: number, change: Partial<DeckFields>): void {
  const state = deck.state.get();
  const card = state.visibleDeck[index];
  if (!card) return;
  // Without a day it has to open once more, to be recorded when the counters come.
  deck.notes.openedPlace = state.todayKey
    ? placeOf({ ...state, cursor: index, currentCard: card })
    : null;
  rememberDeckCursor(deck, card);
  changeDeck(deck, { ...change, cursor: index, openCardId: card.id });
}

function rememberDeckCursor(deck: Deck, { id, mode }: DictionCard) {
  writeDeckCursor(id);
  deck.notes.modes[mode] = { ...modeMemoryOf(deck, mode), cardId: id };
  const values =
    deck.looks.hasLibrary && dictionReelModel(deck.state.get().cards).valuesOf(mode, id);
  if (values) rememberEntryDraw(LIBRARY_REEL_KEY, values);
}

async function recordOpening(deck: Deck, card: DictionCard, day: string) {
  const { accessToken: token } = deck.host();
  const answer = await settleInSession(token, () =>
    consumeQuota(token, "tongue", tongueOpenIdempotencyKey(card.id, day)),
  );

  const { todayKey, openCardId } = deck.state.get();
  if (answer?.stage === "ready") confirmOpening(deck, card, day);
  else if (answer && day === todayKey) {
    const gateKind = gateKindFromError(answer.error);
    if (gateKind) refuseOpening(deck, gateKind);
    else {
      const stillOpen = openCardId === card.id ? null : openCardId;
      changeDeck(deck, { pendingOpen: { card, day }, openCardId: stillOpen });
    }
  }
  changeDeck(deck, { chargingId: null });
}

function confirmOpening(deck: Deck, card: DictionCard, day: string) {
  const { accessToken, onFirstValue } = deck.host();
  const { todayKey, openedToday, isRoundMode } = deck.state.get();
  if (day === todayKey) {
    const opened = new Set(openedToday).add(card.id);
    writeOpenedToday(tokenSubject(accessToken), opened, day);
    changeDeck(deck, { openedToday: opened, pendingOpen: null });
  }
  if (deck.notes.hasToldOpening) return;
  deck.notes.hasToldOpening = true;
  onFirstValue?.(isRoundMode ? "attempt" : undefined);
}

/** The deck goes back to the last card that is today's already. */
function refuseOpening(deck: Deck, gateKind: GateKind) {
  const { visibleDeck, openedToday } = deck.state.get();
  const lastOpened = visibleDeck.findLastIndex(({ id }) => openedToday.has(id));
  hapticNotify("error");
  if (lastOpened >= 0) showCard(deck, lastOpened, { gateKind, pendingOpen: null });
  else changeDeck(deck, { gateKind, pendingOpen: null, openCardId: null });
}

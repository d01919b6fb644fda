import { deckStartIndex } from "../diction-card";
import type { EntryMode } from "../diction-modes";
import { openDeckCard } from "./deck-opening";
import { beginRound } from "./deck-round";
import { changeDeck, type Deck, type DeckList, modeMemoryOf, visibleDeckOf } from "./deck-state";
import { readDeckCursor } from "./deck-storage";

/* The ways between the mode choice, a running mode and the saved lists. */

/** Where the person stopped in this mode, or in any. */
export const lastCardIdOf = (deck: Deck, mode: EntryMode) =>
  modeMemoryOf(deck, mode).cardId ?? readDeckCursor();

/** The order that the lever drew holds for as long as its mode runs. */
export function enterDeckMode(deck: Deck, mode: EntryMode, cardId = lastCardIdOf(deck, mode)) {
  const { cards, activeMode, roundOrder } = deck.state.get();
  const order = mode === activeMode ? roundOrder : null;
  beginMode(deck, mode, order, deckStartIndex(visibleDeckOf(cards, mode, order), cardId));
}

export function beginMode(
  deck: Deck,
  mode: EntryMode,
  roundOrder: readonly string[] | null,
  index = 0,
): void {
  const { format, isHelpOpen } = modeMemoryOf(deck, mode);
  deck.notes.openedPlace = null;
  changeDeck(deck, {
    ...beginRound(deck, index),
    activeMode: mode,
    roundOrder,
    format,
    isHelpOpen,
    listView: null,
    openCardId: null,
    gateKind: null,
  });
}

export function retryCardOpen(deck: Deck): void {
  const { pendingOpen, activeMode, cards, chargingId } = deck.state.get();
  const card = cards.find(({ id }) => id === pendingOpen?.card.id);
  if (!card || chargingId) return;
  enterDeckMode(deck, activeMode === "all" ? "all" : card.mode, card.id);
  openDeckCard(deck, deck.state.get().cursor, { isRetry: true });
}

export const leaveMode = (deck: Deck) =>
  changeDeck(deck, { activeMode: null, openCardId: null, gateKind: null });

export const openList = (deck: Deck, list: DeckList) =>
  changeDeck(deck, { listView: list, listToReturn: list });

/** Undoes the innermost thing that is open in a round. False: back leaves the trainer. */
export function goBackInDeck(deck: Deck): boolean {
  const { isRoundMode, gateKind, partStep, isExampleOpen, listView, activeMode } = deck.state.get();
  if (!isRoundMode) return false;
  if (gateKind) changeDeck(deck, { gateKind: null });
  else if (partStep !== null) changeDeck(deck, { partStep: null });
  else if (isExampleOpen) changeDeck(deck, { isExampleOpen: false });
  else if (listView) changeDeck(deck, { listView: null });
  else if (activeMode) leaveMode(deck);
  else return false;
  return true;
}

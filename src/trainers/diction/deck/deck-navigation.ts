import { hapticSelection } from "../../../core/bridge/haptics";
import { isRecordingOpening, OPENING_RETRY_MS, openDeckCard } from "./deck-opening";
import type { Deck, DeckState } from "./deck-state";

export type Step = 1 | -1;

/** No new card opens until the person, or the server, has done something. */
const areNewCardsHeld = ({ pendingOpen, countersFailed, todayKey }: DeckState) =>
  pendingOpen !== null || countersFailed || todayKey === "";

/** "end": there is no such card. "busy": it opens once the opening before it is recorded. */
export function navigationOutcome(deck: Deck, step: Step): "page" | "busy" | "held" | "end" {
  const state = deck.state.get();
  const card = state.visibleDeck[state.cursor + step];
  if (!card) return "end";
  if (state.openedToday.has(card.id)) return "page";
  if (areNewCardsHeld(state)) return "held";
  return isRecordingOpening(deck) ? "busy" : "page";
}

/** Goes to a neighbour, now or as soon as it may open. `onEnd` is told when there is none. */
export function navigateDeck(deck: Deck, step: Step, onEnd?: () => void): void {
  const outcome = navigationOutcome(deck, step);
  dropDeferredStep(deck);
  if (outcome === "busy") {
    deck.notes.deferredStep = setTimeout(() => navigateDeck(deck, step, onEnd), OPENING_RETRY_MS);
    return;
  }
  hapticSelection();
  if (outcome === "page") openDeckCard(deck, deck.state.get().cursor + step);
  if (outcome === "end") onEnd?.();
}

export const dropDeferredStep = ({ notes }: Deck) => clearTimeout(notes.deferredStep);

/** Like `navigateDeck`, but forwards a closed card is opened first. */
export function leafDeck(deck: Deck, step: Step): void {
  const { openCard, cursor } = deck.state.get();
  if (step > 0 && !openCard) openDeckCard(deck, cursor);
  else navigateDeck(deck, step);
}

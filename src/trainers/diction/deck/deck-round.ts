import type { DictionAttemptReply, DictionRating } from "../../../api/schemas/diction";
import { hapticSelection } from "../../../core/bridge/haptics";
import { motionReduced } from "../../../core/device/motion";
import { track } from "../../../core/telemetry/queue";
import { type DictionCardOutcome, remainingCardsLabel, roundCounts } from "../diction-round";
import { navigateDeck, navigationOutcome } from "./deck-navigation";
import { showCard } from "./deck-opening";
import { changeDeck, type Deck, type DeckFields, type DeckState, roundStepOf } from "./deck-state";

/** Forgets the last round, and gives the change that begins one at this card. */
export function beginRound(deck: Deck, index: number, length?: number): Partial<DeckFields> {
  deck.notes.skipped.clear();
  deck.notes.exemptId = deck.state.get().openCard?.id ?? null;
  return {
    cursor: index,
    roundStart: index,
    roundLength: length,
    roundRatings: {},
    roundOutcomes: {},
    roundStage: "running",
    partStep: null,
  };
}

export const roundCardsOf = ({ isRoundMode, visibleDeck, roundStart, cursor }: DeckState) =>
  isRoundMode ? visibleDeck.slice(roundStart, cursor + 1) : [];

export const roundOutcomesOf = (state: DeckState) =>
  roundCardsOf(state).map(({ id }) => state.roundOutcomes[id]);

export function noteAttempt(
  deck: Deck,
  cardId: string,
  { summary }: DictionAttemptReply,
  rating: DictionRating,
): void {
  const roundRatings = { ...deck.state.get().roundRatings, [cardId]: rating };
  changeDeck(deck, { summary, roundRatings });
}

/** Null makes the card untouched again. A new try without a rating leaves a stored one alone. */
export function noteOutcome(deck: Deck, cardId: string, outcome: DictionCardOutcome | null): void {
  const { roundOutcomes } = deck.state.get();
  if (outcome && !outcome.rating && roundOutcomes[cardId]?.stored) return;
  if (outcome?.rating) deck.notes.skipped.delete(cardId);
  changeDeck(deck, { roundOutcomes: { ...roundOutcomes, [cardId]: outcome ?? undefined } });
}

/** The card that was open in `state` is being left; without a rating it counts as skipped. */
export function reportCardSkip({ notes }: Deck, state: DeckState): void {
  const { openCard, activeMode, v6Config, roundOutcomes, effectiveMode, takeStage } = state;
  if (!openCard || !activeMode || !v6Config) return;
  if (openCard.id === notes.exemptId) {
    notes.exemptId = null;
    return;
  }
  if (notes.skipped.has(openCard.id) || roundOutcomes[openCard.id]?.rating) return;
  notes.skipped.add(openCard.id);
  const isRecorded = takeStage === "recorded" || takeStage === "recording";
  const stage = takeStage === "rate" ? "rate" : isRecorded ? "recorded" : "card";
  track("diction_card_skip", { mode: effectiveMode, stage });
}

export function finishRound(deck: Deck): void {
  const state = deck.state.get();
  if (state.roundStage !== "running") return;
  if (state.v6Config) {
    reportCardSkip(deck, state);
    track("diction_round_done", {
      mode: state.effectiveMode,
      ...roundCounts(roundOutcomesOf(state)),
    });
  }
  changeDeck(deck, { roundStage: state.v6Config && !motionReduced() ? "stamped" : "completed" });
}

export function roundNext(deck: Deck): void {
  if (roundStepOf(deck.state.get()).last) {
    hapticSelection();
    finishRound(deck);
  } else navigateDeck(deck, 1, () => finishRound(deck));
}

/** Once more from the round's card at this position to its last one. */
export function repeatRound(deck: Deck, position: number): void {
  const { roundStart, cursor } = deck.state.get();
  const index = roundStart + position;
  if (index > cursor) return;
  showCard(deck, index, { ...beginRound(deck, index, cursor - index + 1), gateKind: null });
}

/** Null where no further card can follow. */
export function moreCardsLabel(deck: Deck): string | null {
  const { isRoundMode, cursor, visibleDeck } = deck.state.get();
  const canContinue = isRoundMode && navigationOutcome(deck, 1) !== "held";
  return canContinue ? remainingCardsLabel(cursor, visibleDeck.length) : null;
}

/** The next card opens by itself, as soon as it may. */
export function continueRound(deck: Deck): void {
  hapticSelection();
  if (moreCardsLabel(deck)) changeDeck(deck, beginRound(deck, deck.state.get().cursor + 1));
}

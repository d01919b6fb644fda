/*
 * Holds the state behind free browsing and derives the visible card from it. The token's subject
 * selects the stored memory, the deck is fetched, and the cards are then narrowed by mode and by
 * level before the remembered id finds the place in the list. The card itself is not kept in
 * state: the methods change the memory, the level or the part step, and the next render works out
 * the card again. An effect writes each new memory back to storage.
 */
import { useEffect, useState } from "react";
import { knowledgeItemsCacheKey } from "../../../api/keys";
import { getKnowledgeItems } from "../../../api/learn/knowledge";
import type { DictionMode } from "../../../api/schemas/diction";
import { invalidateCache } from "../../../core/api/cache";
import { hapticSelection } from "../../../core/bridge/haptics";
import { useAnswer } from "../../../core/session/use-answer";
import { tokenSubject } from "../../../core/token-subject";
import {
  CARD_TYPE,
  cardsOfMode,
  type DictionCard,
  deckStartIndex,
  readDictionDeck,
} from "../diction-card";
import { type DictionBrowseMemory, readDictionBrowse, writeDictionBrowse } from "./browse-memory";

export type Browse = ReturnType<typeof useBrowse>;

/**
 * Builds an updater for setMemory that works on the latest state. It moves to the card's own mode
 * and replaces only that mode's id; the places in other modes stay.
 */
const showing =
  ({ id, mode }: DictionCard) =>
  ({ cards }: DictionBrowseMemory) => ({ mode, cards: { ...cards, [mode]: id } });

/**
 * Null lets every card through. Once a number is chosen, cards without a level drop out too.
 */
const ofLevel = (cards: DictionCard[], level: number | null) =>
  cards.filter(({ dictionLevel }) => level === null || dictionLevel === level);

/** Leafing freely through the cards of a mode. Nothing is counted. */
export function useBrowse(accessToken: string, initialItemId?: string) {
  const subject = tokenSubject(accessToken);
  const [memory, setMemory] = useState(() => readDictionBrowse(subject));
  /** Null shows all levels. */
  const [level, setLevel] = useState<number | null>(null);
  /** Null while the card is read whole. */
  const [partStep, setPartStep] = useState<number | null>(null);
  const [answer, askAgain] = useAnswer(accessToken, "cards", async () =>
    readDictionDeck(await getKnowledgeItems(accessToken, { type: CARD_TYPE })),
  );

  // Empty until the answer is ready, which leaves card undefined; callers must check it before
  // drawing.
  const cards = answer.stage === "ready" ? answer.data : [];
  const linked = cards.find(({ id }) => id === initialItemId);
  // Runs when the linked card is first found, not on each render, so leafing away from it is not
  // undone.
  useEffect(() => linked && setMemory(showing(linked)), [linked]);
  useEffect(() => writeDictionBrowse(subject, memory), [subject, memory]);

  const { mode } = memory;
  const modeCards = cardsOfMode(cards, mode);
  const shownCards = ofLevel(modeCards, level);
  const index = deckStartIndex(shownCards, memory.cards[mode]);
  const card = shownCards[index];

  // Sets the card, level and part step together, so a new card starts as a whole. Without a card
  // the memory stays as it is.
  function show(next: DictionCard | undefined, atLevel: number | null) {
    if (next) setMemory(showing(next));
    setLevel(atLevel);
    setPartStep(null);
  }

  return {
    stage: answer.stage,
    reload() {
      // The cached list is dropped before asking again, under the same card type that the request
      // uses.
      invalidateCache(knowledgeItemsCacheKey(accessToken, CARD_TYPE));
      askAgain();
    },
    cards,
    mode,
    modeCards,
    chooseMode(next: DictionMode) {
      // The ids of all modes are kept, so coming back to a mode finds its last card. The level is
      // cleared because it belonged to the former mode's cards.
      setMemory({ ...memory, mode: next });
      show(undefined, null);
    },
    level,
    levels: [...new Set(modeCards.flatMap(({ dictionLevel }) => dictionLevel ?? []))].sort(),
    chooseLevel(next: number | null) {
      // The current card stays if it fits the new level; otherwise the first fitting one is shown.
      // From a level 2 card, choosing 3 goes to the first level 3 card, while choosing null stays
      // put.
      const left = ofLevel(modeCards, next);
      show(card && left.includes(card) ? card : left[0], next);
    },
    card,
    index,
    count: shownCards.length,
    move(step: 1 | -1) {
      // There is no wrapping round: at index 0 a step of -1 reads index -1, which is undefined,
      // and the call ends without a haptic.
      const next = shownCards[index + step];
      if (!next) return;
      hapticSelection();
      show(next, level);
    },
    // The level is cleared because a picked card may lie outside the chosen one.
    pick: (picked: DictionCard) => show(picked, null),
    partStep,
    setPartStep,
  };
}

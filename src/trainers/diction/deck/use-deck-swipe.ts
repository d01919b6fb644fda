/*
 * Turns pointer drags and arrow keys into steps through the deck. During a drag the offset lives
 * in a ref and is written straight to the card's style; React state is used only for the exit
 * flight. A swipe that would turn the page on an open card sets exit, and a timer then opens the
 * next card, while other steps go to leafDeck at once. The caller has to attach the returned ref
 * and handlers to the card.
 */
import { type PointerEvent, useEffect, useRef, useState } from "react";
import { hapticImpact } from "../../../core/bridge/haptics";
import { motionReduced } from "../../../core/device/motion";
import { useStore } from "../../../core/store";
import { capturePointer, isTextSelected, stepOfKey, swipeStep } from "../card/swipe";
import { leafDeck, navigationOutcome, type Step } from "./deck-navigation";
import { openDeckCard } from "./deck-opening";
import type { Deck } from "./deck-state";

const DECK_EXIT_MS = 280;
const ROUND_EXIT_MS = 400;
/** More than this up or down is a scroll. */
const DRIFT_PX = 18;
const PX_PER_DEGREE = 28;

/**
 * An offset of 56 px tilts the card by 2 degrees. Zero gives an empty string, which removes the
 * inline transform instead of setting one.
 */
const dragTransform = (offset: number) =>
  offset === 0 ? "" : `translate3d(${offset}px, 0, 0) rotate(${offset / PX_PER_DEGREE}deg)`;

interface Drag {
  x: number;
  y: number;
  offset: number;
  hasCrossed: boolean;
  frame?: number;
}

/** Leafs by finger and by arrow key. The card follows the finger through its style: nothing renders. */
export function useDeckSwipe(deck: Deck) {
  const { currentCard, isRoundMode } = useStore(deck.state);
  const card = useRef<HTMLElement>(null);
  const drag = useRef<Drag>(null);
  const [exit, setExit] = useState<{ cardId?: string; step: Step } | null>(null);
  // An exit counts only for the card it began with. If another card becomes current before the
  // timer fires, leaving turns null and the effect below cancels the flight.
  const leaving = exit && exit.cardId === currentCard?.id ? exit.step : null;
  const exitMs = isRoundMode ? ROUND_EXIT_MS : DECK_EXIT_MS;

  useEffect(() => {
    if (!leaving) return undefined;
    const timer = setTimeout(() => {
      // The cursor is read when the timer fires, not when the swipe ended.
      openDeckCard(deck, deck.state.get().cursor + leaving);
      setExit(null);
    }, exitMs);
    return () => {
      clearTimeout(timer);
      setExit(null);
    };
  }, [deck, leaving, exitMs]);

  useEffect(() => {
    function leafByKey(event: KeyboardEvent) {
      const step = stepOfKey(event);
      // Closes over leaving, which is why the effect depends on it: keys are ignored while a card
      // flies out.
      if (!step || leaving || isHeldStill(deck) || isMeantElsewhere(event.target)) return;
      event.preventDefault();
      leafDeck(deck, step);
    }
    window.addEventListener("keydown", leafByKey);
    return () => window.removeEventListener("keydown", leafByKey);
  }, [deck, leaving]);

  function place(offset: number) {
    card.current?.toggleAttribute("data-dragging", offset !== 0);
    card.current?.style.setProperty("transform", dragTransform(offset));
  }

  function endDrag() {
    // A frame left waiting would move the card back to its old offset after place(0). Cancelling
    // 0, when none waits, does nothing.
    cancelAnimationFrame(drag.current?.frame ?? 0);
    drag.current = null;
    place(0);
  }

  function onPointerDown(event: PointerEvent) {
    const isOnButton = event.target instanceof Element && event.target.closest("button");
    if (leaving || isHeldStill(deck) || isOnButton || event.button !== 0) return;
    drag.current = { x: event.clientX, y: event.clientY, offset: 0, hasCrossed: false };
    capturePointer(event);
  }

  function onPointerMove({ clientX, clientY }: PointerEvent) {
    const held = drag.current;
    if (!held) return;
    // Measured from where the finger went down. The drag is over for good: later moves and the
    // release find no drag and do nothing.
    if (Math.abs(clientY - held.y) > DRIFT_PX) return endDrag();
    // The card stays put under reduced motion, yet the release still counts as a swipe.
    if (motionReduced()) return;
    held.offset = clientX - held.x;
    if (!held.hasCrossed && swipeStep(held.offset)) {
      held.hasCrossed = true;
      hapticImpact("light");
    }
    // Queues one frame at a time. It reads the offset when it runs, so moves in between are merged
    // into the latest one.
    held.frame ??= requestAnimationFrame(() => {
      held.frame = undefined;
      place(held.offset);
    });
  }

  function onPointerUp({ clientX }: PointerEvent) {
    const held = drag.current;
    endDrag();
    if (!held || isTextSelected()) return;
    const { openCard, cursor } = deck.state.get();
    // Counted from the release point, because held.offset stays 0 under reduced motion.
    const step = swipeStep(clientX - held.x);
    if (!step) {
      // Too short for a swipe, so it acts as a tap: it opens a closed card and leaves an open one
      // alone.
      if (!openCard) openDeckCard(deck, cursor);
    } else if (openCard && !motionReduced() && navigationOutcome(deck, step) === "page") {
      hapticImpact("medium");
      // The flight starts from where the finger let go, though endDrag has already reset the card.
      // An empty value would remove the property, hence "none".
      card.current?.style.setProperty("--sv-swipe-from", dragTransform(held.offset) || "none");
      setExit({ cardId: openCard.id, step });
    } else leafDeck(deck, step);
  }

  return {
    card,
    /** Where the card is flying, while it does. */
    leaving,
    exitMs,
    handlers: { onPointerDown, onPointerMove, onPointerUp, onPointerCancel: endDrag },
  };
}

function isHeldStill(deck: Deck): boolean {
  const { partStep, gateKind, roundStage } = deck.state.get();
  return partStep !== null || gateKind !== null || roundStage !== "running";
}

const isMeantElsewhere = (target: EventTarget | null) =>
  target instanceof HTMLElement &&
  (target.isContentEditable || target.closest("input, textarea, [role=dialog]") !== null);

/*
 * Draws the pieces of free practice: the card with its swipes and keys, the steps through its
 * parts, the counter, the level filter and the notices shown in place of a card. Position, level
 * and part step live in the Browse object, which the pieces read and change through its own
 * functions. Only a swipe in progress is kept here, in a ref. The part step ties several pieces
 * together: null means plain reading, a number below the count of parts marks one part, and the
 * count itself is the closing step for the whole phrase.
 */
import { type PointerEvent, type ReactNode, useRef } from "react";
import { hapticImpact } from "../../../core/bridge/haptics";
import { Icon } from "../../../ui/icons/Icon";
import { Button } from "../../../ui/kit/Button";
import { Fold } from "../../../ui/kit/Fold";
import { ScreenSkeleton } from "../../../ui/skeleton/ScreenSkeleton";
import { useDictionV6Config } from "../../../ui/switches/switches";
import { CardPaper, CardSignature, DictionCardPhrase } from "../card/CardFace";
import { cardAdvice } from "../card/CardGuidance";
import { capturePointer, isTextSelected, stepOfKey, swipeStep } from "../card/swipe";
import type { ReadingFormat } from "../deck/deck-state";
import type { DictionCard } from "../diction-card";
import { DICTION_COPY } from "../diction-copy";
import { modeInstruction } from "../diction-modes";
import { RetryNotice } from "../RetryNotice";
import type { Browse } from "./use-browse";
import "../../../ui/patterns/Field.css";
import "./practice.css";

/* What free practice shows, on its own screen and inside the entry alike. */

interface BrowseProps {
  browse: Browse;
}

interface BrowsedCardProps extends BrowseProps {
  card: DictionCard;
}

/**
 * Here showsParts stays true at the closing step, where isAtPart is already false.
 */
export const readingOf = ({ partStep, setPartStep }: Browse, card: DictionCard) => ({
  card,
  showsParts: partStep !== null,
  // Choosing parts again goes back to the first one, and any other format leaves the steps.
  onFormat: (format: ReadingFormat) => setPartStep(format === "parts" ? 0 : null),
});

/**
 * Without a card the count is taken as 0, so no step counts as being at a part.
 */
const isAtPart = ({ partStep, card }: Browse) =>
  partStep !== null && partStep < (card?.parts.length ?? 0);

export const instructionOf = (browse: Browse) => modeInstruction(browse.mode, isAtPart(browse));

/**
 * The "all" option becomes NaN as a number, and the fallback turns that into null, which stands
 * for no level chosen. Without levels there is nothing to choose and no select is drawn.
 */
export const LevelSelect = ({ browse: { levels, level, chooseLevel } }: BrowseProps) =>
  levels.length > 0 && (
    <select
      className="sv-input"
      aria-label="Уровень карточек"
      value={level ?? "all"}
      onChange={({ target }) => chooseLevel(Number(target.value) || null)}
    >
      <option value="all">Все уровни</option>
      {levels.map((one) => (
        <option key={one} value={one}>{`Уровень ${one}`}</option>
      ))}
    </select>
  );

/** Why there is no card. */
export function BrowseStatus({ browse: { stage, card, reload } }: BrowseProps) {
  // The stage is checked before the card, so loading or a failure is reported even while a card is
  // held.
  if (stage === "loading") {
    return <ScreenSkeleton label="Загружаем карточки…" shape="reading" title={false} />;
  }
  if (stage === "failed") {
    return (
      <RetryNotice text={DICTION_COPY.cardsFailed} action={DICTION_COPY.reload} onRetry={reload} />
    );
  }
  return card ? null : <p role="status">Здесь пока нет карточек</p>;
}

export function CountLine({ browse: { index, count, level }, card }: BrowsedCardProps) {
  const isShort = useDictionV6Config() !== null;
  // The short form names the level only while none is chosen; the long form names it on a card
  // that has one.
  const namesLevel = card.dictionLevel && (!isShort || level === null);
  return (
    <p className="sv-small sv-diction-browse__count" aria-live="polite">
      {!isShort && "Карточка "}
      {`${index + 1} из ${count}`}
      {namesLevel && ` · уровень ${card.dictionLevel}`}
    </p>
  );
}

export function PartSteps({ browse: { partStep, setPartStep }, card }: BrowsedCardProps) {
  if (partStep === null) return null;
  const count = card.parts.length;
  // With three parts, steps 0 to 2 each show a part and lead on by one. Step 3 asks for the whole
  // phrase, and its button returns to 0.
  const isPart = partStep < count;
  return (
    <div className="sv-diction-browse__steps">
      <button
        type="button"
        className="sv-icon-button"
        aria-label={DICTION_COPY.stepBack}
        disabled={partStep === 0}
        onClick={() => setPartStep(partStep - 1)}
      >
        <Icon name="arrowLeft" />
      </button>
      <p className="sv-small" role="status">
        {isPart ? DICTION_COPY.part(partStep, count) : DICTION_COPY.sayWhole}
      </p>
      <Button variant="secondary" size="sm" onClick={() => setPartStep(isPart ? partStep + 1 : 0)}>
        {isPart ? DICTION_COPY.afterPart(partStep, count) : "Сначала"}
      </Button>
    </div>
  );
}

/** As an arrow it keeps its word for those who listen to the screen. */
export function LeafButton({
  browse: { index, count, move },
  step,
  arrow,
}: BrowseProps & { step: 1 | -1; arrow?: boolean }) {
  // The direction decides which end disables the button: of 5 cards, next stops at index 4 and
  // previous at index 0.
  const isNext = step > 0;
  const word = isNext ? "Следующая" : "Предыдущая";
  return (
    <Button
      variant={isNext ? "primary" : "secondary"}
      haptic={false}
      disabled={index === (isNext ? count - 1 : 0)}
      icon={arrow ? (isNext ? "arrowRight" : "arrowLeft") : undefined}
      onClick={() => move(step)}
    >
      {arrow ? <span className="sv-sr-only">{word}</span> : word}
    </Button>
  );
}

export function BrowsedCard({
  browse,
  card,
  head,
  tools,
}: BrowsedCardProps & { head?: ReactNode; tools?: ReactNode }) {
  const swipe = useLeafSwipe(browse.move);
  // Complex texts are set small whatever their length, cards of other modes only past 220
  // characters.
  const isLong = card.mode === "complex_texts" || card.phrase.length > 220;
  return (
    <CardPaper
      tabIndex={0}
      aria-label="Карточка. Стрелки влево и вправо — листать"
      onKeyDown={(event) => {
        const step = stepOfKey(event);
        // Other keys keep their usual effect, since the default is prevented only for those that
        // turn the card.
        if (!step) return;
        event.preventDefault();
        browse.move(step);
      }}
      {...swipe}
    >
      {head}
      <DictionCardPhrase
        card={card}
        size={isLong ? "s" : "m"}
        showsParts={isAtPart(browse)}
        currentPart={browse.partStep}
      />
      <div className="sv-diction-card__foot">
        <CardSignature />
        {tools}
      </div>
    </CardPaper>
  );
}

/**
 * Follows one pointer from press to release and turns its path into a step. A ref is enough, as
 * nothing drawn depends on the gesture and a move needn't render the card again.
 */
function useLeafSwipe(move: Browse["move"]) {
  const start = useRef<{ id: number; x: number; y: number; hasCrossed: boolean }>(null);
  function stepOf({ pointerId, clientX, clientY }: PointerEvent) {
    // Events of a second finger carry another id and give no step.
    if (start.current?.id !== pointerId) return null;
    const travel = clientX - start.current.x;
    // The path has to be more sideways than vertical: 60 across and 80 down gives null, 60 across
    // and 20 down is passed to swipeStep.
    return Math.abs(travel) > Math.abs(clientY - start.current.y) ? swipeStep(travel) : null;
  }
  function forget() {
    start.current = null;
  }
  return {
    onPointerDown(event: PointerEvent) {
      const { isPrimary, button, pointerId: id, clientX: x, clientY: y } = event;
      // Further fingers and the other mouse buttons don't begin a swipe.
      if (!isPrimary || button !== 0) return;
      start.current = { id, x, y, hasCrossed: false };
      capturePointer(event);
    },
    onPointerMove(event: PointerEvent) {
      // The haptic comes once per gesture, as hasCrossed stays set even if the finger goes back
      // and crosses again.
      if (!start.current || start.current.hasCrossed || !stepOf(event)) return;
      start.current.hasCrossed = true;
      hapticImpact("light");
    },
    onPointerUp(event: PointerEvent) {
      // Has to be worked out before forget clears the start it is measured from. It uses the point
      // of release, so a finger brought back to the start turns nothing.
      const step = stepOf(event);
      forget();
      // A drag that leaves text selected doesn't turn the card, or phrases couldn't be selected
      // with the pointer.
      if (step && !isTextSelected()) move(step);
    },
    onPointerCancel: forget,
    onLostPointerCapture: forget,
  };
}

/**
 * The key gives each card a new Fold, so one opened for a card doesn't carry its state over to the
 * next.
 */
export const HowToRead = ({ card, lead }: { card: DictionCard; lead?: string }) => (
  <Fold key={card.id} title={DICTION_COPY.howToRead}>
    <div className="sv-diction-help">
      {lead && <p>{lead}</p>}
      {card.dictionGoal && <p>{card.dictionGoal}</p>}
      <p>{cardAdvice(card)}</p>
    </div>
  </Fold>
);

/*
 * Draws the deck's current card under the swipe handlers, face up with the `face` it is given or
 * face down with only the signature. While the store holds a `gateKind`, a quota dialog takes the
 * place of whatever the caller put under the card. Closing that dialog, or choosing to wait,
 * writes `gateKind: null` to the store, and the next render brings the children back. The panel
 * inside the dialog is exported on its own because the screen without cards needs it too.
 */
import { type CSSProperties, type ReactNode, useEffect, useId, useRef } from "react";
import { useStore } from "../../../core/store";
import { classNames } from "../../../ui/class-names";
import { CloseMark } from "../../../ui/sheet/CloseMark";
import { QuotaGatePanel } from "../../framework/QuotaGatePanel";
import { CardPaper, CardSignature } from "../card/CardFace";
import { openList } from "../deck/deck-places";
import { changeDeck, type Deck } from "../deck/deck-state";
import { useDeckSwipe } from "../deck/use-deck-swipe";
import { cardSurfaceVariant } from "../diction-card";
import { DICTION_COPY } from "../diction-copy";
import "./CardStack.css";

interface GateProps {
  deck: Deck;
  onExplore?: () => void;
}

interface CardStackProps extends GateProps {
  /** What the open card shows. */
  face: ReactNode;
  className?: string;
  /** Under the card, unless the gate shows. */
  children?: ReactNode;
}

/** The current card, face up or down, under the finger. */
export function CardStack({ deck, onExplore, face, className, children }: CardStackProps) {
  // `currentCard` is the one on top even while it lies face down; `openCard` decides whether its
  // face may show.
  const { currentCard, openCard, gateKind, isRoundMode } = useStore(deck.state);
  const { card, leaving, exitMs, handlers } = useDeckSwipe(deck);
  // Stands after both hooks, since React needs the same hooks to run in every render.
  if (!currentCard) return null;

  // The cast is there because CSSProperties has no key for a custom property. The paper is keyed
  // by card id, so the next card mounts as a new element and doesn't inherit the flight of the one
  // that left.
  const flight = { "--sv-swipe-to": leaving, animationDuration: `${exitMs}ms` } as CSSProperties;
  return (
    <div className={classNames("sv-diction-stack", gateKind && "has-gate")} {...handlers}>
      <CardPaper
        key={currentCard.id}
        ref={card}
        className={classNames(
          openCard ? className : "sv-diction-card--closed",
          leaving !== null && "is-leaving",
        )}
        style={leaving ? flight : undefined}
        data-surface={isRoundMode ? undefined : cardSurfaceVariant(currentCard.id)}
        aria-label={openCard ? undefined : `Закрытая карточка. ${DICTION_COPY.tapToOpen}.`}
        inert={leaving !== null}
      >
        {openCard ? face : <CardSignature />}
      </CardPaper>
      {gateKind ? <GateDialog deck={deck} onExplore={onExplore} /> : children}
    </div>
  );
}

function GateDialog({ deck, onExplore }: GateProps) {
  const titleId = useId();
  const close = useRef<HTMLButtonElement>(null);
  // The dialog mounts when the gate comes up, so focus moves to the close button once for each
  // showing and isn't pulled back on later renders.
  useEffect(() => close.current?.focus(), []);
  return (
    <div className="sv-card sv-diction-gate" role="dialog" aria-labelledby={titleId}>
      <div className="sv-diction-row">
        <p id={titleId} className="sv-eyebrow">
          Новые карточки на сегодня закончились
        </p>
        <button
          ref={close}
          type="button"
          className="sv-icon-button"
          aria-label="Закрыть"
          onClick={() => changeDeck(deck, { gateKind: null })}
        >
          <CloseMark />
        </button>
      </div>
      <GatePanel deck={deck} onExplore={onExplore} />
    </div>
  );
}

/**
 * Gives back the empty `gateKind` itself when there is no gate, which React draws as nothing, so
 * callers can place it without a check of their own.
 */
export function GatePanel({ deck, onExplore }: GateProps) {
  const { gateKind } = useStore(deck.state);
  // Waiting means going on with the cards opened today: the gate is cleared first, then their list
  // opens.
  function showTodaysCards() {
    changeDeck(deck, { gateKind: null });
    openList(deck, "opened");
  }
  return (
    gateKind && (
      <QuotaGatePanel
        quotaKey="tongue"
        kind={gateKind}
        onExplore={onExplore}
        onWait={showTodaysCards}
      />
    )
  );
}
